export type DayFilter = 'hoy' | 'manana' | 'semana' | 'sin_coordinar' | 'vencidos'

/** The day that the technician's own calendar shows, so many days from today. */
function localDay(today: Date, days: number): string {
  const date = new Date(today.getFullYear(), today.getMonth(), today.getDate() + days)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map(part => String(part).padStart(2, '0'))
    .join('-')
}

/**
 * Whether work that is agreed for `date` belongs to a quick filter. The week runs for seven days from today; words
 * in place of a date, as "Lunes a viernes", are agreed but belong to no day.
 */
export function fitsDay(date: string | undefined, filter: DayFilter, today = new Date()): boolean {
  if (filter === 'sin_coordinar') return !date
  const day = date && /^\d{4}-\d{2}-\d{2}(?!\d)/.exec(date)?.[0]
  if (!day) return false
  const from = localDay(today, 0)
  if (filter === 'vencidos') return day < from
  if (filter === 'semana') return day >= from && day < localDay(today, 7)
  return day === (filter === 'hoy' ? from : localDay(today, 1))
}
