import { move } from '@dnd-kit/helpers'
import { DragDropProvider } from '@dnd-kit/react'
import { isSortable, useSortable } from '@dnd-kit/react/sortable'
import clsx from 'clsx'
import { GripVertical } from 'lucide-react'
import { type ReactNode, useRef } from 'react'
import { rowDragging, type Spoken, sortablePlugins } from '@/ui/board/dragging'
import { type Id, type Movable, type Order, useMoves, type Verdict } from '@/ui/board/useMoves'

export type SortableListProps<Item extends Movable> = {
  /** Names the list for screen readers. */
  label: string
  items: Item[]
  nameOf: (item: Item) => string
  /** What stands beside the handle; with `ownRows` the whole row. */
  children: (item: Item, index: number, provided: Provided) => ReactNode
  /** Each row is an `li` of its own, with the handle wherever it wants: both take what they are `provided` with. */
  ownRows?: boolean
  /** Saves a move. `order` holds all ids. Answer `false` if the server refused. */
  onMove: (item: Item, to: { index: number; order: Id[] }) => Verdict
  disabled?: boolean
  /** Shows each row's place, counted from 1, beneath its handle. */
  numbered?: boolean
  className?: string
}

/** What makes an element a row, and a button its handle. */
export type Provided = {
  innerRef: (element: Element | null) => void
  isDragging: boolean
  dragHandleProps: {
    ref: (element: Element | null) => void
    type: 'button'
    disabled: boolean
    'aria-label': string
    'data-handle': true
  }
}

const LIST = 'list'

export function SortableList<Item extends Movable>(props: SortableListProps<Item>) {
  const { label, items, nameOf, children, onMove, disabled = false, numbered = false, className } = props
  const { ownRows = false } = props
  const moves = useMoves(items, { [LIST]: items })
  const before = useRef<Order<Item>>({})
  const shown = moves.order[LIST] ?? []

  const drop = (id: Id, index: number) => {
    const item = shown[index]
    if (item?.id !== id || before.current[LIST]?.[index]?.id === id) return moves.putBack(before.current)
    moves.drop(() => onMove(item, { index, order: shown.map(({ id }) => id) }))
  }

  return (
    <DragDropProvider
      {...rowDragging}
      onDragStart={({ operation: { source } }) => {
        before.current = moves.order
        if (source) moves.take(source.id)
      }}
      onDragOver={event => moves.place(order => move(order, event))}
      onDragEnd={({ canceled, operation: { source } }) => {
        if (canceled || !isSortable(source)) return moves.putBack(before.current)
        drop(source.id, source.index)
      }}
    >
      <ul aria-label={label} className={clsx('flex flex-col gap-2', className)}>
        {shown.map((item, index) => (
          <Row
            key={item.id}
            id={item.id}
            index={index}
            name={nameOf(item)}
            place={`lugar ${index + 1}`}
            disabled={disabled}
            number={numbered ? index + 1 : undefined}
            item={item}
            draw={children}
            drawsItself={ownRows}
          />
        ))}
      </ul>
    </DragDropProvider>
  )
}

type RowProps<Item> = Spoken & {
  id: Id
  index: number
  disabled: boolean
  number?: number
  item: Item
  /** Called here, so that a row whose place stays isn't drawn anew while others move. */
  draw: (item: Item, index: number, provided: Provided) => ReactNode
  drawsItself: boolean
}

function Row<Item>({ id, index, name, place, disabled, number, item, draw, drawsItself }: RowProps<Item>) {
  const { ref, handleRef, isDragging } = useSortable({
    id,
    index,
    group: LIST,
    disabled,
    data: { name, place },
    plugins: sortablePlugins,
  })
  const provided: Provided = {
    innerRef: ref,
    isDragging,
    dragHandleProps: {
      ref: handleRef,
      type: 'button',
      disabled,
      'aria-label': `Mover ${name}`,
      'data-handle': true,
    },
  }
  if (drawsItself) return draw(item, index, provided)
  return (
    <li
      ref={ref}
      className={clsx(
        'flex items-center gap-1 rounded-md border border-border bg-card',
        isDragging && 'shadow-float ring-2 ring-primary/40',
      )}
    >
      <button
        {...provided.dragHandleProps}
        className="flex min-h-control w-9 shrink-0 touch-none cursor-grab! flex-col items-center justify-center gap-1 self-stretch text-muted-foreground hover:text-foreground disabled:invisible max-phone:w-11"
      >
        <GripVertical className="size-4" aria-hidden />
        {number !== undefined && <span className="font-semibold tabular-nums">{number}</span>}
      </button>
      <div className="min-w-0 flex-1 py-2 pr-3">{draw(item, index, provided)}</div>
    </li>
  )
}
