import { request, serverMessage } from '@/lib/http'
import { keyOfTries } from '@/shell/forms/keyOfTries'

type Options = {
  signal?: AbortSignal
  /** For what costs credits: a second try after a lost answer is the same request to the server, and costs nothing. */
  once?: boolean
}

/** The service behind the server is slow at times. Nobody can close a dialog or search again while it is awaited. */
const PATIENCE_MS = 60_000

/** Asks the server for something that it asks the search service for. Fails with the words to show. */
export async function apolloPost<Reply>(
  url: string,
  body: object = {},
  { signal, once = false }: Options = {},
): Promise<Reply> {
  const tries = once ? keyOfTries({ method: 'POST', url, data: body }) : undefined
  const { ok, status, data } = await request<Reply>('POST', url, {
    body,
    signal,
    timeout: PATIENCE_MS,
    headers: tries && { 'Idempotency-Key': tries.key },
  }).catch(error => {
    if (signal?.aborted) throw error
    throw new Error(
      navigator.onLine
        ? 'No llegó la respuesta del servidor. Inténtalo de nuevo.'
        : 'Para esto necesitas conexión.',
    )
  })
  if (status < 500) tries?.end()
  if (!ok || typeof data !== 'object' || data === null)
    throw new Error(serverMessage(data) ?? `Error del servidor (${status})`)
  return data
}

export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise
