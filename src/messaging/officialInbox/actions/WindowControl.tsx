/*
 * Feeds the conversation's window into the timer and passes each answer to `changeConversation`.
 * The channel is fixed because the control list in actions.ts offers this control for WhatsApp
 * alone.
 */
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { VentanaTimer } from '@/messaging/officialInbox/actions/VentanaTimer'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'

export function WindowControl({ conversation }: { conversation: InboxConversation }) {
  const { changeConversation } = useInbox()
  const { id, ventana_activa, ventana_expira } = conversation
  return (
    <VentanaTimer
      conversacionId={id}
      ventanaActiva={ventana_activa}
      ventanaExpira={ventana_expira}
      onVentanaUpdate={info => changeConversation(id, 'whatsapp', info)}
    />
  )
}
