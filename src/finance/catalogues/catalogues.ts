import type { Catalogue, EntryField } from '@/shell/catalogue/catalogue'

const SWATCHES = ['#22C55E', '#3B82F6', '#EF4444', '#F59E0B', '#8B5CF6', '#EC4899', '#6B7280', '#14B8A6']

const NAME_NEEDED = 'El nombre es requerido'
const failed = (load: string) => ({ load, save: 'Error al guardar', remove: 'Error al eliminar' })

const named = (placeholder: string, codePlaceholder: string): EntryField[] => [
  { name: 'nombre', label: 'Nombre', needed: NAME_NEEDED, placeholder },
  { name: 'codigo', label: 'Código (opcional)', placeholder: codePlaceholder },
]
const codeOf: Catalogue['detail'] = ({ codigo }) => (codigo ? `(${codigo})` : undefined)

export const BANKS: Catalogue = {
  address: '/api/v1/finanzas/bancos',
  gear: 'Gestionar bancos',
  title: 'Gestionar Bancos',
  description: 'Crea, edita o elimina los bancos disponibles.',
  emptyText: 'No hay bancos definidos',
  addText: 'Agregar Nuevo Banco',
  createText: 'Crear Banco',
  done: { created: 'Banco creado', updated: 'Banco actualizado', deleted: 'Banco eliminado' },
  failed: failed('Error al cargar los bancos'),
  fields: named('Ej: Banco de Chile, Santander...', 'Ej: BCHI, SANT...'),
  detail: codeOf,
}

export const ACCOUNT_KINDS: Catalogue = {
  address: '/api/v1/finanzas/tipos-cuenta',
  gear: 'Gestionar tipos de cuenta',
  title: 'Gestionar Tipos de Cuenta',
  description: 'Crea, edita o elimina los tipos de cuenta bancaria disponibles.',
  emptyText: 'No hay tipos de cuenta definidos',
  addText: 'Agregar Nuevo Tipo de Cuenta',
  createText: 'Crear Tipo',
  done: {
    created: 'Tipo de cuenta creado',
    updated: 'Tipo de cuenta actualizado',
    deleted: 'Tipo de cuenta eliminado',
  },
  failed: failed('Error al cargar los tipos de cuenta'),
  fields: named('Ej: Cuenta Corriente, Vista, Ahorro...', 'Ej: CC, CV, CA...'),
  detail: codeOf,
}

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
  failed: failed('Error al cargar los nombres de gasto'),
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
  failed: failed('Error al cargar los tipos de gasto'),
  fields: [
    { name: 'nombre', label: 'Nombre', needed: NAME_NEEDED, placeholder: 'Ej: Operacional, Inversión...' },
    { name: 'descripcion', label: 'Descripción (opcional)' },
  ],
}
