import { dateAs } from '@/lib/dates'
import type { ScheduleRow } from '@/projects/model/schedule'

const DAY_MS = 86_400_000

/** Days as numbers: summer time makes none of them shorter. */
export const dayNumber = (date: Date): number =>
  Math.round(Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS)

export function dateOfNumber(day: number): Date {
  const date = new Date(day * DAY_MS)
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate())
}

export type Timeline = { first: number; last: number }

/** From a little before the first row to a little after the last one. */
export function timelineOf(rows: readonly ScheduleRow[]): Timeline {
  let first = Number.POSITIVE_INFINITY
  let last = Number.NEGATIVE_INFINITY
  for (const { start, end } of rows) {
    first = Math.min(first, dayNumber(start))
    last = Math.max(last, dayNumber(end))
  }
  return { first: first - 3, last: last + 14 }
}

/** This day where some bar has it, else the end of a bar that is nearest. The project itself says little: it may run on. */
export function nearestDay(rows: readonly ScheduleRow[], day: number): number {
  const parts = rows.filter(({ type }) => type !== 'project')
  const ends = (parts.length > 0 ? parts : rows).map(({ start, end }) =>
    Math.min(Math.max(day, dayNumber(start)), dayNumber(end)),
  )
  return ends.reduce((best, one) => (Math.abs(one - day) < Math.abs(best - day) ? one : best), ends[0] ?? day)
}

type Mark = { day: number; days: number; label: string }

export function monthsIn({ first, last }: Timeline): Mark[] {
  const marks: Mark[] = []
  for (let day = first; day <= last; ) {
    const date = dateOfNumber(day)
    const next = Math.min(last + 1, dayNumber(new Date(date.getFullYear(), date.getMonth() + 1, 1)))
    marks.push({ day, days: next - day, label: dateAs('mayo de 2025', date) })
    day = next
  }
  return marks
}

/** Every day where there is room, else each Monday. */
export function daysIn({ first, last }: Timeline, width: number): Mark[] {
  const step = width >= 20 ? 1 : 7
  // The day 0 was a Thursday.
  const start = step === 1 ? first : first + ((11 - (first % 7)) % 7)
  const marks: Mark[] = []
  for (let day = start; day <= last; day += step)
    marks.push({ day, days: Math.min(step, last + 1 - day), label: String(dateOfNumber(day).getDate()) })
  return marks
}
