import { formatDistanceStrict, formatDistanceToNow } from 'date-fns'
import { es } from 'date-fns/locale/es'
import { type DateInput, toDate } from '@/lib/format'

/** "hace 5 minutos" */
export function formatRelative(value: DateInput, empty = '—'): string {
  const date = toDate(value)
  return date ? formatDistanceToNow(date, { addSuffix: true, locale: es }) : empty
}

/** "hace 5 minutos", counted to a given moment and never "alrededor de": for lists that count on while they stand open. */
export function formatElapsed(value: DateInput, now: number): string {
  const date = toDate(value)
  if (!date) return ''
  return now - date.getTime() < 60_000
    ? 'ahora'
    : formatDistanceStrict(date, now, { addSuffix: true, locale: es })
}
