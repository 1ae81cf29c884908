/*
 * Lists a customer's earlier conversations as cards with name, state, last message and incident
 * number. They are for reading only: no card opens its conversation.
 */
import type { EarlierConversation } from '@/messaging/model/clientData'
import { Badge } from '@/ui/Badge'

export function SidebarPreviousConversations({
  conversaciones = [],
}: {
  conversaciones?: EarlierConversation[]
}) {
  // Covers both a missing list and an empty one, thanks to the default above.
  if (conversaciones.length === 0) return <p className="text-muted-foreground">Sin conversaciones previas</p>
  // Any estado other than 'cerrada' counts as open. A conversation without a name goes by its
  // phone number.
  return (
    <ul className="flex flex-col gap-2">
      {conversaciones.map(({ id, estado, ultimo_mensaje, ultimo_mensaje_at, ...one }) => (
        <li key={id} className="flex flex-col gap-1 rounded-md border border-border p-2.5">
          <div className="flex items-center justify-between gap-2">
            <span className="truncate font-medium">{one.nombre_contacto || one.telefono}</span>
            {estado === 'cerrada' ? <Badge>Cerrada</Badge> : <Badge tone="success">Abierta</Badge>}
          </div>
          {ultimo_mensaje && <p className="wrap-anywhere line-clamp-2">{ultimo_mensaje}</p>}
          <p className="flex flex-wrap gap-x-3 text-muted-foreground text-xs">
            {ultimo_mensaje_at}
            {one.incidente_numero && <span>#{one.incidente_numero}</span>}
          </p>
        </li>
      ))}
    </ul>
  )
}
