/*
 * Fills the access log with ten days of made-up sign-ins, reckoned back from the present moment.
 * Fixed incidents come first, then the arrivals of the crew on working days, and all of them are
 * sorted by time before they are written. Times and choices follow from the position in the crew
 * and the day, without chance, so the same clock gives the same log.
 */
import { now } from '../../core/clock'
import { CREW } from '../users/crew'
import { type AccessEntry, accessLog } from './record'

const HOUR = 3_600_000
const DAY = 24 * HOUR
const DAYS = 10
/**
 * 11:00 UTC is 8:00 at three hours behind UTC.
 */
const EIGHT_IN_CHILE = 11 * HOUR

type Event = Pick<AccessEntry, 'event'> & Partial<AccessEntry>

/** What stands out among the sign-ins of every morning, by the hours since it happened. */
const INCIDENTS: [hoursAgo: number, event: Event][] = [
  [2, { event: 'login_failed', email: 'nicolas.peralta@serviciosandes.test', id_user: 24, success: false }],
  [5, { event: 'login_failed', email: null, ip_address: null, method: null, success: false }],
  [19, { event: '2fa_enabled', id_user: 35, email: 'veronica.alarcon@serviciosandes.test', method: 'email' }],
  [26, { event: 'password_changed', id_user: 3, email: 'coordinador@velora.test' }],
  [50, { event: 'lockout', email: 'admin@serviciosandes.cl', ip_address: '185.220.101.34', success: false }],
  [74, { event: '2fa_disabled', id_user: 21, email: 'rocio.sandoval@serviciosandes.test', method: 'email' }],
  // From before the events had names.
  [98, { event: 'remember_token', id_user: 2, email: 'admin@velora.test', method: 'cookie' }],
]

export default function demo() {
  // Midnight in UTC, to which the hours of the morning are added.
  const today = Math.floor(now() / DAY) * DAY
  const working = CREW.filter(({ estado }) => !estado)
  // The event is spread after the usual values and so wins over them, also where it sets null.
  const entries: (Omit<AccessEntry, 'id'> & { created_at: string })[] = INCIDENTS.map(([hours, event]) => ({
    ip_address: '200.27.14.9',
    method: 'password',
    success: true,
    email: null,
    id_user: null,
    ...event,
    created_at: new Date(now() - hours * HOUR).toISOString(),
  }))
  for (let day = 0; day < DAYS; day++) {
    const morning = today - day * DAY + EIGHT_IN_CHILE
    // Sunday is 0 and Saturday 6.
    if ([0, 6].includes(new Date(morning).getUTCDay())) continue
    working.forEach(({ id, mail }, index) => {
      // Most stay signed in for some days.
      if ((index + day) % 3) return
      // Spreads arrivals over 0 to 94 minutes. Index 2 on day 1 gives (74 + 11) % 95 = 85 minutes
      // and 3.4 seconds, so 9:25 in the morning.
      const arrival = morning + ((index * 37 + day * 11) % 95) * 60_000 + index * 1_700
      const shared = { id_user: id, email: mail, ip_address: addressOf(index), success: true }
      const isGoogle = index % 5 === 0
      entries.push({
        ...shared,
        event: isGoogle ? 'login_google' : 'login',
        method: isGoogle ? 'google' : 'password',
        created_at: new Date(arrival).toISOString(),
      })
      // Few sign out by themselves; those who do leave nine hours after they came.
      if (index % 4 === 0)
        entries.push({
          ...shared,
          event: 'logout',
          method: null,
          created_at: new Date(arrival + 9 * HOUR).toISOString(),
        })
    })
  }
  for (const entry of entries.sort((a, b) => a.created_at.localeCompare(b.created_at))) {
    // Today's arrivals or departures may still lie ahead, and a log must not tell the future.
    if (Date.parse(entry.created_at) <= now()) accessLog.create(entry)
  }
}

/** The office shares one address, the others come from wherever they are. */
const addressOf = (index: number) => (index % 3 ? '200.27.14.9' : `190.${100 + index}.${index * 3}.17`)
