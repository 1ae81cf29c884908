import { router } from '@inertiajs/react'
import { holdHistory } from '@/lib/wayBack'

/** Some browsers don't tell the entries of their history: there the address stays as it is. */
type Navigation = {
  currentEntry?: { key: string }
  traverseTo: (key: string) => { committed: Promise<unknown> }
}
const browser = () => (window as { navigation?: Navigation }).navigation

/** The entry of the browser's history whose page is on screen. */
let shown: string | undefined

/** Called once. */
export function noteShownEntry(): void {
  router.on('navigate', () => {
    shown = browser()?.currentEntry?.key
  })
}

/**
 * The browser has gone back already when it turns out that the page there can't be had. What is typed then on the page
 * that stayed must not count as written on the other one.
 */
export function returnToShownPage(): void {
  if (!shown || browser()?.currentEntry?.key === shown) return
  // The page is there: the router would begin it anew.
  const letGo = holdHistory(event => event.stopImmediatePropagation())
  browser()!
    .traverseTo(shown)
    .committed.catch(() => undefined)
    .finally(() => setTimeout(letGo))
}
