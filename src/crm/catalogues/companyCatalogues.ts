/*
 * Defines the four company catalogues as data for the shared catalogue screens: the endpoint, the
 * Spanish texts and the form fields of each. `fields` builds the part they have in common, so a
 * change there reaches all four forms. Sizes alone add a field of their own and a `detail` taken
 * from it.
 */
import type { Catalogue, EntryField } from '@/shell/catalogue/catalogue'

/**
 * Offered as swatches in each form below. The starting colours passed to `fields` are all in this
 * list, so keep them in step when removing one.
 */
export const CATALOGO_COLORES = [
  '#22C55E',
  '#3B82F6',
  '#EF4444',
  '#F59E0B',
  '#8B5CF6',
  '#EC4899',
  '#6B7280',
  '#14B8A6',
]

/**
 * Puts `own` between the name and the colour, and leaves it empty by default. Only the name
 * carries a `needed` message; `name` and `description` are placeholders here, not values, and
 * `start` is the colour that a form begins with.
 */
const fields = (name: string, start: string, description: string, own: EntryField[] = []): EntryField[] => [
  { name: 'nombre', label: 'Nombre', needed: 'El nombre es requerido', placeholder: name },
  ...own,
  { name: 'color', label: 'Color', kind: 'color', start, swatches: CATALOGO_COLORES },
  { name: 'descripcion', label: 'Descripción (opcional)', placeholder: description },
]

export const COMPANY_INDUSTRIES: Catalogue = {
  address: '/api/v1/crm/empresa-industrias',
  gear: 'Gestionar industrias',
  title: 'Gestionar Industrias',
  description: 'Crea, edita o elimina las industrias disponibles para empresas CRM.',
  goesOn: true,
  emptyText: 'No hay industrias definidas',
  addText: 'Agregar Nueva Industria',
  createText: 'Crear Industria',
  done: {
    created: 'Industria creada correctamente',
    updated: 'Industria actualizada correctamente',
    deleted: 'Industria eliminada correctamente',
  },
  failed: {
    load: 'Error al cargar las industrias',
    save: 'Error al guardar la industria',
    remove: 'Error al eliminar la industria',
  },
  fields: fields('Ej: Tecnología, Retail, Servicios...', '#3B82F6', 'Descripción de la industria...'),
}

/**
 * The only catalogue here with four fields: name, employee range, colour and description, in that
 * order.
 */
export const COMPANY_SIZES: Catalogue = {
  address: '/api/v1/crm/empresa-tamanos',
  gear: 'Gestionar tamaños',
  title: 'Gestionar Tamaños de Empresa',
  description: 'Crea, edita o elimina los tamaños disponibles para empresas CRM.',
  goesOn: true,
  emptyText: 'No hay tamaños definidos',
  addText: 'Agregar Nuevo Tamaño',
  createText: 'Crear Tamaño',
  done: {
    created: 'Tamaño creado correctamente',
    updated: 'Tamaño actualizado correctamente',
    deleted: 'Tamaño eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los tamaños',
    save: 'Error al guardar el tamaño',
    remove: 'Error al eliminar el tamaño',
  },
  fields: fields('Ej: Pequeña, Mediana, Grande...', '#6B7280', 'Descripción del tamaño...', [
    {
      name: 'rango_empleados',
      label: 'Rango de Empleados (opcional)',
      placeholder: 'Ej: 1-50, 51-250, 251+',
    },
  ]),
  // A range of "1-50" is shown as "(1-50)"; an empty or missing one gives undefined instead of a
  // bare pair of brackets.
  detail: ({ rango_empleados }) => (rango_empleados ? `(${rango_empleados})` : undefined),
}

/**
 * The states named in the placeholder are only examples of what to type; nothing here limits the
 * names to them.
 */
export const COMPANY_STATES: Catalogue = {
  address: '/api/v1/crm/empresa-estados',
  gear: 'Gestionar estados',
  title: 'Gestionar Estados de Empresa',
  description: 'Crea, edita o elimina los estados disponibles para empresas CRM.',
  goesOn: true,
  emptyText: 'No hay estados definidos',
  addText: 'Agregar Nuevo Estado',
  createText: 'Crear Estado',
  done: {
    created: 'Estado creado correctamente',
    updated: 'Estado actualizado correctamente',
    deleted: 'Estado eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los estados',
    save: 'Error al guardar el estado',
    remove: 'Error al eliminar el estado',
  },
  fields: fields('Ej: Lead, Prospecto, Cliente, Inactivo...', '#22C55E', 'Descripción del estado...'),
}

export const COMPANY_ORIGINS: Catalogue = {
  address: '/api/v1/crm/empresa-origenes',
  gear: 'Gestionar orígenes',
  title: 'Gestionar Orígenes de Empresa',
  description: 'Crea, edita o elimina los orígenes disponibles para empresas CRM.',
  goesOn: true,
  emptyText: 'No hay orígenes definidos',
  addText: 'Agregar Nuevo Origen',
  createText: 'Crear Origen',
  done: {
    created: 'Origen creado correctamente',
    updated: 'Origen actualizado correctamente',
    deleted: 'Origen eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los orígenes',
    save: 'Error al guardar el origen',
    remove: 'Error al eliminar el origen',
  },
  fields: fields('Ej: Web, Referido, Evento, Cold Call...', '#F59E0B', 'Descripción del origen...'),
}
