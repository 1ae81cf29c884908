/*
 * Turns the board's rows into events for the calendar. A row with visits gives an event for each
 * visit that has a readable closing date, and a row without visits gives one for its assignment.
 * Each event carries its row and visit along, so whoever opens it needs no second look-up.
 */
import { toDate } from '@/lib/format'
import type { IncidentVisitRecord } from '@/servicedesk/model/incident'
import { type BoardRow, merchantOf, visitsOf } from '@/servicedesk/terreno/boardRow'
import type { Tone } from '@/ui/Badge'
import type { CalendarEvent } from '@/ui/calendar/events'

/** A visit that was closed, or an assignment that nobody has followed up yet: that one has number 0 and no visit. */
export type FieldEvent = CalendarEvent & {
  row: BoardRow
  visit: IncidentVisitRecord | null
  number: number
  visits: number
  kind: keyof typeof EVENT_KINDS
}

/**
 * The keys double as values of `resultado`, which is how a visit finds its mark and tone. A null
 * legend keeps a kind out of the calendar's counts, though its events are still drawn.
 */
export const EVENT_KINDS = {
  exitoso: { mark: '✅', legend: 'Éxito', tone: 'success' },
  sin_exito: { mark: '❌', legend: 'Sin Éxito', tone: 'error' },
  en_espera: { mark: '⏳', legend: 'En Espera', tone: 'warning' },
  asignado: { mark: '📋', legend: 'Asignados', tone: 'info' },
  pendiente: { mark: '🔘', legend: null, tone: 'neutral' },
} as const satisfies Record<string, { mark: string; legend: string | null; tone: Tone }>

export const labelOf = ({ ticket_qpl_interno, incidente }: BoardRow) =>
  ticket_qpl_interno ? `QPL:${ticket_qpl_interno}` : `Inc:${incidente}`

/**
 * A missing or unknown result becomes 'pendiente'. `in` would also accept inherited names such as
 * 'toString'.
 */
const kindOf = ({ resultado }: IncidentVisitRecord) =>
  resultado && Object.hasOwn(EVENT_KINDS, resultado) ? resultado : 'pendiente'

function eventsOf(row: BoardRow): FieldEvent[] {
  const name = `${labelOf(row)} - ${merchantOf(row)}`
  const visits = visitsOf(row)
  if (visits.length === 0) {
    // The incident's creation stands in for a missing assignment date.
    const start = row.fecha_asignacion_tecnico || row.created_at
    if (!start || !toDate(start)) return []
    const { mark, tone } = EVENT_KINDS.asignado
    const title = `${mark} ${name}`
    return [
      {
        id: `${row.id}-assign`,
        title,
        start,
        tone,
        row,
        visit: null,
        number: 0,
        visits: 0,
        kind: 'asignado',
      },
    ]
  }
  return visits.flatMap((visit, index) => {
    const start = visit.fecha_cierre
    // A visit that isn't closed gives no event but still counts in `visits`. A row with only open
    // visits gives none, as the assignment is used just for rows without visits.
    if (!start || !toDate(start)) return []
    // The index is that of the full list, so skipped visits don't shift it: with the first still
    // open, the second is V2.
    const number = visit.numero_visita ?? index + 1
    const kind = kindOf(visit)
    const { mark, tone } = EVENT_KINDS[kind]
    const title = `${mark} V${number} ${name}`
    // Built from row and number, the id stays the same after a refresh, and the calendar finds its
    // open event by it. Numbers therefore have to differ within a row.
    return { id: `${row.id}-v${number}`, title, start, tone, row, visit, number, visits: visits.length, kind }
  })
}

export const fieldEvents = (rows: readonly BoardRow[]): FieldEvent[] => rows.flatMap(eventsOf)
