import { type HttpMethod, type HttpReply, request, serverMessage } from '@/lib/http'
import type { ModuleName } from './schema'
import type { Row } from './values'

export type SyncApiOptions = {
  baseUrl?: string
  authToken?: string
  userId?: number
  empresaId?: number | null
}

export type Pulled = { body: ArrayBuffer; pulledAt: string }

const WRITE_TIMEOUT = 30_000
const PULL_TIMEOUT = 300_000

/** Changes committed while the server was reading may carry a slightly earlier time than its answer. */
const OVERLAP = 5000

/** The server's half of the synchronisation. Calls fail when no answer arrives; any answer to a write is handed on. */
export class SyncApi {
  constructor(private readonly options: SyncApiOptions) {}

  create(table: string, module: ModuleName, row: Row, key: string, stop: AbortSignal) {
    return this.write('POST', `${module}/${table}`, stop, row, { 'Idempotency-Key': key })
  }

  /** `base` is the `updated_at` on which the change was made. */
  update(
    table: string,
    module: ModuleName,
    row: Row,
    { key, base }: { key: string; base?: string | null },
    stop: AbortSignal,
  ) {
    return this.write('PUT', `${module}/${table}/${encodeURIComponent(String(row.id))}`, stop, row, {
      'Idempotency-Key': key,
      ...(base && { 'X-Base-Updated-At': base }),
    })
  }

  remove(table: string, module: ModuleName, id: unknown, stop: AbortSignal) {
    return this.write('DELETE', `${module}/${table}/${encodeURIComponent(String(id))}`, stop)
  }

  /**
   * The body stays as it came: a first pull holds so many rows that taking it apart would freeze the page.
   * Fails for every answer that isn't the server's rows.
   */
  async pull(
    module: ModuleName,
    kind: 'initial' | 'changes',
    stop: AbortSignal,
    since?: string,
  ): Promise<Pulled> {
    const asked = Date.now()
    const { userId, empresaId } = this.options
    const query = new URLSearchParams()
    for (const [name, value] of Object.entries({ user_id: userId, empresa_id: empresaId, since })) {
      if (value !== undefined && value !== null) query.set(name, String(value))
    }
    return within(PULL_TIMEOUT, stop, async signal => {
      const response = await fetch(`${this.baseUrl}/${module}/${kind}?${query}`, {
        headers: this.headers,
        credentials: 'same-origin',
        cache: 'no-store',
        signal,
      })
      if (!isAccepted(response)) throw new Error(`HTTP ${response.status}`)
      // The device's clock may be wrong; the server's is the one that dates its rows.
      const answered = Date.parse(response.headers.get('Date') ?? '')
      const pulledAt = answered ? answered - OVERLAP : asked
      return { body: await response.arrayBuffer(), pulledAt: new Date(pulledAt).toISOString() }
    })
  }

  private write(
    method: HttpMethod,
    path: string,
    stop: AbortSignal,
    body?: Row,
    headers = {},
  ): Promise<HttpReply> {
    return within(WRITE_TIMEOUT, stop, signal =>
      request(method, `${this.baseUrl}/${path}`, { body, headers: { ...this.headers, ...headers }, signal }),
    )
  }

  private get baseUrl(): string {
    return this.options.baseUrl ?? '/api/offline-sync'
  }

  private get headers(): Record<string, string> {
    const { authToken } = this.options
    return {
      'Content-Type': 'application/json',
      Accept: 'application/json',
      ...(authToken && { Authorization: `Bearer ${authToken}` }),
    }
  }
}

/**
 * Gives `work` a signal that ends it after a while, or when `stop` does. `AbortSignal.any` is missing on the
 * older phones that technicians carry.
 */
async function within<Result>(
  milliseconds: number,
  stop: AbortSignal,
  work: (stop: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const limit = new AbortController()
  const giveUp = () => limit.abort(new DOMException('Sin respuesta del servidor', 'TimeoutError'))
  const timer = setTimeout(giveUp, milliseconds)
  stop.addEventListener('abort', giveUp)
  if (stop.aborted) giveUp()
  try {
    return await work(limit.signal)
  } finally {
    clearTimeout(timer)
    stop.removeEventListener('abort', giveUp)
  }
}

/** A redirect or a page means that the session has ended, whatever its status says. */
export const isAccepted = ({ ok, redirected, headers }: Pick<HttpReply, 'ok' | 'redirected' | 'headers'>) =>
  ok && !redirected && !headers.get('Content-Type')?.includes('html')

export const refusalMessage = ({ data, status }: HttpReply) => serverMessage(data) ?? `HTTP ${status}`
