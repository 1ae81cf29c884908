/*
 * Describes two expense catalogues purely as data: address, wording and form fields. The manager
 * components hand these objects to CatalogueButton, so a change to a text or field here needs no
 * change in them.
 */
import { type Catalogue, failures } from '@/shell/catalogue/catalogue'

/**
 * Offered for the colour of an expense name. The start colour there, #3B82F6, is the second entry;
 * keep it among these if the list changes, so that the initial choice stays one of the swatches.
 */
const SWATCHES = ['#22C55E', '#3B82F6', '#EF4444', '#F59E0B', '#8B5CF6', '#EC4899', '#6B7280', '#14B8A6']

/**
 * Here needed carries the message itself rather than a flag; fields without it are optional.
 */
const NAME_NEEDED = 'El nombre es requerido'

export const EXPENSE_NAMES: Catalogue = {
  address: '/api/v1/finanzas/nombres-gastos',
  gear: 'Gestionar nombres de gasto',
  title: 'Gestionar Nombres de Gasto',
  description: 'Crea, edita o elimina los nombres de gasto disponibles.',
  emptyText: 'No hay nombres definidos',
  addText: 'Agregar Nuevo Nombre',
  createText: 'Crear Nombre',
  done: {
    created: 'Nombre de gasto creado',
    updated: 'Nombre de gasto actualizado',
    deleted: 'Nombre de gasto eliminado',
  },
  failed: failures('Error al cargar los nombres de gasto'),
  fields: [
    {
      name: 'nombre',
      label: 'Nombre',
      needed: NAME_NEEDED,
      placeholder: 'Ej: Material de oficina, Servicios públicos...',
    },
    { name: 'color', label: 'Color', kind: 'color', swatches: SWATCHES, start: '#3B82F6' },
    {
      name: 'descripcion',
      label: 'Descripción (opcional)',
      placeholder: 'Descripción del nombre de gasto...',
    },
  ],
}

/**
 * Unlike expense names, kinds have no colour field, only nombre and descripcion.
 */
export const EXPENSE_KINDS: Catalogue = {
  address: '/api/v1/finanzas/tipos-gasto',
  gear: 'Gestionar tipos de gasto',
  title: 'Gestionar Tipos de Gasto',
  description: 'Crea, edita o elimina los tipos de gasto disponibles.',
  emptyText: 'No hay tipos definidos',
  addText: 'Agregar Nuevo Tipo',
  createText: 'Crear Tipo',
  done: {
    created: 'Tipo de gasto creado',
    updated: 'Tipo de gasto actualizado',
    deleted: 'Tipo de gasto eliminado',
  },
  failed: failures('Error al cargar los tipos de gasto'),
  fields: [
    { name: 'nombre', label: 'Nombre', needed: NAME_NEEDED, placeholder: 'Ej: Operacional, Inversión...' },
    { name: 'descripcion', label: 'Descripción (opcional)' },
  ],
}
