/*
 * Keeps the list of tickets that a technician put aside for the day, and the routes to show, fill,
 * reorder and trim it. An entry holds only the two ids and a place; the ticket itself is looked up
 * at every reading. dayOf joins the two and decides what belongs to the day, so showing,
 * reordering and clearing all start from it. dayTicket turns a ticket into the short form that the
 * page gets.
 */
import { destinationOf, workPlace } from '@/fieldservice/model/place'
import { isFinished } from '@/fieldservice/model/tickets'
import type { DayTicket, FieldServiceJornadaItem } from '@/fieldservice/technician/jornadaItem'
import { collection, type Saved, type Stored } from '../../core/records'
import { back, page } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { integer, list, max, required, validate } from '../../core/validation'
import { addedToDay } from '../../servicedesk/day/workList'
import { inOwnCompany, PANEL } from '../addresses'
import { MAY } from '../permissions'
import { type FieldTicket, fieldTickets, shownTicket } from '../records'

const DAY = [MAY.work, MAY.seeDay]

/** What a technician put aside for the day. */
type DayEntry = Stored & {
  /**
   * Compared with the ticket's present tecnico_id at every reading; it stays as it was when the
   * ticket changes hands.
   */
  tecnico_id: number
  ticket_id: number
  /** What was added since the last ordering has none and stands at the end. */
  orden?: number
}
export const dayEntries = collection<DayEntry>('fs_jornada')

/**
 * Without a place an entry counts as infinitely far back. The sort must compare for equality
 * first, because Infinity minus Infinity is NaN; equal places fall back to the lower id, which is
 * the order of adding.
 */
const placeOf = ({ orden = Number.POSITIVE_INFINITY }: DayEntry) => orden

/** In their order. What was given to somebody else since is no longer his to visit. */
export const dayOf = ({ id }: StaffUser): { entry: DayEntry; ticket: Saved<FieldTicket> }[] =>
  dayEntries
    .where({ tecnico_id: id })
    .sort((one, other) =>
      placeOf(one) === placeOf(other) ? one.id - other.id : placeOf(one) - placeOf(other),
    )
    .flatMap(entry => {
      // A ticket that is gone or has changed hands is skipped, but its entry remains stored. If
      // the ticket comes back to the same technician, it shows again at its old place.
      const ticket = fieldTickets.find(entry.ticket_id)
      return ticket?.tecnico_id === id ? [{ entry, ticket }] : []
    })

/**
 * Expects the stored record, as it calls shownTicket itself. An empty nombre also gives way to
 * razon_social, and the address is null unless the place has a direccion or the ticket describes
 * its location.
 */
export function dayTicket(stored: Saved<FieldTicket>): DayTicket {
  const ticket = shownTicket(stored)
  const { punto_servicio: point, ubicacion_descripcion, cliente } = ticket
  const place = workPlace(ticket)
  return {
    id: ticket.id,
    numero_ticket: ticket.numero_ticket,
    tipo_ticket_nombre: ticket.tipo_ticket?.nombre,
    cerrado: isFinished(ticket),
    prioridad: ticket.prioridad,
    estado: ticket.estado,
    punto_servicio_nombre: point?.nombre,
    cliente_nombre: cliente?.nombre || cliente?.razon_social,
    // A commune alone is no place to drive to.
    direccion_completa: place?.direccion || ubicacion_descripcion ? destinationOf(ticket) : null,
    fecha_agendada: ticket.fecha_agendada,
    codigo_referencia: point?.codigo_referencia,
    latitud: place?.latitud,
    longitud: place?.longitud,
  }
}

export default [
  get('fieldservice.tecnico.mi-jornada', { path: `${PANEL}/mi-jornada`, permission: DAY }, visit => {
    inOwnCompany(visit)
    const items = dayOf(visit.user).map(
      ({ entry, ticket }): FieldServiceJornadaItem => ({ jornada_id: entry.id, data: dayTicket(ticket) }),
    )
    return page('fieldservice/technician/FieldServiceMiJornada', { items })
  }),

  post(
    'fieldservice.tecnico.mi-jornada.agregar',
    { path: `${PANEL}/mi-jornada/agregar`, permission: DAY },
    visit => {
      inOwnCompany(visit)
      const { tickets } = validate({
        tickets: [required, list, max(200)],
        'tickets.*': [required, integer],
      })
      const { user } = visit
      // Ids of other people's, finished or unknown tickets drop out here without an error.
      const open = fieldTickets.where(
        ticket => tickets.includes(ticket.id) && ticket.tecnico_id === user.id && !isFinished(ticket),
      )
      // Read from the entries and not from dayOf, so that hidden ones count as known too.
      const known = new Set(dayEntries.where({ tecnico_id: user.id }).map(({ ticket_id }) => ticket_id))
      // In the order in which they were chosen.
      const added = tickets.filter(id => !known.has(id) && open.some(ticket => ticket.id === id))
      // The set removes an id sent twice. With 2, 5 and 10 in the day, a request for 3, 1, 2, 6,
      // 13, 3 creates entries for 3 and 1 when 6 is a colleague's and 13 is closed.
      transaction(() => {
        for (const ticket_id of new Set(added)) dayEntries.create({ tecnico_id: user.id, ticket_id })
      })
      // The first number includes tickets that were in the day already: the same request gives 3
      // (tickets 1, 2 and 3) out of 5 different ones.
      return back().with({ success: addedToDay(open.length, new Set(tickets).size) })
    },
  ),

  post(
    'fieldservice.tecnico.mi-jornada.reordenar',
    { path: `${PANEL}/mi-jornada/reordenar`, permission: DAY },
    visit => {
      inOwnCompany(visit)
      const { orden } = validate({ orden: [required, list], 'orden.*': [integer] })
      transaction(() => {
        for (const { entry } of dayOf(visit.user)) {
          // The index in the sent list becomes the place, starting at 0. Ids that are not in this
          // user's day change nothing and merely leave a gap. An entry left out keeps its former
          // place, so two may share a number until the next ordering.
          const next = orden.indexOf(entry.id)
          // An entry that joined the day meanwhile stays at its end.
          if (next !== -1 && next !== entry.orden) dayEntries.update(entry.id, { orden: next })
        }
      })
      return { success: true }
    },
  ),

  del(
    'fieldservice.tecnico.mi-jornada.quitar',
    { path: `${PANEL}/mi-jornada/{jornadaId}`, permission: DAY },
    visit => {
      inOwnCompany(visit)
      // An entry of somebody else is left alone, with the same answer as for one that is gone.
      const entry = dayEntries.find(visit.params.jornadaId)
      // Another device may have removed it first.
      if (entry?.tecnico_id === visit.user.id) dayEntries.remove(entry.id)
      return back()
    },
  ),

  post(
    'fieldservice.tecnico.mi-jornada.limpiar',
    { path: `${PANEL}/mi-jornada/limpiar`, permission: DAY },
    visit => {
      inOwnCompany(visit)
      transaction(() => {
        // dayOf has built its array before the loop starts, so removing entries does not disturb
        // the walk.
        for (const { entry, ticket } of dayOf(visit.user)) {
          if (isFinished(ticket)) dayEntries.remove(entry.id)
        }
      })
      return back()
    },
  ),
]
