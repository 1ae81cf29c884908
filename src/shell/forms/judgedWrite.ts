import type { Errors, Page, RequestPayload, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { fieldErrors } from '@/lib/fieldErrors'
import { isVerdict, serverMessage } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentPage, currentUser, type Identity, identityOf } from '@/offline/queue/currentUser'
import { mayWait, neverQueue, WRITE_KEY } from '@/offline/queue/mayWait'
import { presentPlace } from '@/offline/queue/place'
import { isQueued } from '@/offline/queue/queuedPage'
import { formOf, type QueueOptions, type WriteMethod } from '@/offline/queue/queuedRequest'
import { append, readQueue } from '@/offline/queue/requestQueue'
import { OF_ANOTHER_SESSION, OF_SOMEBODY_ELSE } from '@/offline/queue/writer'
import { keyOfTries } from '@/shell/forms/keyOfTries'

/** What became of a write: exactly one of these, however its request ended. */
export type WriteOutcome =
  /** The server has it. There is no page when it sends the browser elsewhere, as to load a newer client. */
  | { kind: 'recorded'; page?: Page }
  /** It waits on this device, with its files, and goes out by itself. `id`: of its entry in the queue. */
  | { kind: 'queued'; id: string }
  /** `isTold`: the user has read why. */
  | { kind: 'refused'; errors: Errors; isTold: boolean }
  /** The session had ended. `isKept`: it goes out once the same user is back, as `id`; what holds secrets never waits. */
  | { kind: 'signedOut'; isKept: boolean; isTold: boolean; id?: string }
  /** Nobody knows whether the server has it. `advice`: what to do where another try would be wrong. */
  | { kind: 'unanswered'; cause: string; isTold: boolean; advice?: string }

export type FailedWrite = Exclude<WriteOutcome, { kind: 'recorded' | 'queued' }>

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
    /** Somebody has to see the answer, such as a new password: it is sent now or not at all. */
    neverQueued?: boolean
    /** In ms. After so long without an answer, or when none can come, the write waits on this device instead. */
    patience?: number
  }

/** Sends a write through the page router and judges the answer. Says nothing itself: most callers want `write`. */
export async function judgedWrite(
  method: WriteMethod,
  url: string,
  data: RequestPayload = {},
  { queuedAs, key, filling, neverQueued = false, patience, headers: further, ...visit }: WriteOptions = {},
): Promise<WriteOutcome> {
  const body = withPostedFiles(method, data)
  const tries = keyOfTries({ url, ...body }, { key, filling })
  const headers = { ...further, [WRITE_KEY]: tries.key }
  const owner = currentUser()
  const madeOn = presentPlace()
  if (neverQueued) neverQueue(tries.key)
  // Asked now: by the time of the answer another page may be on screen.
  const isKeepable = mayWait({ url, data: body.data, headers })
  const keep = async () =>
    isKeepable
      ? ((await waitingAs(tries.key)) ??
        append({ url, ...body, headers, queuedAs, madeOn }, owner).catch(() => undefined))
      : undefined

  const sending = { url, ...body, headers, queuedAs, patience, visit, isKeepable, neverQueued }
  const outcome = await sent(sending, owner)
  const settled = await settle(outcome, keep, patience !== undefined)
  if (settled.kind !== 'unanswered') tries.end()
  return settled
}

/** What another session would have carried is in the queue already. */
const waitingAs = async (key: string): Promise<string | undefined> =>
  (await readQueue().catch(() => [])).find(
    ({ headers, failure }) => headers?.[WRITE_KEY] === key && !failure?.refused,
  )?.id

/** Cut off: whoever goes on to another page means what was sent all the same. */
type Ending = WriteOutcome | { kind: 'cutOff' }

type Sending = {
  url: string
  method: WriteMethod
  data: RequestPayload
  headers: Record<string, string>
  patience?: number
  visit: VisitOptions & QueueOptions
  isKeepable: boolean
  neverQueued: boolean
} & QueueOptions

function sent(
  { url, method, data, patience, visit, isKeepable, neverQueued, ...rest }: Sending,
  owner: Identity,
): Promise<Ending> {
  return new Promise(resolve => {
    let outcome: WriteOutcome | undefined
    let giveUp: ReturnType<typeof setTimeout> | undefined
    let breakOff: (() => void) | undefined
    let isStarted = false
    let isRedirected = false
    const options: VisitOptions = {
      preserveState: true,
      // The same screen stays where it was read; another one begins at its top.
      preserveScroll: page => page.component === currentPage().component,
      ...visit,
      ...rest,
      method: method.toLowerCase() as VisitOptions['method'],
      data,
      onBefore: visit => {
        // Some redirects come as a second visit with the same callbacks.
        isRedirected = visit.method === 'get'
      },
      onStart: () => {
        isStarted = true
      },
      onCancelToken: token => {
        if (patience !== undefined) giveUp = setTimeout(token.cancel, patience)
        if (!neverQueued) return
        // Whoever waits for the answer learns at once that none will come: browsers may take minutes.
        breakOff = () => token.cancel()
        window.addEventListener('offline', breakOff)
      },
      onSuccess: page => {
        outcome = isQueued(page) ? { kind: 'queued', id: page.requestId } : judgePage(page, owner)
      },
      onError: errors => {
        outcome = {
          kind: 'refused',
          errors: fieldErrors(errors),
          isTold: ('offline' in errors && !visit.tellsItself) || refusalOf(currentPage()) !== undefined,
        }
      },
      onHttpException: ({ status, data }) => {
        // The queue keeps what somebody else's session would have carried, where it may, and says so.
        outcome =
          status === OF_ANOTHER_SESSION
            ? { kind: 'signedOut', isKept: isKeepable, isTold: true }
            : judgeStatus(status, serverMessage(data))
        // The application renews an expired token and says so. Nothing else may take the place of a filled form.
        return status === 419
      },
      onNetworkError: () => {
        outcome = { kind: 'unanswered', cause: 'no llegó la respuesta del servidor', isTold: false }
        return false
      },
      onFinish: ({ completed, method }) => {
        if (isRedirected && method !== 'get') return
        clearTimeout(giveUp)
        if (breakOff) window.removeEventListener('offline', breakOff)
        resolve(outcome ?? { kind: completed ? 'recorded' : 'cutOff' })
      },
    }
    router.visit(url, options)
    if (!isStarted) resolve({ kind: 'unanswered', cause: 'el envío no comenzó', isTold: false })
  })
}

async function settle(
  ending: Ending,
  keep: () => Promise<string | undefined>,
  isPatient: boolean,
): Promise<WriteOutcome> {
  if (ending.kind === 'signedOut') {
    const id = await keep()
    return { ...ending, isKept: id !== undefined, id }
  }
  const isToWait = ending.kind === 'cutOff' || (isPatient && ending.kind === 'unanswered' && !ending.advice)
  const id = isToWait ? await keep() : undefined
  if (id) {
    void sendWaiting()
    return { kind: 'queued', id }
  }
  return ending.kind === 'cutOff'
    ? { kind: 'unanswered', cause: 'el envío se interrumpió', isTold: false }
    : ending
}

const SIGNED_OUT: FailedWrite = { kind: 'signedOut', isKept: false, isTold: false }

function judgePage(page: Page, owner: Identity): WriteOutcome {
  const { user } = identityOf(page)
  // Whoever wrote without a session may have one now.
  if (owner.user !== null && user !== owner.user)
    return user === null ? SIGNED_OUT : { kind: 'unanswered', ...OF_SOMEBODY_ELSE, isTold: false }
  const refusal = refusalOf(page)
  return refusal ? { kind: 'refused', errors: { error: refusal }, isTold: true } : { kind: 'recorded', page }
}

/** What the server says against it. A message of success beside it means that the write went through. */
function refusalOf(page: Page): string | undefined {
  const { flash } = page.props as SharedPageProps
  return typeof flash?.error === 'string' && !flash.success ? flash.error : undefined
}

const REFUSALS: Record<number, string> = {
  403: 'No tienes permiso para realizar esta acción.',
  404: 'Este registro ya no existe: alguien lo eliminó.',
  410: 'Este registro ya no existe: alguien lo eliminó.',
  413: 'Los archivos son demasiado grandes.',
  422: 'El servidor no lo aceptó.',
}

/** Of an answer that is no page, with the server's own reason if it gave one. A busy server says nothing about the write. */
export function judgeStatus(status: number, reason?: string): FailedWrite {
  if (status === 401 || status === OF_ANOTHER_SESSION) return SIGNED_OUT
  if (!isVerdict(status)) {
    const cause = reason ?? `el servidor respondió con el error ${status}`
    // A reason in the server's own words says what to do.
    return { kind: 'unanswered', cause, isTold: status === 419, ...(reason && { advice: '' }) }
  }
  const error = reason ?? REFUSALS[status] ?? `El servidor no lo aceptó (error ${status}).`
  return { kind: 'refused', errors: { error }, isTold: false }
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
