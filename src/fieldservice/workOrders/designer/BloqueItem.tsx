/*
 * Draws one row of the sortable block list, with a drag handle, a name that selects the block,
 * badges and buttons to copy or delete it. The row holds no state: selection and dragging come in
 * as props, and presses go out through callbacks. The sortable list supplies the element ref and
 * the handle's props, so dragging starts from the handle.
 */
import clsx from 'clsx'
import { Copy, GripVertical, Trash2 } from 'lucide-react'
import { anchosBloque, blockLabel } from '@/fieldservice/workOrders/bloqueDefaults'
import type { OtBlock } from '@/fieldservice/workOrders/template'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import type { Provided } from '@/ui/board/SortableList'

type BloqueItemProps = {
  bloque: OtBlock
  isSelected: boolean
  isDragging: boolean
  onSelect: () => void
  onDuplicate: () => void
  onDelete: () => void
  /** From the sortable list. */
  provided: Provided
}

/** A block in the list that orders them. */
export function BloqueItem(props: BloqueItemProps) {
  const { bloque, isSelected, isDragging, onSelect, onDuplicate, onDelete, provided } = props
  const { tipo, titulo, ancho } = bloque
  // An empty title also falls back to the type's label, as for a new texto_libre block, whose
  // title starts as ''.
  const name = titulo || blockLabel(tipo)
  // The name button's `after` layer covers the row, so the handle and the actions need `z-1` to
  // stay above it and get their own presses. The actions are hidden by opacity alone, which keeps
  // them reachable by keyboard. The width badge is left out for a full or missing width, and a
  // width without a list entry shows as it is: 60 reads "60".
  return (
    <li
      ref={provided.innerRef}
      className={clsx(
        'group relative flex items-center gap-1 rounded-md border bg-card pr-1',
        isSelected ? 'border-primary bg-primary-soft' : 'border-border hover:border-input',
        isDragging && 'opacity-80 shadow-float',
      )}
    >
      <button
        {...provided.dragHandleProps}
        className="relative z-1 flex min-h-control w-8 shrink-0 touch-none cursor-grab! items-center justify-center self-stretch text-muted-foreground hover:text-foreground max-phone:w-11"
      >
        <GripVertical className="size-4" aria-hidden />
      </button>
      <div className="min-w-0 flex-1 py-2">
        {/* Its press takes in the whole row. */}
        <button
          type="button"
          aria-pressed={isSelected}
          onClick={onSelect}
          className="block w-full truncate text-left font-medium after:absolute after:inset-0 after:rounded-md"
        >
          {name}
        </button>
        <span className="mt-1 flex gap-1">
          <Badge>{blockLabel(tipo)}</Badge>
          {ancho && ancho !== 'completo' ? (
            <Badge tone="info" className="shrink-0">
              {anchosBloque.find(({ value }) => value === ancho)?.label ?? ancho}
            </Badge>
          ) : null}
        </span>
      </div>
      <div className="relative z-1 flex opacity-0 transition-opacity focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100">
        <Button
          variant="ghost"
          size="icon"
          title="Duplicar"
          aria-label={`Duplicar ${name}`}
          onClick={onDuplicate}
        >
          <Copy />
        </Button>
        <Button
          variant="ghost"
          size="icon"
          title="Eliminar"
          aria-label={`Eliminar ${name}`}
          onClick={onDelete}
        >
          <Trash2 className="text-error-ink" />
        </Button>
      </div>
    </li>
  )
}
