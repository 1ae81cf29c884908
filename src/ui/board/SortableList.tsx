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
  /** What stands beside the handle. */
  children: (item: Item, index: number) => ReactNode
  /** Saves a move. `order` holds all ids. Answer `false` if the server refused. */
  onMove: (item: Item, to: { index: number; order: Id[] }) => Verdict
  disabled?: boolean
  /** Shows each row's place, counted from 1, beneath its handle. */
  numbered?: boolean
  className?: string
}

const LIST = 'list'

export function SortableList<Item extends Movable>(props: SortableListProps<Item>) {
  const { label, items, nameOf, children, onMove, disabled = false, numbered = false, className } = props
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
  draw: (item: Item, index: number) => ReactNode
}

function Row<Item>({ id, index, name, place, disabled, number, item, draw }: RowProps<Item>) {
  const { ref, handleRef, isDragging } = useSortable({
    id,
    index,
    group: LIST,
    disabled,
    data: { name, place },
    plugins: sortablePlugins,
  })
  return (
    <li
      ref={ref}
      className={clsx(
        'flex items-center gap-1 rounded-md border border-border bg-card',
        isDragging && 'shadow-float ring-2 ring-primary/40',
      )}
    >
      <button
        ref={handleRef}
        type="button"
        data-handle
        disabled={disabled}
        aria-label={`Mover ${name}`}
        className="flex min-h-control w-9 shrink-0 touch-none cursor-grab! flex-col items-center justify-center gap-1 self-stretch text-muted-foreground hover:text-foreground disabled:invisible max-phone:w-11"
      >
        <GripVertical className="size-4" aria-hidden />
        {number !== undefined && <span className="font-semibold tabular-nums">{number}</span>}
      </button>
      <div className="min-w-0 flex-1 py-2 pr-3">{draw(item, index)}</div>
    </li>
  )
}
