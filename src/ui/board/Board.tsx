/*
 * Draws columns of cards that can be dragged within and between them. `useMoves` holds the order,
 * a list of cards under each column's key; a drag notes that order at its start, rearranges it on
 * the way, and at its end either puts it back or reports the move through `onMove`. The columns'
 * frames come first, and their cards follow column by column.
 */
import { move } from '@dnd-kit/helpers'
import { DragDropProvider } from '@dnd-kit/react'
import { isSortable } from '@dnd-kit/react/sortable'
import { startTransition, useEffect, useRef, useState } from 'react'
import { type BoardColumn, type BoardProps, boardFrame } from '@/ui/board/boardProps'
import { Column } from '@/ui/board/Column'
import { cardDragging } from '@/ui/board/dragging'
import { type Id, type Movable, type Order, useMoves } from '@/ui/board/useMoves'

/** Columns share their space of names with the cards. */
const keyOf = (column: Id) => `column:${column}`

export function Board<Card extends Movable>(props: BoardProps<Card>) {
  const { label, columns, cards, columnOf, nameOf, children, onOpen, onMove, canMove } = props
  const moves = useMoves(cards, byColumn(columns, cards, columnOf))
  // The order as the drag found it, to return to and to compare the drop with. It is a ref because
  // nothing drawn depends on it.
  const before = useRef<Order<Card>>({})
  const drawn = useTurns(columns.length)

  const drop = (id: Id, key: string, index: number) => {
    const cardsThere = moves.order[key] ?? []
    const card = cardsThere[index]
    // Found by comparing keys rather than by cutting the prefix off, so `onMove` gets the id just
    // as the column holds it.
    const column = columns.find(({ id }) => keyOf(id) === key)
    // The drop counts only if the card that was dragged stands in the held order where the kit
    // says it landed; otherwise the old order returns.
    if (!card || card.id !== id || !column) return moves.putBack(before.current)
    // Dropped where it was picked up: nothing to report, so `onMove` isn't called.
    if (before.current[key]?.[index]?.id === id) return moves.putBack(before.current)
    moves.drop(() => onMove?.(card, { column: column.id, index, order: cardsThere.map(({ id }) => id) }))
  }

  return (
    <DragDropProvider
      {...cardDragging}
      onDragStart={({ operation: { source } }) => {
        before.current = moves.order
        if (source) moves.take(source.id)
      }}
      onDragOver={event => moves.place(order => move(order, event))}
      onDragEnd={({ canceled, operation: { source } }) => {
        if (canceled || !isSortable(source)) return moves.putBack(before.current)
        drop(source.id, String(source.group), source.index)
      }}
    >
      <section aria-label={label} className={boardFrame(props, moves.held === null)}>
        {columns.map((column, nth) => (
          <Column
            key={column.id}
            id={keyOf(column.id)}
            column={column}
            cards={moves.order[keyOf(column.id)] ?? []}
            held={moves.held}
            nameOf={nameOf}
            onOpen={onOpen}
            canMove={canMove}
            draw={children}
            cardHeight={props.cardHeight}
            isDue={nth < drawn}
            empty={props.empty}
            stacked={props.stacked}
          />
        ))}
      </section>
    </DragDropProvider>
  )
}

/** First the frame, then one column after another: all at once would hold up whatever the user does meanwhile. */
function useTurns(count: number): number {
  const [turns, setTurns] = useState(0)
  useEffect(() => {
    // Each turn is a render of its own that urgent updates may interrupt. With 3 columns the
    // number goes 0, 1, 2, 3, and at 1 the first column draws its cards. Columns added later get
    // their turns the same way.
    if (turns < count) startTransition(() => setTurns(turns + 1))
  }, [turns, count])
  return turns
}

function byColumn<Card>(columns: BoardColumn[], cards: Card[], columnOf: (card: Card) => Id): Order<Card> {
  const order: Order<Card> = Object.fromEntries(columns.map(({ id }) => [keyOf(id), []]))
  // Cards keep their given order within a column; one whose column isn't on the board is left out.
  for (const card of cards) order[keyOf(columnOf(card))]?.push(card)
  return order
}
