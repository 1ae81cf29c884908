import type { Errors, Page } from '@inertiajs/core'
import { fieldErrors } from '@/lib/fieldErrors'
import { isVerdict } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { type Identity, identityOf, knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { OF_ANOTHER_SESSION, OF_SOMEBODY_ELSE } from '@/offline/queue/writer'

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
  /**
   * Nobody knows whether the server has it, unless the `status` of its answer says so. `advice`: what to do where another
   * try would be wrong.
   */
  | { kind: 'unanswered'; cause: string; isTold: boolean; advice?: string; status?: number }

export type FailedWrite = Exclude<WriteOutcome, { kind: 'recorded' | 'queued' }>
/** What an answer can say: a write that got one doesn't wait. */
export type Verdict = Exclude<WriteOutcome, { kind: 'queued' }>

export const unanswered = (cause = 'no llegó la respuesta del servidor') =>
  ({ kind: 'unanswered', cause, isTold: false }) satisfies Verdict

const SIGNED_OUT = { kind: 'signedOut', isKept: false, isTold: false } satisfies Verdict

/**
 * Of the page that answers a write. `writer`: whose it is; nobody where it was sent without a session. Whoever signs in
 * gets the sign-in page for an answer, and a write that has waited doesn't.
 */
export function judgePage(page: Page, writer: Pick<Identity, 'user'>, hasWaited = false): Verdict {
  const { user } = identityOf(page)
  // Whoever wrote without a session may have one now.
  const isOthers =
    writer.user === null ? hasWaited && /(^|\/)Login$/.test(page.component) : user !== writer.user
  if (isOthers) return user === null ? SIGNED_OUT : { ...unanswered(), ...OF_SOMEBODY_ELSE }
  const { errors: sent, flash } = page.props as Page['props'] & SharedPageProps
  // A message of success beside it means that the write went through.
  const refusal = typeof flash?.error === 'string' && !flash.success ? flash.error : undefined
  const errors = fieldErrors(sent)
  if (Object.keys(errors).length > 0) return { kind: 'refused', errors, isTold: refusal !== undefined }
  // Many servers lead every request there, and look at no write before.
  if (writer.user !== null && /(^|\/)(CambiarPasswordObligatoria|CompanyInactive)$/.test(page.component))
    return { ...unanswered('tu cuenta tiene algo pendiente: abre el inicio'), status: 503 }
  return refusal ? { kind: 'refused', errors: { error: refusal }, isTold: true } : { kind: 'recorded', page }
}

/** Whether a write that ended so can go again without being recorded twice. */
export const canGoAgain = ({ kind, status = 0 }: Pick<WriteOutcome, 'kind'> & { status?: number }): boolean =>
  kind !== 'unanswered' || TURNED_AWAY.includes(status) || knowsRepeatedWrites()

/** Too early, too many, under maintenance, or with an expired token: a server says so before it looks at the write. */
const TURNED_AWAY = [419, 425, 429, 503]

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
    return { kind: 'unanswered', cause, status, isTold: status === 419, ...(reason && { advice: '' }) }
  }
  const error = reason ?? REFUSALS[status] ?? `El servidor no lo aceptó (error ${status}).`
  return { kind: 'refused', errors: { error }, isTold: false }
}
