import { now } from '../clock'

/** Far more than a write is on its way. */
const CLOCK_IS_WRONG = 60_000

/**
 * When a write was made. What waited on a phone for a connection says so itself, and so does what is corrected there
 * later. Nothing happened in the future, nor to a record before it was made.
 */
export function madeAt({ headers }: { headers: Headers }, record: { created_at?: string } = {}): string {
  const momentIn = (...names: string[]) =>
    Date.parse(names.map(name => headers.get(name)).find(Boolean) ?? '') || now()
  const behind = now() - momentIn('X-Sent-At')
  const said = momentIn('X-Made-At', 'X-Queued-At') + (Math.abs(behind) > CLOCK_IS_WRONG ? behind : 0)
  const first = Date.parse(record.created_at ?? '') || 0
  return new Date(Math.max(Math.min(said, now()), first)).toISOString()
}
