import type { RequestPayload, VisitOptions } from '@inertiajs/core'
import { refreshCsrfToken } from '@/lib/csrf'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentPage, currentUser, knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { canGoAgain, type FailedWrite, unanswered, type WriteOutcome } from '@/offline/queue/judge'
import { forbidWaiting, mayWait, WRITE_KEY } from '@/offline/queue/mayWait'
import { ownVisit } from '@/offline/queue/ownVisit'
import { presentPlace } from '@/offline/queue/place'
import { formOf, PAGE_MADE_AT, type QueueOptions, type WriteMethod } from '@/offline/queue/queuedRequest'
import { amend, append, readQueue } from '@/offline/queue/requestQueue'
import { type VisitEnding, writeVisit } from '@/offline/queue/writeVisit'
import { pageMadeAt } from '@/shell/forms/edits'
import { keyOfTries } from '@/shell/forms/keyOfTries'
import { REGISTERED } from '@/shell/forms/registered'
import { triedOnce } from '@/shell/forms/secondTry'

export type { FailedWrite, WriteOutcome }

/** The form has done its work: dialogs close, fields may empty. */
export const isDone = ({ kind }: WriteOutcome): boolean => kind === 'recorded' || kind === 'queued'

export type WriteOptions = Pick<
  VisitOptions,
  'only' | 'preserveState' | 'preserveScroll' | 'replace' | 'async' | 'onProgress'
> &
  QueueOptions & {
    headers?: Record<string, string>
    /** For a write whose content differs at each try, as by its time: tells the server that it is the same one. */
    key?: string
    /** From `useWriteForm`: by it a try after a reload is known as one. */
    filling?: string
    /** It changes something that exists: a corrected try takes the place of the earlier one. */
    isEdit?: boolean
    /** Somebody has to see the answer, such as a new password: it is sent now or not at all. */
    neverWaits?: boolean
    /** Whoever has gone by the time of the answer can't press again: with an expired token it goes out once more by itself. */
    renewsToken?: boolean
    /** In ms. After so long without an answer, or when none can come, the write waits on this device instead. */
    patience?: number
  }

/** Sends a write through the page router and judges the answer. Says nothing itself: most callers want `write`. */
export const judgedWrite = (
  method: WriteMethod,
  url: string,
  data: RequestPayload = {},
  { filling, ...options }: WriteOptions = {},
): Promise<WriteOutcome> =>
  triedOnce<WriteOutcome>(
    filling,
    filling => tryWrite(method, url, data, { ...options, filling }),
    ({ errors }) => showRecord(errors[REGISTERED.address] || location.href),
  )

const showRecord = (address: string) =>
  new Promise<WriteOutcome>(resolve => ownVisit(address, { onFinish: () => resolve({ kind: 'recorded' }) }))

async function tryWrite(
  method: WriteMethod,
  url: string,
  data: RequestPayload,
  {
    queuedAs,
    key,
    filling,
    isEdit,
    neverWaits = false,
    renewsToken = false,
    patience,
    headers: further,
    ...visit
  }: WriteOptions,
): Promise<WriteOutcome> {
  const body = withPostedFiles(method, data)
  const tries = keyOfTries({ url, ...body }, { key, filling, isEdit })
  // What is pressed is meant as it was read: a colleague may have changed it since.
  const readAt = pageMadeAt()
  const headers = { ...(readAt && { [PAGE_MADE_AT]: readAt }), ...further, ...tries.headers }
  const owner = currentUser()
  const madeOn = presentPlace()
  if (neverWaits) forbidWaiting(tries.key)
  // Asked now: by the time of the answer another page may be on screen.
  const isKeepable = mayWait({ url, data: body.data, headers })
  const keep = async (ending: VisitEnding) => {
    if (!isKeepable) return undefined
    const hasLeft = (ending.kind === 'cutOff' || !canGoAgain(ending)) && !knowsRepeatedWrites()
    const id = await waitingAs(tries.key)
    if (id && hasLeft) await amend(id, { hasLeft })
    return id ?? append({ url, ...body, headers, queuedAs, madeOn, hasLeft }, owner).catch(() => undefined)
  }

  const options: VisitOptions & QueueOptions = {
    preserveState: true,
    // The same screen stays where it was read; another one begins at its top.
    preserveScroll: page => page.component === currentPage().component,
    ...visit,
    // The router cuts off what goes on in the background to the address of a page that is left, but for these.
    optimistic: visit.async ? () => undefined : undefined,
    queuedAs,
    headers,
    method: body.method.toLowerCase() as VisitOptions['method'],
    data: body.data,
  }
  const send = (renewsToken: boolean) =>
    writeVisit(url, options, { writer: owner, patience, endsOffline: neverWaits, renewsToken })
  let ending = await send(renewsToken)
  if (renewsToken && isExpired(ending)) {
    await refreshCsrfToken().catch(() => undefined)
    ending = await send(false)
  }
  const settled = await settle(ending, keep, patience !== undefined)
  tries.end(settled)
  return settled
}

const isExpired = (ending: VisitEnding) => ending.kind === 'unanswered' && ending.status === 419

/** What another session would have carried is in the queue already. */
const waitingAs = async (key: string): Promise<string | undefined> =>
  (await readQueue().catch(() => [])).find(
    ({ headers, failure }) => headers?.[WRITE_KEY] === key && !failure?.refused,
  )?.id

async function settle(
  ending: VisitEnding,
  keep: (ending: VisitEnding) => Promise<string | undefined>,
  isPatient: boolean,
): Promise<WriteOutcome> {
  if (ending.kind === 'signedOut') {
    const id = await keep(ending)
    return { ...ending, isKept: id !== undefined, id }
  }
  const isToWait = ending.kind === 'cutOff' || (isPatient && ending.kind === 'unanswered' && !ending.advice)
  const id = isToWait ? await keep(ending) : undefined
  if (id) {
    void sendWaiting()
    return { kind: 'queued', id }
  }
  return ending.kind === 'cutOff' ? unanswered('el envío se interrumpió') : ending
}

/** Many servers read files only out of a post, so `_method` says there what is meant. */
function withPostedFiles(method: WriteMethod, data: RequestPayload) {
  const form = formOf(data)
  if (!form || method === 'POST') return { method, data: form ?? data }
  const posted = new FormData()
  for (const [name, value] of form) posted.append(name, value)
  posted.set('_method', method)
  return { method: 'POST' as const, data: posted }
}
