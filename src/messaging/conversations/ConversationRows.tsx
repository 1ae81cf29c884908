import { useVirtualizer } from '@tanstack/react-virtual'
import { type ReactNode, useRef } from 'react'

export type Line = { key: string | number; draw: () => ReactNode; isHeading?: boolean }

/** So many rows cost nothing to keep, and searches of the browser find all of them. */
const FEW = 60
const HEIGHT = 60

/** The lines of a list that scrolls by itself. Of a long one only those in sight exist: a message moves its row to the top. */
export function ConversationRows({ lines }: { lines: readonly Line[] }) {
  if (lines.length > FEW) return <LongList lines={lines} />
  return (
    <ul className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
      {lines.map(({ key, draw, isHeading }) => (
        <li key={key} role={isHeading ? 'presentation' : undefined}>
          {draw()}
        </li>
      ))}
    </ul>
  )
}

function LongList({ lines }: { lines: readonly Line[] }) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer({
    count: lines.length,
    getScrollElement: () => scroller.current,
    getItemKey: index => lines[index]!.key,
    estimateSize: () => HEIGHT,
    overscan: 6,
  })
  const seen = list.getVirtualItems()
  return (
    <div ref={scroller} className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
      <div className="relative" style={{ height: list.getTotalSize() }}>
        <ul
          className="absolute inset-x-0 top-0"
          style={{ transform: `translateY(${seen[0]?.start ?? 0}px)` }}
        >
          {seen.map(({ index, key }) => (
            <li
              key={key}
              ref={list.measureElement}
              data-index={index}
              aria-setsize={lines.length}
              aria-posinset={index + 1}
            >
              {lines[index]!.draw()}
            </li>
          ))}
        </ul>
      </div>
    </div>
  )
}
