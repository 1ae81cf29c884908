import { router } from '@inertiajs/react'
import { isQueued } from '@/offline/queue/queuedPage'

type Errand = {
  /** The form that lacks an entry. */
  from: string
  /** The path on which that entry is made. */
  to: string
  end: () => void
}

let errand: Errand | undefined

const pathOf = (url: string) => new URL(url, location.href).pathname

/**
 * Somebody leaves a form to make first what it needs. Once that is recorded, the form comes back by itself, with what was
 * typed there; whoever goes elsewhere is left in peace.
 */
export function beginErrand(href: string): void {
  errand?.end()
  const from = location.href
  const to = pathOf(href)
  let isSending = false
  const stays = () => {
    isSending = false
  }
  const stops = [
    router.on('start', ({ detail: { visit } }) => {
      if (visit.method !== 'get') isSending = location.pathname === to
    }),
    router.on('error', stays),
    router.on('httpException', stays),
    router.on('networkError', stays),
    router.on('success', ({ detail: { page } }) => {
      if (isQueued(page)) return end()
      if (pathOf(page.url) === to) return
      end()
      if (isSending) router.visit(from, { replace: true })
    }),
  ]
  const end = () => {
    for (const stop of stops) stop()
    errand = undefined
  }
  errand = { from, to, end }
}

/** Where the way back leads from the page on which the missing entry is made: `url` is that of the page being drawn. */
export const wayBackFromErrand = (url: string): string | undefined =>
  errand?.to === pathOf(url) ? errand.from : undefined
