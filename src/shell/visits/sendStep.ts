import type { Errors, Page, RequestPayload } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentPage, currentUser, type Identity, identityOf } from '@/offline/queue/currentUser'
import { isQueued } from '@/offline/queue/queuedPage'
import { append, readQueue } from '@/offline/queue/requestQueue'
import { stepsOf } from '@/shell/visits/queuedVisit'
import type { Step, VisitedRecord } from '@/shell/visits/visitedRecord'
import { appToast } from '@/ui/toast'

export type StepOutcome =
  /** The server has it. There is no page when it sends the browser elsewhere, as to load a newer client. */
  | { kind: 'recorded'; page?: Page }
  /** It waits on this device. */
  | { kind: 'queued' }
  /** The session had ended. It waits until this user signs in again. */
  | { kind: 'signedOut' }
  /** `isTold`: the server's own message is already on screen. */
  | { kind: 'refused'; errors: Errors; isTold: boolean }
  /** Nobody knows whether the server has it. */
  | { kind: 'unanswered'; cause: string; isTold?: boolean }

type Options = {
  step: Step
  data: RequestPayload
  /** Stays the same over all tries, so that the server knows a second one from a second visit. */
  key: string
  /** The screen keeps what was entered, in case the server refuses it. */
  keepsScreen?: boolean
}

/** Sends a step of a visit. It never overtakes earlier steps of the same record, and is never lost on the way. */
export async function sendStep(record: VisitedRecord, { step, data, key, keepsScreen = false }: Options) {
  const address = record.steps[step]
  if (!address) throw new Error(`${record.name} has no step "${step}"`)
  const headers = { 'Idempotency-Key': key }
  const owner = currentUser()
  const keep = () => append({ url: address, method: 'POST', data, headers }, owner)

  if (navigator.onLine && (await hasEarlierSteps(record, owner))) {
    await keep()
    void sendWaiting()
    return { kind: 'queued' } satisfies StepOutcome
  }

  return new Promise<StepOutcome>((resolve, reject) => {
    let outcome: StepOutcome | undefined
    router.post(address, data, {
      headers,
      preserveState: keepsScreen,
      preserveScroll: keepsScreen,
      onSuccess: page => {
        outcome = isQueued(page) ? { kind: 'queued' } : judge(page, owner)
      },
      onError: errors => {
        const isTold = 'offline' in errors || flashOf(currentPage()) !== undefined
        outcome = { kind: 'refused', errors, isTold }
      },
      onHttpException: ({ status }) => {
        // An expired token and a missing permission are told by the application itself.
        const isTold = status === 419 || status === 403
        outcome = { kind: 'unanswered', cause: `el servidor respondió con el error ${status}`, isTold }
        return isTold
      },
      onNetworkError: () => {
        outcome = { kind: 'unanswered', cause: 'no llegó la respuesta del servidor' }
        return false
      },
      onFinish: ({ completed }) => {
        if (!outcome && completed) outcome = { kind: 'recorded' }
        if (outcome && outcome.kind !== 'signedOut') return resolve(outcome)
        // Whoever goes on to another page cuts the request off, and means it all the same.
        const isCutOff = !outcome
        keep().then(() => {
          resolve(outcome ?? { kind: 'queued' })
          if (isCutOff) void sendWaiting()
          else
            appToast.warning(
              'Tu sesión terminó',
              'Lo que enviaste quedó guardado y saldrá cuando vuelvas a entrar.',
            )
        }, reject)
      },
    })
  })
}

async function hasEarlierSteps(record: VisitedRecord, owner: Identity): Promise<boolean> {
  const queue = await readQueue().catch(() => [])
  const own = queue.filter(({ user, tenant }) => user === owner.user && tenant === owner.tenant)
  return stepsOf(record, own).some(({ request }) => !request.failure?.refused)
}

function judge(page: Page, owner: Identity): StepOutcome {
  if (identityOf(page).user !== owner.user) return { kind: 'signedOut' }
  const refusal = flashOf(page)
  return refusal ? { kind: 'refused', errors: { error: refusal }, isTold: true } : { kind: 'recorded', page }
}

/** What the server says against it. A message of success beside it means that the write went through. */
function flashOf(page: Page): string | undefined {
  const { flash } = page.props as SharedPageProps
  return typeof flash?.error === 'string' && !flash.success ? flash.error : undefined
}

export const newStepKey = () => `visit_${Date.now()}_${Math.random().toString(36).slice(2)}`

/** The first of the server's complaints; some fields come with a list of them. */
export function firstComplaint(errors: Errors, field = Object.keys(errors)[0]): string | undefined {
  const complaint: unknown = field === undefined ? undefined : errors[field]
  return Array.isArray(complaint)
    ? String(complaint[0])
    : complaint === undefined
      ? undefined
      : String(complaint)
}
