import type { Page, VisitOptions } from '@inertiajs/core'
import { currentUser, identityOf } from '@/offline/queue/currentUser'
import { tellEndedSession } from '@/shell/forms/endedSession'

/**
 * Once a session is over, the sign-in page answers in place of whatever was written. For the router that is a
 * success like any other; here it becomes a failure, so that no form drops what was typed.
 */
export function withTrueSuccess(options: VisitOptions): VisitOptions {
  if ((options.method ?? 'get') === 'get') return options
  const writer = currentUser().user
  // Whoever gives a write its own key follows it to the end, beyond the next sign-in if need be.
  const isFollowed = options.headers !== undefined && 'Idempotency-Key' in options.headers
  if (!options.onSuccess || isFollowed || writer === null) return options
  return {
    ...options,
    onSuccess: page => {
      if (!isSignInPage(page)) return options.onSuccess?.(page)
      tellEndedSession(false)
      return options.onError?.({ session: 'Tu sesión terminó' })
    },
  }
}

const isSignInPage = (page: Page) => identityOf(page).user === null && /(^|\/)Login$/.test(page.component)
