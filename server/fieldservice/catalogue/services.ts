/*
 * Sets up the maintenance routes for service categories, services and equipment types as one list
 * of routes. The removing hooks refuse while other records still depend on the one that is to go,
 * and only then clear away what belongs to it. Categories form a tree through categoria_padre_id,
 * and isBelow walks it upwards both for the choices that a form offers and for the values that it
 * sends. Removing a service also removes its ticket types, whose own listener in ticketTypes.ts
 * takes their fields and prices along.
 */
import { counted } from '@/lib/format'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { flag, idOf, integer, matches, max, min, optional, required } from '../../core/validation'
import { MAY } from '../permissions'
import {
  equipment,
  equipmentFields,
  equipmentTypes,
  fieldTickets,
  rates,
  serviceCategories,
  services,
  ticketTypes,
} from '../records'

const BASE = '/fieldservice/{empresa}'
/**
 * Shared by the rules of all three resources, which are also sorted by orden.
 */
const ORDER = { orden: [required, integer, min(1)], activo: [flag] } as const

const categoryChoices = () => serviceCategories.all().map(({ id, nombre }) => ({ id, nombre }))

/** A category can't stand below itself, nor below what stands below it. */
function isBelow(id: number, above: number): boolean {
  // Climbs one parent at a time. If 3 has parent 1, isBelow(3, 1) goes on to isBelow(1, 1), which
  // is true; a category without a parent ends the climb with false. It ends only because the
  // stored tree has no loops, which the saving hook of the categories keeps so.
  const parent = serviceCategories.find(id)?.categoria_padre_id
  return id === above || (!!parent && isBelow(parent, above))
}

export default [
  ...resource('fieldservice.categorias', {
    records: serviceCategories,
    path: `${BASE}/categorias`,
    permission: MAY.seeCategories,
    screens: 'fieldservice/catalogue/CategoriaServicio',
    search: ['nombre', 'descripcion'],
    filters: ['activo'],
    sort: 'orden',
    show: category => ({
      ...category,
      subcategorias_count: serviceCategories.count({ categoria_padre_id: category.id }),
      servicios_count: services.count({ categoria_id: category.id }),
    }),
    // An existing category is not offered itself or anything below it as a parent. A new one can
    // choose any, since nothing stands below it yet.
    formProps: (_, category) => ({
      categoriasPadre: categoryChoices().filter(({ id }) => !category || !isBelow(id, category.id)),
    }),
    rules: {
      nombre: [required, max(150)],
      descripcion: [optional, max(1000)],
      categoria_padre_id: [optional, idOf(serviceCategories)],
      color: [optional, matches(/^#[0-9a-f]{6}$/i)],
      icono: [optional, max(50)],
      ...ORDER,
    },
    labels: { categoria_padre_id: 'categoría padre', descripcion: 'descripción' },
    saving: (values, category) => {
      const { categoria_padre_id: parent } = values
      // Repeats the check of the form, because a request can carry any existing category as its
      // parent. Without it a loop could be stored, and isBelow would then recurse without end.
      if (category && parent && isBelow(parent, category.id))
        throw refused('Una categoría no puede quedar debajo de sí misma.')
      return values
    },
    removing: ({ id }) => {
      // Direct children are enough to check: whatever stands deeper hangs from one of them.
      if (serviceCategories.count({ categoria_padre_id: id }) || services.count({ categoria_id: id }))
        throw refused('La categoría tiene subcategorías o servicios.')
    },
    texts: {
      stored: 'Categoría creada exitosamente.',
      updated: 'Categoría actualizada exitosamente.',
      destroyed: 'Categoría eliminada exitosamente.',
    },
  }),

  ...resource('fieldservice.servicios', {
    records: services,
    path: `${BASE}/servicios`,
    permission: MAY.seeServices,
    screens: 'fieldservice/catalogue/Servicio',
    search: ['nombre', 'descripcion'],
    filters: ['activo', 'categoria_id'],
    sort: 'orden',
    // A category that can't be found shows as null, so the page gets the key in either case.
    show: service => ({ ...service, categoria: serviceCategories.find(service.categoria_id) ?? null }),
    listProps: () => ({ categorias: categoryChoices() }),
    formProps: () => ({ categorias: categoryChoices() }),
    rules: {
      categoria_id: [required, idOf(serviceCategories)],
      nombre: [required, max(150)],
      descripcion: [optional, max(1000)],
      ...ORDER,
    },
    labels: { categoria_id: 'categoría', descripcion: 'descripción' },
    removing: ({ id }) => {
      // Tickets block the removal, and the check comes before the loop below, so a refused service
      // keeps all its ticket types.
      const count = fieldTickets.count({ servicio_id: id })
      if (count) throw refused(`El servicio tiene ${count === 1 ? 'un ticket' : `${count} tickets`}.`)
      for (const type of ticketTypes.where({ servicio_id: id })) ticketTypes.remove(type.id)
    },
    texts: {
      stored: 'Servicio creado exitosamente.',
      updated: 'Servicio actualizado exitosamente.',
      destroyed: 'Servicio eliminado exitosamente.',
    },
  }),

  ...resource('fieldservice.tipos-equipo', {
    records: equipmentTypes,
    path: `${BASE}/tipos-equipo`,
    param: 'tiposEquipo',
    props: { list: 'tiposEquipo', record: 'tipoEquipo' },
    permission: MAY.seeEquipment,
    screens: 'fieldservice/catalogue/TipoEquipo',
    search: ['nombre', 'descripcion', 'fabricante', 'modelo'],
    filters: ['activo'],
    sort: 'orden',
    rules: {
      nombre: [required, max(150)],
      descripcion: [optional, max(1000)],
      fabricante: [optional, max(100)],
      modelo: [optional, max(100)],
      ...ORDER,
    },
    labels: { descripcion: 'descripción' },
    saved: ({ id }, action) => {
      if (action !== 'destroyed') return
      // Ticket types list equipment types by id, so the id of the destroyed one is filtered out:
      // [2, 5, 7] becomes [2, 7] when 5 goes.
      for (const type of ticketTypes.where(({ tipos_equipo_ids }) => tipos_equipo_ids.includes(id)))
        ticketTypes.update(type.id, { tipos_equipo_ids: type.tipos_equipo_ids.filter(one => one !== id) })
    },
    removing: ({ id }) => {
      // Tickets, inventory and rates are checked in turn, and the first that stands in the way is
      // the one named. With tickets and rates both present, the user reads about the tickets only.
      const count = fieldTickets.count({ tipo_equipo_id: id })
      if (count)
        throw refused(`Hay ${count === 1 ? 'un ticket' : `${count} tickets`} con este tipo de equipo.`)
      const pieces = equipment.count({ tipo_equipo_id: id })
      if (pieces) throw refused(`El inventario tiene ${counted(pieces, 'equipo')} de este tipo.`)
      const prices = rates.count({ tipo_equipo_id: id })
      if (prices) throw refused(`Hay ${counted(prices, 'tarifa')} para este tipo de equipo.`)
      // Fields of the equipment type go with it, but after the three checks: a refusal must leave
      // them in place.
      for (const field of equipmentFields.where({ tipo_equipo_id: id })) equipmentFields.remove(field.id)
    },
    texts: {
      stored: 'Tipo de equipo creado exitosamente.',
      updated: 'Tipo de equipo actualizado exitosamente.',
      destroyed: 'Tipo de equipo eliminado exitosamente.',
    },
  }),
]
