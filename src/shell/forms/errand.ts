import { router } from '@inertiajs/react'
import { isQueued } from '@/offline/queue/queuedPage'

type Errand = {
  /** The form that lacks an entry. */
  from: string
  /** The path on which that entry is made. */
  to: string
}

/** The innermost last: a ticket waits for its service, and that for a category. */
let errands: Errand[] = []
let isSending = false
let stops: (() => void)[] = []

const pathOf = (url: string) => new URL(url, location.href).pathname

/** Those that led to this page go on, the ones after them are given up. */
function returnTo(path: string): boolean {
  errands = errands.slice(0, errands.findLastIndex(({ to }) => to === path) + 1)
  return errands.length > 0
}

/**
 * Somebody leaves a form to make first what it needs. Once that is recorded, the form comes back by itself, with what was
 * typed there; whoever goes elsewhere is left in peace.
 */
export function beginErrand(href: string): void {
  returnTo(location.pathname)
  errands.push({ from: location.href, to: pathOf(href) })
  isSending = false
  if (stops.length === 0) stops = follow()
}

function follow() {
  const stays = () => {
    isSending = false
  }
  return [
    router.on('start', ({ detail: { visit } }) => {
      if (visit.method !== 'get') isSending = returnTo(location.pathname)
    }),
    router.on('error', stays),
    router.on('httpException', stays),
    router.on('networkError', stays),
    router.on('success', ({ detail: { page } }) => {
      const path = pathOf(page.url)
      if (isQueued(page)) return end()
      if (errands.at(-1)?.to === path) return
      const done = isSending ? errands.at(-1) : undefined
      isSending = false
      if (!returnTo(done ? pathOf(done.from) : path)) end()
      if (done) router.visit(done.from, { replace: true })
    }),
  ]
}

function end(): void {
  for (const stop of stops) stop()
  stops = []
  errands = []
}

/** Where the way back leads from the page on which the missing entry is made: `url` is that of the page being drawn. */
export const wayBackFromErrand = (url: string): string | undefined =>
  errands.findLast(({ to }) => to === pathOf(url))?.from
