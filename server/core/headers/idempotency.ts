import { createHash } from 'node:crypto'
import { REGISTERED } from '@/shell/forms/registered'
import { type Visit, wantsJson } from '../context'
import { database } from '../data/database'
import { InvalidInput, Refusal } from '../refusals'
import type { PageNotes } from '../sessions'
import { storedWith, transaction } from '../transaction'

type Kept = {
  status: number
  headers: [string, string][]
  body: string
  notes: PageNotes
  /** The page of the record that it made. */
  made?: string
}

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
  const idOf = (...names: string[]) =>
    createHash('sha256')
      .update(JSON.stringify([who, visit.method, visit.url.pathname, ...names]))
      .digest('hex')
  const filling = visit.headers.get('X-Filling')
  const ids = filling ? [idOf(key), idOf('filling', filling)] : [idOf(key)]
  const turn = ids.at(-1)!
  while (running.has(turn)) await running.get(turn)?.catch(() => undefined)
  const kept = find(ids[0]!)
  if (kept) return replay(kept, visit)
  const earlier = find(turn)
  if (earlier) throw registered(earlier, visit)
  const first = transaction(async () => {
    const response = await work()
    signNews(visit, key)
    return keep(ids, response, visit)
  })
  running.set(turn, first)
  try {
    return await first
  } finally {
    running.delete(turn)
  }
}

/** A page that is renewed by itself may tell them before a second try does: the client tells each write's news once. */
function signNews({ session }: Visit<unknown>, key: string) {
  const { flash = {} } = session.next
  if (Object.keys(flash).length) session.next = { ...session.next, flash: { ...flash, escritura: key } }
}

async function keep(ids: string[], response: Response, { session, made }: Visit<unknown>): Promise<Response> {
  if (response.status >= 400) return response
  const body = Buffer.from(await response.clone().arrayBuffer()).toString('base64')
  const { status, headers } = response
  const kept: Kept = { status, headers: [...headers], body, notes: session.next, made }
  storedWith(db => {
    db.run('DELETE FROM replies WHERE at < ?', [Date.now() - KEPT_FOR])
    for (const id of ids)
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

const ALREADY = 'Ya se registró lo que enviaste primero. Lo que cambiaste después no se guardó.'

/** Its sender got no answer, changed something and sent it again: neither may become a second record unasked. */
function registered({ headers, body, made }: Kept, visit: Visit<unknown>): Error {
  const answer = body && new Headers(headers).get('Content-Type')?.includes('json')
  if (wantsJson(visit))
    return new Refusal(422, ALREADY, {
      errors: { [REGISTERED.text]: [ALREADY] },
      [REGISTERED.answer]: answer ? JSON.parse(Buffer.from(body, 'base64').toString()) : null,
    })
  const address = made ?? new Headers(headers).get('Location') ?? ''
  return new InvalidInput({ [REGISTERED.text]: ALREADY, [REGISTERED.address]: address })
}

/** The page after a form shows the first message again too. */
function replay({ status, headers, body, notes }: Kept, { session }: Visit<unknown>): Response {
  session.next = notes
  const response = new Response(body ? Buffer.from(body, 'base64') : null, { status, headers })
  response.headers.set('Idempotent-Replayed', 'true')
  return response
}
