import { getDaysInMonth } from 'date-fns'
import type { Month } from '@/crm/agenda/calendar/shownMonth'
import { dateAs } from '@/lib/dates'
import { dayOf, toDate } from '@/lib/format'

/** How many cells stay empty before the first day, and the days themselves. */
export function monthGrid({ year, month }: Month, startDay: number): { empty: number; days: Date[] } {
  const first = new Date(year, month, 1)
  return {
    empty: (first.getDay() - startDay + 7) % 7,
    days: Array.from({ length: getDaysInMonth(first) }, (_, index) => new Date(year, month, index + 1)),
  }
}

/** What stands on each local day. An item without a valid date stands on none. */
export function byDay<Item extends { startAt: Date | string }>(items: readonly Item[]): Map<string, Item[]> {
  const days = new Map<string, Item[]>()
  for (const item of items) {
    const date = item.startAt instanceof Date ? item.startAt : toDate(item.startAt)
    if (!date || Number.isNaN(date.getTime())) continue
    const day = dayOf(date)
    const known = days.get(day)
    if (known) known.push(item)
    else days.set(day, [item])
  }
  return days
}

const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

export function monthNames(locale: string): string[] {
  return Array.from({ length: 12 }, (_, month) =>
    capital(dateAs('mayo', new Date(2024, month, 1), { locale })),
  )
}

/** Three capitals each: LUN, MAR … */
export function weekdayNames(locale: string, startDay: number): string[] {
  // The first of September 2024 was a Sunday.
  return Array.from({ length: 7 }, (_, index) =>
    dateAs('lun', new Date(2024, 8, 1 + startDay + index), { locale })
      .slice(0, 3)
      .toUpperCase(),
  )
}
