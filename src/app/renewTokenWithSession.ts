import type { Page } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { refreshCsrfToken } from '@/lib/csrf'
import { identityOf } from '@/offline/queue/currentUser'

/** Servers renew the session when someone signs in or out, and with it the token that this page holds. */
export function renewTokenWithSession(firstPage: Page): void {
  let signedIn = identityOf(firstPage).user
  router.on('success', ({ detail }) => {
    const before = signedIn
    signedIn = identityOf(detail.page).user
    // Whoever needs the token before it is there meets a 419 and refreshes it then.
    if (signedIn !== before) refreshCsrfToken().catch(() => undefined)
  })
}
