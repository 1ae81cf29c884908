import { addDays, addMinutes, format } from 'date-fns'
import { dayOf, toDate } from '@/lib/format'
import type { Tone } from '@/ui/Badge'
import type { Movable, Verdict } from '@/ui/board/useMoves'

/** `start` and `end` are moments, or days (`2026-10-05`) for what takes the whole day; the last day counts. */
export type Span = { start: string; end?: string | null }

export type CalendarEvent = Movable & Span & { title: string; tone?: Tone; locked?: boolean }

export type CalendarProps<Event extends CalendarEvent> = {
  /** Names the calendar for screen readers. */
  label: string
  events: Event[]
  /** Where it opens at desks; phones show a week of cards. */
  view?: 'month' | 'week' | 'day' | 'list'
  /** The day to open at, if not today. */
  day?: string
  onOpen?: (event: Event) => void
  /** Saves an event's new time, in the form its old one had. Answer `false` if the server refused. */
  onMove?: (event: Event, to: Required<Span>) => Verdict
  /** A press on a free place: a day, or a moment in the week and day views. */
  onAdd?: (start: string) => void
  /** A press beside the events, where it adds nothing. */
  onLeave?: () => void
  /** How many events a day of the month shows, the others behind a link; as many as there is room for, if not given. */
  most?: number
  /** The days in sight, first and last, whenever they change: load their events. */
  onRange?: (range: { from: string; to: string }) => void
  className?: string
}

export const isDay = (value: string) => /^\d{4}-\d{2}-\d{2}$/.test(value)

/** Local time, as date fields and most servers write it. */
export const momentOf = (date: Date) => format(date, "yyyy-MM-dd'T'HH:mm")

const HOUR = 60

/** First and last day on which an event is seen. What ends at midnight isn't on the next day. */
export function daysOf({ start, end }: Span): [string, string] {
  if (isDay(start)) return [start, end && end > start ? end : start]
  const from = toDate(start) ?? new Date(0)
  const to = toDate(end) ?? addMinutes(from, HOUR)
  return [dayOf(from), dayOf(to > from ? new Date(to.getTime() - 1) : from)]
}

export const dayAfter = (day: string, count = 1) => dayOf(addDays(toDate(day)!, count))
