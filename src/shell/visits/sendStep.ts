import type { Errors, RequestPayload } from '@inertiajs/core'
import { sendWaiting } from '@/offline/connection/sendWaiting'
import { currentUser, type Identity, knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { tellWaiting } from '@/offline/queue/offlineWrite'
import type { Upload } from '@/offline/queue/queuedRequest'
import { queueAtRest } from '@/offline/queue/replay'
import { amend, append, readQueue, remove } from '@/offline/queue/requestQueue'
import { tellEndedSession } from '@/shell/forms/endedSession'
import { judgedWrite, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { addressesOf, held, stepsOf } from '@/shell/visits/queuedVisit'
import type { Step, VisitedRecord } from '@/shell/visits/visitedRecord'

export type StepOutcome = WriteOutcome

type StepToSend = {
  step: Step
  /** Names it in the list of what waits, after the merchant's name: "cierre exitoso". */
  title: string
  data: RequestPayload
  /** Stays the same over all tries, so that the server knows a second one from a second visit. */
  key: string
  /** When it was made, where that was before this try: a closing that is corrected later. */
  madeAt?: string
  /** Files that the server doesn't have yet: the step waits here until they are there. */
  uploads?: Upload[]
  /** An earlier try got no answer. */
  hasLeft?: boolean
}

type Options = StepToSend & {
  /** In ms. After so long without an answer the step waits on this device, and the visit goes on. */
  patience?: number
  /** Its person stays where the form stands, in case the server refuses it. The next stage begins at its top. */
  keepsScreen?: boolean
}

/** Sends a step of a visit. It never overtakes earlier steps of the same record, and is never lost on the way. */
export async function sendStep(
  record: VisitedRecord,
  { patience, keepsScreen = false, ...sent }: Options,
): Promise<StepOutcome> {
  const mustWait =
    sent.uploads?.length || (navigator.onLine && (await hasEarlierSteps(record, currentUser())))
  if (mustWait) return keepStep(record, sent)
  const outcome = await judgedWrite('POST', addressOf(record, sent.step), sent.data, {
    key: sent.key,
    headers: madeAtHeader(sent),
    queuedAs: queuedAs(record, sent),
    // The page of a closed visit says where its closing is.
    silent: sent.step === 'close',
    patience,
    renewsToken: true,
    // The record's page takes the place of the form in the history: nobody comes back to an empty one.
    replace: sent.step === 'close',
    preserveScroll: keepsScreen,
  })
  if (outcome.kind === 'signedOut' && !outcome.isTold) tellEndedSession(outcome.isKept)
  if (outcome.kind === 'recorded') await dropRefused(record, sent.step)
  if ('id' in outcome && outcome.id) await replaceRefused(record, sent.step, outcome.id)
  return outcome
}

/** Keeps a step on this device, from where it goes out by itself. */
export async function keepStep(record: VisitedRecord, sent: StepToSend): Promise<StepOutcome> {
  const id = await append(requestOf(record, sent))
  await replaceRefused(record, sent.step, id)
  void sendWaiting()
  return { kind: 'queued', id }
}

/**
 * Sends a step with what `gather` finds for it, such as the position. It lies on this device from the press on, since a phone
 * may lose the page meanwhile. Nothing comes back where it has gone out by itself by then.
 */
export async function sendOnceGathered(
  record: VisitedRecord,
  { gather, ...options }: Omit<Options, 'data'> & { gather: () => Promise<Record<string, unknown>> },
): Promise<StepOutcome | undefined> {
  held.add(options.key)
  try {
    const id = await append(requestOf(record, { ...options, data: {} })).catch(() => undefined)
    const data = await gather()
    if (id === undefined) return await sendStep(record, { ...options, data: data as RequestPayload })
    await queueAtRest()
    const entry = (await readQueue()).find(entry => entry.id === id)
    if (!entry || entry.failure?.refused) return undefined
    if (!navigator.onLine || (await hasEarlierSteps(record, currentUser()))) {
      await amend(id, { data })
      await replaceRefused(record, options.step, id)
      if (navigator.onLine) void sendWaiting()
      else tellWaiting()
      return { kind: 'queued', id }
    }
    await remove(id)
    return await sendStep(record, { ...options, data: data as RequestPayload })
  } finally {
    held.delete(options.key)
  }
}

/** Keeps a step that the server has just refused, with its reason: it goes out again when its person says so. */
export async function keepRefused(record: VisitedRecord, sent: StepToSend, errors: Errors): Promise<void> {
  await append({ ...requestOf(record, sent), failure: { refused: true, errors } })
}

const requestOf = (record: VisitedRecord, sent: StepToSend) => ({
  url: addressOf(record, sent.step),
  method: 'POST' as const,
  data: sent.data,
  headers: { 'Idempotency-Key': sent.key, ...madeAtHeader(sent) },
  queuedAs: queuedAs(record, sent),
  uploads: sent.uploads,
  hasLeft: sent.hasLeft && !knowsRepeatedWrites(),
})

function addressOf({ name, steps }: VisitedRecord, step: Step): string {
  const address = steps[step]
  if (!address) throw new Error(`${name} has no step "${step}"`)
  return address
}

const queuedAs = ({ name, page }: VisitedRecord, { title }: StepToSend) => ({
  title: `${name} · ${title}`,
  href: page,
})

async function ownSteps(record: VisitedRecord, owner: Identity) {
  const queue = await readQueue().catch(() => [])
  return stepsOf(
    record,
    queue.filter(({ user, tenant }) => user === owner.user && tenant === owner.tenant),
  )
}

async function hasEarlierSteps(record: VisitedRecord, owner: Identity): Promise<boolean> {
  return (await ownSteps(record, owner)).some(({ request }) => !request.failure?.refused)
}

const madeAtHeader = ({ madeAt }: StepToSend): Record<string, string> =>
  madeAt ? { 'X-Made-At': madeAt } : {}

/**
 * A step that the server refused belongs to a visit that has gone on without it. A closing doesn't: it holds all that
 * was entered, and goes only when another one takes its place.
 */
const outlivedBy = (record: VisitedRecord, step: Step): VisitedRecord => {
  const { close, ...others } = record.steps
  return { ...record, steps: step === 'close' ? record.steps : others }
}

async function dropRefused(record: VisitedRecord, step: Step): Promise<void> {
  for (const { request } of await ownSteps(outlivedBy(record, step), currentUser())) {
    if (request.failure?.refused) await remove(request.id)
  }
}

/** The same for a step that waits: the refused ones before it go when the server has it. */
const replaceRefused = (record: VisitedRecord, step: Step, id: string) =>
  amend(id, { replaces: addressesOf(outlivedBy(record, step)) })

export const newStepKey = () => `visit_${Date.now()}_${Math.random().toString(36).slice(2)}`
