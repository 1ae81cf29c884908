import type { Errors } from '@inertiajs/core'
import { type HttpMethod, type HttpOptions, request, serverMessage } from '@/lib/http'
import { judgeStatus, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { keyOfTries } from '@/shell/forms/keyOfTries'

/** As for writes of the page router, with the decoded answer in the place of a page. */
export type CallOutcome<Data> =
  { kind: 'recorded'; data: Data } | Exclude<WriteOutcome, { kind: 'recorded' | 'queued' }>

/** Sends a JSON write and judges the answer. Says nothing itself: most callers want `writeJson`. */
export async function judgedCall<Data>(
  method: Exclude<HttpMethod, 'GET'>,
  url: string,
  { headers, ...options }: HttpOptions = {},
): Promise<CallOutcome<Data>> {
  if (!navigator.onLine) {
    return {
      kind: 'refused',
      errors: { offline: 'Esta operación solo se puede hacer con conexión.' },
      isTold: false,
    }
  }
  const tries = keyOfTries({ method, url, data: options.body }, headers?.['Idempotency-Key'])
  const outcome = await request<Data>(method, url, {
    ...options,
    headers: { ...headers, 'Idempotency-Key': tries.key },
  }).then(judge, (): CallOutcome<Data> => {
    return { kind: 'unanswered', cause: 'no llegó la respuesta del servidor', isTold: false }
  })
  if (outcome.kind !== 'unanswered') tries.end()
  return outcome
}

function judge<Data>({ ok, status, data }: { ok: boolean; status: number; data: Data }): CallOutcome<Data> {
  const { success, errors } = (typeof data === 'object' && data ? data : {}) as {
    success?: unknown
    errors?: Errors
  }
  if (ok && success !== false) return { kind: 'recorded', data }
  const outcome = ok ? judgeStatus(422) : judgeStatus(status)
  if (outcome.kind !== 'refused') return outcome as CallOutcome<Data>
  const message = serverMessage(data)
  return { ...outcome, errors: errors ?? (message ? { error: message } : outcome.errors) }
}
