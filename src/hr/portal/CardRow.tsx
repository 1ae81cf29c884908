/*
 * Renders a horizontal list that scrolls by touch and puts an arrow button at an end where content
 * is still hidden. Scrolling and resizing both call look, which measures the list and stores two
 * flags; those flags decide which arrows are drawn. An arrow click scrolls the list, and the
 * resulting scroll events bring the flags up to date again. Children should be li elements, since
 * they land directly in a ul.
 */
import clsx from 'clsx'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'

/** Cards side by side, more than have room. Fingers push them; a mouse has arrows where there is more to see. */
export function CardRow({ children }: { children: ReactNode }) {
  const row = useRef<HTMLUListElement>(null)
  const [more, setMore] = useState({ before: false, after: false })
  // One pixel of slack absorbs fractional scroll positions: 400 wide with 1000 of content, at
  // 599.5, gives 999.5 < 999, so the right arrow goes.
  const look = () => {
    const { scrollLeft, clientWidth, scrollWidth } = row.current!
    const before = scrollLeft > 1
    const after = scrollLeft + clientWidth < scrollWidth - 1
    // Returning the same object lets React skip a render on scroll events that change neither
    // flag.
    setMore(now => (now.before === before && now.after === after ? now : { before, after }))
  }
  // The observer also reports once right after observe, which gives the first measurement. Keeping
  // the look of the first render is fine, as it reads just the ref and the setter.
  useEffect(() => {
    const observer = new ResizeObserver(look)
    observer.observe(row.current!)
    return () => observer.disconnect()
  }, [])
  // Four fifths of the visible width, so 400 pixels move by 320 and part of the old view stays in
  // sight.
  const turn = (by: number) =>
    row.current!.scrollBy({ left: by * row.current!.clientWidth * 0.8, behavior: 'smooth' })
  const arrow = (by: 1 | -1) => (
    <button
      type="button"
      // The cards themselves come with the keyboard.
      tabIndex={-1}
      aria-hidden
      title={by > 0 ? 'Ver más' : 'Volver'}
      onClick={() => turn(by)}
      className={clsx(
        '-translate-y-1/2 absolute top-1/2 flex size-10 items-center justify-center rounded-full border border-border bg-card shadow-md hover:bg-muted [@media(pointer:coarse)]:hidden',
        by > 0 ? 'right-2' : 'left-2',
      )}
    >
      {by > 0 ? <ChevronRight className="size-5" /> : <ChevronLeft className="size-5" />}
    </button>
  )
  return (
    <div className="relative">
      <ul ref={row} onScroll={look} className="flex snap-x scroll-px-4 gap-3 overflow-x-auto p-4">
        {children}
      </ul>
      {more.before && arrow(-1)}
      {more.after && arrow(1)}
    </div>
  )
}
