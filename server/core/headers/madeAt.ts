import { now } from '../clock'

/**
 * When a write was made. What waited on a phone for a connection says so itself, and so does what is corrected there
 * later. Nothing happened in the future, nor to a record before it was made.
 */
export function madeAt({ headers }: { headers: Headers }, record: { created_at?: string } = {}): string {
  const said = Date.parse(headers.get('X-Made-At') ?? headers.get('X-Queued-At') ?? '') || now()
  const first = Date.parse(record.created_at ?? '') || 0
  return new Date(Math.max(Math.min(said, now()), first)).toISOString()
}
