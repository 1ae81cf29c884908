import type { PortalBirthdayEntry } from '@/hr/model/portal'
import { toDate } from '@/lib/format'

export function greetingByHour(hour: number): [greeting: string, emoji: string] {
  if (hour >= 5 && hour < 12) return ['Buenos días', '☀️']
  if (hour >= 12 && hour < 19) return ['Buenas tardes', '🌤️']
  return ['Buenas noches', '🌙']
}

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** "2d 5h", on the last day "3h 7m"; nothing once it has begun. */
export function formatCountdown(start: string | null | undefined, now: number): string | null {
  const left = (toDate(start)?.getTime() ?? Number.NaN) - now
  if (!(left > 0)) return null
  const days = Math.floor(left / DAY)
  const hours = Math.floor((left % DAY) / HOUR)
  return days > 0 ? `${days}d ${hours}h` : `${hours}h ${Math.floor((left % HOUR) / MINUTE)}m`
}

type ComingBirthday = PortalBirthdayEntry & { inDays: number }

/** This month's birthdays as seen from a day of it; the week ends with the month. */
export function birthdayGroups(entries: readonly PortalBirthdayEntry[], day: number) {
  const all = entries.map(entry => ({ ...entry, inDays: entry.dia - day }))
  const isSoon = ({ cumple_hoy, inDays }: ComingBirthday) => !cumple_hoy && inDays >= 1 && inDays <= 7
  return {
    today: all.filter(({ cumple_hoy }) => cumple_hoy),
    week: all.filter(isSoon),
    rest: all.filter(entry => !entry.cumple_hoy && !isSoon(entry)),
  }
}

/** A link without a scheme leads to the web. */
export const withScheme = (url: string) => (/^https?:\/\//i.test(url.trim()) ? url : `https://${url.trim()}`)
