// @vitest-environment node
import { expect, it } from 'vitest'
import { now } from '../clock'
import { madeAt } from './madeAt'

it('takes off by how much the clock of a phone is wrong', () => {
  const minutesAgo = (minutes: number) => new Date(now() - minutes * 60_000).toISOString()
  const minutesSince = (headers: Record<string, string>) =>
    Math.round((now() - Date.parse(madeAt({ headers: new Headers(headers) }))) / 60_000)

  expect(minutesSince({ 'X-Queued-At': minutesAgo(90) })).toBe(90)
  // Forty minutes ahead, and years behind: both waited for an hour and a half.
  expect(minutesSince({ 'X-Queued-At': minutesAgo(50), 'X-Sent-At': minutesAgo(-40) })).toBe(90)
  const years = 9 * 365 * 24 * 60
  expect(minutesSince({ 'X-Made-At': minutesAgo(years + 90), 'X-Sent-At': minutesAgo(years) })).toBe(90)
})
