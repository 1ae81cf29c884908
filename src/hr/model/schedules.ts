import { plainText } from '@/lib/plainText'

export type WorkScheduleRecord = {
  id: number
  nombre: string
  /** `08:30` */
  hora_entrada: string
  /** Before the entry, it lies on the next day. */
  hora_salida: string
  duracion_colacion_minutos?: number | null
  /** Keys of `WEEKDAYS`. */
  dias_laborales: string[]
  es_rotativo: boolean
  es_nocturno: boolean
  activo: boolean
  descripcion?: string | null
}

export const WEEKDAYS = [
  { value: 'lunes', label: 'Lunes', letter: 'L' },
  { value: 'martes', label: 'Martes', letter: 'M' },
  { value: 'miercoles', label: 'Miércoles', letter: 'X' },
  { value: 'jueves', label: 'Jueves', letter: 'J' },
  { value: 'viernes', label: 'Viernes', letter: 'V' },
  { value: 'sabado', label: 'Sábado', letter: 'S' },
  { value: 'domingo', label: 'Domingo', letter: 'D' },
] as const
export const WORKING_WEEK = ['lunes', 'martes', 'miercoles', 'jueves', 'viernes']

/** "Lunes, Miércoles", in the order of the week. */
export const dayNames = (days: readonly string[] | null | undefined): string =>
  WEEKDAYS.filter(({ value }) => days?.includes(value))
    .map(({ label }) => label)
    .join(', ')

/** Which days a text of names means: only ", " parts them. */
export function daysNamed(text: string | null | undefined): string[] {
  const entries = (text ?? '').split(', ').filter(Boolean).map(plainText)
  return WEEKDAYS.flatMap(({ value }) =>
    entries.some(entry => entry.startsWith(value.slice(0, 3))) ? value : [],
  )
}

const DAY = 24 * 60
/** Minutes since midnight; seconds don't count. */
export const minutesOf = (time: string): number => {
  const [hours = 0, minutes = 0] = time.split(':').map(part => Number.parseInt(part, 10) || 0)
  return hours * 60 + minutes
}

/** From one time to the next, which may lie behind midnight. */
export function minutesBetween(from: string, until: string): number {
  const minutes = minutesOf(until) - minutesOf(from)
  return minutes < 0 ? minutes + DAY : minutes
}

type ScheduleHours = { diarias: string | 0; netas: string | 0; semanales: string | 0 }

/** The hours that a schedule yields. A week is made of days as they are shown. */
export function computeScheduleHours(
  times: { hora_entrada: string; hora_salida: string; duracion_colacion_minutos?: number | string | null },
  days: number,
): ScheduleHours {
  const { hora_entrada, hora_salida, duracion_colacion_minutos } = times
  if (!hora_entrada || !hora_salida) return { diarias: 0, netas: 0, semanales: 0 }
  const minutes = minutesBetween(hora_entrada, hora_salida)
  const netas = ((minutes - (Number(duracion_colacion_minutos) || 0)) / 60).toFixed(1)
  return { diarias: (minutes / 60).toFixed(1), netas, semanales: (Number(netas) * days).toFixed(1) }
}
