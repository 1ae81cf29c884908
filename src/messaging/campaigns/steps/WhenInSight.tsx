import { type ReactNode, useEffect, useRef, useState } from 'react'

type WhenInSightProps = {
  /** Of the place that it keeps free, in pixels. */ height: number
  children: ReactNode
}

/** For heavy parts of a long form: each begins shortly before somebody sees it, and then stays. */
export function WhenInSight({ height, children }: WhenInSightProps) {
  const place = useRef<HTMLDivElement>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (isSeen || !place.current) return
    const watch = new IntersectionObserver(
      entries => entries.some(({ isIntersecting }) => isIntersecting) && setSeen(true),
      { rootMargin: '300px' },
    )
    watch.observe(place.current)
    return () => watch.disconnect()
  }, [isSeen])
  return isSeen ? children : <div ref={place} className="rounded-md bg-muted" style={{ height }} />
}
