import type { Page, RequestPayload } from '@inertiajs/core'
import type { SharedPageProps } from '@/lib/page'
import { removeStored, writeOwn } from '@/lib/storage'
import { knowsRepeatedWrites } from '@/offline/queue/currentUser'
import { canGoAgain, unanswered } from '@/offline/queue/judge'
import { isAwaited } from '@/offline/queue/place'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { amend, readBody, readQueue, remove } from '@/offline/queue/requestQueue'
import { sendBeside } from '@/offline/queue/sendBeside'
import { type Sent, sendQueued } from '@/offline/queue/sendQueued'
import { hasUnsavedInput } from '@/offline/queue/unsavedInput'
import { uploadFiles } from '@/offline/queue/uploadFiles'
import { OF_SOMEBODY_ELSE } from '@/offline/queue/writer'
import { toast } from '@/ui/toast'

/** Sends one request and notes how it went. Nothing when it has left the queue meanwhile. */
export async function sendEntry(entry: QueuedRequest): Promise<Sent | undefined> {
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

export const isOfSomebodyElse = (outcome: Sent) =>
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
