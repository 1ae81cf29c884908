import { format } from 'date-fns'
import { es } from 'date-fns/locale/es'
import { toDate } from '@/lib/format'

/** "5 de marzo, 2024"; what is no date stays as it came. */
export function longDate(value: string | null | undefined): string {
  if (!value) return '-'
  const date = toDate(value)
  return date ? format(date, "d 'de' MMMM, yyyy", { locale: es }) : value
}
