import type { Page } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { readStored, removeStored, session, writeStored } from '@/lib/storage'
import { identityOf } from '@/offline/queue/currentUser'
import { isSignOut } from '@/offline/queue/signOut'

/** `site`: where the entrance stands, "" for the staff's. */
type Left = { person: string; address: string; site: string }

const KEY = 'left_at_sign_in'

/**
 * Whoever signs in again after his session ended is back where he was. Servers remember that with the session that they
 * give to a visitor; when several requests go out without one, each gets its own and only the last counts. So the tab
 * remembers it too.
 */
export function leadBackAfterSignIn(firstPage: Page): void {
  let before = identityOf(firstPage).user
  let wanted: string | undefined
  router.on('start', ({ detail: { visit } }) => {
    if (visit.prefetch) return
    if (isSignOut(visit)) wanted = undefined
    else wanted = addressOf(visit.method === 'get' ? visit.url : location)
  })
  const settle = (page: Page) => {
    const leaver = before
    before = identityOf(page).user
    const path = page.url.replace(/[?#].*/, '')
    if (before === null) {
      if (leaver === null) return
      const [, site] = /^(.*)\/login$/.exec(path) ?? []
      if (wanted === undefined || site === undefined) removeStored(KEY, session)
      else writeStored(KEY, { person: leaver, address: wanted, site } satisfies Left, session)
      return
    }
    const left = readStored<Left>(KEY, session)
    if (!left) return
    removeStored(KEY, session)
    // Where the entrance leads whoever came for nothing else.
    const isStart = path === left.site || path === `${left.site}/dashboard`
    if (left.person === before && isStart && left.address !== page.url)
      router.visit(left.address, { replace: true })
  }
  router.on('success', ({ detail: { page } }) => settle(page))
  // Some ways in load the page anew.
  const stop = router.on('navigate', ({ detail: { page } }) => {
    stop()
    settle(page)
  })
}

const addressOf = ({ pathname, search }: URL | Location) => pathname + search
