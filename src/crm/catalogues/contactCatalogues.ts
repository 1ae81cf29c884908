/*
 * Defines the catalogues that describe a contact: stages, sub-stages, types, decision roles and
 * custom fields. Most are constants, but sub-stages come from a function, because their form
 * offers the current stages as choices. `entryFields` builds the form shared by stages, types and
 * roles, while custom fields get their whole definition from a shared builder.
 */
import type { CrmContactoEtapa } from '@/crm/model/catalogues'
import { counted } from '@/lib/format'
import type { Catalogue, EntryField } from '@/shell/catalogue/catalogue'
import { customFieldCatalogue } from '@/shell/customFields/customFieldCatalogue'

const PALETTE = ['#22C55E', '#3B82F6', '#EF4444', '#F59E0B', '#8B5CF6', '#EC4899', '#6B7280', '#14B8A6']
/**
 * The same eight colours as `PALETTE`, with red and amber moved to the front; only the order of
 * the swatches differs.
 */
const ROLE_PALETTE = ['#EF4444', '#F59E0B', '#22C55E', '#3B82F6', '#8B5CF6', '#EC4899', '#6B7280', '#14B8A6']
const NAME_NEEDED = 'El nombre es requerido'

/**
 * The starting colour is the same blue whichever palette is passed, so a new palette should
 * contain it.
 */
const entryFields = (name: string, description: string, swatches = PALETTE): EntryField[] => [
  { name: 'nombre', label: 'Nombre', needed: NAME_NEEDED, placeholder: name },
  { name: 'color', label: 'Color', kind: 'color', start: '#3B82F6', swatches },
  { name: 'descripcion', label: 'Descripción (opcional)', placeholder: description },
]

export const CONTACT_STAGES: Catalogue = {
  address: '/api/v1/crm/contacto-etapas',
  ids: 'etapa',
  gear: 'Gestionar etapas',
  title: 'Gestionar Etapas de Contacto',
  description: 'Crea, edita o elimina las etapas disponibles para contactos.',
  emptyText: 'No hay etapas definidas',
  addText: 'Agregar Nueva Etapa',
  createText: 'Crear Etapa',
  done: {
    created: 'Etapa creada correctamente',
    updated: 'Etapa actualizada correctamente',
    deleted: 'Etapa eliminada correctamente',
  },
  failed: {
    load: 'Error al cargar las etapas',
    save: 'Error al guardar la etapa',
    remove: 'Error al eliminar la etapa',
  },
  fields: entryFields('Ej: Prospecto, Calificado, Cliente...', 'Descripción de la etapa...'),
  // A stage with 3 sub-stages is marked with `counted(3, 'sub-etapa')`; one with 0 or no count
  // gets no mark. The count goes through `Number`, as row values are not typed as numbers here.
  mark: ({ sub_etapas_count }) =>
    sub_etapas_count ? counted(Number(sub_etapas_count), 'sub-etapa') : undefined,
}

/**
 * Call it again whenever the stages change: the choices and the names in `detail` are fixed to the
 * list passed in. With an empty list the required stage has no options, so a stage must exist
 * before a sub-stage can be filled in. Choice values are strings, so the stage with id 4 is
 * offered as "4".
 */
export const subStagesOf = (etapas: readonly CrmContactoEtapa[]): Catalogue => ({
  address: '/api/v1/crm/contacto-sub-etapas',
  gear: 'Gestionar sub-etapas',
  title: 'Gestionar Sub-Etapas de Contacto',
  description: 'Crea, edita o elimina las sub-etapas de cada etapa.',
  emptyText: 'No hay sub-etapas definidas',
  addText: 'Agregar Nueva Sub-Etapa',
  createText: 'Crear Sub-Etapa',
  done: {
    created: 'Sub-etapa creada correctamente',
    updated: 'Sub-etapa actualizada correctamente',
    deleted: 'Sub-etapa eliminada correctamente',
  },
  failed: {
    load: 'Error al cargar las sub-etapas',
    save: 'Error al guardar la sub-etapa',
    remove: 'Error al eliminar la sub-etapa',
  },
  fields: [
    { name: 'nombre', label: 'Nombre', needed: NAME_NEEDED },
    {
      name: 'etapa_id',
      label: 'Etapa',
      kind: 'choice',
      needed: 'Seleccione una etapa',
      placeholder: 'Seleccionar etapa',
      options: etapas.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
    },
    { name: 'color', label: 'Color', kind: 'color', start: '#3B82F6', swatches: PALETTE },
  ],
  // Names the parent stage beside each row. The comparison is strict, so an `etapa_id` of 4 finds
  // the stage with id 4 but "4" would not; without a match nothing is shown.
  detail: ({ etapa_id }) => etapas.find(({ id }) => id === etapa_id)?.nombre,
})

/**
 * Takes the default palette, unlike the roles below.
 */
export const CONTACT_TYPES: Catalogue = {
  address: '/api/v1/crm/contacto-tipos',
  ids: 'tipo',
  gear: 'Gestionar tipos de contacto',
  title: 'Gestionar Tipos de Contacto',
  description: 'Crea, edita o elimina los tipos de contacto disponibles.',
  emptyText: 'No hay tipos definidos',
  addText: 'Agregar Nuevo Tipo',
  createText: 'Crear Tipo',
  done: {
    created: 'Tipo creado correctamente',
    updated: 'Tipo actualizado correctamente',
    deleted: 'Tipo eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los tipos',
    save: 'Error al guardar el tipo',
    remove: 'Error al eliminar el tipo',
  },
  fields: entryFields('Ej: Persona Natural, Empresa, Proveedor...', 'Descripción del tipo...'),
}

/**
 * Built like the types, except that the swatches come in the order of `ROLE_PALETTE`.
 */
export const DECISION_ROLES: Catalogue = {
  address: '/api/v1/crm/contacto-roles-decision',
  ids: 'rol',
  gear: 'Gestionar roles de decisión',
  title: 'Gestionar Roles de Decisión',
  description: 'Crea, edita o elimina los roles de decisión disponibles para contactos.',
  emptyText: 'No hay roles definidos',
  addText: 'Agregar Nuevo Rol',
  createText: 'Crear Rol',
  done: {
    created: 'Rol creado correctamente',
    updated: 'Rol actualizado correctamente',
    deleted: 'Rol eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los roles',
    save: 'Error al guardar el rol',
    remove: 'Error al eliminar el rol',
  },
  fields: entryFields('Ej: Decisor, Influenciador, Usuario...', 'Descripción del rol...', ROLE_PALETTE),
}

/**
 * Only the address and the words naming the owner of the fields are given here; texts and form
 * come from the builder.
 */
export const CUSTOM_FIELDS = customFieldCatalogue('/api/v1/crm/contacto-campos-custom', 'de los contactos')
