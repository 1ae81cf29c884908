import type { Errors, Page, RequestPayload, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { currentUser, identityOf } from '@/offline/queue/currentUser'
import { addToRequestQueue } from '@/offline/queue/offlineStorage'
import { isQueued } from '@/offline/queue/queuedPage'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { OF_ANOTHER_SESSION, OF_SOMEBODY_ELSE } from '@/offline/queue/writer'
import type { Row } from '@/offline/store/values'

/** The server didn't take the write; for `onError` of a form. */
export class WriteRefused extends Error {
  constructor(readonly errors: Errors) {
    super(Object.values(errors).map(String)[0] ?? 'No se pudo guardar')
    this.name = 'WriteRefused'
  }
}

/**
 * Sends a write of a screen through the page router and gives the answering page, or nothing when the write waits
 * in the request queue. A write whose answer got lost goes there under the same key, so that it counts once.
 */
export function sendWrite(
  method: WriteMethod,
  url: string,
  data: Row,
  key: string,
): Promise<Page | undefined> {
  const headers = { 'Idempotency-Key': key }
  const writer = currentUser()
  return new Promise((resolve, reject) => {
    let isAnswered = false
    const options: VisitOptions = {
      method: method.toLowerCase() as VisitOptions['method'],
      data: data as RequestPayload,
      headers,
      preserveScroll: true,
      onSuccess: page => {
        // After the end of a session the sign-in page answers: the write waits until its writer is back.
        const { user } = isQueued(page) ? writer : identityOf(page)
        if (user !== writer.user && user === null) return
        isAnswered = true
        if (user !== writer.user) reject(new WriteRefused({ error: OF_SOMEBODY_ELSE.advice }))
        else resolve(isQueued(page) ? undefined : page)
      },
      onError: errors => {
        isAnswered = true
        reject(new WriteRefused(errors))
      },
      onHttpException: ({ status }) => {
        // Somebody else has signed in beside this tab: the write waits for its writer.
        if (status === OF_ANOTHER_SESSION) return
        isAnswered = true
        reject(new WriteRefused({ status: `HTTP ${status}` }))
      },
      onNetworkError: () => false,
      onFinish: async () => {
        if (isAnswered) return
        const waits = await addToRequestQueue({ url, method, data: data as RequestPayload, headers }, writer)
        if (waits) resolve(undefined)
        else reject(new WriteRefused({ offline: 'Sin conexión a internet' }))
      },
    }
    router.visit(url, options)
  })
}
