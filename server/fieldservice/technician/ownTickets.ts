/*
 * Gives a technician two lists: the work at hand and the history. Both start from the tickets that
 * carry his id now, turned into their shown form before searching and filtering. The history adds
 * tickets that have passed to a colleague but on which he made a visit, marked with his own result
 * in estado_propio. Rows are cut to a page first and shortened by inShort afterwards.
 */
import { isFinished } from '@/fieldservice/model/tickets'
import { type DayFilter, fitsDay } from '@/shell/visits/dayFilter'
import { dayOf as calendarDay, localDay, today } from '../../core/days'
import { filtered, linked, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { inOwnCompany, PANEL } from '../addresses'
import { MAY } from '../permissions'
import { type FieldTicket, fieldTickets, shownTicket } from '../records'
import { dayEntries } from './dayQueue'

const HISTORY = [MAY.work, MAY.seeHistory]

const ownOf = ({ id }: StaffUser) => fieldTickets.where({ tecnico_id: id }).map(shownTicket)
/**
 * Taken from ownOf, so the searches and filters below follow whatever shownTicket returns.
 */
type OwnTicket = ReturnType<typeof ownOf>[number]

/**
 * Shared by both lists; the work list adds the address of the site.
 */
const SEARCH = [
  'numero_ticket',
  'titulo',
  ({ cliente }: OwnTicket) => cliente?.nombre,
  ({ punto_servicio }: OwnTicket) => punto_servicio?.nombre,
] as const

/**
 * Undefined for a ticket without a date; the list of days sent to the page turns that into null.
 */
const plannedDay = ({ fecha_agendada }: Pick<FieldTicket, 'fecha_agendada'>) =>
  fecha_agendada ? calendarDay(fecha_agendada) : undefined

/** Quick filters are for what is still to be done. */
const fitsQuickFilter = (ticket: OwnTicket, filter: string) =>
  !isFinished(ticket) && fitsDay(plannedDay(ticket), filter as DayFilter, new Date(`${today()}T12:00`))

/**
 * A finished ticket without a closing date is judged by its last change instead.
 */
const wasFinishedToday = ({ fecha_cierre, updated_at }: Saved<FieldTicket>) =>
  localDay(fecha_cierre || updated_at) === today()

/**
 * Translates the result of a visit into the state of a ticket, so that one filter can compare
 * both.
 */
const ENDINGS: Record<string, string> = { exitoso: 'resuelto_exitoso', sin_exito: 'resuelto_sin_exito' }

/** A colleague may have it by now: the visit that was made there, and its trip, stay with whoever made them. */
const visitedBefore = ({ id }: StaffUser) =>
  fieldTickets
    .where(({ tecnico_id }) => tecnico_id !== id)
    .flatMap(ticket => {
      // The last of his own visits counts, even if a colleague has made later ones.
      const own = ticket.historial_visitas.findLast(({ tecnico_datos }) => tecnico_datos?.id === id)
      // A result that ENDINGS lacks passes through unchanged. Without a visit of his, or with one
      // that has no result, this is undefined and the ticket is left out.
      const estado_propio = ENDINGS[own?.resultado ?? ''] ?? own?.resultado
      return estado_propio ? [{ ...shownTicket(ticket), estado_propio }] : []
    })

/** The history of changes would weigh more than the rest of the list. */
const inShort = (ticket: OwnTicket) => ({ ...ticket, historial: null, campos_dinamicos: null })

export default [
  get('fieldservice.tecnico.mis-incidentes', { path: `${PANEL}/tickets`, permission: MAY.work }, visit => {
    inOwnCompany(visit)
    // Kept apart from rows because the days for the page are counted from it: a search or filter
    // must not shrink them.
    const own = ownOf(visit.user).filter(ticket => !isFinished(ticket) || wasFinishedToday(ticket))
    const rows = filtered(own, {
      search: [...SEARCH, ({ punto_servicio }) => punto_servicio?.direccion],
      filters: ['estado', { filtro: fitsQuickFilter }],
    })
    // What is still to be done comes first, by its date.
    const urgency = (ticket: OwnTicket) =>
      `${isFinished(ticket) ? 1 : 0}${ticket.fecha_agendada || '9'}${ticket.id}`
    // Compared as text: an open ticket 4 without a date gives "094", a finished ticket 7 without
    // one "197". The 9 puts undated work behind dates that start with 2. Sorting has to come
    // before paging, or it would order just the rows within a page.
    rows.sort((one, other) => urgency(one).localeCompare(urgency(other)))
    const { data, meta } = paginated(rows)
    return page('fieldservice/technician/FieldServiceMisIncidentes', {
      tickets: { data: data.map(inShort), meta },
      enJornada: dayEntries.where({ tecnico_id: visit.user.id }).map(({ ticket_id }) => ticket_id),
      fechas: own.filter(ticket => !isFinished(ticket)).map(ticket => plannedDay(ticket) ?? null),
      filters: sentFilters(),
    })
  }),

  get('fieldservice.tecnico.historial', { path: `${PANEL}/historial`, permission: HISTORY }, visit => {
    inOwnCompany(visit)
    const isPast = (ticket: OwnTicket) => isFinished(ticket) || ticket.estado === 'en_espera'
    const { filtro } = visit.query
    // No ticket can come twice: the first source needs his id as tecnico_id, the second needs a
    // different one.
    const rows = filtered<OwnTicket & { estado_propio?: string }>(
      [
        // Work on hold is still to be done: it is shown to those who ask for it.
        ...ownOf(visit.user).filter(filtro === 'en_espera' ? isPast : isFinished),
        ...visitedBefore(visit.user),
      ],
      {
        search: [...SEARCH],
        filters: [
          {
            // His own result goes before the state of the ticket. The wanted word is translated
            // too: exitoso finds resuelto_exitoso, while en_espera is not in ENDINGS and is
            // compared as it is.
            filtro: ({ estado, estado_propio }, wanted) =>
              (estado_propio ?? estado) === (ENDINGS[wanted] ?? wanted),
          },
        ],
        sort: '-updated_at',
      },
    )
    const tickets = linked(rows)
    return page('fieldservice/technician/FieldServiceHistorial', {
      tickets: { ...tickets, data: tickets.data.map(inShort) },
      filters: sentFilters(),
    })
  }),
]
