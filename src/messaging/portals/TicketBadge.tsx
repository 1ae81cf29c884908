import type { ChatTicket } from '@/messaging/model/chat'
import { Badge, type Tone } from '@/ui/Badge'

type TicketBadgeProps = { ticket: ChatTicket | null | undefined; className?: string }

/** The state of the ticket that a conversation is about; urgent ones stand out until they are closed. */
export const TicketBadge = ({ ticket, className }: TicketBadgeProps) =>
  ticket?.numero_ticket && ticket.estado ? (
    <Badge tone={toneOf(ticket)} className={className}>
      {ticket.estado}
    </Badge>
  ) : null

function toneOf({ estado, prioridad }: ChatTicket): Tone {
  if (estado === 'cerrado') return 'neutral'
  return prioridad === 'alta' || prioridad === 'critica' ? 'error' : 'primary'
}
