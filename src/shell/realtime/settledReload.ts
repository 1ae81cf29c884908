import { router } from '@inertiajs/react'

const TOGETHER_MS = 1000

/**
 * Reloads the page for others' changes. An answer to the address as it was would put old rows under new filters: so it
 * waits while its person's own visit runs, and one that begins calls it off until that visit has ended. `only`: what of
 * the page's props is asked for.
 */
export function settledReload(only?: string[]) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let cancel: (() => void) | undefined
  let visits = 0
  let isOwed = false

  const run = () => {
    timer = undefined
    isOwed = visits > 0
    if (isOwed) return
    // What the user was told about his form stays: this reload isn't his.
    router.reload({
      only,
      preserveErrors: true,
      onCancelToken: token => {
        cancel = token.cancel
      },
      onFinish: () => {
        cancel = undefined
      },
    })
  }
  const stops = [
    router.on('start', ({ detail: { visit } }) => {
      if (visit.async) return
      visits++
      if (!cancel) return
      isOwed = true
      cancel()
    }),
    router.on('finish', ({ detail: { visit } }) => {
      if (visit.async) return
      visits = Math.max(0, visits - 1)
      if (isOwed && visits === 0) run()
    }),
  ]
  return {
    ask: () => {
      timer ??= setTimeout(run, TOGETHER_MS)
    },
    /** For callers who wait for a pause of their own. */
    now: run,
    end: () => {
      clearTimeout(timer)
      for (const stop of stops) stop()
    },
  }
}
