import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'

/** "5 de marzo de 2024": a date without a time is that day, wherever it is read. */
export function documentDate(value: string | null | undefined): string {
  if (!value) return 'N/A'
  const date = toDate(value)
  return date ? dateAs('5 de mayo de 2025', date) : 'Fecha inválida'
}
