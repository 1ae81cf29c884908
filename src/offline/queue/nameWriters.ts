import { type HttpRequestConfig, HttpResponseError, type RequestPayload } from '@inertiajs/core'
import { http, router } from '@inertiajs/react'
import { addToWrites } from '@/lib/http'
import { isConfidential } from '@/offline/queue/confidential'
import { currentUser, type Identity } from '@/offline/queue/currentUser'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { append, readQueue } from '@/offline/queue/requestQueue'
import { isSensitive } from '@/offline/queue/sensitive'
import { OF_ANOTHER_SESSION, writerHeader } from '@/offline/queue/writer'
import { appToast } from '@/ui/toast'

const KEY = 'Idempotency-Key'

/**
 * Every write says whose it is. What the server turns away, because somebody else has signed in beside this tab,
 * waits on the device for its writer.
 */
export function nameWriters(): void {
  const own = http.getClient()
  http.setClient({
    async request(config) {
      // Whoever signs out means the session, whosever it is.
      if (config.method.toLowerCase() === 'get' || /\/logout$/.test(config.url)) return own.request(config)
      const writer = currentUser()
      const headers = { ...writerHeader(writer), ...config.headers }
      try {
        return await own.request({ ...config, headers })
      } catch (error) {
        if (isOfAnotherSession(error) && !('X-Queued-At' in headers)) await keep(config, writer)
        throw error
      }
    },
  })
  addToWrites(() => writerHeader(currentUser()))
  router.on('httpException', event => {
    if (event.detail.response.status === OF_ANOTHER_SESSION) event.preventDefault()
  })
}

const isOfAnotherSession = (error: unknown) =>
  error instanceof HttpResponseError && error.response.status === OF_ANOTHER_SESSION

async function keep(config: HttpRequestConfig, writer: Identity): Promise<void> {
  const isKept = await store(config, writer).catch(() => false)
  appToast.warning(
    'Otra persona inició sesión en este navegador',
    isKept
      ? 'Lo que enviaste quedó guardado y saldrá cuando vuelvas a entrar con tu cuenta.'
      : 'Lo que enviaste no se guardó. Vuelve a entrar con tu cuenta para repetirlo.',
  )
}

async function store({ url, method, data, headers }: HttpRequestConfig, writer: Identity): Promise<boolean> {
  if (isConfidential() || isSensitive(url, data as RequestPayload)) return false
  const key = headers?.[KEY]
  // The second try of somebody who got no further with the first.
  if (key && (await readQueue()).some(entry => entry.headers?.[KEY] === key)) return true
  const request = { url, method: method.toUpperCase() as WriteMethod, data: data as RequestPayload }
  await append({ ...request, headers: key ? { [KEY]: String(key) } : undefined }, writer)
  return true
}
