/*
 * Builds the description of a dialog that manages custom field definitions: where it loads and
 * saves, its wording, its entries and how a row is summed up. The address, the end of the
 * description and the extra entries vary; the rest is the same for all records. The kinds on offer
 * come from `CUSTOM_KINDS`, so an addition there appears here too.
 */
import type { Catalogue, EntryField } from '@/shell/catalogue/catalogue'
import { CUSTOM_KINDS } from '@/shell/customFields/customField'

/**
 * The dialog in which a company defines the fields of its contacts, products …:
 * `<CatalogueButton of={customFieldCatalogue('/api/v1/…', 'de los contactos')} rows={campos} onChange={setCampos} />`.
 * `more` holds what only these records ask of a field.
 */
export const customFieldCatalogue = (
  address: string,
  whose: string,
  more: readonly EntryField[] = [],
): Catalogue => ({
  address,
  gear: 'Gestionar campos personalizados',
  title: 'Gestionar Campos Personalizados',
  description: `Crea, edita o elimina los campos adicionales ${whose}.`,
  emptyText: 'No hay campos definidos',
  addText: 'Agregar Nuevo Campo',
  createText: 'Crear Campo',
  done: {
    created: 'Campo creado correctamente',
    updated: 'Campo actualizado correctamente',
    deleted: 'Campo eliminado correctamente',
  },
  failed: {
    load: 'Error al cargar los campos',
    save: 'Error al guardar el campo',
    remove: 'Error al eliminar el campo',
  },
  fields: [
    { name: 'nombre', label: 'Nombre', needed: 'El nombre es requerido' },
    { name: 'tipo', label: 'Tipo', kind: 'choice', start: 'text', options: CUSTOM_KINDS },
    {
      name: 'opciones',
      label: 'Opciones',
      kind: 'texts',
      addText: 'Agregar opción',
      needed: 'Debe agregar al menos una opción',
      // Follows the chosen kind: the options are asked for with 'select' and with no other.
      shown: ({ tipo }) => tipo === 'select',
    },
    { name: 'placeholder', label: 'Texto de ayuda (opcional)' },
    ...more,
    { name: 'es_requerido', label: 'Es obligatorio', kind: 'flag' },
  ],
  // A kind outside the list, such as 'casilla', finds no label and gives undefined.
  detail: ({ tipo }) => CUSTOM_KINDS.find(({ value }) => value === tipo)?.label,
  mark: ({ es_requerido }) => (es_requerido ? 'Obligatorio' : undefined),
})
