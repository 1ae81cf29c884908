/*
 * Lists a conversation's picture, title, description, ticket, participants and labels in a sheet
 * from the right. It holds no state: the caller decides whether it is open and hears through
 * `onClose` when it should shut. `Person` draws each participant and tells customers from agents.
 */
import type { ChatConversation, ChatParticipant } from '@/messaging/model/chat'
import { ConversationPicture } from '@/messaging/portals/SupportConversationRow'
import { getConversationTitle } from '@/messaging/portals/supportNames'
import { getInitials } from '@/messaging/thread/chatHelpers'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { Badge } from '@/ui/Badge'
import { Sheet } from '@/ui/Sheet'

type SupportChatInfoSheetProps = {
  open: boolean
  onClose: () => void
  conversacion: ChatConversation
  usuarioId: number
}

/** Who takes part in a conversation, and what it is about. */
export function SupportChatInfoSheet({ open, onClose, conversacion, usuarioId }: SupportChatInfoSheetProps) {
  // Missing lists become empty ones: the participants' heading then says 0, while the labels'
  // section disappears together with its heading.
  const { descripcion, ticket, participantes = [], etiquetas = [] } = conversacion
  // The sheet reports both directions, but just closing is passed on; `isOpen || onClose()` stops
  // at a true value.
  return (
    <Sheet open={open} onOpenChange={isOpen => isOpen || onClose()} side="right" title="Información del chat">
      <div className="flex flex-col items-center gap-2 border-border border-b pb-5 text-center">
        <ConversationPicture conversacion={conversacion} usuarioId={usuarioId} className="size-20 text-2xl" />
        <p className="wrap-anywhere font-semibold text-lg">{getConversationTitle(conversacion, usuarioId)}</p>
        {descripcion && <p className="wrap-anywhere text-muted-foreground">{descripcion}</p>}
        {ticket && <Badge tone="primary">Ticket #{ticket.numero_ticket}</Badge>}
      </div>
      <h3 className="pt-4 pb-2 font-medium">Participantes ({participantes.length})</h3>
      <ul className="flex flex-col gap-3">
        {participantes.map(one => (
          <Person key={one.id} one={one} />
        ))}
      </ul>
      {etiquetas.length > 0 && (
        <>
          <h3 className="pt-5 pb-2 font-medium">Etiquetas</h3>
          <div className="flex flex-wrap gap-1.5">
            {etiquetas.map(etiqueta => (
              <Badge key={etiqueta}>{etiqueta}</Badge>
            ))}
          </div>
        </>
      )}
    </Sheet>
  )
}

/**
 * A given `rol` replaces the words "Cliente" or "Agente", but the circle's colour still follows
 * the customer id.
 */
function Person({ one }: { one: ChatParticipant }) {
  // A null, missing or zero customer id makes the participant an agent.
  const isCustomer = Boolean(one.usuario_cliente_id)
  // Settled before the initials are made, so a nameless participant gets those of "Usuario" rather
  // than an empty circle.
  const name = one.nombre_participante || 'Usuario'
  return (
    <li className="flex items-center gap-3">
      <PersonCircle tone={isCustomer ? 'success' : 'info'} className="size-8 text-xs">
        {getInitials(name)}
      </PersonCircle>
      <span className="min-w-0">
        <span className="block truncate font-medium">{name}</span>
        <span className="block truncate text-muted-foreground text-xs">
          {one.rol || (isCustomer ? 'Cliente' : 'Agente')}
        </span>
      </span>
    </li>
  )
}
