/*
 * Serves the settings of each service: an overview of services, the page of one service with its
 * ticket types, the forms for those types, and the choice of equipment types for each. The types
 * have no list of their own, so listRoute names the page of the service in its place. A listener
 * on the ticketTypes records clears away the dynamic fields, rates and prices of a removed type,
 * whether the removal came from these routes or from the deletion of a service. It is registered
 * when this module loads.
 */
import { priorities } from '@/lib/priorities'
import { notFound, refused } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, post } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { list, max, oneOf, optional, required, validate } from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import {
  dynamicFields,
  equipmentTypes,
  fieldTickets,
  ratePrices,
  rates,
  type StoredTicketType,
  services,
  ticketTypes,
} from '../records'
import { BASE_FIELDS } from './baseFields'

const SERVICE = '/fieldservice/{empresa}/servicios/{servicio}'

/** Its questions and its prices go with a type, also when its whole service goes. */
ticketTypes.whenSaved(({ action, record: { id } }) => {
  // The listener hears of other changes to types too, and those must leave fields and prices
  // alone.
  if (action !== 'removed') return
  for (const field of dynamicFields.where({ tipo_ticket_id: id })) dynamicFields.remove(field.id)
  for (const rate of rates.where({ tipo_ticket_id: id })) {
    // Prices are found through the id of their rate, so they go first; the other order would for a
    // while leave prices that point to no rate.
    for (const price of ratePrices.where({ tarifa_id: rate.id })) ratePrices.remove(price.id)
    rates.remove(rate.id)
  }
})

const shownType = (type: StoredTicketType) => ({
  ...type,
  tipos_equipo: type.tipos_equipo_ids.flatMap(id => {
    // An id whose equipment type no longer exists adds an empty array, which flatMap drops, so the
    // page gets no gaps.
    const equipment = equipmentTypes.find(id)
    return equipment ? [{ id, nombre: equipment.nombre, descripcion: equipment.descripcion }] : []
  }),
})
const typesOf = (servicio_id: number) => ticketTypes.where({ servicio_id })

export default [
  get(
    'fieldservice.configuracion.index',
    { path: '/fieldservice/{empresa}/configuracion', permission: MAY.seeSettings },
    visit => {
      ownCompany(visit)
      return page('fieldservice/catalogue/ConfiguracionIndex', {
        servicios: services.all().map(service => ({
          id: service.id,
          nombre: service.nombre,
          activo: service.activo,
          tipos_count: ticketTypes.count({ servicio_id: service.id }),
        })),
      })
    },
  ),

  get(
    'fieldservice.configuracion.show',
    { path: '/fieldservice/{empresa}/configuracion/{servicio}', permission: MAY.seeSettings },
    visit => {
      ownCompany(visit)
      const { params, user } = visit
      const service = services.findOrFail(params.servicio)
      const types = typesOf(service.id)
      // The page gets the fields of all types of the service in one list, sorted by orden across
      // them. Two types can each have a field with orden 1, so tipo_ticket_id is what tells whose
      // field it is.
      const ids = types.map(({ id }) => id)
      // tiposEquipo offers only active equipment types, while the types shown by shownType keep
      // inactive ones that were linked earlier. A linked equipment type may therefore be absent
      // from the choices.
      return page('fieldservice/catalogue/ServicioConfiguracionShow', {
        servicio: service,
        tiposTickets: types.map(shownType),
        tiposEquipo: equipmentTypes.where({ activo: true }).map(({ id, nombre }) => ({ id, nombre })),
        campos: dynamicFields
          .where(({ tipo_ticket_id }) => ids.includes(tipo_ticket_id))
          .sort((one, other) => one.orden - other.orden),
        camposBase: BASE_FIELDS,
        puedeGestionar: permissionsOf(user).includes(MAY.editSettings),
      })
    },
  ),

  ...resource('fieldservice.servicios.tipos-tickets', {
    records: ticketTypes,
    only: ['create', 'store', 'show', 'edit', 'update', 'destroy'],
    path: `${SERVICE}/tipos-tickets`,
    listRoute: 'fieldservice.configuracion.show',
    below: { servicio: [services, 'servicio_id'] },
    param: 'tipoTicket',
    props: { list: 'tiposTickets', record: 'tipoTicket' },
    permission: MAY.editSettings,
    permissions: { show: MAY.seeSettings },
    screens: {
      create: 'fieldservice/catalogue/ticketTypes/TipoTicketCreate',
      edit: 'fieldservice/catalogue/ticketTypes/TipoTicketEdit',
      show: 'fieldservice/catalogue/ticketTypes/TipoTicketShow',
    },
    show: shownType,
    formProps: ({ params }) => ({ servicio: services.findOrFail(params.servicio) }),
    // Both counts tell what hangs on the type: tickets stop its deletion, whereas fields are
    // deleted with it.
    showProps: ({ params }, type) => ({
      servicio: services.findOrFail(params.servicio),
      tickets_count: fieldTickets.count({ tipo_ticket_id: type.id }),
      campos_count: dynamicFields.count({ tipo_ticket_id: type.id }),
    }),
    rules: {
      nombre: [required, max(150)],
      prioridad: [optional, oneOf(...priorities.values)],
    },
    removing: ({ id }) => {
      // Tickets keep pointing to their type, so one that is in use stays. The listener above
      // clears fields and prices only, not tickets.
      const count = fieldTickets.count({ tipo_ticket_id: id })
      if (count) throw refused(`Hay ${count === 1 ? 'un ticket' : `${count} tickets`} de este tipo.`)
    },
    texts: {
      stored: 'Tipo de ticket creado exitosamente.',
      updated: 'Tipo de ticket actualizado exitosamente.',
      destroyed: 'Tipo de ticket eliminado exitosamente',
    },
  }),

  post(
    'fieldservice.servicios.tipos-tickets.tipos-equipo.sync',
    { path: `${SERVICE}/tipos-tickets/{tipoTicket}/tipos-equipo`, permission: MAY.editSettings },
    visit => {
      ownCompany(visit)
      const { params } = visit
      const type = ticketTypes.findOrFail(params.tipoTicket)
      // The address names a service and a type separately. A type that exists under another
      // service is answered as if it did not exist.
      if (type.servicio_id !== Number(params.servicio)) throw notFound()
      const { tipos_equipo_ids } = validate({ tipos_equipo_ids: [optional, list] }, { record: type })
      // An absent list counts as empty and unlinks all equipment types. Entries become numbers
      // before the search, as the stored ids are compared with numbers elsewhere, and unknown ids
      // are dropped without an error.
      const wanted = (tipos_equipo_ids ?? []).map(Number).filter(id => equipmentTypes.find(id))
      // Replaces the whole list, with each id once: ['2', '2', '5'] is stored as [2, 5] if both
      // exist.
      ticketTypes.update(type.id, { tipos_equipo_ids: [...new Set(wanted)] })
      return redirect('fieldservice.configuracion.show', {
        empresa: Number(params.empresa),
        servicio: type.servicio_id,
      }).with({ success: 'Tipos de equipo actualizados.' })
    },
  ),
]
