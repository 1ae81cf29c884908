/*
 * Draws one reusable message as a card: its name, state, category and shortcut, the first lines of
 * its text and the placeholders found in it. It keeps no state and writes nothing itself. The
 * switch and the buttons only report to the parent, and the card looks different once a changed
 * `entry` comes back down.
 */
import clsx from 'clsx'
import { Eye, Pencil, Trash2 } from 'lucide-react'
import {
  type MessageTemplateEntry,
  type MessageTemplateKind,
  placeholdersIn,
} from '@/messaging/model/messageTemplates'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Switch } from '@/ui/Switch'
import { Tooltip } from '@/ui/Tooltip'

type MessageTemplateCardProps = {
  entry: MessageTemplateEntry
  kind: MessageTemplateKind
  /**
   * Receives the entry as it stands, not the wanted state, so the handler has to flip `activo`
   * itself.
   */
  onToggle: (entry: MessageTemplateEntry, kind: MessageTemplateKind) => void
  onView: (entry: MessageTemplateEntry) => void
  onEdit: (entry: MessageTemplateEntry, kind: MessageTemplateKind) => void
  /**
   * Unlike the other handlers it gets just the id. A parent that needs the name, to ask before
   * deleting, must take it from its own entry.
   */
  onDelete: (id: MessageTemplateEntry['id'], kind: MessageTemplateKind) => void
}

export function MessageTemplateCard({
  entry,
  kind,
  onToggle,
  onView,
  onEdit,
  onDelete,
}: MessageTemplateCardProps) {
  // `activo` governs the muted look, the badge and the switch with its labels. The labels name
  // what a click would do, the badge what is the case: an active message shows "Activo" beside a
  // switch called "Desactivar".
  const { id, nombre, descripcion, activo, categoria, atajo, mensaje } = entry
  // Looked for in the whole message, though the card shows three lines of it, so a placeholder
  // further down is listed as well. The names serve as React keys and have to differ from each
  // other.
  const placeholders = placeholdersIn(mensaje, kind)
  return (
    <article
      aria-label={nombre}
      className={clsx('card flex min-w-0 flex-col gap-3 p-4', !activo && 'bg-muted text-muted-foreground')}
    >
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h3 className="truncate font-semibold">{nombre}</h3>
          {descripcion && <p className="truncate text-muted-foreground">{descripcion}</p>}
        </div>
        <Tooltip text={activo ? 'Desactivar' : 'Activar'}>
          <span className="inline-flex">
            <Switch
              aria-label={`${activo ? 'Desactivar' : 'Activar'} ${nombre}`}
              checked={activo}
              onCheckedChange={() => onToggle(entry, kind)}
            />
          </span>
        </Tooltip>
      </header>
      <div className="flex flex-wrap gap-1.5">
        <Badge tone={activo ? 'success' : 'neutral'}>{activo ? 'Activo' : 'Inactivo'}</Badge>
        {categoria && <Badge tone="info">{categoria}</Badge>}
        {atajo && <Badge className="font-mono">{atajo}</Badge>}
      </div>
      <p className="wrap-anywhere line-clamp-3 whitespace-pre-line">{mensaje}</p>
      {placeholders.length > 0 && (
        <p className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
          Variables:
          {placeholders.map(name => (
            <span key={name} className="rounded-sm bg-primary-soft px-1.5 py-0.5 text-primary-ink">
              {name}
            </span>
          ))}
        </p>
      )}
      <footer className="mt-auto flex gap-2 border-border border-t pt-3">
        <Button variant="outline" size="small" onClick={() => onView(entry)}>
          <Eye />
          Ver
        </Button>
        <Button variant="outline" size="small" onClick={() => onEdit(entry, kind)}>
          <Pencil />
          Editar
        </Button>
        <Button variant="destructive" size="small" className="ml-auto" onClick={() => onDelete(id, kind)}>
          <Trash2 />
          Eliminar
        </Button>
      </footer>
    </article>
  )
}
