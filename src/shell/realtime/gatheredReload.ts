import { router } from '@inertiajs/react'
import { useEffect, useState } from 'react'

const TOGETHER_MS = 1000

/** Brings the page up to date with others' changes: once for all that come within a second. */
export function gatheredReload() {
  let timer: ReturnType<typeof setTimeout> | undefined
  const run = () => {
    timer = undefined
    // What the user was told about his form stays: this reload isn't his.
    router.reload({ preserveErrors: true })
  }
  return {
    ask: () => {
      timer ??= setTimeout(run, TOGETHER_MS)
    },
    end: () => clearTimeout(timer),
  }
}

/** The same for a screen, as long as it is there. */
export function useGatheredReload(): () => void {
  const [reload] = useState(gatheredReload)
  useEffect(() => reload.end, [reload])
  return reload.ask
}
