import { formatDistanceToNow } from 'date-fns'
import { es } from 'date-fns/locale/es'
import { type DateInput, toDate } from '@/lib/format'

/** "hace 5 minutos" */
export function formatRelative(value: DateInput, empty = '—'): string {
  const date = toDate(value)
  return date ? formatDistanceToNow(date, { addSuffix: true, locale: es }) : empty
}
