import { isQueued } from '@/offline/queue/queuedPage'
import { amend } from '@/offline/queue/requestQueue'

/**
 * In `onSuccess` of a write that waits: these keys of the local storage hold its drafts, and go once the
 * server has it, whichever screen is open by then.
 */
export function forgetWhenSent(page: object, ...drafts: string[]): void {
  if (isQueued(page)) void amend(page.requestId, { forgets: drafts })
}
