import type { Errors, Page, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { fieldErrors } from '@/lib/fieldErrors'
import { isVerdict, serverMessage } from '@/lib/http'
import type { SharedPageProps } from '@/lib/page'
import { writeOwn } from '@/lib/storage'
import { currentPage, identityOf } from '@/offline/queue/currentUser'
import { ownVisit } from '@/offline/queue/ownVisit'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { OF_ANOTHER_SESSION, OF_SOMEBODY_ELSE, writerHeader } from '@/offline/queue/writer'

export type Outcome =
  /** `leaveFor`: the server sends the browser itself there, as a rule to load a newer client. */
  | { kind: 'accepted'; leaveFor?: URL }
  | { kind: 'refused'; errors: Errors }
  /** No answer, or none about the write itself: it may have taken effect. */
  | { kind: 'undecided' }
  /** The session is over, or somebody else's: it waits for whoever made it. `errors`: it may have been filed all the same. */
  | { kind: 'signedOut'; errors?: Errors }

export const headersOf = (request: QueuedRequest): Record<string, string> => ({
  'Idempotency-Key': request.id,
  ...request.headers,
  ...writerHeader(request),
  'X-Queued-At': new Date(request.timestamp).toISOString(),
})

/**
 * Sends a waiting request as a visit of its own, whose page its person sees. `accept` runs as soon as the server is known
 * to have it.
 */
export function sendQueued(
  request: QueuedRequest,
  data: VisitOptions['data'],
  accept: () => Promise<void>,
): Promise<Outcome> {
  return new Promise(resolve => {
    let outcome: Outcome | undefined
    let accepting: Promise<void> | undefined
    let started = false
    let redirected = false
    let leaveFor: URL | undefined
    const stopWatching = router.on('location', ({ detail }) => {
      leaveFor = detail.url
      return false
    })
    const end = (last: Outcome) => {
      stopWatching()
      resolve(last)
    }

    const options: VisitOptions = {
      method: request.method.toLowerCase() as VisitOptions['method'],
      data,
      headers: headersOf(request),
      // Nobody comes back to a form that has done its work.
      replace: true,
      // Its person stays where he is on the page: at the same tab, with the same filters open.
      preserveState: isSameScreen,
      preserveScroll: isSameScreen,
      onBefore: visit => {
        // Some redirects come as a second visit with the same callbacks.
        redirected = visit.method === 'get'
      },
      onStart: () => {
        started = true
      },
      onHttpException: ({ status, data }) => {
        outcome ??= judgeStatus(status, serverMessage(data))
        // Nobody pressed anything: a failure belongs into the queue, not over the page.
        return false
      },
      onNetworkError: () => {
        outcome ??= { kind: 'undecided' }
        return false
      },
      // Looks at the answer itself: once the user has gone elsewhere, `onSuccess` is given another page.
      onBeforeUpdate: page => {
        outcome ??= judgePage(request, page)
        if (outcome.kind === 'accepted') accepting = accept()
      },
      onFinish: async visit => {
        if (redirected && visit.method !== 'get') return
        // Completed without any answer to look at: the write is done and the browser is to go elsewhere.
        if (!outcome && visit.completed && leaveFor) {
          outcome = { kind: 'accepted', leaveFor }
          accepting = accept()
        }
        await accepting
        end(outcome ?? { kind: 'undecided' })
      },
    }

    try {
      ownVisit(request.url, options)
    } finally {
      if (!started) end({ kind: 'undecided' })
    }
  })
}

const isSameScreen = (page: Page) => page.component === currentPage().component

export function judgeStatus(status: number, error?: string): Outcome {
  if (status === 401 || status === OF_ANOTHER_SESSION) return { kind: 'signedOut' }
  return isVerdict(status) ? { kind: 'refused', errors: error ? { error } : {} } : { kind: 'undecided' }
}

export function judgePage(request: QueuedRequest, page: Page): Outcome {
  if (!isAnswerTo(request, page)) {
    const isFiled = request.user !== null && identityOf(page).user !== null
    return { kind: 'signedOut', errors: isFiled ? { error: OF_SOMEBODY_ELSE.advice } : undefined }
  }
  const { errors: sent, flash } = page.props as Page['props'] & SharedPageProps
  const errors = fieldErrors(sent)
  if (Object.keys(errors).length > 0) return { kind: 'refused', errors }
  if (typeof flash?.error === 'string' && !flash.success)
    return { kind: 'refused', errors: { error: flash.error } }
  // Before the page is drawn: its list may be the one that shows them.
  if (request.leftOut && Array.isArray(flash?.sin_cambios) && flash.sin_cambios.length)
    writeOwn(request.leftOut, flash.sin_cambios)
  return { kind: 'accepted' }
}

/** After a night offline the session is over, and the sign-in page answers in place of the write's own. */
const isAnswerTo = (request: QueuedRequest, page: Page) =>
  request.user === null ? !/(^|\/)Login$/.test(page.component) : identityOf(page).user === request.user
