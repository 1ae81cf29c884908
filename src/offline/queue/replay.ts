import type { Page, RequestPayload } from '@inertiajs/core'
import type { SharedPageProps } from '@/lib/page'
import { removeStored, writeOwn } from '@/lib/storage'
import { currentUser, type Identity, knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { canGoAgain, unanswered } from '@/offline/queue/judge'
import { isAwaited } from '@/offline/queue/place'
import { PAGE_MADE_AT, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { amend, readBody, readQueue, remove } from '@/offline/queue/requestQueue'
import { sendBeside } from '@/offline/queue/sendBeside'
import { type Sent, sendQueued } from '@/offline/queue/sendQueued'
import { sessionCanCarry } from '@/offline/queue/sessionCheck'
import { hasUnsavedInput, inputSettled } from '@/offline/queue/unsavedInput'
import { uploadFiles } from '@/offline/queue/uploadFiles'
import { visitsAtRest } from '@/offline/queue/visits'
import { OF_SOMEBODY_ELSE } from '@/offline/queue/writer'
import { toast } from '@/ui/toast'

/** An absent `pending` means none. `signedOut`: the rest waits until whoever made it is back. */
export type ReplayResult = { processed: number; failed: number; pending?: number; signedOut?: true }

let running: Promise<ReplayResult> | undefined

/** Sends what waits of the present user, oldest first. A call during a replay joins it. */
export function processRequestQueue(): Promise<ReplayResult> {
  running ??= replay(currentUser())
    .catch(() => ({ processed: 0, failed: 0, pending: 0 }))
    .finally(() => {
      running = undefined
    })
  return running
}

/** For whatever else talks to the server after a reconnection: the queue goes first. */
export async function queueAtRest(): Promise<void> {
  await running
}

/** For one that the server refused: only whoever made it sends it again. */
export async function sendAgain(id: string): Promise<ReplayResult> {
  const entry = (await readQueue()).find(entry => entry.id === id)
  // Whoever has read what others changed meanwhile, and sends it all the same, means it.
  const { [PAGE_MADE_AT]: _, ...headers } = entry?.headers ?? {}
  await amend(id, { failure: undefined, hasLeft: undefined, headers })
  await queueAtRest()
  return processRequestQueue()
}

const RETRY_DELAY = 30_000
let nextStart = 0

/**
 * For the frame when it appears with a connection: whether requests wait that no reconnection will send.
 * Says so once, and again only after a pause: a request that is refused each time must not keep the page busy.
 */
export async function isReplayDue(): Promise<boolean> {
  if (!navigator.onLine || performance.now() < nextStart) return false
  if (!(await hasSendable())) return false
  nextStart = performance.now() + RETRY_DELAY
  return true
}

/** Whether something of the present user goes out once there is a connection. */
export const hasSendable = async (): Promise<boolean> =>
  (await waitingRequests(currentUser()).catch(() => [])).some(isSendable)

async function replay(who: Identity): Promise<ReplayResult> {
  const asked = await waitingRequests(who)
  if (asked.length === 0) return { processed: 0, failed: 0 }
  if (!asked.some(isSendable)) return { processed: 0, failed: 0, pending: asked.length }
  const attempts = new Map(asked.map(({ id, attempts }) => [id, attempts]))
  const work = () => sendAll(who, attempts)
  // Pages that came over plain http have no locks.
  return navigator.locks ? navigator.locks.request('velora-request-queue', work) : work()
}

async function sendAll(who: Identity, attempts: Map<string, number | undefined>): Promise<ReplayResult> {
  const result: ReplayResult = { processed: 0, failed: 0 }
  const heldBack = new Set<string>()
  const first = (await waitingRequests(who)).find(isSendable)
  const mayBegin = first && (await maySend(first)) && (await sessionCanCarry(who))
  const queue = mayBegin ? await waitingRequests(who) : []

  for (const entry of queue.filter(isSendable)) {
    const record = recordOf(entry)
    if (heldBack.has(record)) continue
    if (attempts.has(entry.id) && attempts.get(entry.id) !== entry.attempts) {
      // Another tab tried it while this one waited for the lock.
      heldBack.add(record)
      continue
    }
    if (!(await maySend(entry))) break

    // One that the device can't read any more must not keep the others.
    const outcome = await attempt(entry).catch((): Sent => unanswered())
    if (!outcome) continue
    const isOver = outcome.kind === 'signedOut' || isOfSomebodyElse(outcome)
    if (outcome.kind === 'recorded') result.processed++
    else if (!isOver) result.failed++
    if (outcome.kind === 'unanswered') heldBack.add(record)
    if (isOver) {
      // Whoever signs in next gets a frame of their own, which may start at once.
      nextStart = 0
      result.signedOut = true
      break
    }
    if (outcome.kind === 'recorded' && outcome.leaveFor) {
      // With its fragment an address that is open already would not load anew.
      window.location.href = outcome.leaveFor.href.replace(/#.*/, '')
      break
    }
  }
  return { ...result, pending: (await waitingRequests(who)).length }
}

/** What was refused once may be out of place by now: a visit of yesterday would be closed into the one of today. */
const isSendable = ({ failure }: QueuedRequest) => !failure?.refused

async function waitingRequests({ user, tenant }: Identity): Promise<QueuedRequest[]> {
  const queue = await readQueue()
  return queue.filter(entry => entry.user === null || (entry.user === user && entry.tenant === tenant))
}

/** An answer that is awaited replaces the page on screen: that waits for the user's own visits and unsaved input. */
async function maySend(entry: QueuedRequest): Promise<boolean> {
  await visitsAtRest()
  if (!navigator.onLine) return false
  if (!hasUnsavedInput() || !isAwaited(entry)) return true
  void inputSettled().then(queueAtRest).then(processRequestQueue)
  return false
}

/** Sends one request and notes how it went. Nothing when it has left the queue meanwhile. */
async function attempt(entry: QueuedRequest): Promise<Sent | undefined> {
  const data = await readBody(entry.id)
  if (!data) return undefined
  const outcome = (await uploadFiles(entry, data)) ?? (await sendOnce(entry, data))
  // What may have been recorded, or filed under another name, doesn't go out again by itself.
  const advice = outcome.kind === 'unanswered' && outcome.advice
  const errors = outcome.kind === 'refused' ? outcome.errors : advice ? { error: advice } : undefined
  if (errors || outcome.kind === 'unanswered') {
    const failure = { refused: errors !== undefined, errors: errors ?? {} }
    await amend(entry.id, { failure, attempts: (entry.attempts ?? 0) + 1 })
  }
  // A form that was still open until now may have kept its draft once more.
  if (outcome.kind === 'recorded') forgetDrafts(entry)
  return outcome
}

/** Also when this page is closed before the answer comes, where a second try would be a second write. */
async function sendOnce(entry: QueuedRequest, data: RequestPayload): Promise<Sent> {
  if (knowsRepeatedWrites()) return send(entry, data)
  if (entry.hasLeft) return notKnown(entry)
  await amend(entry.id, { hasLeft: true })
  const outcome = await send(entry, data)
  if (!canGoAgain(outcome) && !isOfSomebodyElse(outcome)) return notKnown(entry)
  if (outcome.kind !== 'recorded') await amend(entry.id, { hasLeft: undefined })
  return outcome
}

function notKnown({ id, queuedAs }: QueuedRequest): Sent {
  const advice = 'Revisa si quedó guardado antes de enviarlo otra vez.'
  toast.warning(`Sin respuesta: ${queuedAs?.title ?? 'lo que enviaste'}`, {
    id,
    description: advice,
    duration: 10_000,
  })
  return { ...unanswered(), advice: `No llegó la respuesta del servidor. ${advice}` }
}

const isOfSomebodyElse = (outcome: Sent) =>
  outcome.kind === 'unanswered' && outcome.cause === OF_SOMEBODY_ELSE.cause

function send(entry: QueuedRequest, data: RequestPayload): Promise<Sent> {
  // Files may have taken a while.
  const way = isAwaited(entry) && !hasUnsavedInput() ? sendQueued : sendBeside
  return way(entry, data, page => accept(entry, page))
}

async function accept(entry: QueuedRequest, page?: Page): Promise<void> {
  const left = (page?.props as SharedPageProps | undefined)?.flash?.sin_cambios
  // Before the page is drawn: its list may be the one that shows them.
  if (entry.leftOut && Array.isArray(left) && left.length) writeOwn(entry.leftOut, left)
  forgetDrafts(entry)
  const replaced = await replacedBy(entry).catch(() => [])
  // If it can't be removed it goes again, and the server knows it by its key.
  for (const { id } of [entry, ...replaced]) await remove(id).catch(() => undefined)
}

async function replacedBy({ id }: QueuedRequest): Promise<QueuedRequest[]> {
  const queue = await readQueue()
  const place = queue.findIndex(entry => entry.id === id)
  const { replaces, user } = queue[place] ?? {}
  return queue
    .slice(0, Math.max(place, 0))
    .filter(entry => entry.failure?.refused && entry.user === user && replaces?.includes(entry.url))
}

function forgetDrafts({ forgets = [] }: QueuedRequest): void {
  for (const key of forgets) removeStored(key)
}

/**
 * What must not overtake each other: the writes of one record, known by the area and the first number in their
 * address. Without a number a post makes something new, and stands for itself.
 */
function recordOf({ id, url, method }: QueuedRequest): string {
  const { pathname } = new URL(url)
  const [area, ...rest] = pathname.split('/').filter(Boolean)
  const number = rest.find(segment => /\d/.test(segment))
  if (number) return `${area}/${number}`
  return method === 'POST' ? id : pathname
}
