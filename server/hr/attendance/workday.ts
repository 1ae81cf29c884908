import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { minutesBetween, minutesOf, WEEKDAYS, type WorkScheduleRecord } from '@/hr/model/schedules'
import { round } from '@/lib/amounts'
import { dayIn, localDay, localTime, momentOf } from '../../core/days'

/** What somebody is to work on one day. */
export type Duty = Pick<WorkScheduleRecord, 'nombre' | 'hora_entrada' | 'hora_salida'> & {
  /** Minutes of lunch; null where it lasts as long as they take it. */
  colacion: number | null
  /** On a free day nobody is late, and every hour is one too many. */
  isDue: boolean
}
type Mark = { tipo: AttendanceMarkKind; momento: string }

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * 60
/** Nobody clocks in earlier than so long before their time. */
const EARLY = 4 * 60
/** Nor leaves a night's work later than so long after it. */
const LATE = 2 * 60
/** Until then an evening that grew long belongs to its day. */
const DAWN = 5 * 60

export const weekdayOf = (day: string): string =>
  WEEKDAYS[(new Date(`${day}T12:00:00Z`).getUTCDay() + 6) % 7]!.value

/** What a schedule asks for on a day. */
export const dutyUnder = (
  { nombre, hora_entrada, hora_salida, duracion_colacion_minutos, dias_laborales }: WorkScheduleRecord,
  day: string,
): Duty => ({
  nombre,
  hora_entrada,
  hora_salida,
  colacion: Number(duracion_colacion_minutos) || 0,
  isDue: dias_laborales.includes(weekdayOf(day)),
})

const endsNextDay = ({ hora_entrada, hora_salida }: Duty) => minutesOf(hora_salida) < minutesOf(hora_entrada)

/**
 * How long after its midnight a day of work ends, and the next begins: before 0 where the next one starts at the break of
 * dawn.
 */
function endOf(duty: Duty | undefined, next: Duty | undefined, isOpen: boolean): number {
  const entry = next ? minutesOf(next.hora_entrada) : DAY
  if (entry < EARLY) return entry - EARLY
  if (!duty || !endsNextDay(duty)) return isOpen ? DAWN : 0
  return next && endsNextDay(next) ? entry - EARLY : minutesOf(duty.hora_salida) + (isOpen ? LATE : 0)
}

/**
 * The day to which a mark belongs, and from when until when it does so. `isOpen` tells of a day whether somebody came and hasn't
 * left yet.
 */
export function workdayOf(
  moment: string,
  dutyOn: (day: string) => Duty | undefined,
  isOpen: (day: string) => boolean,
): { fecha: string; desde: string; hasta: string } {
  const end = (day: string) => endOf(dutyOn(day), dutyOn(dayIn(1, day)), isOpen(day))
  const today = localDay(moment)
  const before = dayIn(-1, today)
  const minute = minutesOf(localTime(moment).slice(11))
  const fecha = minute < end(before) ? before : minute - DAY >= end(today) ? dayIn(1, today) : today
  const endIn = (day: string) =>
    new Date(Date.parse(momentOf(dayIn(1, day), '00:00')) + end(day) * MINUTE).toISOString()
  return { fecha, desde: endIn(dayIn(-1, fecha)), hasta: endIn(fecha) }
}

const startOf = (day: string, time: string) => Date.parse(momentOf(day, time))

/** The moments at which work begins and ends, which may be on the next day. */
export function spanOf(date: string, from: string, until: string): [start: number, end: number] {
  const day = date.slice(0, 10)
  const last = minutesOf(until) < minutesOf(from) ? dayIn(1, day) : day
  return [startOf(day, from), startOf(last, until)]
}

/** Hours as they pass: the nights on which the clocks change have one more or less. */
export function hoursFrom(day: string, from: string, until: string): number {
  const [start, end] = spanOf(day, from, until)
  return round((end - start) / HOUR, 1)
}

/** Between two times as people read them, without their seconds. */
const minutesFrom = (one: string | number, other: string) =>
  Math.floor(Date.parse(other) / MINUTE) - Math.floor(new Date(one).getTime() / MINUTE)

/** What a day is worth by its marks: late from the first whole minute, overtime beyond the net hours that were due. */
export function dayFigures(fecha: string, marks: readonly Mark[], duty: Duty | undefined) {
  const at = (kind: AttendanceMarkKind) => marks.find(({ tipo }) => tipo === kind)?.momento
  const [entry, lunch, back, exit] = [
    at('entrada'),
    at('salida_colacion'),
    at('entrada_colacion'),
    at('salida'),
  ]
  if (!entry) return { estado: 'ausente', minutos_atraso: 0, horas_trabajadas: 0, horas_extra: 0 }

  const late = duty?.isDue ? Math.max(0, minutesFrom(startOf(fecha, duty.hora_entrada), entry)) : 0
  // Whoever forgot to mark their return was away for as long as they may.
  const untilExit = lunch && exit ? Math.max(0, minutesFrom(lunch, exit)) : 0
  const pause = lunch && back ? minutesFrom(lunch, back) : Math.min(untilExit, duty?.colacion ?? 0)
  const worked = exit ? Math.max(0, minutesFrom(entry, exit) - pause) : 0
  const planned = duty?.isDue
    ? minutesBetween(duty.hora_entrada, duty.hora_salida) - (duty.colacion ?? pause)
    : 0
  return {
    estado: late > 0 ? 'atraso' : 'presente',
    minutos_atraso: late,
    horas_trabajadas: round(worked / 60, 1),
    // Without a schedule nobody knows what would be too much.
    horas_extra: duty ? round(Math.max(0, worked - planned) / 60, 1) : 0,
  }
}
