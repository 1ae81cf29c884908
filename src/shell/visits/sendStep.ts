import type { RequestPayload } from '@inertiajs/core'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentUser, type Identity } from '@/offline/queue/currentUser'
import { append, readQueue } from '@/offline/queue/requestQueue'
import { judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { tellEndedSession } from '@/shell/forms/write'
import { stepsOf } from '@/shell/visits/queuedVisit'
import type { Step, VisitedRecord } from '@/shell/visits/visitedRecord'

export type StepOutcome = WriteOutcome

type Options = {
  step: Step
  data: RequestPayload
  /** Stays the same over all tries, so that the server knows a second one from a second visit. */
  key: string
  /** The screen keeps what was entered, in case the server refuses it. */
  keepsScreen?: boolean
}

/** Sends a step of a visit. It never overtakes earlier steps of the same record, and is never lost on the way. */
export async function sendStep(
  record: VisitedRecord,
  { step, data, key, keepsScreen = false }: Options,
): Promise<StepOutcome> {
  const address = record.steps[step]
  if (!address) throw new Error(`${record.name} has no step "${step}"`)
  const owner = currentUser()
  if (navigator.onLine && (await hasEarlierSteps(record, owner))) {
    const id = await append(
      { url: address, method: 'POST', data, headers: { 'Idempotency-Key': key } },
      owner,
    )
    void sendWaiting()
    return { kind: 'queued', id }
  }
  const outcome = await judgedWrite('POST', address, data, {
    key,
    preserveState: keepsScreen,
    preserveScroll: keepsScreen,
  })
  if (outcome.kind === 'signedOut' && !outcome.isTold) tellEndedSession(outcome.isKept)
  return outcome
}

async function hasEarlierSteps(record: VisitedRecord, owner: Identity): Promise<boolean> {
  const queue = await readQueue().catch(() => [])
  const own = queue.filter(({ user, tenant }) => user === owner.user && tenant === owner.tenant)
  return stepsOf(record, own).some(({ request }) => !request.failure?.refused)
}

export const newStepKey = () => `visit_${Date.now()}_${Math.random().toString(36).slice(2)}`
