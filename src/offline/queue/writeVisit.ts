import type { Page, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { fieldErrors } from '@/lib/fieldErrors'
import { serverMessage } from '@/lib/http'
import type { Identity } from '@/offline/queue/currentUser'
import { judgePage, judgeStatus, unanswered, type WriteOutcome } from '@/offline/queue/judge'
import { ownVisit } from '@/offline/queue/ownVisit'
import { isQueued } from '@/offline/queue/queuedPage'
import type { QueueOptions } from '@/offline/queue/queuedRequest'
import { OF_ANOTHER_SESSION } from '@/offline/queue/writer'

/** Cut off: whoever goes on to another page means what was sent all the same. */
export type VisitEnding = WriteOutcome | { kind: 'cutOff' }

type Sending = {
  /** Whose write it is. */
  writer: Pick<Identity, 'user'>
  /** In ms. No answer is awaited for longer. */
  patience?: number
  /** No answer comes without a connection, and whoever waits for it learns that at once: browsers may take minutes. */
  endsOffline?: boolean
  /** An expired token is the caller's affair. */
  renewsToken?: boolean
  /** It waited on the device: it may not do so once more, and nobody has pressed anything. */
  hasWaited?: boolean
  /** Called as soon as the server is known to have it, before its page is drawn. */
  onRecorded?: (page?: Page) => Promise<void>
}

/** Sends a write as a visit of the page router, and gives what became of it. Every write that shows a page goes this way. */
export function writeVisit(
  url: string,
  options: VisitOptions & QueueOptions,
  { writer, patience, endsOffline = false, renewsToken = false, hasWaited = false, onRecorded }: Sending,
): Promise<VisitEnding> {
  return new Promise(resolve => {
    let ending: WriteOutcome | undefined
    let recording: Promise<void> | undefined
    let giveUp: ReturnType<typeof setTimeout> | undefined
    let breakOff: (() => void) | undefined
    let isStarted = false
    let isRedirected = false
    /** The answer itself counts: once its person has gone elsewhere, the router goes on with another page. */
    const settle = (outcome: WriteOutcome) => {
      if (ending) return
      ending = outcome
      if (outcome.kind === 'recorded') recording = onRecorded?.(outcome.page)
    }
    const visit = hasWaited ? ownVisit : router.visit.bind(router)
    visit(url, {
      ...options,
      onBefore: ({ method }) => {
        // Some redirects come as a second visit with the same callbacks.
        isRedirected = method === 'get'
      },
      onStart: () => {
        isStarted = true
      },
      onCancelToken: token => {
        if (patience !== undefined) giveUp = setTimeout(token.cancel, patience)
        if (!endsOffline) return
        breakOff = () => token.cancel()
        window.addEventListener('offline', breakOff)
      },
      onBeforeUpdate: page => settle(judgePage(page, writer, hasWaited)),
      onSuccess: page =>
        settle(isQueued(page) ? { kind: 'queued', id: page.requestId } : judgePage(page, writer, hasWaited)),
      onError: errors =>
        settle({
          kind: 'refused',
          errors: fieldErrors(errors),
          isTold: 'offline' in errors && !options.silent,
        }),
      onHttpException: ({ status, data }) => {
        const outcome = judgeStatus(status, serverMessage(data))
        // The step that keeps such a write for its writer says so.
        settle(status === OF_ANOTHER_SESSION ? { ...outcome, isTold: true } : outcome)
        // The application renews an expired token and says so. Nothing else may take the place of a filled form.
        return status === 419 && !hasWaited && !renewsToken
      },
      onNetworkError: () => {
        settle(unanswered())
        return false
      },
      onFinish: async ({ completed, method }) => {
        if (isRedirected && method !== 'get') return
        clearTimeout(giveUp)
        if (breakOff) window.removeEventListener('offline', breakOff)
        // Completed without any answer to look at: the browser is sent elsewhere.
        if (completed) settle({ kind: 'recorded' })
        await recording
        resolve(ending ?? { kind: 'cutOff' })
      },
    })
    if (!isStarted) resolve(unanswered('el envío no comenzó'))
  })
}
