/*
 * Shows one serial as a list item, with its model when there is one, and an icon button for each
 * handler it is given.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { IconButton } from '@/servicedesk/serials/StoredPhoto'

type SerialRowProps = {
  serial: string
  model?: string | null
  /** Left out for people who may only look. */
  onEdit?: () => void
  onDelete?: () => void
  /**
   * Locks both buttons, so that a serial can't be edited while its deletion is under way; only the
   * delete button is also marked as busy.
   */
  busy?: boolean
}

export function SerialRow({ serial, model, onEdit, onDelete, busy = false }: SerialRowProps) {
  return (
    <li className="flex min-h-10 items-center gap-1">
      <span className="min-w-0 flex-1 truncate font-mono" title={serial}>
        {serial}
        {model && <span className="font-sans text-muted-foreground"> · {model}</span>}
      </span>
      {onEdit && (
        <IconButton label={`Editar serie ${serial}`} disabled={busy} onClick={onEdit}>
          <Pencil aria-hidden />
        </IconButton>
      )}
      {onDelete && (
        <IconButton label={`Eliminar serie ${serial}`} busy={busy} disabled={busy} onClick={onDelete}>
          <Trash2 className="text-error-ink" aria-hidden />
        </IconButton>
      )}
    </li>
  )
}
