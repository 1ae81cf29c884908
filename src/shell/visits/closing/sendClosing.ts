import type { Errors, Page } from '@inertiajs/core'
import type { QueuedRequest, Upload } from '@/offline/queue/queuedRequest'
import type { Coordinates } from '@/shell/visits/positionWithin'
import { keepRefused, keepStep, type StepOutcome, sendStep } from '@/shell/visits/sendStep'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'
import { appToast } from '@/ui/toast'

export type VisitResult = keyof typeof TITLES

type ClosingToSend = {
  result: VisitResult
  /** Stays the same over all tries. */
  key: string
  body: (position: Coordinates | undefined) => FormData
  /** Photos in the body that have to go up first. */
  uploads?: Upload[]
  locate: () => Promise<Coordinates | undefined>
  /** Doesn't try the server first: whoever closes has seen that it doesn't answer. */
  staysHere: boolean
  /** The refused closing out of which this one was made: it tells when the visit ended. */
  corrected?: QueuedRequest
  words: ClosingWords
  /** The server answered with this visit as it was before. */
  isIgnored: (answer: Page) => boolean
  /** Its page has gone on, and this visit isn't there: the refusal got lost on the way. */
  isMissing?: (answer: Page) => boolean
}

export type ClosingWords = {
  /** Before the cause of a failure. */
  failed: string
  /** Where the answer doesn't say it itself. */
  done?: string
  complaintAbout: (errors: Errors) => string
}

/** What is left to do for the form: nothing, since others have the closing now, to correct these fields, or to try again. */
export type ClosingOutcome =
  { kind: 'done' } | { kind: 'refused'; errors: Errors } | { kind: 'unanswered'; isTold?: boolean }

const TITLES = {
  exitoso: 'cierre exitoso',
  sin_exito: 'cierre sin éxito',
  en_espera: 'visita en espera',
}

/** Sends the closing and says what became of it. */
export async function sendClosing(record: VisitedRecord, closing: ClosingToSend): Promise<ClosingOutcome> {
  const { result, key, body, uploads, locate, staysHere, corrected, words } = closing
  try {
    const data = body(await locate())
    const madeAt = corrected && endOf(corrected)
    const step = { step: 'close', title: TITLES[result], data, key, madeAt, uploads } as const
    const outcome = staysHere
      ? await keepStep(record, { ...step, hasLeft: true })
      : await sendStep(record, { ...step, keepsScreen: true })
    const ending = report(closing, outcome)
    if (ending.kind !== 'refused' || !isOfRecord(ending.errors)) return ending
    await keepRefused(record, step, ending.errors)
    return { kind: 'done' }
  } catch (failure) {
    appToast.error(words.failed + (failure instanceof Error ? failure.message : String(failure)))
    return { kind: 'unanswered' }
  }
}

/**
 * Nothing in the form can mend it: somebody has closed the record meanwhile, or given it to a colleague. Its page may
 * have no place for the form any more, so the closing waits like one that was refused later.
 */
const isOfRecord = (errors: Errors) => Object.keys(errors).join() === 'error'

const endOf = ({ headers, timestamp }: QueuedRequest) =>
  headers?.['X-Made-At'] ?? new Date(timestamp).toISOString()

function report({ words, isIgnored, isMissing }: ClosingToSend, outcome: StepOutcome): ClosingOutcome {
  switch (outcome.kind) {
    case 'recorded':
      if (outcome.page && isIgnored(outcome.page)) {
        appToast.error(`${words.failed}el servidor no registró la visita.`)
        return { kind: 'refused', errors: {} }
      }
      if (outcome.page && isMissing?.(outcome.page)) {
        const error = 'El servidor no registró la visita. Puede que ya no esté a tu nombre.'
        appToast.error(words.failed + error)
        return { kind: 'refused', errors: { error } }
      }
      if (words.done) appToast.success(words.done)
      return { kind: 'done' }
    case 'queued':
      return { kind: 'done' }
    case 'signedOut':
      return outcome.isKept ? { kind: 'done' } : { kind: 'unanswered' }
    case 'refused':
      if (!outcome.isTold) appToast.error(words.complaintAbout(outcome.errors))
      return { kind: 'refused', errors: outcome.errors }
    case 'unanswered':
      if (!outcome.isTold) appToast.error(words.failed + outcome.cause)
      return { kind: 'unanswered', isTold: outcome.isTold }
  }
}
