import { type HttpMethod, type HttpReply, request, serverMessage } from '@/lib/http'
import { writerHeader } from '@/offline/queue/writer'
import type { RowsRequest } from './fetchRows'
import type { ModuleName } from './schema'
import type { Row } from './values'

export type SyncApiOptions = {
  baseUrl?: string
  authToken?: string
  userId?: number
  empresaId?: number | null
}

const WRITE_TIMEOUT = 30_000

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

  /** Where the rows of a module are. Fetched where they are taken apart: a first pull would freeze the page. */
  rows(module: ModuleName, kind: 'initial' | 'changes', since?: string): RowsRequest {
    const { userId, empresaId } = this.options
    const query = new URLSearchParams()
    for (const [name, value] of Object.entries({ user_id: userId, empresa_id: empresaId, since })) {
      if (value !== undefined && value !== null) query.set(name, String(value))
    }
    return { url: `${this.baseUrl}/${module}/${kind}?${query}`, headers: this.headers }
  }

  private write(
    method: HttpMethod,
    path: string,
    stop: AbortSignal,
    body?: Row,
    headers = {},
  ): Promise<HttpReply> {
    return request(method, `${this.baseUrl}/${path}`, {
      body,
      headers: { ...this.headers, ...headers },
      signal: stop,
      timeout: WRITE_TIMEOUT,
    })
  }

  private get baseUrl(): string {
    return this.options.baseUrl ?? '/api/offline-sync'
  }

  private get headers(): Record<string, string> {
    const { authToken, userId, empresaId } = this.options
    return {
      'Content-Type': 'application/json',
      Accept: 'application/json',
      // Also when it reads: the rows of whoever else has signed in don't belong here.
      ...(userId && writerHeader({ user: `staff/${userId}`, tenant: empresaId ?? null })),
      ...(authToken && { Authorization: `Bearer ${authToken}` }),
    }
  }
}

export const refusalMessage = ({ data, status }: HttpReply) => serverMessage(data) ?? `HTTP ${status}`
