/*
 * Works out which hours are free on a day and answers the webhooks by which bots list hours,
 * reserve one, and confirm or cancel an appointment. Each webhook validates the company first and
 * does the rest inside `asTenant`, where the collections are read and written. A reservation
 * doesn't rely on hours offered earlier: it calls `freeHours` again just before it creates the
 * appointment. Open calendars hear of reservations and answers through `announce`.
 */
import { samePhone } from '@/lib/phones'
import {
  type Appointment,
  type AvailabilityRule,
  appointmentStates,
  clashOf,
  clientOf,
  clockTime,
  minutesOf,
  overlaps,
  type Professional,
  professionalName,
  shortTime,
  stateOf,
  takesPlace,
  weekdays,
} from '@/messaging/model/appointments'
import { now } from '../../core/clock'
import { asTenant } from '../../core/context'
import { momentOf, today } from '../../core/days'
import { refused } from '../../core/refusals'
import { json } from '../../core/replies'
import {
  date,
  email,
  idOf,
  integer,
  matches,
  max,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { webhook } from '../../core/webhooks'
import { announce } from './announce'
import { appointments, availabilityRules, professionals } from './records'

const DAY = 86_400_000
/**
 * Negative for days gone by, 0 for today.
 */
const daysUntil = (day: string) => Math.round((Date.parse(day) - Date.parse(today())) / DAY)
/**
 * `getUTCDay` starts with Sunday as 0, while `weekdays` has to start with Monday: a Wednesday is
 * 3, and (3 + 6) % 7 gives place 2.
 */
const weekdayOf = (day: string): string => weekdays[(new Date(`${day}T12:00Z`).getUTCDay() + 6) % 7]!.value

/**
 * The hours that clients may have on a day, with the minutes of each. One rule that allows an hour is enough; a day that
 * any of them blocks is blocked. Rules bind bots alone: colleagues book as they like.
 */
export function freeHours(fecha: string, professional?: Professional): Map<string, number> {
  const free = new Map<string, number>()
  const rules = availabilityRules.where(({ activo }) => activo !== false)
  if (rules.some(({ fechas_bloqueadas }) => fechas_bloqueadas?.includes(fecha))) return free
  // These are the appointments of everybody, not just of `professional`, so the limit per day
  // counts them together.
  const taken = appointments.where(one => one.fecha === fecha && takesPlace(one))

  // The hour must still lie ahead, have fewer overlapping appointments than the rule allows, and
  // not clash with one of the day. If the professional has hours of their own, it must be one of
  // those; otherwise the fallback list holds just this hour and the test passes.
  const hasRoom = (rule: AvailabilityRule, hora_inicio: string, minutes: number) => {
    const hora_fin = clockTime(minutesOf(hora_inicio) + minutes)
    const block = { fecha, hora_inicio, hora_fin, id_profesional: professional?.id }
    return (
      Date.parse(momentOf(fecha, hora_inicio)) > now() &&
      taken.filter(one => overlaps(one, block)).length < (rule.max_citas_por_bloque ?? 1) &&
      (professional?.horarios_disponibles ?? [hora_inicio]).includes(hora_inicio) &&
      !clashOf(block, taken)
    )
  }
  for (const rule of rules) {
    const ahead = daysUntil(fecha)
    // Both limits of days ahead are inclusive. A rule without `dias_semana` opens no day, though
    // its blocked dates still count above.
    const isOpen =
      rule.dias_semana?.includes(weekdayOf(fecha)) &&
      ahead >= (rule.dias_anticipacion_min ?? 0) &&
      ahead <= (rule.dias_anticipacion_max ?? 30) &&
      taken.length < (rule.max_citas_por_dia ?? 10)
    if (!isOpen) continue
    const minutes = rule.duracion_bloque_minutos ?? 30
    // The first rule that frees an hour sets its minutes; later rules can add hours but not change
    // that length.
    for (const hour of rule.horarios_disponibles ?? [])
      if (!free.has(hour) && hasRoom(rule, hour, minutes)) free.set(hour, minutes)
  }
  // Pairs sort as text, which for hours with two digits is the order of the day. Bots get the
  // hours in this order.
  return new Map([...free].sort())
}

const DAY_AND_WHO = {
  empresa_id: [required, integer],
  fecha: [required, matches(/^\d{4}-\d\d-\d\d$/), date],
} as const
const hoursOf = (fecha: string, id?: number | null) => freeHours(fecha, professionals.find(id))

/** For bots, wherever they run: what they may offer, and what clients decide. */
export default [
  webhook('whatsapp.calendario.bots.horas', () => {
    const { empresa_id, fecha } = validate(DAY_AND_WHO)
    return asTenant(empresa_id, () => {
      // Validated only now because `idOf` looks in `professionals`, which must be those of this
      // company.
      const { id_profesional } = validate({ id_profesional: [optional, idOf(professionals)] })
      return { success: true, horas: [...hoursOf(fecha, id_profesional).keys()] }
    })
  }),

  // Of two clients who want the same hour, the second one hears which are left.
  webhook('whatsapp.calendario.bots.reservar', () => {
    const { empresa_id, ...asked } = validate({
      ...DAY_AND_WHO,
      hora: [required, matches(/^\d\d:\d\d$/)],
      cliente_nombre: [required, max(255)],
      cliente_telefono: [required, matches(/^\+?\d{6,20}$/)],
      cliente_email: [optional, email, max(255)],
    })
    return asTenant(empresa_id, () => {
      const { id_profesional } = validate({ id_profesional: [optional, idOf(professionals)] })
      const { hora, ...client } = asked
      // A bot that got no answer asks again.
      const own = appointments.first(
        one =>
          one.fecha === asked.fecha &&
          shortTime(one.hora_inicio) === hora &&
          samePhone(clientOf(one).telefono, asked.cliente_telefono) &&
          takesPlace(one),
      )
      // This has to come before the free hours are read: the client's own appointment may fill the
      // hour, and the repeated request would be refused.
      if (own) return { success: true, cita: own }
      const free = hoursOf(asked.fecha, id_profesional)
      const minutes = free.get(hora)
      // From this check to `create` nothing is awaited, so no other request in this process can
      // take the hour in between.
      if (minutes === undefined) {
        const message = `Las ${hora} ya no están disponibles.`
        return json({ success: false, message, horas: [...free.keys()] }, 422)
      }
      const professional = professionals.find(id_profesional)
      const cita = appointments.create({
        ...client,
        hora_inicio: hora,
        hora_fin: clockTime(minutesOf(hora) + minutes),
        estado: 'pendiente',
        id_profesional,
        profesional_nombre: professional ? professionalName(professional) : null,
      })
      announce(cita.id)
      return { success: true, cita }
    })
  }),

  webhook('whatsapp.calendario.bots.responder', () => {
    const { empresa_id, cita_id, estado } = validate({
      empresa_id: [required, integer],
      cita_id: [required, integer],
      estado: [required, oneOf('confirmada', 'cancelada')],
    })
    return asTenant(empresa_id, () => {
      const cita: Appointment = appointments.findOrFail(cita_id)
      const present = stateOf(cita)
      // A cancelled appointment is final for bots; the refusal names the state it is in.
      if (!['pendiente', 'confirmada', 'reprogramada'].includes(present))
        throw refused(`Esta cita ya está ${appointmentStates.label(present).toLowerCase()}.`)
      announce(cita_id)
      return { success: true, cita: appointments.update(cita_id, { estado }) }
    })
  }),
]
