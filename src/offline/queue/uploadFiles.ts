import type { RequestPayload } from '@inertiajs/core'
import { isVerdict, request, serverMessage } from '@/lib/http'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { replaceFile } from '@/offline/queue/requestQueue'
import type { Outcome } from '@/offline/queue/sendQueued'
import { OF_ANOTHER_SESSION } from '@/offline/queue/writer'

/** Weak connections take their time, and some never end. */
const PATIENCE_MS = 60_000

/**
 * Brings the files that a waiting write names to the server, and puts their paths into its body. Gives nothing when the
 * write itself may go, and else how the attempt ended.
 */
export async function uploadFiles(
  { id, uploads = [] }: QueuedRequest,
  data: RequestPayload,
): Promise<Outcome | undefined> {
  if (!(data instanceof FormData)) return undefined
  for (const { field, url, as, also = {}, key } of uploads) {
    const file = data.get(field)
    if (file === null || typeof file === 'string') continue
    const body = new FormData()
    for (const [name, value] of Object.entries(also)) body.append(name, value)
    body.append(as, file)
    const headers = { 'Idempotency-Key': key }
    const reply = await request<{ path?: string }>('POST', url, {
      body,
      headers,
      timeout: PATIENCE_MS,
    }).catch(() => undefined)
    if (!reply) return { kind: 'undecided' }
    const { ok, status, data: answer } = reply
    if (status === 401 || status === OF_ANOTHER_SESSION) return { kind: 'signedOut' }
    if (!ok && isVerdict(status)) {
      return {
        kind: 'refused',
        errors: { [field]: serverMessage(answer) ?? 'El servidor no aceptó una foto.' },
      }
    }
    if (!answer?.path) return { kind: 'undecided' }
    data.set(field, answer.path)
    await replaceFile(id, field, answer.path)
  }
  return undefined
}
