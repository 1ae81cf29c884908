import { differenceInCalendarDays } from 'date-fns'
import { type DateInput, formatDate, formatShortDate, formatTime, toDate } from '@/lib/format'

/** "Hoy 08:12", "Ayer 17:40", then the day alone: enough to see at a glance who was here. */
export function recently(value: DateInput, empty: string): string {
  const date = toDate(value)
  if (!date) return empty
  const days = differenceInCalendarDays(new Date(), date)
  if (days === 0) return `Hoy ${formatTime(date)}`
  if (days === 1) return `Ayer ${formatTime(date)}`
  return days < 300 ? formatShortDate(date) : formatDate(date)
}
