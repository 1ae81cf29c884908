import { now, nowIso } from './clock'

/** When a write was made. What waited on a phone for a connection says so itself. */
export function madeAt({ headers }: { headers: Headers }): string {
  const queued = Date.parse(headers.get('X-Queued-At') ?? '')
  return queued <= now() ? new Date(queued).toISOString() : nowIso()
}
