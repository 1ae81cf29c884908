import { type HttpRequestConfig, HttpResponseError, type RequestPayload } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { addToWrites } from '@/lib/http'
import type { RequestStep } from '@/lib/requestSteps'
import { currentUser, type Identity } from '@/offline/queue/currentUser'
import { mayWait, WRITE_KEY } from '@/offline/queue/mayWait'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { append, readQueue } from '@/offline/queue/requestQueue'
import { OF_ANOTHER_SESSION, writerHeader } from '@/offline/queue/writer'
import { appToast } from '@/ui/toast'

/**
 * Every write says whose it is. What the server turns away, because somebody else has signed in beside this tab,
 * waits on the device for its writer.
 */
export const inWritersName: RequestStep = async (config, next) => {
  // Whoever signs out means the session, whosever it is.
  if (config.method.toLowerCase() === 'get' || /\/logout$/.test(config.url)) return next(config)
  const writer = currentUser()
  const headers = { ...writerHeader(writer), ...config.headers }
  const isKeepable = mayWait({ url: config.url, data: config.data as RequestPayload, headers })
  try {
    return await next({ ...config, headers })
  } catch (error) {
    if (isOfAnotherSession(error) && !('X-Queued-At' in headers))
      await keep(config, isKeepable ? writer : undefined)
    throw error
  }
}

/** The same for writes that show no page, and no error page of the router for those that are turned away. */
export function nameOtherWriters(): void {
  addToWrites(() => writerHeader(currentUser()))
  router.on('httpException', event => {
    if (event.detail.response.status === OF_ANOTHER_SESSION) event.preventDefault()
  })
}

const isOfAnotherSession = (error: unknown) =>
  error instanceof HttpResponseError && error.response.status === OF_ANOTHER_SESSION

async function keep(config: HttpRequestConfig, writer: Identity | undefined): Promise<void> {
  const isKept = writer !== undefined && (await store(config, writer).catch(() => false))
  appToast.warning(
    'Otra persona inició sesión en este navegador',
    isKept
      ? 'Lo que enviaste quedó guardado y saldrá cuando vuelvas a entrar con tu cuenta.'
      : 'Lo que enviaste no se guardó. Vuelve a entrar con tu cuenta para repetirlo.',
  )
}

async function store({ url, method, data, headers }: HttpRequestConfig, writer: Identity): Promise<true> {
  const key = headers?.[WRITE_KEY]
  // The second try of somebody who got no further with the first.
  if (key && (await readQueue()).some(entry => entry.headers?.[WRITE_KEY] === key)) return true
  const request = { url, method: method.toUpperCase() as WriteMethod, data: data as RequestPayload }
  await append({ ...request, headers: key ? { [WRITE_KEY]: String(key) } : undefined }, writer)
  return true
}
