/*
 * Takes a provider's technician through a ticket: taking it, arriving and closing the visit. Each
 * step fetches the ticket through ownTicket, checks its stage and moves on through goOn, which
 * adds an entry to cambios; the next step reads its stage from those entries. Closing also writes
 * to the incident: serials and receipt for a pick-up, and in either case the history and its end
 * through endIncident. The steps have to come in this order, and a repeated take or arrival
 * changes nothing.
 */
import { stageByChanges } from '@/servicedesk/model/visitStage'
import { holdsWork } from '../../accounts/users/openWork'
import type { Visit } from '../../core/context'
import { localTime } from '../../core/days'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { recordActivity } from '../incidents/activities'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { makeReceipt } from '../receipts/receipts'
import { takeBack } from '../serials/serials'
import { endingOf, visitOf } from '../visit/closing'
import { sendsTechnicians, visitor } from '../visit/formerHands'
import { outlivesAccount } from '../visit/lastVisits'
import { readClosing } from '../visit/readClosing'
import { endIncident } from './ending'
import { type ProviderTicket, providerTickets } from './records'

holdsWork('ticket de proveedor', 'tickets de proveedor', person =>
  providerTickets.count(one => one.tecnico_id === person && stageByChanges(one.cambios) !== 'cerrado'),
)
// Narrower than the count above: a ticket that is assigned but not yet taken is open work, though
// nobody is on the way for it.
sendsTechnicians(providerTickets, 'tecnico_id', ({ cambios }) =>
  ['tomar_ticket', 'en_sitio'].includes(stageByChanges(cambios)),
)

function ownTicket({ user, params }: Visit): Saved<ProviderTicket> {
  const ticket = providerTickets.findOrFail(params.id)
  if (ticket.tecnico_id === user.id) return ticket
  throw refused(`El ticket ${ticket.numero_ticket} está asignado a otro técnico.`)
}

function goOn(
  visit: Visit,
  ticket: Saved<ProviderTicket>,
  tipo_cambio: string,
  news: Partial<ProviderTicket>,
) {
  const { latitud, longitud } = sentPosition()
  // Entries are numbered from 1 by the length of the list: after two of them the next id is 3.
  const change = {
    id: ticket.cambios.length + 1,
    tipo_cambio,
    created_at: madeAt(visit, ticket),
    latitud,
    longitud,
  }
  // State and entry go into one update, so that estado_tecnico and the stage read from cambios
  // move together.
  providerTickets.update(ticket.id, { ...news, cambios: [...ticket.cambios, change] })
}

function take(visit: Visit) {
  const ticket = ownTicket(visit)
  const stage = stageByChanges(ticket.cambios)
  if (stage === 'tomar_ticket') return back()
  if (stage !== 'inicio') throw refused(`Ya registraste tu llegada del ticket ${ticket.numero_ticket}.`)
  goOn(visit, ticket, 'tomar_ticket', { estado_tecnico: 'en_ruta' })
  return back()
}

function arrive(visit: Visit) {
  const ticket = ownTicket(visit)
  const stage = stageByChanges(ticket.cambios)
  if (stage === 'en_sitio') return back()
  if (stage !== 'tomar_ticket') throw refused('Para registrar tu llegada, primero toma el ticket.')
  goOn(visit, ticket, 'en_sitio', { estado: 'en_sitio', estado_tecnico: 'en_sitio' })
  return back()
}

/**
 * A local time of 2031-05-04T09:07:30 becomes 04/05/2031 09:07. Text without this shape would
 * throw, as the match is taken for granted.
 */
const inWords = (moment: string) => {
  const [, year, month, day, time] = /^(\d+)-(\d+)-(\d+)T(\d+:\d+)/.exec(localTime(moment))!
  return `${day}/${month}/${year} ${time}`
}

function close(request: Visit) {
  const ticket = ownTicket(request)
  // Comes before the form is read and photos are claimed, so a closing that is sent twice changes
  // nothing the second time.
  if (stageByChanges(ticket.cambios) !== 'en_sitio') {
    throw refused(`El ticket ${ticket.numero_ticket} no está en sitio: la visita no se puede cerrar.`)
  }
  const closing = readClosing(request.user, request.input, { needsPhotos: false })
  // Has to precede visitOf, which claims the photos: after this refusal they are still free.
  if (closing.result === 'en_espera') throw refused('Un ticket no puede quedar en espera.')
  const visit = visitOf(request, ticket, closing)
  // A ticket whose incident can't be found is still closed, but without history, receipt or
  // serials taken back.
  const incident = incidents.find(ticket.qpl_incidente_id)
  const what = `Visita del ticket ${ticket.numero_ticket} ${endingOf(visit)}`
  if (incident) recordActivity(incident, request.user, 'visita', what)
  if (closing.result === 'sin_exito') {
    const { observaciones } = visit
    goOn(request, ticket, 'cierre', { estado: 'atendido', estado_tecnico: 'finalizado', observaciones })
    if (incident) endIncident(incident, ticket, visit, what)
    return back()
  }
  const { receiver, signatures, devices } = closing
  // cantidad_equipos comes from the list of devices, so two serials give '2'. What the receiver
  // didn't tell is stored as empty text.
  goOn(request, ticket, 'cierre', {
    estado: 'completado',
    estado_tecnico: 'finalizado',
    datos_retiro: {
      nombre_entrega: receiver.nombre ?? '',
      tipo_contacto: receiver.tipo ?? '',
      contacto_entrega: receiver.contacto ?? '',
      cantidad_equipos: String(devices.length),
      series: devices.map(({ serie }) => serie),
      fotos: visit.fotos,
      firma_entrega: signatures.entrega,
      firma_tecnico: signatures.tecnico,
      fecha_retiro: inWords(visit.fecha_cierre!),
    },
  })
  if (!incident) return back()
  takeBack(devices, visit, incident)
  const receipt = makeReceipt(incident, { ...visit, ticket_id: ticket.id })
  providerTickets.update(ticket.id, { cue: receipt })
  // The new receipt first goes in front of the earlier ones; endIncident then gets the updated
  // incident and adds the visit to it.
  endIncident(incidents.update(incident.id, { cues: [receipt, ...incident.cues] }), ticket, visit, what)
  return back()
}

export default [
  post('qpl.mi-panel.tomar-ticket-ticket', { path: '{id}', permission: MAY.work, guard: visitor }, take),
  outlivesAccount(
    post('qpl.mi-panel.en-sitio-ticket', { path: '{id}', permission: MAY.work }, arrive),
    providerTickets.name,
  ),
  outlivesAccount(
    post('qpl.mi-panel.cerrar-ticket', { path: '{id}', permission: MAY.work }, close),
    providerTickets.name,
  ),
]
