import { fieldErrors } from '@/lib/fieldErrors'
import {
  type HttpMethod,
  type HttpOptions,
  type HttpReply,
  isElsewhere,
  request,
  serverMessage,
} from '@/lib/http'
import { type FailedWrite, judgeStatus } from '@/offline/queue/judge'
import { type KnownBy, keyOfTries } from '@/shell/forms/keyOfTries'
import { REGISTERED } from '@/shell/forms/registered'
import { triedOnce } from '@/shell/forms/secondTry'

/** As for writes of the page router, with the decoded answer in the place of a page. */
export type CallOutcome<Data> =
  | { kind: 'recorded'; data: Data }
  /** `data`: what the server sent along with its no, such as the fields that are missing. */
  | (Extract<FailedWrite, { kind: 'refused' }> & { data: Partial<Data> })
  /** `hasFailed`: the server has said so itself, in JSON. Otherwise no answer came. */
  | (Extract<FailedWrite, { kind: 'unanswered' }> & { hasFailed?: boolean })
  | Extract<FailedWrite, { kind: 'signedOut' }>

/**
 * Sends a JSON write and judges the answer: whatever the server says in its own words, at whichever status, is the
 * reason that the outcome gives. Says nothing itself: most callers want `writeJson`.
 */
export const judgedCall = <Data>(
  method: Exclude<HttpMethod, 'GET'>,
  url: string,
  { filling, ...options }: CallOptions = {},
): Promise<CallOutcome<Data>> =>
  triedOnce<CallOutcome<Data>>(
    filling,
    filling => tryCall(method, url, { ...options, filling }),
    // As if the first answer had come late.
    async ({ data }) => ({
      kind: 'recorded',
      data: (data as Record<string, unknown>)[REGISTERED.answer] as Data,
    }),
  )

type CallOptions = HttpOptions & Omit<KnownBy, 'key'>

async function tryCall<Data>(
  method: Exclude<HttpMethod, 'GET'>,
  url: string,
  { headers, filling, isEdit, ...options }: CallOptions,
): Promise<CallOutcome<Data>> {
  if (!navigator.onLine) {
    return {
      kind: 'refused',
      errors: { offline: 'Esta operación solo se puede hacer con conexión.' },
      isTold: false,
      data: {},
    }
  }
  const known = { key: headers?.['Idempotency-Key'], filling, isEdit }
  const tries = keyOfTries({ method, url, data: options.body }, known)
  const outcome = await request<Data>(method, url, {
    ...options,
    headers: { ...headers, ...tries.headers },
  }).then(judge<Data>, unanswered)
  tries.end(outcome)
  return outcome
}

function judge<Data>(reply: HttpReply<Data>): CallOutcome<Data> {
  const { ok, status, data, url } = reply
  const { success, errors } = (isRecord(data) ? data : {}) as { success?: unknown; errors?: unknown }
  if (ok && success !== false) return { kind: 'recorded', data }
  if (isElsewhere(reply) && !/\/login($|[?#])/.test(url)) return unanswered()
  const outcome = judgeStatus(isElsewhere(reply) ? 401 : ok ? 422 : status, serverMessage(data))
  if (outcome.kind === 'unanswered') return { ...outcome, isTold: false, hasFailed: isRecord(data) }
  if (outcome.kind !== 'refused') return outcome
  const complaints = fieldErrors(errors)
  return {
    ...outcome,
    errors: Object.keys(complaints).length ? complaints : outcome.errors,
    data: isRecord(data) ? data : {},
  }
}

function unanswered(failure?: unknown): FailedWrite & { kind: 'unanswered' } {
  const isLate = failure instanceof DOMException && failure.name === 'TimeoutError'
  const cause = isLate ? 'el servidor tarda demasiado en responder' : 'no llegó la respuesta del servidor'
  return { kind: 'unanswered', cause, isTold: false }
}

const isRecord = (data: unknown): data is object => typeof data === 'object' && data !== null
