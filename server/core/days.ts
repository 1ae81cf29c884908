import { now } from './clock'

const clock = new Intl.DateTimeFormat('sv-SE', {
  timeZone: 'America/Santiago',
  dateStyle: 'short',
  timeStyle: 'medium',
})

const HOUR = 3_600_000
const hours = new Map<number, string>()

/** `2025-03-07T14`. Chile is whole hours behind UTC, so a list of thousands asks the calendar once for each hour. */
function localHour(moment: Date): string {
  const hour = Math.floor(moment.getTime() / HOUR)
  const known = hours.get(hour)
  if (known !== undefined) return known
  const text = clock
    .format(hour * HOUR)
    .slice(0, 13)
    .replace(' ', 'T')
  hours.set(hour, text)
  return text
}

/** The date that the company's calendar shows at a moment, as `2025-03-07`. */
export const localDay = (moment: string | number) => localHour(new Date(moment)).slice(0, 10)

export const today = () => localDay(now())

/** The date so many days after today, or after another date; negative for days before. */
export function dayIn(days: number, from = today()): string {
  const date = new Date(`${from}T00:00:00Z`)
  date.setUTCDate(date.getUTCDate() + days)
  return date.toISOString().slice(0, 10)
}

/** What the company's calendar and clock show at a moment, as `2025-03-07T14:30:00`. */
export function localTime(moment: string | number): string {
  const date = new Date(moment)
  return localHour(date) + date.toISOString().slice(13, 19)
}

/**
 * The moment at which they show this day and time: `momentOf('2025-03-07', '14:30')`. Summer time takes the first hour of
 * a Sunday: what was to be within it is at one o'clock.
 */
export function momentOf(day: string, time: string): string {
  const wanted = Date.parse(`${day}T${time.slice(0, 5)}:00Z`)
  const shownAt = (moment: number) => Date.parse(`${localTime(moment)}Z`)
  const near = wanted + wanted - shownAt(wanted)
  // Summer time may have begun or ended in between.
  const found = near + wanted - shownAt(near)
  return new Date(localDay(found) < day ? found + HOUR : found).toISOString()
}

/**
 * The day that a stored value means. A date stays itself, and a time without a zone is the company's own:
 * only a moment has to be looked up in the calendar.
 */
export function dayOf(value: unknown): string {
  const text = String(value ?? '')
  return /(Z|[+-]\d\d:?\d\d)$/.test(text.slice(10)) ? localDay(text) : text.slice(0, 10)
}

/** A day as people in Chile read it: "12-03-2025". */
export const shownDay = (value: string | null | undefined): string | null =>
  value ? dayOf(value).split('-').reverse().join('-') : null

/** "12-03-2025, 14:20", as the client writes moments. */
export const shownMoment = (moment: string): string =>
  `${shownDay(moment)}, ${localTime(moment).slice(11, 16)}`
