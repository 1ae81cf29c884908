import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react'
import { currentVisit } from '@/offline/queue/place'

const STEP = 30
/** More rows stand there before the last one comes into sight. */
const AHEAD = '1500px'

/** By the page's place in the browser's history. */
const drawn = new Map<string | undefined, number>()

/**
 * For a list of thousands that comes as a whole: rows are drawn as somebody scrolls towards them, and those that were
 * there stand there again on the way back. `end` goes below the rows.
 */
export function useGrowingRows<Row>(rows: readonly Row[]) {
  const [limit, setLimit] = useState(() => drawn.get(currentVisit()) ?? STEP)
  const grow = () => {
    const visit = currentVisit()
    if (visit) drawn.set(visit, limit + STEP)
    startTransition(() => setLimit(limit + STEP))
  }
  return {
    shown: rows.slice(0, limit),
    end: limit < rows.length && <End key={limit} onReach={grow} />,
  }
}

function End({ onReach }: { onReach: () => void }) {
  const mark = useRef<HTMLDivElement>(null)
  const reached = useEffectEvent(onReach)
  useEffect(() => {
    const watcher = new IntersectionObserver(([seen]) => seen?.isIntersecting && reached(), {
      rootMargin: AHEAD,
    })
    watcher.observe(mark.current!)
    return () => watcher.disconnect()
  }, [])
  return <div ref={mark} aria-hidden />
}
