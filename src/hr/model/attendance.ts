import { dateAs } from '@/lib/dates'
import type { Tone } from '@/ui/Badge'

type Text = string | null

export type AttendanceMarkKind = 'entrada' | 'salida_colacion' | 'entrada_colacion' | 'salida'

/** The four marks of a day, in their order; each is known by its colour wherever it stands. */
export const MARKS: Record<AttendanceMarkKind, { label: string; short: string; tone: MarkTone }> = {
  entrada: { label: 'Entrada', short: 'Entrada', tone: 'success' },
  salida_colacion: { label: 'Salida Colación', short: 'Sal. Colación', tone: 'warning' },
  entrada_colacion: { label: 'Regreso Colación', short: 'Reg. Colación', tone: 'info' },
  salida: { label: 'Salida', short: 'Salida', tone: 'error' },
}
export type MarkTone = 'success' | 'warning' | 'info' | 'error'
export const MARK_KINDS = Object.keys(MARKS) as AttendanceMarkKind[]

/** What may follow on the marks of a day: each comes once, and lunch may be left out or its end forgotten. */
export function nextMarks(done: readonly string[]): AttendanceMarkKind[] {
  if (done.includes('salida')) return []
  if (!done.includes('entrada')) return ['entrada']
  if (done.includes('entrada_colacion')) return ['salida']
  return [done.includes('salida_colacion') ? 'entrada_colacion' : 'salida_colacion', 'salida']
}

const DAY_MS = 24 * 3_600_000

/** When the present day of work began. A page that the device kept may know of one long past: they follow each other. */
export function beginOfDay({ desde, hasta }: { desde?: string; hasta: string }, now: number): number {
  const end = Date.parse(hasta)
  return now < end ? Date.parse(desde ?? '') || 0 : end + Math.floor((now - end) / DAY_MS) * DAY_MS
}

/** Without those of a day that had its exit before the present one began. */
export function sinceLastExit<Mark extends { tipo: string; momento: string }>(
  marks: readonly Mark[],
  begin: number,
): Mark[] {
  const exits = marks.filter(({ tipo, momento }) => tipo === 'salida' && Date.parse(momento) < begin)
  const last = Math.max(0, ...exits.map(({ momento }) => Date.parse(momento)))
  return marks.filter(({ momento }) => Date.parse(momento) > last)
}

/** One day of one employee, as the server has counted it. */
export type AttendanceDayRecord = {
  id: number
  /** `2025-03-07` */
  fecha: string
  horario?: Text
  estado: 'presente' | 'ausente' | 'atraso' | 'justificado' | (string & {})
  hora_entrada?: Text
  hora_salida_colacion?: Text
  hora_entrada_colacion?: Text
  hora_salida?: Text
  horas_trabajadas?: number | string | null
  horas_extra?: number | null
  minutos_atraso?: number | null
  aprobacion?: 'pendiente' | 'aprobado' | 'rechazado' | (string & {})
  /** Why human resources decided so. */
  motivo?: Text
  /** Marks that don't count: `descarte` says why, and without it they wait for human resources. */
  marcas_aparte?: { tipo: AttendanceMarkKind; momento: string; descarte?: Text }[]
  /** Marks that human resources wrote down, and why. */
  marcas_anotadas?: { tipo: AttendanceMarkKind; momento: string; motivo: string }[]
}

export const ATTENDANCE_STATES = [
  { value: 'presente', label: 'Presente' },
  { value: 'ausente', label: 'Ausente' },
  { value: 'atraso', label: 'Atraso' },
  { value: 'justificado', label: 'Justificado' },
]
export const APPROVAL_STATES = [
  { value: 'pendiente', label: 'Pendiente' },
  { value: 'aprobado', label: 'Aprobado' },
  { value: 'rechazado', label: 'Rechazado' },
]

/** Days with marks that wait for human resources, whatever became of the day. */
export const TO_DECIDE = 'marcas'

export type AttendanceScreen = 'history' | 'day' | 'list'
/** Without a tone it is drawn as an outline. */
type StateLook = { label: string; tone?: Tone }

const EVERYWHERE: Record<string, StateLook> = {
  presente: { label: 'Presente', tone: 'success' },
  ausente: { label: 'Ausente', tone: 'error' },
  atraso: { label: 'Atraso', tone: 'warning' },
}
const DECIDED: Record<string, StateLook> = {
  aprobado: { label: 'Aprobado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
}
const JUSTIFIED: Record<string, StateLook> = { justificado: { label: 'Justificado' } }
const LOOKS: Record<AttendanceScreen, Record<string, StateLook>> = {
  history: { ...EVERYWHERE, ...JUSTIFIED },
  day: { ...EVERYWHERE, ...DECIDED, pendiente: { label: 'Pendiente', tone: 'warning' } },
  list: { ...EVERYWHERE, ...JUSTIFIED, ...DECIDED, pendiente: { label: 'Pendiente', tone: 'neutral' } },
}

/** Each screen has words of its own; what it doesn't know it shows as it came. */
export function attendanceLook(value: string | null | undefined, screen: AttendanceScreen): StateLook {
  if (!value) return { label: 'N/A' }
  return Object.hasOwn(LOOKS[screen], value) ? LOOKS[screen][value]! : { label: value }
}

type Moment = string | number | null | undefined

export const formatMarkTime = (value: Moment) => dateAs('14:30', value, { empty: '--:--' })
export const formatMarkTimeSeconds = (value: Moment) => dateAs('14:30:59', value, { empty: '--:--' })
/** "lunes, 06 de enero de 2025"; a date without a time is that day. */
export const formatLongDate = (value: Moment) => dateAs('lunes, 05 de mayo de 2025', value, { empty: '' })
export const formatWeekday = (value: Moment) => dateAs('lunes, 05 de mayo', value, { empty: '' })

/** A place with a link of its own: whoever opens it clocks in there. */
export type QrCheckInPoint = {
  id: number
  nombre: string
  lugar?: Text
  descripcion?: Text
  activo: boolean
  codigo: string
}
