import type { RequestPayload } from '@inertiajs/core'
import { request, serverMessage } from '@/lib/http'
import { judgeStatus, unanswered, type Verdict } from '@/offline/queue/judge'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { replaceFile } from '@/offline/queue/requestQueue'

/** Weak connections take their time, and some never end. */
const PATIENCE_MS = 60_000

/**
 * Brings the files that a waiting write names to the server, and puts their paths into its body. Gives nothing when the
 * write itself may go, and else how the attempt ended.
 */
export async function uploadFiles(
  { id, timestamp, uploads = [] }: QueuedRequest,
  data: RequestPayload,
): Promise<Verdict | undefined> {
  if (!(data instanceof FormData)) return undefined
  for (const { field, url, as, also = {}, key } of uploads) {
    const file = data.get(field)
    if (file === null || typeof file === 'string') continue
    const body = new FormData()
    for (const [name, value] of Object.entries(also)) body.append(name, value)
    body.append(as, file)
    const headers = { 'Idempotency-Key': key, 'X-Queued-At': new Date(timestamp).toISOString() }
    const reply = await request<{ path?: string }>('POST', url, {
      body,
      headers,
      timeout: PATIENCE_MS,
    }).catch(() => undefined)
    if (!reply) return unanswered()
    const { ok, status, data: answer } = reply
    if (!ok) {
      const outcome = judgeStatus(status, serverMessage(answer) ?? 'El servidor no aceptó una foto.')
      return outcome.kind === 'refused' ? { ...outcome, errors: { [field]: outcome.errors.error! } } : outcome
    }
    if (!answer?.path) return unanswered()
    data.set(field, answer.path)
    await replaceFile(id, field, answer.path)
  }
  return undefined
}
