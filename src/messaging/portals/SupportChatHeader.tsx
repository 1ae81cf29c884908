/*
 * Shows the counterpart's picture and title, a line of facts, the ticket's badge and the buttons
 * for going back, calling and details. Going back and calling are left to the caller; whether the
 * info sheet is open is the one piece of state held here. The title and the info button both
 * toggle it.
 */
import { ArrowLeft, Info } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { counted } from '@/lib/format'
import { CallButtons } from '@/messaging/calls/CallButtons'
import type { ChatConversation } from '@/messaging/model/chat'
import { type CallKind, mayCallIn } from '@/messaging/model/chatCalls'
import { SupportChatInfoSheet } from '@/messaging/portals/SupportChatInfoSheet'
import { ConversationPicture } from '@/messaging/portals/SupportConversationRow'
import { getConversationTitle } from '@/messaging/portals/supportNames'
import { TicketBadge } from '@/messaging/portals/TicketBadge'
import { ticketStates } from '@/support/model/ticket'
import { Button } from '@/ui/Button'

type SupportChatHeaderProps = {
  conversacion: ChatConversation
  usuarioId: number
  onVolver: () => void
  onLlamar: (tipo: CallKind) => void
}

/** Whom one writes to and about which ticket, with the ways to call and to learn more. Mount anew for another conversation. */
export function SupportChatHeader(props: SupportChatHeaderProps) {
  const { conversacion, usuarioId, onVolver, onLlamar } = props
  const [isInfoOpen, setInfoOpen] = useState(false)
  const toggleInfo = () => setInfoOpen(!isInfoOpen)
  // A conversation without a participant list counts as having none, so a group would show a count
  // of zero.
  const { contexto, es_grupo, participantes = [] } = conversacion
  // Entries that don't apply are falsy and get filtered out before joining, so no stray separator
  // remains: ticket 15 outside a group gives "Ticket #15", and neither fact gives an empty line.
  const facts = [
    contexto?.numero_ticket && `Ticket #${contexto.numero_ticket}`,
    es_grupo && counted(participantes.length, 'miembro'),
  ]
  // The badge is written twice with opposite `phone` variants, so one shows at a time: under the
  // title on narrow screens, beside it on wider ones. Call buttons depend on `mayCallIn` for this
  // portal user. The sheet is mounted just while open, hence its constant `open`.
  return (
    <header className="chat-head flex shrink-0 items-center gap-2 border-border border-b px-3 py-2">
      <Action label="Volver" onPress={onVolver} className="-ml-1 lg:hidden">
        <ArrowLeft />
      </Action>
      <ConversationPicture conversacion={conversacion} usuarioId={usuarioId} />
      <button type="button" onClick={toggleInfo} className="min-w-0 flex-1 rounded-sm text-left">
        <span className="block truncate font-semibold">{getConversationTitle(conversacion, usuarioId)}</span>
        <span className="block truncate text-muted-foreground text-xs">
          {facts.filter(Boolean).join(' · ')}
        </span>
        <TicketBadge ticket={contexto} states={ticketStates} className="phone:hidden" />
      </button>
      <TicketBadge ticket={contexto} states={ticketStates} className="max-phone:hidden" />
      {mayCallIn(conversacion, { tipo: 'portal', id: usuarioId }) && <CallButtons onCall={onLlamar} />}
      <Action label="Info del chat" onPress={toggleInfo} className="max-phone:hidden">
        <Info />
      </Action>
      {isInfoOpen && (
        <SupportChatInfoSheet open onClose={() => setInfoOpen(false)} {...{ conversacion, usuarioId }} />
      )}
    </header>
  )
}

type ActionProps = { label: string; onPress: () => void; className?: string; children: ReactNode }

/**
 * An icon has no text to read out, so the label is given both as the accessible name and as the
 * tooltip.
 */
const Action = ({ label, onPress, className, children }: ActionProps) => (
  <Button
    variant="ghost"
    size="icon"
    aria-label={label}
    title={label}
    onClick={onPress}
    className={className}
  >
    {children}
  </Button>
)
