/*
 * Draws a board without dragging: the cards are shared out among the columns by `columnOf`, and
 * each filled column draws just the cards near its visible part. Every column scrolls by itself
 * and has its own virtualizer, while the board's frame scrolls sideways. After mounting, the board
 * may jump to the first column that has cards.
 */
import { useVirtualizer } from '@tanstack/react-virtual'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { BoardColumn, BoardProps } from '@/ui/board/boardProps'
import { boardFrame } from '@/ui/board/boardProps'
import { ColumnFrame, SCROLLER } from '@/ui/board/ColumnFrame'
import { cardsInSight } from '@/ui/board/cardsInSight'
import type { Movable } from '@/ui/board/useMoves'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/** A board to be read: its cards are opened, never moved. */
export function StillBoard<Card extends Movable>(props: BoardProps<Card>) {
  // What is left in `face` goes on to each column's `Cards`.
  const { label, columns, cards, columnOf, empty, stacked, ...face } = props
  const frame = useRef<HTMLElement>(null)
  // It is -1 when no column has a card; `children[-1]` is then undefined and nothing scrolls.
  const first = columns.findIndex(({ id }) => cards.some(card => columnOf(card) === id))
  const showFirst = useEffectEvent(() => {
    const board = frame.current
    // Columns must stay the frame's only children and in this order, as the index is shared. Width
    // tells a phone: in a frame of 400 pixels a column takes 360, more than 200, and the board
    // scrolls; 288 in a frame of 1200 stays put.
    const column = board?.children[first]
    // On a phone one column fills the window: an empty one would pass for an empty board.
    if (board && column instanceof HTMLElement && column.offsetWidth > board.clientWidth / 2)
      board.scrollLeft = column.offsetLeft - board.offsetLeft
  })
  // Runs once, so cards that change later don't pull the board away from where the reader is.
  useEffect(() => showFirst(), [])
  return (
    <section
      ref={frame}
      {...(!stacked && scrollsByKeyboard)}
      aria-label={label}
      className={boardFrame(props)}
    >
      {columns.map(column => {
        // Keeps the order of `cards`. One whose column isn't in `columns` shows up nowhere.
        const there = cards.filter(card => columnOf(card) === column.id)
        return (
          <ColumnFrame key={column.id} column={column} count={there.length} edged stacked={stacked}>
            {there.length ? <Cards column={column} cards={there} {...face} /> : empty}
          </ColumnFrame>
        )
      })}
    </section>
  )
}

type Face<Card extends Movable> = Pick<BoardProps<Card>, 'nameOf' | 'onOpen' | 'children'>
type CardsProps<Card extends Movable> = Face<Card> & { column: BoardColumn; cards: Card[] }

function Cards<Card extends Movable>({ cards, nameOf, onOpen, children }: CardsProps<Card>) {
  const scroller = useRef<HTMLDivElement>(null)
  const list = useVirtualizer(cardsInSight(cards, scroller))
  // Drawn rows stay in the normal flow, and a top margin stands in for those left out. With rows
  // of 66 and a gap of 8, row 5 starts at 370: drawn first it gets 370, behind row 4, which ends
  // at 362, just 8.
  const seen = list.getVirtualItems()
  return (
    <div ref={scroller} className={SCROLLER}>
      <ul style={{ height: list.getTotalSize() }}>
        {seen.map(({ index, start }, nth) => {
          const card = cards[index]!
          return (
            <li
              key={card.id}
              ref={list.measureElement}
              data-index={index}
              style={{ marginTop: start - (seen[nth - 1]?.end ?? 0) }}
              className="relative rounded-md border border-border bg-card p-3 hover:border-input"
            >
              {onOpen && <OpenButton name={nameOf(card)} onOpen={() => onOpen(card)} />}
              <div className="pointer-events-none relative [&_:is(a,button,input,label)]:pointer-events-auto">
                {children(card)}
              </div>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/** It lies below the card's own links and buttons. */
function OpenButton({ name, onOpen }: { name: string; onOpen: () => void }) {
  // It covers the whole card, and the content above it lets presses through except on its own
  // controls.
  return <button type="button" aria-label={name} onClick={onOpen} className="absolute inset-0 rounded-md" />
}
