import { now } from './clock'

const calendar = new Intl.DateTimeFormat('sv-SE', { timeZone: 'America/Santiago' })

/** The date that the company's calendar shows at a moment, as `2025-03-07`. */
export const localDay = (moment: string | number) => calendar.format(new Date(moment))

export const today = () => localDay(now())

/** The date so many days after today, or after another date; negative for days before. */
export function dayIn(days: number, from = today()): string {
  const date = new Date(`${from}T00:00:00Z`)
  date.setUTCDate(date.getUTCDate() + days)
  return date.toISOString().slice(0, 10)
}

/**
 * The day that a stored value means. A date stays itself, and a time without a zone is the company's own:
 * only a moment has to be looked up in the calendar.
 */
export function dayOf(value: unknown): string {
  const text = String(value ?? '')
  return /(Z|[+-]\d\d:?\d\d)$/.test(text.slice(10)) ? localDay(text) : text.slice(0, 10)
}
