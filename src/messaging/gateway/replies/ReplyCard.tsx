/*
 * Draws one quick reply as a card with its name, description, text, the variables found in the
 * text, and buttons to switch, edit and delete it. The card keeps no state and writes nothing
 * itself: each button hands the whole reply to a callback, and the look follows the activo it was
 * given.
 */
import clsx from 'clsx'
import { Pencil, ToggleLeft, ToggleRight, Trash2 } from 'lucide-react'
import { type GatewayQuickReply, replyPlaceholders } from '@/messaging/model/gateway'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type ReplyCardProps = {
  reply: GatewayQuickReply
  /**
   * Gets the reply with its present activo; turning it round is left to the receiver.
   */
  onToggle: (reply: GatewayQuickReply) => void
  onEdit: (reply: GatewayQuickReply) => void
  onDelete: (reply: GatewayQuickReply) => void
}

export function ReplyCard({ reply, onToggle, onEdit, onDelete }: ReplyCardProps) {
  const { nombre, descripcion, mensaje, activo } = reply
  // Worked out from the text at each render. The names serve as React keys below, so each should
  // come once.
  const placeholders = replyPlaceholders(mensaje)
  // Names what a click will do, not how things stand: an active "Saludo" gives "Desactivar
  // Saludo". The state itself is told by aria-pressed.
  const turn = `${activo ? 'Desactivar' : 'Activar'} ${nombre}`
  return (
    <article
      aria-label={nombre}
      className={clsx(
        'card flex min-w-0 flex-col gap-3 p-4',
        activo ? 'border-success/40! bg-success-soft/40!' : 'bg-muted!',
      )}
    >
      <header className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <h3 className="wrap-anywhere font-semibold">{nombre}</h3>
          {descripcion && <p className="line-clamp-2 text-muted-foreground">{descripcion}</p>}
        </div>
        {!activo && <Badge>Inactiva</Badge>}
        <Button
          variant="ghost"
          size="icon"
          className="-mt-1 -mr-1"
          aria-label={turn}
          aria-pressed={activo}
          title={turn}
          onClick={() => onToggle(reply)}
        >
          {activo ? <ToggleRight className="text-success" /> : <ToggleLeft />}
        </Button>
      </header>
      <p className="wrap-anywhere line-clamp-4 whitespace-pre-line rounded-md border border-border bg-card px-3 py-2">
        {mensaje}
      </p>
      {placeholders.length > 0 && (
        <p className="flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
          Variables:
          {placeholders.map(name => (
            <span key={name} className="rounded-sm bg-primary-soft px-1.5 py-0.5 text-primary-ink">
              [{name}]
            </span>
          ))}
        </p>
      )}
      <footer className="mt-auto flex gap-2 border-border border-t pt-3">
        <Button variant="outline" size="small" onClick={() => onEdit(reply)}>
          <Pencil /> Editar
        </Button>
        <Button variant="destructive" size="small" className="ml-auto" onClick={() => onDelete(reply)}>
          <Trash2 /> Eliminar
        </Button>
      </footer>
    </article>
  )
}
