import { createHash } from 'node:crypto'
import type { Visit } from '../context'
import { database } from '../database'
import type { PageNotes } from '../sessions'
import { storedWith, transaction } from '../transaction'

type Kept = { status: number; headers: [string, string][]; body: string; notes: PageNotes }

const KEPT_FOR = 5 * 86_400_000
const running = new Map<string, Promise<unknown>>()

/**
 * Does the work of a request, stored as one with its answer: a client that repeats a write because the answer got lost
 * gets the first answer again, after a crash too, and the write has no second effect. Failed writes leave nothing: they
 * may succeed the next time.
 */
export async function onlyOnce(
  visit: Visit<unknown>,
  who: string,
  work: () => Promise<Response>,
): Promise<Response> {
  const key = visit.headers.get('Idempotency-Key')
  if (!key || visit.method === 'GET') return transaction(work)
  const id = createHash('sha256')
    .update(JSON.stringify([who, visit.method, visit.url.pathname, key]))
    .digest('hex')
  while (running.has(id)) await running.get(id)?.catch(() => undefined)
  const kept = find(id)
  if (kept) return replay(kept, visit)
  const first = transaction(async () => keep(id, await work(), visit.session))
  running.set(id, first)
  try {
    return await first
  } finally {
    running.delete(id)
  }
}

async function keep(id: string, response: Response, { next: notes }: { next: PageNotes }): Promise<Response> {
  if (response.status >= 400) return response
  const body = Buffer.from(await response.clone().arrayBuffer()).toString('base64')
  const kept: Kept = { status: response.status, headers: [...response.headers], body, notes }
  storedWith(db => {
    db.run('DELETE FROM replies WHERE at < ?', [Date.now() - KEPT_FOR])
    db.run('INSERT OR REPLACE INTO replies (key, at, data) VALUES (?, ?, ?)', [
      id,
      Date.now(),
      JSON.stringify(kept),
    ])
  })
  return response
}

function find(id: string): Kept | undefined {
  const row = database().get('SELECT data FROM replies WHERE key = ?', [id]) as { data: string } | null
  return row ? JSON.parse(row.data) : undefined
}

/** The page after a form shows the first message again too. */
function replay({ status, headers, body, notes }: Kept, { session }: Visit<unknown>): Response {
  session.next = notes
  const response = new Response(body ? Buffer.from(body, 'base64') : null, { status, headers })
  response.headers.set('Idempotent-Replayed', 'true')
  return response
}
