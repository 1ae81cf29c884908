/*
 * Answers sync requests from tables held in memory, so that tests can lose an answer on purpose
 * and look at what the server was left with. `fetch` logs a request, asks `fate` what becomes of
 * it, and lets `answer` read or change the tables unless it never arrives or its status is
 * dictated. Changes go through `put`, whose stamps `changes` compares with the client's `since`. A
 * deleted row stays as a marked row, so that a later pull can still tell of it.
 */
import type { Row } from '../values'

type Request = { method: string; path: string; body: Row; headers: Headers; query: URLSearchParams }
type Stored = Row & { id: number; updated_at: string; _deleted?: number }

/** What becomes of one request on its way. */
export type Fate =
  | 'arrives'
  /** It takes effect, and the answer gets lost. */
  | 'answerLost'
  | 'neverArrives'
  | { status: number; body?: unknown }

/** The server's half of the synchronisation, with a clock of its own. */
export class SyncServer {
  readonly tables = new Map<string, Map<number, Stored>>()
  readonly requests: Request[] = []
  fate: (request: Request) => Fate | Promise<Fate> = () => 'arrives'
  now = Date.parse('2024-05-01T12:00:00.000Z')
  private readonly answers = new Map<string, unknown>()
  private lastId = 100

  readonly fetch = async (url: string, init: RequestInit = {}): Promise<Response> => {
    const { pathname, searchParams } = new URL(url, 'http://velora.test')
    const request: Request = {
      method: init.method ?? 'GET',
      path: pathname.replace(/^.*\/api\/offline-sync\//, ''),
      body: init.body ? JSON.parse(String(init.body)) : {},
      headers: new Headers(init.headers),
      query: searchParams,
    }
    this.requests.push(request)
    const fate = await this.fate(request)
    if (fate === 'neverArrives') throw new TypeError('Failed to fetch')
    if (typeof fate === 'object') return this.json(fate.body ?? {}, fate.status)
    const response = this.answer(request)
    // Thrown after `answer` has run: the change is made, and the client can't know. A repeat with
    // the same key gets the remembered answer.
    if (fate === 'answerLost') throw new TypeError('Failed to fetch')
    return response
  }

  /** The records that are there, by id. */
  rows(table: string): Stored[] {
    return [...this.table(table).values()].filter(row => !row._deleted)
  }

  put(table: string, row: Row): Stored {
    const id = Number(row.id ?? ++this.lastId)
    // Merged over the former row, so a partial update keeps the other fields. `id` and the new
    // stamp come last, and what the caller sent can't replace them.
    const stored = { ...this.table(table).get(id), ...row, id, updated_at: this.tick() }
    this.table(table).set(id, stored)
    return stored
  }

  private answer({ method, path, body, headers, query }: Request): Response {
    const [module = '', table = '', id] = path.split('/')
    if (method === 'GET') return this.json(this.changes(module, query.get('since')))
    const key = `${method} ${path} ${headers.get('Idempotency-Key')}`
    if (headers.has('Idempotency-Key') && this.answers.has(key)) {
      return this.json(this.answers.get(key), 200, { 'Idempotent-Replayed': 'true' })
    }
    if (method === 'POST') {
      // The client's own id is dropped, and `put` counts on from 100: the first new row gets 101.
      const { id, updated_at } = this.put(table, { ...body, id: undefined })
      this.answers.set(key, { id, updated_at })
      return this.json({ id, updated_at }, 201)
    }
    const known = this.table(table).get(Number(id))
    if (!known || known._deleted) return this.json({ message: 'No existe' }, 404)
    if (method === 'DELETE') {
      this.put(table, { id: known.id, _deleted: 1 })
      return new Response(null, { status: 204 })
    }
    const base = headers.get('X-Base-Updated-At')
    // ISO texts of equal length sort by time. A base equal to the stored stamp passes; one a
    // millisecond older is a conflict and changes nothing.
    if (base && known.updated_at > base) return this.json({ server_version: known }, 409)
    const { updated_at } = this.put(table, { ...body, id: known.id })
    this.answers.set(key, { updated_at })
    return this.json({ updated_at })
  }

  private changes(module: string, since: string | null): Record<string, Stored[]> {
    const prefix = { fieldservice: 'fs_', inventario: 'inv_', finanzas: 'fin_' }[module] ?? `${module}_`
    const tables = [...this.tables].filter(([name]) => name.startsWith(prefix))
    // A first pull leaves deleted rows out. With `since` they count as changes, for deleting
    // stamped them anew.
    const isNews = (row: Stored) => (since ? row.updated_at > since : !row._deleted)
    return Object.fromEntries(tables.map(([name, rows]) => [name, [...rows.values()].filter(isNews)]))
  }

  private table(name: string): Map<number, Stored> {
    const table = this.tables.get(name) ?? new Map()
    this.tables.set(name, table)
    return table
  }

  private tick(): string {
    // Moves on a millisecond per write, so no two writes share a stamp; the first is 12:00:00.001.
    return new Date(++this.now).toISOString()
  }

  private json(body: unknown, status = 200, headers = {}): Response {
    const date = new Date(this.now).toUTCString()
    return new Response(JSON.stringify(body), {
      status,
      headers: { 'Content-Type': 'application/json', Date: date, ...headers },
    })
  }
}
