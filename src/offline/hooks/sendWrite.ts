import type { Errors, Page, RequestPayload, VisitOptions } from '@inertiajs/core'
import { currentUser } from '@/offline/queue/currentUser'
import { WRITE_KEY } from '@/offline/queue/mayWait'
import { addToRequestQueue } from '@/offline/queue/offlineStorage'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { writeVisit } from '@/offline/queue/writeVisit'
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
export async function sendWrite(
  method: WriteMethod,
  url: string,
  row: Row,
  key: string,
): Promise<Page | undefined> {
  const writer = currentUser()
  const data = row as RequestPayload
  const headers = { [WRITE_KEY]: key }
  const options: VisitOptions = {
    method: method.toLowerCase() as VisitOptions['method'],
    data,
    headers,
    preserveScroll: true,
  }
  const outcome = await writeVisit(url, options, { writer })
  if (outcome.kind === 'recorded') return outcome.page
  if (outcome.kind === 'queued') return undefined
  if (outcome.kind === 'refused') throw new WriteRefused(outcome.errors)
  if (outcome.kind === 'unanswered' && outcome.advice) throw new WriteRefused({ error: outcome.advice })
  // The session may have ended: it waits until its writer is back.
  if (await addToRequestQueue({ url, method, data, headers }, writer)) return undefined
  throw new WriteRefused({ offline: 'Sin conexión a internet' })
}
