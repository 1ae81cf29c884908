import type { Page, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { currentPage } from '@/offline/queue/currentUser'
import { unanswered, type Verdict } from '@/offline/queue/judge'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { writerHeader } from '@/offline/queue/writer'
import { writeVisit } from '@/offline/queue/writeVisit'

/** `leaveFor`: the server sends the browser itself there, as a rule to load a newer client. */
export type Sent = Verdict & { leaveFor?: URL }

export const headersOf = (request: QueuedRequest): Record<string, string> => ({
  'Idempotency-Key': request.id,
  ...request.headers,
  ...writerHeader(request),
  'X-Queued-At': new Date(request.timestamp).toISOString(),
  'X-Sent-At': new Date().toISOString(),
})

/**
 * Sends a waiting request as a visit of its own, whose page its person sees. `accept` runs as soon as the server is known
 * to have it.
 */
export async function sendQueued(
  request: QueuedRequest,
  data: VisitOptions['data'],
  accept: (page?: Page) => Promise<void>,
): Promise<Sent> {
  let leaveFor: URL | undefined
  const stopWatching = router.on('location', ({ detail }) => {
    leaveFor = detail.url
    return false
  })
  const options: VisitOptions = {
    method: request.method.toLowerCase() as VisitOptions['method'],
    data,
    headers: headersOf(request),
    // Nobody comes back to a form that has done its work.
    replace: true,
    // Its person stays where he is on the page: at the same tab, with the same filters open.
    preserveState: isSameScreen,
    preserveScroll: isSameScreen,
  }
  const ending = await writeVisit(request.url, options, {
    writer: request,
    hasWaited: true,
    onRecorded: accept,
  }).finally(stopWatching)
  // What was cut off, or waits again, goes out once more.
  return ending.kind === 'cutOff' || ending.kind === 'queued' ? unanswered() : { ...ending, leaveFor }
}

const isSameScreen = (page: Page) => page.component === currentPage().component
