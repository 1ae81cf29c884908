/*
 * Keeps the bookings of visits, turns them into calendar events and lets the desk change their
 * state or technician. A booking holds a date or some weekdays; one function works out its days,
 * and the events, the statistics and the closing of visits all rely on it. Bookings and incidents
 * affect each other: sending a technician can hand over the incident, and an incident that closes
 * ends the visits still ahead. That second path is a hook which is registered when the module
 * loads. Technicians hear of changes by notice, and the desk's decisions are also recorded on the
 * incident.
 */
import {
  BOOKING_COLOURS,
  type BookingEvent,
  bookingStates,
  type VisitBooking,
} from '@/servicedesk/model/booking'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { VISIT_DAYS } from '@/servicedesk/model/incident'
import { CHILE_ID, communes, regionsOf } from '../../accounts/geography/records'
import { dayIn, localDay, shownDay, today } from '../../core/days'
import type { Fields } from '../../core/fields'
import { collection, type Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, patch, urlOf } from '../../core/routes'
import { permissionsOf, type StaffUser, technicians } from '../../core/staff'
import { date, integer, max, oneOf, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { recordActivity } from '../incidents/activities'
import { givenTo } from '../incidents/page/assignment'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { providers } from '../tickets/records'

/**
 * The ids serve the filters of the calendar; motivo is the reason given with a state.
 */
type Booking = VisitBooking & {
  id_proveedor?: number | null
  id_region?: number | null
  id_comuna?: number | null
  motivo?: string | null
}

/**
 * A booking created without a state waits as pendiente.
 */
export const bookings = collection<Booking>('qpl_reservas', { defaults: { estado: 'pendiente' } })

const sees = { permission: MAY.seeBookings }

/** The days on which a visit may take place: of several weekdays the next of each. */
function daysOf(booking: Saved<Booking>): string[] {
  // A fixed booking without a date has no days, and so never appears in the calendar.
  if (booking.tipo_agendamiento === 'fecha_fija') return [booking.fecha_reserva ?? ''].filter(Boolean)
  // Counted from the day the booking was made, not from today, so its days stay put as time
  // passes. Made on a Wednesday for lunes and miercoles, it stands on that same Wednesday and on
  // the Monday five days later.
  const first = localDay(booking.created_at)
  const names = new Set(booking.dias_semana_rango ?? [])
  return Array.from({ length: 7 }, (_, index) => dayIn(index, first)).filter(day => {
    // getUTCDay() starts with Sunday as 0, VISIT_DAYS with Monday: Monday goes from 1 to 0, Sunday
    // from 0 to 6.
    const weekday = (new Date(`${day}T00:00:00Z`).getUTCDay() + 6) % 7
    return names.has(VISIT_DAYS[weekday]!)
  })
}

/** What a calendar shows of a booking between two days, the last one excluded. */
function eventsOf(booking: Saved<Booking>, from: string, until: string): BookingEvent[] {
  // Days are ISO texts, so comparing them as text follows the calendar. A visit without
  // hora_inicio is shown from 09:00. The end stays null unless hora_fin is later than hora_inicio:
  // from 10:00 to 09:00 gives an event without an end.
  const { id, estado, nombre_comercio, hora_inicio, hora_fin, tipo_agendamiento } = booking
  return daysOf(booking)
    .filter(day => day >= from && day < until)
    .map(day => ({
      // Its green is close to that of a confirmed one.
      title: `${estado === 'completada' ? '✓ ' : ''}${nombre_comercio || `Reserva #${id}`}`,
      start: `${day}T${hora_inicio || '09:00'}`,
      end: hora_fin && hora_fin > (hora_inicio ?? '') ? `${day}T${hora_fin}` : null,
      backgroundColor: BOOKING_COLOURS[estado] ?? null,
      classNames: tipo_agendamiento === 'fecha_fija' ? [] : ['rango-dias'],
      extendedProps: { reserva_id: id, hora_inicio, hora_fin },
    }))
}

const FILTERS = ['id_proveedor', 'id_region', 'id_comuna', 'id_tecnico', 'estado'] as const

/**
 * A filter that is absent or empty lets everything through. Both sides are compared as text,
 * because ids are numbers in the record and text in the query; a booking without a value fails a
 * filter that is set.
 */
const isWanted = (query: Fields) => (booking: Booking) =>
  FILTERS.every(name => !query[name] || String(booking[name] ?? '') === String(query[name]))

/** The technician sees on the incident what the calendar says. */
const tell = (booking: Booking, user: StaffUser, what: string) => {
  const incident = incidents.find(booking.id_incidente)
  // A booking without an incident has nowhere to record this, and is passed over.
  if (incident) recordActivity(incident, user, 'visita', `Reserva #${booking.id}: ${what}`)
}

/** Tells the technician who has the visit. */
function tellTechnician(booking: Booking, titulo: string): void {
  const { id_tecnico, id_incidente, nombre_comercio, fecha_reserva, dias_semana_rango } = booking
  if (!id_tecnico) return
  // The link opens the incident in the technician's own panel, so it is added only if the incident
  // is theirs.
  const isOwn = incidents.find(id_incidente)?.tecnico_qpl_id === id_tecnico
  const day =
    booking.tipo_agendamiento === 'fecha_fija' ? shownDay(fecha_reserva) : dias_semana_rango?.join(', ')
  const hours = [booking.hora_inicio, booking.hora_fin].filter(Boolean).join(' a ')
  notify({
    usuario_id: id_tecnico,
    tipo: 'asignacion',
    titulo,
    mensaje: [nombre_comercio, day, hours].filter(Boolean).join(' · '),
    url: isOwn ? urlOf('qpl.mi-panel.ver-incidente', { incidente: id_incidente! }) : undefined,
  })
}

/** Whoever is sent finds the incident of the visit among their work. */
function giveIncident({ id_incidente }: Booking, technician: { id: number }, author: StaffUser): void {
  const incident = incidents.find(id_incidente)
  if (!incident || incident.tecnico_qpl_id === technician.id) return
  // An author who may not edit incidents can still send the technician, but the incident stays
  // with whoever has it and the notice carries no link.
  if (permissionsOf(author).includes(MAY.editIncidents))
    incidents.update(incident.id, givenTo(technician, incident))
}

/**
 * States in which somebody is still expected to go. Bookings in other states keep them when the
 * incident closes.
 */
const AHEAD = ['pendiente', 'confirmada']

/** The calendar shows no visit ahead for an incident that is over, and nobody else sets out for it. */
incidents.whenSaved(({ action, record, before }) => {
  // Only the step from open to closed matters: new and removed incidents, and later saves of a
  // closed one, change no booking.
  if (action === 'removed' || !before || countsAsClosed(before.estado) || !countsAsClosed(record.estado))
    return
  // True if the save that closes the incident also adds a visit.
  const isVisited = record.historial_visitas.visitas.length > before.historial_visitas.visitas.length
  for (const booking of bookings.where({ id_incidente: record.id })) {
    if (!AHEAD.includes(booking.estado)) continue
    // On a later day nobody will come.
    const isMade = isVisited && daysOf(booking).some(day => day <= today())
    // With a visit added, a booking for today or earlier becomes completada and one for tomorrow
    // cancelada; without one both are cancelled. A booking by weekdays needs just one of its days
    // to have come.
    bookings.update(
      booking.id,
      isMade
        ? { estado: 'completada' }
        : { estado: 'cancelada', motivo: `El incidente ${record.incidente} se cerró` },
    )
    // Whoever has the incident hears of its end.
    if (booking.id_tecnico !== before.tecnico_qpl_id)
      tellTechnician(booking, 'Ya no hay que ir a esta visita')
  }
})

/** Nobody has to go there any more. */
const CALLED_OFF = ['cancelada', 'reprogramada']

/**
 * Reading and changing ask for the same permission; only handing over the incident needs a further
 * one.
 */
export default [
  get('qpl.calendario.index', sees, () =>
    page('servicedesk/bookings/VisitBookingCalendar', {
      proveedores: providers.all().map(({ id, nombre }) => ({ id, nombre })),
      regiones: regionsOf(CHILE_ID).map(({ id, nombre }) => ({ id, nombre })),
      comunas: communes
        .all()
        .map(({ id, nombre, region_id }) => ({ id, nombre, id_region: region_id }))
        .sort((a, b) => a.nombre.localeCompare(b.nombre, 'es')),
      tecnicos: technicians().map(({ id, name }) => ({ id, name })),
    }),
  ),

  get('qpl.calendario.eventos', sees, ({ query }) => {
    // The input is the query, as these requests carry their dates in the address. The end day
    // itself is not shown.
    const { start, end } = validate({ start: [required, date], end: [required, date] }, { input: query })
    return {
      success: true,
      eventos: bookings
        .all()
        .filter(isWanted(query))
        .flatMap(booking => eventsOf(booking, start, end)),
    }
  }),

  get('qpl.calendario.estadisticas', sees, ({ query }) => {
    const { fecha_inicio, fecha_fin } = validate(
      { fecha_inicio: [required, date], fecha_fin: [required, date] },
      { input: query },
    )
    // Counts bookings, not events: one that stands on two weekdays within the range counts once.
    // Here too the last day is excluded.
    const shown = bookings.all().filter(booking => eventsOf(booking, fecha_inicio, fecha_fin).length > 0)
    // A rescheduled booking is part of the total but has no figure of its own, so the four states
    // can add up to less.
    const inState = (state: string) => shown.filter(({ estado }) => estado === state).length
    const isFixed = ({ tipo_agendamiento }: Booking) => tipo_agendamiento === 'fecha_fija'
    return {
      success: true,
      estadisticas: {
        total: shown.length,
        pendientes: inState('pendiente'),
        confirmadas: inState('confirmada'),
        completadas: inState('completada'),
        canceladas: inState('cancelada'),
        por_tipo: {
          fecha_fija: shown.filter(isFixed).length,
          rango_dias: shown.filter(booking => !isFixed(booking)).length,
        },
      },
    }
  }),

  get('qpl.calendario.retiros.show', sees, ({ params }) => ({
    success: true,
    reserva: bookings.findOrFail(params.retiro),
  })),

  patch(
    'qpl.calendario.retiros.estado',
    { path: '/qpl/calendario/retiros/{retiro}/estado', ...sees },
    ({ params, user }) => {
      const booking = bookings.findOrFail(params.retiro)
      const { estado, motivo } = validate(
        { estado: [required, oneOf(...bookingStates.values)], motivo: [optional, max(1000)] },
        { record: booking },
      )
      bookings.update(booking.id, { estado, motivo })
      // Only a change is told: cancelling a booking that is already cancelled sends no second
      // notice.
      if (CALLED_OFF.includes(estado) && estado !== booking.estado)
        tellTechnician(booking, `Visita ${bookingStates.label(estado).toLowerCase()}`)
      tell(booking, user, [bookingStates.label(estado).toLowerCase(), motivo].filter(Boolean).join(', '))
      return { success: true }
    },
  ),

  patch(
    'qpl.calendario.retiros.tecnico',
    { path: '/qpl/calendario/retiros/{retiro}/tecnico', ...sees },
    ({ params, user }) => {
      const booking = bookings.findOrFail(params.retiro)
      const { id_tecnico } = validate(
        { id_tecnico: [required, integer] },
        { record: booking, labels: { id_tecnico: 'técnico' } },
      )
      const technician = technicians().find(({ id }) => id === id_tecnico)
      // The list of technicians is read now, so a person who has left it since the page was opened
      // is refused.
      if (!technician) throw invalid({ id_tecnico: 'Esta persona ya no es técnico.' })
      const incident = incidents.find(booking.id_incidente)
      if (countsAsClosed(incident?.estado))
        throw refused(`El incidente ${incident?.incidente} ya está cerrado: no hace falta ir.`)
      // Comes before the notices, because tellTechnician() adds the link only once the incident
      // belongs to the technician.
      giveIncident(booking, technician, user)
      // Uses the booking as read before the update, which still names the earlier technician. If
      // there was none, no notice goes out.
      if (booking.id_tecnico !== id_tecnico) tellTechnician(booking, 'Visita reasignada a otra persona')
      // The updated record names the new technician, so the notice reaches them. Sending the same
      // person again repeats it.
      tellTechnician(bookings.update(booking.id, { id_tecnico }), 'Visita asignada')
      tell(booking, user, `asignada a ${technician.name}`)
      return { success: true }
    },
  ),
]
