import { toDate } from '@/lib/format'

const long = new Intl.DateTimeFormat('es-CL', { dateStyle: 'long' })

/** "5 de marzo de 2024": a date without a time is that day, wherever it is read. */
export function longDate(value: string | null | undefined): string {
  if (!value) return 'N/A'
  const date = toDate(value)
  return date ? long.format(date) : 'Fecha inválida'
}
