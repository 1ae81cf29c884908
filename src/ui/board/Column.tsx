import { useDroppable } from '@dnd-kit/react'
import { defaultRangeExtractor, useVirtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import { type ReactNode, useRef } from 'react'
import type { Tone } from '@/ui/Badge'
import type { BoardColumn } from '@/ui/board/Board'
import { BoardCard } from '@/ui/board/BoardCard'
import type { Id, Movable } from '@/ui/board/useMoves'

const DOTS: Record<Tone, string> = {
  neutral: 'bg-muted-foreground',
  primary: 'bg-primary',
  info: 'bg-info',
  success: 'bg-success',
  warning: 'bg-warning',
  error: 'bg-error',
}

type ColumnProps<Card> = {
  id: string
  column: BoardColumn
  cards: Card[]
  held: Id | null
  nameOf: (card: Card) => string
  onOpen?: (card: Card) => void
  canMove?: (card: Card) => boolean
  draw: (card: Card) => ReactNode
}

export function Column<Card extends Movable>(props: ColumnProps<Card>) {
  const { column, cards } = props
  return (
    <section
      aria-label={column.title}
      className="flex w-72 shrink-0 snap-center flex-col rounded-md bg-muted max-phone:w-[calc(100%-2.5rem)]"
    >
      <header className="flex min-h-11 items-center gap-2 px-3 py-1.5">
        <span className={clsx('size-2 shrink-0 rounded-full', DOTS[column.tone ?? 'neutral'])} />
        <h3 className="min-w-0 truncate font-semibold">{column.title}</h3>
        <span className="text-muted-foreground tabular-nums">{cards.length}</span>
        {column.aside && <div className="ml-auto shrink-0">{column.aside}</div>}
      </header>
      <Cards {...props} />
    </section>
  )
}

/** Only the cards in sight exist, and the one that is being dragged. */
function Cards<Card extends Movable>(props: ColumnProps<Card>) {
  const { id, column, cards, held, nameOf, onOpen, canMove, draw } = props
  const scroller = useRef<HTMLDivElement>(null)
  const { ref, isDropTarget } = useDroppable({
    id,
    type: 'column',
    accept: 'card',
    collisionPriority: 1,
    data: { place: column.title },
  })
  const list = useVirtualizer({
    count: cards.length,
    getScrollElement: () => scroller.current,
    estimateSize: () => 66,
    getItemKey: index => cards[index]!.id,
    gap: 8,
    overscan: 3,
    rangeExtractor: range => {
      const seen = defaultRangeExtractor(range)
      const index = held === null ? -1 : cards.findIndex(card => card.id === held)
      return index < 0 || seen.includes(index) ? seen : [...seen, index].sort((a, b) => a - b)
    },
  })
  const seen = list.getVirtualItems()
  return (
    <div
      ref={element => {
        scroller.current = element
        ref(element)
      }}
      className={clsx(
        'min-h-0 flex-1 overflow-y-auto overscroll-y-contain rounded-b-md px-2 pb-2',
        isDropTarget && 'bg-primary-soft',
      )}
    >
      <ul style={{ height: list.getTotalSize() }}>
        {seen.map(({ index, start }, nth) => {
          const card = cards[index]!
          return (
            <BoardCard
              key={card.id}
              card={card}
              index={index}
              above={start - (seen[nth - 1]?.end ?? 0)}
              group={id}
              name={nameOf(card)}
              place={`${column.title}, lugar ${index + 1}`}
              disabled={canMove ? !canMove(card) : false}
              measure={list.measureElement}
              onOpen={onOpen}
              draw={draw}
            />
          )
        })}
      </ul>
    </div>
  )
}
