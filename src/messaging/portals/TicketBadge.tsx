import type { ChatTicket } from '@/messaging/model/chat'
import { Badge, type Tone } from '@/ui/Badge'
import type { Vocabulary } from '@/ui/vocabulary'

type TicketBadgeProps = {
  ticket: ChatTicket | null | undefined
  /** The words of its states: each portal has tickets of its own kind. */
  states: Vocabulary<string>
  className?: string
}

/** The state of the ticket that a conversation is about; urgent ones stand out until they are closed. */
export const TicketBadge = ({ ticket, states, className }: TicketBadgeProps) =>
  ticket?.numero_ticket && ticket.estado ? (
    <Badge tone={toneOf(ticket)} className={className}>
      {wordsFor(ticket.estado, states)}
    </Badge>
  ) : null

const CLOSED = 'cerrado'

/** States that no vocabulary knows show as they came. */
function wordsFor(estado: string, { options }: Vocabulary<string>): string {
  const known = [...options, { value: CLOSED, label: 'Cerrado' }]
  return known.find(({ value }) => value === estado)?.label ?? estado
}

function toneOf({ estado, prioridad }: ChatTicket): Tone {
  if (estado === CLOSED) return 'neutral'
  return prioridad === 'alta' || prioridad === 'critica' ? 'error' : 'primary'
}
