/*
 * Says what a phone may copy for work without a connection: tickets and clients, each with a
 * permission list, a narrowing per user and, for tickets, the shape of a row. Both tables ask
 * followsAll and isOwnOf, so the clients a technician receives match the tickets he receives.
 */
import { flattenRow } from '@/offline/hooks/flatten'
import { permissionsOf, type StaffUser } from '../core/staff'
import { syncTable } from '../offline/syncSources'
import { followsAll, isOwnOf } from './ownWork'
import { MAY } from './permissions'
import {
  clients,
  type FieldTicket,
  fieldTickets,
  named,
  servicePoints,
  services,
  ticketTypes,
} from './records'

/** Lists without a connection show names, as the page would bring them. */
function shownOffline({ estado, historial_visitas, cue, ...ticket }: FieldTicket) {
  // From the visits only resultado goes along; the ids of service, type, client and site are
  // looked up and replaced by names.
  return flattenRow({
    estado,
    cue,
    historial_visitas: historial_visitas.map(({ resultado }) => ({ resultado })),
    servicio: named(services.find(ticket.servicio_id)),
    tipo_ticket: named(ticketTypes.find(ticket.tipo_ticket_id)),
    cliente: named(clients.find(ticket.cliente_id)),
    punto_servicio: named(servicePoints.find(ticket.punto_servicio_id)),
  })
}

/** Phones name the moment of the visit otherwise. */
syncTable('fs_tickets', {
  records: fieldTickets,
  permission: [MAY.work, MAY.seeTickets],
  // Undefined stands for no narrowing: whoever follows all tickets gets them all.
  ownOf: user => (followsAll(user) ? undefined : fieldTickets.where(isOwnOf(user))),
  toRow: ({ updated_at, fecha_agendada, ...ticket }) => ({
    id: ticket.id,
    updated_at,
    cliente_id: ticket.cliente_id,
    tipo_ticket_id: ticket.tipo_ticket_id,
    tecnico_id: ticket.tecnico_id,
    coordinador_id: ticket.coordinador_id,
    numero_ticket: ticket.numero_ticket,
    titulo: ticket.titulo,
    descripcion: ticket.descripcion,
    prioridad: ticket.prioridad,
    fecha_programada: fecha_agendada,
    ...shownOffline(ticket),
  }),
})

const seesAllClients = (user: StaffUser) => followsAll(user) || permissionsOf(user).includes(MAY.seeClients)

syncTable('fs_clientes', {
  records: clients,
  permission: [MAY.work, MAY.seeClients],
  ownOf: user => {
    if (seesAllClients(user)) return undefined
    // The set drops repeats: three tickets of one client still give that client once.
    const visited = new Set(fieldTickets.where(isOwnOf(user)).map(({ cliente_id }) => cliente_id))
    return clients.where(({ id }) => visited.has(id))
  },
})
