import type { Draggable } from '@dnd-kit/dom'
import { useSortable } from '@dnd-kit/react/sortable'
import clsx from 'clsx'
import { GripVertical } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { acceptsFrom, cardCollision, type Spoken, sortablePlugins } from '@/ui/board/dragging'
import type { Movable } from '@/ui/board/useMoves'

type BoardCardProps<Card> = Spoken & {
  card: Card
  index: number
  group: string
  /** Room up to the card before it, in pixels. */
  above: number
  disabled: boolean
  measure: (element: Element | null) => void
  onOpen?: (card: Card) => void
  draw: (card: Card) => ReactNode
}

function Shell<Card extends Movable>(props: BoardCardProps<Card>) {
  const { card, index, group, name, place, above, disabled, measure, onOpen, draw } = props
  const { ref, handleRef, isDragging } = useSortable({
    id: card.id,
    index,
    group,
    disabled: { draggable: disabled },
    type: 'card',
    accept: source => acceptsFrom(group, source as Draggable),
    collisionDetector: cardCollision,
    data: { name, place },
    plugins: sortablePlugins,
  })
  return (
    <li
      ref={element => {
        ref(element)
        measure(element as Element)
      }}
      data-index={index}
      style={{ marginTop: above }}
      className={clsx(
        'relative flex select-none gap-1 rounded-md border border-border bg-card p-3 [-webkit-touch-callout:none]',
        isDragging ? 'shadow-float' : 'hover:border-input',
      )}
    >
      {/* It lies below the card's own links and buttons, and holds the focus for the whole card. */}
      <button
        // The kit would call it disabled, though it opens the card.
        ref={disabled ? undefined : handleRef}
        type="button"
        aria-label={name}
        onClick={onOpen && (() => onOpen(card))}
        className={clsx('absolute inset-0 rounded-md', !onOpen && 'cursor-grab!')}
      />
      {disabled && <span ref={handleRef} hidden />}
      <div className="pointer-events-none relative min-w-0 flex-1 [&_:is(a,button,input,label)]:pointer-events-auto">
        {draw(card)}
      </div>
      {!disabled && (
        <span
          data-handle
          className="relative -my-3 -mr-3 hidden w-11 shrink-0 touch-none items-center justify-center text-muted-foreground pointer-coarse:flex"
        >
          <GripVertical className="size-4" aria-hidden />
        </span>
      )}
    </li>
  )
}

/** By hand: the compiler skips the virtual column, which would draw every card anew whenever one moves. */
export const BoardCard = memo(Shell) as typeof Shell
