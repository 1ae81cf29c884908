/*
 * Draws one column of the board: its frame at once, with the count of its cards, and the cards
 * themselves when `isDue` turns true. `Cards` is a component of its own so that the drop target
 * and the virtual list are set up no sooner than that. It draws just the cards that the
 * virtualizer picks, inside a list as tall as the whole column, so that the scrollbar stays true.
 */
import { useDroppable } from '@dnd-kit/react'
import { useVirtualizer } from '@tanstack/react-virtual'
import clsx from 'clsx'
import { type ReactNode, useRef } from 'react'
import { BoardCard } from '@/ui/board/BoardCard'
import type { BoardColumn } from '@/ui/board/boardProps'
import { ColumnFrame, SCROLLER } from '@/ui/board/ColumnFrame'
import { cardsInSight } from '@/ui/board/cardsInSight'
import type { Id, Movable } from '@/ui/board/useMoves'

type ColumnProps<Card> = {
  id: string
  column: BoardColumn
  cards: Card[]
  held: Id | null
  nameOf: (card: Card) => string
  onOpen?: (card: Card) => void
  canMove?: (card: Card) => boolean
  draw: (card: Card) => ReactNode
  cardHeight?: number
  /** Its turn to draw its cards has come. */
  isDue: boolean
  empty?: ReactNode
  stacked?: boolean
}

export function Column<Card extends Movable>(props: ColumnProps<Card>) {
  return (
    <ColumnFrame
      column={props.column}
      count={props.cards.length}
      edged={props.stacked}
      stacked={props.stacked}
    >
      {props.isDue && <Cards {...props} />}
    </ColumnFrame>
  )
}

function Cards<Card extends Movable>(props: ColumnProps<Card>) {
  const { id, column, cards, held, nameOf, onOpen, canMove, draw, empty } = props
  const scroller = useRef<HTMLDivElement>(null)
  // The column is a target itself, so a card can also be dropped where there is no other card to
  // aim at, as in an empty column.
  const { ref, isDropTarget } = useDroppable({
    id,
    type: 'column',
    accept: 'card',
    collisionPriority: 1,
    data: { place: column.title },
  })
  const list = useVirtualizer(cardsInSight(cards, scroller, held, props.cardHeight))
  const seen = list.getVirtualItems()
  return (
    <div
      ref={element => {
        // Two parties need this element: the virtual list as what scrolls, the kit as the drop
        // target.
        scroller.current = element
        ref(element)
      }}
      className={clsx(SCROLLER, isDropTarget && 'bg-primary-soft')}
    >
      <ul style={{ height: list.getTotalSize() }}>
        {seen.map(({ index, start }, nth) => {
          // Cards that aren't drawn are replaced by the margin of the next one that is. If the
          // first one drawn starts at 400, it gets 400; if it ends at 480 and the next starts at
          // 488, that one gets 8.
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
      {cards.length === 0 && empty}
    </div>
  )
}
