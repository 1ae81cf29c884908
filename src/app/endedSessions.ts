import type { Page, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { currentUser, identityOf } from '@/offline/queue/currentUser'
import { tellEndedSession } from '@/shell/forms/write'

/**
 * Once a session is over, the sign-in page answers in place of whatever was written. For the router that is a
 * success like any other; here it becomes a failure, so that no form drops what was typed.
 */
export function noticeEndedSessions(): void {
  const visit = router.visit.bind(router)
  Object.assign(router, {
    visit(address: string | URL, options: VisitOptions = {}) {
      const isWrite = options.method !== undefined && options.method !== 'get'
      visit(address, isWrite ? withTrueSuccess(options) : options)
    },
  })
}

function withTrueSuccess(options: VisitOptions): VisitOptions {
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
