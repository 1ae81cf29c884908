import type { Errors, Page, RequestPayload } from '@inertiajs/core'
import type { HttpMethod, HttpOptions } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { tellWaiting } from '@/offline/queue/offlineWrite'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import {
  type FailedWrite,
  judgedWrite,
  type WriteOptions,
  type WriteOutcome,
} from '@/shell/forms/judgedWrite'
import { appToast, toast } from '@/ui/toast'

export type Words = {
  /** Stands until the request has ended, however it ends. */
  loading?: string
  /** Only for a write of which the server itself says nothing. */
  success?: string
  /** Stands above what went wrong: "No se pudo cerrar el incidente". Forms say it beside the texts at their fields. */
  failed?: string
  /** Stands there instead where no answer came, and nobody knows what became of the write. */
  unanswered?: string
  /** Said of a write that waits for the connection. False where the page itself shows that it does. */
  waiting?: string | false
}

/**
 * For buttons in rows: sends a write through the page router and says how it ended.
 * `await write('POST', route('areas.archive', id), {}, { success: 'Área archivada', queuedAs: { title: 'Archivar Flota' } })`
 * Forms and dialogs take `useWriteForm`.
 */
export function write(
  method: WriteMethod,
  url: string,
  data: RequestPayload = {},
  { loading, success, failed, unanswered, waiting, ...options }: Words & WriteOptions = {},
): Promise<WriteOutcome> {
  const words = { loading, success, failed, unanswered, waiting }
  const send = () => judgedWrite(method, url, data, { ...options, silent: true })
  return tellOutcome(words, send, undefined, lastAbout(method, url))
}

/** The same for an address that answers with JSON. Such a write never waits: without a connection it is refused. */
export function writeJson<Data = unknown>(
  method: Exclude<HttpMethod, 'GET'>,
  url: string,
  body?: unknown,
  {
    loading,
    success,
    failed,
    ...options
  }: Omit<Words, 'waiting'> & Omit<HttpOptions, 'body'> & { filling?: string } = {},
): Promise<CallOutcome<Data>> {
  const send = () => judgedCall<Data>(method, url, { ...options, body })
  return tellOutcome({ loading, success, failed }, send, undefined, lastAbout(method, url))
}

/** The toast that says why the last try failed. The next one takes it away: beside a success it would be a lie. */
export type LastComplaint = { id?: string | number }

const complaints = new Map<string, LastComplaint>()

/** Buttons in rows have no place of their own for it. */
function lastAbout(method: string, url: string): LastComplaint {
  const write = `${method} ${url}`
  const last = complaints.get(write) ?? {}
  complaints.set(write, last)
  return last
}

/**
 * Runs a write and tells the user what became of it, in the place of the loading text if there was one. `judgedWrite` says
 * nothing meanwhile when it is `silent`.
 */
export async function tellOutcome<Outcome extends WriteOutcome | CallOutcome<unknown>>(
  words: Words,
  send: () => Promise<Outcome>,
  showsError: (field: string) => boolean = () => false,
  last: LastComplaint = {},
): Promise<Outcome> {
  if (last.id !== undefined) toast.dismiss(last.id)
  last.id = undefined
  const id = words.loading ? appToast.loading(words.loading) : undefined
  let isReplaced = false
  const say = (kind: 'success' | 'info' | 'warning' | 'error', title: string, description?: string) => {
    isReplaced = true
    return toast[kind](title, { id, description, duration: kind === 'success' ? 3000 : 5000 })
  }
  const complain = (reason: string, title = words.failed) => {
    last.id = title ? say('error', title, reason) : say('error', reason)
  }

  try {
    const outcome = await send()
    switch (outcome.kind) {
      case 'recorded':
        if (words.success && !hasServerSaid(outcome)) say('success', words.success)
        break
      case 'queued':
        if (navigator.onLine || words.waiting === false) break
        if (words.waiting) tellWaiting(words.waiting, '')
        else tellWaiting()
        break
      case 'refused': {
        const fields = Object.keys(outcome.errors)
        const worst = fields.find(field => !showsError(field)) ?? (words.failed && fields[0])
        if (!outcome.isTold && worst !== undefined) complain(firstComplaint(outcome.errors, worst)!)
        break
      }
      case 'signedOut':
        if (!outcome.isTold) tellEndedSession(outcome.isKept)
        break
      case 'unanswered':
        if (!outcome.isTold) complain(complaintOf(outcome), words.unanswered)
    }
    return outcome
  } finally {
    if (id !== undefined && !isReplaced) toast.dismiss(id)
  }
}

/** One event, one message: the server's own stands on the page that followed. */
const hasServerSaid = (outcome: object): boolean =>
  'page' in outcome && Boolean((outcome.page as Page<SharedPageProps>)?.props.flash?.success)

/** Why a write is neither recorded nor waiting, and what to do, for places that say it themselves. */
export const complaintOf = (outcome: FailedWrite): string =>
  outcome.kind === 'unanswered'
    ? `${whyNot(outcome)} ${outcome.advice ?? adviceOnRetry()}`.trim()
    : whyNot(outcome)

/** The reason alone. */
export function whyNot(outcome: FailedWrite): string {
  if (outcome.kind === 'refused') return firstComplaint(outcome.errors) ?? 'El servidor no lo aceptó.'
  if (outcome.kind === 'signedOut') return 'Tu sesión terminó. Vuelve a entrar.'
  return capital(outcome.cause).replace(/[^.!?]$/, '$&.')
}

/** Only a server that knows a write by its key takes it once. */
const adviceOnRetry = () =>
  knowsRepeatedWrites()
    ? 'Inténtalo de nuevo: no quedará duplicado.'
    : 'Revisa si quedó guardado antes de enviarlo otra vez.'

export const firstComplaint = (errors: Errors, field = Object.keys(errors)[0]): string | undefined =>
  field === undefined ? undefined : errors[field]

const capital = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
