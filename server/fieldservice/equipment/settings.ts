/*
 * Sets up the stock locations and the custom fields of equipment as two resources, handing rules,
 * screens and texts to the shared helper. Reading needs the inventory permission, while changing
 * something, or opening a form to do so, needs the one for editing. Both use the saved hook to
 * clean up pieces of equipment after a record is destroyed, since pieces refer to locations and
 * fields by id.
 */
import { locationKinds } from '@/fieldservice/model/equipment'
import { customDefinition } from '../../core/customFields'
import { resource } from '../../core/resource'
import { personName, users } from '../../core/staff'
import { flag, idOf, integer, list, max, min, oneOf, optional, required, unique } from '../../core/validation'
import { MAY, READS_INVENTORY } from '../permissions'
import {
  choicesOf,
  equipment,
  equipmentFields,
  equipmentTypes,
  servicePoints,
  stockLocations,
} from '../records'
import { note } from './equipment'

const BASE = '/fieldservice/{empresa}/inventario'
const writing = {
  create: MAY.editInventory,
  edit: MAY.editInventory,
  store: MAY.editInventory,
  update: MAY.editInventory,
  destroy: MAY.editInventory,
}
const KINDS = ['text', 'number', 'select', 'date', 'textarea', 'checkbox', 'url'] as const

export default [
  ...resource('fieldservice.inventario.ubicaciones', {
    records: stockLocations,
    path: `${BASE}/ubicaciones`,
    permission: READS_INVENTORY,
    permissions: writing,
    screens: {
      index: 'fieldservice/equipment/UbicacionesIndex',
      create: 'fieldservice/equipment/UbicacionCreate',
      edit: 'fieldservice/equipment/UbicacionEdit',
    },
    props: { list: 'ubicaciones', record: 'ubicacion' },
    search: ['nombre', 'direccion'],
    filters: ['tipo'],
    sort: 'nombre',
    shape: rows => rows,
    show: place => {
      // Both links are optional, so either may find nothing; the screen then gets null instead of
      // an object without a name.
      const point = servicePoints.find(place.punto_servicio_id)
      const name = personName(place.responsable_id)
      return {
        ...place,
        punto_servicio: point ? { nombre: point.nombre } : null,
        responsable: name ? { name } : null,
        equipos_count: equipment.count({ ubicacion_id: place.id }),
      }
    },
    // Offers active users alone as the person in charge of a location.
    formProps: () => ({
      puntosServicio: choicesOf(servicePoints.all()),
      usuarios: users.where({ estado_usuario: 'Activo' }).map(({ id }) => ({ id, name: personName(id) })),
    }),
    rules: {
      nombre: [required, max(150), unique(stockLocations, 'nombre')],
      tipo: [required, oneOf(...locationKinds.options.map(({ value }) => value))],
      direccion: [optional, max(255)],
      descripcion: [optional, max(1000)],
      punto_servicio_id: [optional, idOf(servicePoints)],
      responsable_id: [optional, idOf(users)],
      activo: [flag],
    },
    labels: { direccion: 'dirección', descripcion: 'descripción' },
    texts: {
      stored: 'Ubicación creada exitosamente.',
      updated: 'Ubicación actualizada exitosamente.',
      destroyed: 'Ubicación eliminada exitosamente.',
    },
    // Does its work after a deletion alone. The pieces outlive their location: they are left
    // without a place and get a note whose de_id is the deleted id, which locationName also looks
    // up among the former locations.
    saved: ({ id }, action, { user }) => {
      if (action !== 'destroyed') return
      for (const piece of equipment.where({ ubicacion_id: id })) {
        equipment.update(piece.id, { ubicacion_id: null })
        note(user, piece.id, { accion: 'Ubicación eliminada', de_id: id })
      }
    },
  }),

  ...resource('fieldservice.inventario.campos-custom', {
    records: equipmentFields,
    path: `${BASE}/campos-custom`,
    only: ['index', 'store', 'update', 'destroy'],
    permission: READS_INVENTORY,
    permissions: writing,
    screens: { index: 'fieldservice/equipment/CamposCustomIndex' },
    props: { list: 'camposCustom', record: 'campo' },
    param: 'camposCustom',
    sort: 'orden',
    shape: rows => rows,
    show: field => {
      const type = equipmentTypes.find(field.tipo_equipo_id)
      // A field without a type of equipment goes out with tipo_equipo null.
      return { ...field, tipo_equipo: type ? { nombre: type.nombre } : null }
    },
    listProps: () => ({ tiposEquipo: equipmentTypes.all().map(({ id, nombre }) => ({ id, nombre })) }),
    rules: {
      nombre: [required, max(60), unique(equipmentFields, 'nombre')],
      etiqueta: [required, max(100)],
      tipo: [required, oneOf(...KINDS)],
      tipo_equipo_id: [optional, idOf(equipmentTypes)],
      requerido: [flag],
      opciones: [optional, list],
      orden: [optional, integer, min(1)],
      activo: [flag],
    },
    texts: { stored: 'Campo creado', updated: 'Campo actualizado', destroyed: 'Campo eliminado' },
    // Options are turned into text before they are stored, so 12 becomes "12"; a missing list
    // stays missing.
    saving: values => customDefinition.saving({ ...values, opciones: values.opciones?.map(String) }),
    saved: ({ id }, action) => {
      // Renaming a field needs no work on the pieces, as their values are kept under its id, not
      // its nombre.
      if (action !== 'destroyed') return
      // Compares with undefined so that an empty or null value is removed too, not just a filled
      // one.
      for (const piece of equipment.where(({ valores }) => valores?.[id] !== undefined)) {
        // Builds a new object without the key of the deleted field: for field 9, values under 4
        // and 9 become the value under 4 alone.
        const { [id]: _, ...valores } = piece.valores
        equipment.update(piece.id, { valores })
      }
    },
  }),
]
