import { currentUser, type Identity } from '@/offline/queue/currentUser'
import { unanswered } from '@/offline/queue/judge'
import { isAwaited } from '@/offline/queue/place'
import { PAGE_MADE_AT, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { amend, readQueue } from '@/offline/queue/requestQueue'
import type { Sent } from '@/offline/queue/sendQueued'
import { sessionCanCarry } from '@/offline/queue/sessionCheck'
import { hasUnsavedInput, inputSettled } from '@/offline/queue/unsavedInput'
import { visitsAtRest } from '@/offline/queue/visits'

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
  // No page waits for this part before it stands.
  const { isOfSomebodyElse, sendEntry } = await import('@/offline/queue/sendEntry')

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
    const outcome = await sendEntry(entry).catch((): Sent => unanswered())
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
