import type { Page } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { currentUser, identityOf } from '@/offline/queue/currentUser'

/**
 * Called once, before the router takes anything out of the browser's history. After a sign-out, or in another company, the
 * server decides what stands at an address: nobody goes back to a page of whoever was here before.
 */
export function askForOthersPages(): void {
  if (isOthers(history.state)) history.replaceState(null, '')
  window.addEventListener('popstate', event => {
    if (!isOthers(event.state)) return
    event.stopImmediatePropagation()
    router.visit(location.href, { replace: true })
  })
}

function isOthers(state: { page?: unknown } | null): boolean {
  const page = state?.page
  // Confidential pages come encrypted, and can't be read once their person has signed out.
  if (typeof page !== 'object' || page === null || page instanceof ArrayBuffer) return false
  const [owner, present] = [identityOf(page as Page), currentUser()]
  return owner.user !== null && (owner.user !== present.user || owner.tenant !== present.tenant)
}
