/*
 * Connects the shared status selector to this inbox: it supplies the address for a change and
 * passes the status reported back to `changeConversation`, together with the conversation's id and
 * channel.
 */
import { EstadoSelector } from '@/messaging/inbox/EstadoSelector'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'

export function InboxEstado({ conversation }: { conversation: InboxConversation }) {
  const { changeConversation } = useInbox()
  const { id, estado } = conversation
  const canal = channelOf(conversation)
  return (
    <EstadoSelector
      address={route('whatsapp.chat-oficial.conversacion.cambiar-estado', { conversacion: id })}
      estadoActual={estado}
      canal={canal}
      onEstadoCambiado={({ estado }) => changeConversation(id, canal, { estado })}
    />
  )
}
