import { formatDay, toDate } from '@/lib/format'

/** "07/03/2025": only the written day counts, whatever time or zone follows it. */
export const shortDay = (value: string | null | undefined) => formatDay(value).replaceAll('-', '/')

const moment = new Intl.DateTimeFormat('es-CL', { dateStyle: 'short', timeStyle: 'short' })

/** "07-03-25, 14:30" in local time. */
export function shortMoment(value: string | null | undefined): string {
  const date = toDate(value)
  return date ? moment.format(date) : '—'
}
