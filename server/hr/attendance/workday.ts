import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { minutesBetween, minutesOf, WEEKDAYS, type WorkScheduleRecord } from '@/hr/model/schedules'
import { round } from '@/lib/amounts'
import { dayIn, localDay, localTime, momentOf } from '../../core/days'

type Schedule = Pick<
  WorkScheduleRecord,
  'hora_entrada' | 'hora_salida' | 'duracion_colacion_minutos' | 'dias_laborales'
>
type Mark = { tipo: AttendanceMarkKind; momento: string }

const MINUTE = 60_000
/** Nobody clocks in earlier than so long before their time. */
const EARLY = 4 * 60
/** Until then an evening that grew long belongs to its day. */
const DAWN = 5 * 60

/** How long after midnight somebody's day begins: in the evening for a night schedule, and before 0 for the earliest. */
function beginning(schedule: Schedule | undefined): number {
  if (!schedule) return 0
  const entry = minutesOf(schedule.hora_entrada)
  return minutesOf(schedule.hora_salida) < entry || entry < EARLY ? entry - EARLY : 0
}

/**
 * The day to which a mark belongs, and until when it does so. `isOpen` tells of a day whether somebody came and hasn't
 * left yet.
 */
export function workdayOf(
  moment: string,
  schedule: Schedule | undefined,
  isOpen: (day: string) => boolean,
): { fecha: string; hasta: string } {
  const start = beginning(schedule)
  const today = localDay(Date.parse(moment) - start * MINUTE)
  const before = dayIn(-1, today)
  const isLong = start === 0 && minutesOf(localTime(moment).slice(11)) < DAWN && isOpen(before)
  const fecha = isLong ? before : today
  const end = start || (isOpen(fecha) ? DAWN : 0)
  const midnight = Date.parse(momentOf(dayIn(1, fecha), '00:00'))
  return { fecha, hasta: new Date(midnight + end * MINUTE).toISOString() }
}

export function isWorkingDay(day: string, schedule: Pick<Schedule, 'dias_laborales'>): boolean {
  const weekday = (new Date(`${day}T12:00:00Z`).getUTCDay() + 6) % 7
  return schedule.dias_laborales.includes(WEEKDAYS[weekday]!.value)
}

const minutesFrom = (one: string, other: string) => Math.floor((Date.parse(other) - Date.parse(one)) / MINUTE)

/** What a day is worth by its marks: late from the first whole minute, overtime beyond the schedule's net hours. */
export function dayFigures(fecha: string, marks: readonly Mark[], schedule: Schedule | undefined) {
  const at = (kind: AttendanceMarkKind) => marks.find(({ tipo }) => tipo === kind)?.momento
  const [entry, lunch, back, exit] = [
    at('entrada'),
    at('salida_colacion'),
    at('entrada_colacion'),
    at('salida'),
  ]
  if (!entry) return { estado: 'ausente', minutos_atraso: 0, horas_trabajadas: 0, horas_extra: 0 }

  const isDue = schedule !== undefined && isWorkingDay(fecha, schedule)
  const late = isDue ? Math.max(0, minutesFrom(momentOf(fecha, schedule.hora_entrada), entry)) : 0
  const pause = lunch && back ? minutesFrom(lunch, back) : 0
  const worked = exit ? Math.max(0, minutesFrom(entry, exit) - pause) : 0
  const planned = isDue
    ? minutesBetween(schedule.hora_entrada, schedule.hora_salida) -
      (Number(schedule.duracion_colacion_minutos) || 0)
    : 0
  return {
    estado: late > 0 ? 'atraso' : 'presente',
    minutos_atraso: late,
    horas_trabajadas: round(worked / 60, 1),
    // Without a schedule nobody knows what would be too much.
    horas_extra: schedule ? round(Math.max(0, worked - planned) / 60, 1) : 0,
  }
}
