import { addDays, addMinutes, format } from 'date-fns'
import { dayOf, toDate } from '@/lib/format'
import type { Movable, Verdict } from '@/ui/board/useMoves'
import type { Colored } from '@/ui/charts/colors'

/** `start` and `end` are moments, or days (`2026-10-05`) for what takes the whole day; the last day counts. */
export type Span = { start: string; end?: string | null }

export type CalendarEvent = Movable &
  Span &
  Colored & {
    title: string
    /** A second line, such as a window of hours; it takes the place of the time. */
    detail?: string | null
    /** Beside the time where there is room, such as who takes part; a month says it under the pointer. */
    note?: string | null
    /** For what isn't sure yet, or isn't like the others. */
    dashed?: boolean
    /** A band behind the days, such as a project's length. */
    isBand?: boolean
    locked?: boolean
  }

export type CalendarView = 'month' | 'week' | 'day' | 'list'

/** Where a calendar stands. Phones have no views to choose from. */
export type CalendarPlace = { view?: CalendarView; day: string }

export type CalendarProps<Event extends CalendarEvent> = {
  /** Names the calendar for screen readers. */
  label: string
  events: Event[]
  /** What desks may choose from. */
  views?: CalendarView[]
  /** Where it opens at desks: the first of `views`, if not given. */
  view?: CalendarView
  /** Phones show a week of cards, or a month with the cards of one day. */
  onPhones?: 'week' | 'month'
  /** A day of a phone's month opens its only event, wherever it is pressed. */
  opensDays?: boolean
  /** The day to open at, if not today. */
  day?: string
  /** What week and day show of the clock: `{ from: '07:00', to: '20:00' }` */
  hours?: { from: string; to: string }
  /** Other hours are shaded; Sunday is 0. */
  workingHours?: { days: number[]; from: string; to: string }
  /** Without them, week and day have no row above the hours. */
  wholeDays?: boolean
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
  /** The view and the day, whenever they change: `useCalendarPlace` of the shell keeps them in the address. */
  onPlace?: (place: CalendarPlace) => void
  /** It fills what a header leaves of the window, or is as high as its content. */
  height?: 'window' | 'content'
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

/** What each day shows, whole days first, then by the hour. */
export function byDay<Event extends CalendarEvent>(events: Event[], first: string, last: string) {
  const days = new Map<string, Event[]>()
  const sorted = events.toSorted(
    (a, b) => Number(isDay(b.start)) - Number(isDay(a.start)) || timeOf(a) - timeOf(b),
  )
  for (const event of sorted) {
    const [from, to] = daysOf(event)
    for (let day = from > first ? from : first; day <= to && day <= last; day = dayAfter(day)) {
      const others = days.get(day)
      if (others) others.push(event)
      else days.set(day, [event])
    }
  }
  return days
}

const timeOf = ({ start }: CalendarEvent) => toDate(start)?.getTime() ?? 0
