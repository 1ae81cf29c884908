import { cookieToken, csrfToken, refreshCsrfToken } from '@/lib/csrf'
import { firstPage } from '@/lib/firstPage'
import type { SharedPageProps } from '@/lib/page'
import { Watched } from '@/lib/store'

export type HttpMethod = 'GET' | 'POST' | 'PUT' | 'PATCH' | 'DELETE'

export type HttpOptions = {
  /** A record is sent as JSON; form data, blobs and texts go as they are. */
  body?: unknown
  /** Added to the address; empty values are left out. */
  query?: Record<string, string | number | boolean | null | undefined>
  headers?: Record<string, string>
  signal?: AbortSignal
  /** Gives up after so many milliseconds. */
  timeout?: number
  /** Goes out even when the page closes meanwhile. For small bodies. */
  keepalive?: boolean
  onUploadProgress?: (share: number) => void
}

export type HttpReply<Data = unknown> = {
  status: number
  /** The server's own name for the status; empty where the connection carries none. */
  statusText: string
  /** 2xx from the address itself. Whether the server's own `success` flag agrees is the caller's question. */
  ok: boolean
  data: Data
  headers: Headers
  /** The address that answered in the end, after redirects. */
  url: string
  redirected: boolean
}

export class HttpError extends Error {
  constructor(
    readonly status: number,
    readonly data: unknown,
    message: string,
  ) {
    super(message)
    this.name = 'HttpError'
  }
}

let headersOfWrites = (): Record<string, string> => ({})

/** For what has to end with the session on a page that nobody leaves: its side calls are the first to hear of it. */
export const signedOut = new Watched()

/** What every side call that writes carries besides its own headers. */
export function addToWrites(headers: () => Record<string, string>): void {
  headersOfWrites = headers
}

/**
 * A JSON side call: every status is an answer, and only a missing answer fails.
 * An expired token is refreshed and the call repeated once.
 */
export async function request<Data = unknown>(
  method: HttpMethod,
  url: string,
  options: HttpOptions = {},
): Promise<HttpReply<Data>> {
  const token = csrfToken()
  const reply = await send<Data>(method, url, options)
  // Some servers answer an expired token by sending the caller back to a page.
  const mayBeExpired = method !== 'GET' && isElsewhere(reply)
  if (reply.status !== 419 && !mayBeExpired) return reply
  try {
    await refreshCsrfToken()
  } catch {
    return reply
  }
  return mayBeExpired && csrfToken() === token ? reply : send<Data>(method, url, options)
}

/**
 * Like `request`, for callers that only want a success: gives the decoded body, fails with `HttpError` when the server
 * says no, and with another error when nothing of use came back.
 */
export async function call<Data = unknown>(
  method: HttpMethod,
  url: string,
  options: HttpOptions = {},
): Promise<Data> {
  const reply = await request<Data>(method, url, options)
  const { ok, status, data } = reply
  if (ok && !refused(data)) return data
  if (isElsewhere(reply)) throw new Error('No llegó la respuesta del servidor.')
  throw new HttpError(status, data, serverMessage(data) ?? `HTTP ${status}`)
}

type Answer = { status: number; redirected: boolean; headers: Headers }

/** A redirect or a page means that something else answered, whatever its status says: as a rule the sign-in. */
export const isElsewhere = ({ status, redirected, headers }: Answer): boolean =>
  redirected || (status < 300 && Boolean(headers.get('Content-Type')?.includes('html')))

/** Whether a status is the server's no. A time-out, an expired token, too many requests and a broken server say nothing. */
export const isVerdict = (status: number): boolean =>
  status >= 400 && status < 500 && ![408, 419, 425, 429].includes(status)

/** The server's own words about a failure, where it gave any. */
export function serverMessage(data: unknown): string | undefined {
  if (typeof data !== 'object' || data === null) return undefined
  const { message, error, props } = data as { message?: unknown; error?: unknown; props?: unknown }
  const words = [message, error].find(
    (text): text is string => typeof text === 'string' && text !== '' && !NAME_OF_A_STATUS.test(text),
  )
  // An error page of the page router has them among its props.
  return words ?? serverMessage(props)
}

/** What a server says when it has nothing to say. */
const NAME_OF_A_STATUS =
  /^(http \d+|(internal )?server error|bad gateway|service unavailable|too many (requests|attempts)|forbidden|not found|unauthori[sz]ed|unauthenticated|no encontrado)\.?$/i

const refused = (data: unknown) =>
  typeof data === 'object' && data !== null && (data as { success?: unknown }).success === false

async function send<Data>(
  method: HttpMethod,
  url: string,
  { body, query, headers, signal, timeout, keepalive, onUploadProgress }: HttpOptions,
): Promise<HttpReply<Data>> {
  const asJson = isRecord(body)
  const init = {
    method,
    headers: mergeHeaders(
      { Accept: 'application/json', 'X-Requested-With': 'XMLHttpRequest', 'X-CSRF-TOKEN': csrfToken() },
      asJson ? { 'Content-Type': 'application/json' } : {},
      method === 'GET' ? {} : headersOfWrites(),
      headers,
    ),
    body: asJson ? JSON.stringify(body) : (body as BodyInit | undefined),
    signal: withTimeout(signal, timeout),
    keepalive,
  }
  const address = withQuery(url, query)
  if (onUploadProgress) return upload<Data>(address, init, onUploadProgress)
  const response = await fetch(address, { ...init, credentials: 'same-origin' })
  if (response.status === 401) signedOut.tell()
  return {
    status: response.status,
    statusText: response.statusText,
    ok: response.ok && !isElsewhere(response),
    data: decode(await response.text(), response.headers) as Data,
    headers: response.headers,
    url: response.url,
    redirected: response.redirected,
  }
}

type UploadInit = { method: string; headers: Headers; body?: BodyInit; signal?: AbortSignal }

/** `fetch` can't tell how much of a body is out, so uploads with a progress bar take the older way. */
function upload<Data>(
  url: string,
  init: UploadInit,
  onProgress: (share: number) => void,
): Promise<HttpReply<Data>> {
  return new Promise((resolve, reject) => {
    const xhr = new XMLHttpRequest()
    xhr.open(init.method, url)
    for (const [name, value] of init.headers) xhr.setRequestHeader(name, value)
    xhr.upload.onprogress = event => event.lengthComputable && onProgress(event.loaded / event.total)
    xhr.onerror = () => reject(new TypeError('Network request failed'))
    xhr.onabort = () => reject(init.signal?.reason ?? new DOMException('Aborted', 'AbortError'))
    xhr.onload = () => {
      const lines = xhr
        .getAllResponseHeaders()
        .trim()
        .split(/[\r\n]+/)
      const headers = new Headers(
        lines.filter(Boolean).map(line => {
          const colon = line.indexOf(':')
          return [line.slice(0, colon), line.slice(colon + 1).trim()] as [string, string]
        }),
      )
      const { status, statusText, responseURL } = xhr
      const redirected = responseURL !== '' && responseURL !== new URL(url, location.href).href
      resolve({
        status,
        statusText,
        ok: status >= 200 && status < 300 && !isElsewhere({ status, redirected, headers }),
        data: decode(xhr.responseText, headers) as Data,
        headers,
        url: responseURL,
        redirected,
      })
    }
    if (init.signal?.aborted) return reject(init.signal.reason)
    init.signal?.addEventListener('abort', () => xhr.abort(), { once: true })
    xhr.send(init.body as XMLHttpRequestBodyInit | undefined)
  })
}

function decode(text: string, headers: Headers): unknown {
  if (!headers.get('Content-Type')?.includes('json')) return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function withQuery(url: string, query: HttpOptions['query']): string {
  const params = new URLSearchParams()
  for (const [key, value] of Object.entries(query ?? {})) {
    if (value !== undefined && value !== null && value !== '') params.set(key, String(value))
  }
  if (!params.size) return url
  return `${url}${url.includes('?') ? '&' : '?'}${params}`
}

function withTimeout(signal: AbortSignal | undefined, timeout: number | undefined): AbortSignal | undefined {
  if (timeout === undefined) return signal
  const limit = AbortSignal.timeout(timeout)
  return signal ? whicheverEnds(signal, limit) : limit
}

function whicheverEnds(...signals: AbortSignal[]): AbortSignal {
  const first = new AbortController()
  for (const signal of signals) {
    const end = () => first.abort(signal.reason)
    if (signal.aborted) end()
    else signal.addEventListener('abort', end, { once: true, signal: first.signal })
  }
  return first.signal
}

function isRecord(body: unknown): boolean {
  if (typeof body !== 'object' || body === null) return false
  return Array.isArray(body) || Object.getPrototypeOf(body) === Object.prototype
}

/** Later headers replace earlier ones, however their names are written. */
function mergeHeaders(...parts: (Record<string, string> | undefined)[]): Headers {
  const headers = new Headers()
  for (const part of parts) {
    for (const [name, value] of Object.entries(part ?? {})) headers.set(name, value)
  }
  return headers
}

const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms))

export type RetryInit = Omit<RequestInit, 'headers'> & { headers?: Record<string, string> }

/**
 * Sends a request with the cookie's token, refreshes the token on 419 and tries again after network failures.
 * Any answer is returned as it is, a 419 of the last attempt included. What must not happen twice names an
 * `Idempotency-Key`: where the server knows none, no second try follows a lost answer.
 */
export async function fetchWithRetry(
  url: string,
  init: RetryInit = {},
  attempts = 3,
  pauseMs = 1000,
): Promise<Response> {
  let failure: unknown = new Error('Máximo de reintentos alcanzado')
  for (let attempt = 1; attempt <= attempts; attempt++) {
    const last = attempt === attempts
    const headers = retryHeaders(init.headers)
    try {
      const response = await fetch(url, { ...init, headers, credentials: 'same-origin' })
      if (response.status !== 419 || last) {
        // An answer that breaks off halfway says as little as none.
        if (init.method && init.method.toUpperCase() !== 'GET') await response.clone().blob()
        return response
      }
      // A token that can't be renewed costs this try alone.
      await refreshCsrfToken().catch(() => undefined)
    } catch (error) {
      if (init.signal?.aborted || !mayGoTwice(headers)) throw error
      failure = error
    }
    if (!last) await pause(pauseMs)
  }
  throw failure
}

function retryHeaders(given: RetryInit['headers']): Headers {
  const headers = mergeHeaders({ 'X-Requested-With': 'XMLHttpRequest' }, given)
  headers.delete('X-CSRF-TOKEN')
  headers.set('X-XSRF-TOKEN', cookieToken())
  return headers
}

const mayGoTwice = (headers: Headers): boolean =>
  !headers.has('Idempotency-Key') || Boolean((firstPage()?.props as SharedPageProps)?.knowsRepeatedWrites)
