import { request, serverMessage } from '@/lib/http'
import { keyOfTries } from '@/shell/forms/keyOfTries'

export type Posted<Data> =
  | { kind: 'done'; data: Data }
  /** The server answered and said no. */
  | { kind: 'refused'; data: Partial<Data>; reason?: string }
  | { kind: 'failed'; reason?: string }

const PATIENCE = 30_000
/** Ten megabytes take their time on a slow line. */
const PATIENCE_WITH_FILES = 5 * 60_000

/** Posts under a key that stays the same until the server has answered: a second try is never a second message. */
export async function post<Data>(
  url: string,
  body: Record<string, unknown> | FormData,
): Promise<Posted<Data>> {
  const tries = keyOfTries({ method: 'POST', url, data: body })
  try {
    const { ok, status, data } = await request<Data & { success?: boolean }>('POST', url, {
      body,
      timeout: body instanceof FormData ? PATIENCE_WITH_FILES : PATIENCE,
      headers: { 'Idempotency-Key': tries.key },
    })
    // A broken server says nothing about the write: the next try is the same one.
    if (status < 500) tries.end()
    if (ok && data?.success) return { kind: 'done', data }
    if (status === 401 || status === 419)
      return { kind: 'failed', reason: 'Tu sesión terminó. Vuelve a entrar.' }
    const reason = serverMessage(data)
    if (ok) return { kind: 'refused', data, reason }
    return { kind: 'failed', reason: reason ?? 'El servidor no pudo responder.' }
  } catch (error) {
    if (!navigator.onLine) return { kind: 'failed', reason: 'Sin conexión.' }
    const isLate = error instanceof DOMException && error.name === 'TimeoutError'
    // The browser has only English words for an answer that never came.
    if (isLate || error instanceof TypeError)
      return { kind: 'failed', reason: 'No llegó la respuesta del servidor.' }
    return { kind: 'failed', reason: error instanceof Error ? error.message : undefined }
  }
}
