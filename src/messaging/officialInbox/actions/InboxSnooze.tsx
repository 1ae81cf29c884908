/*
 * Supplies the shared snooze control with its channel and three addresses; unlike the status and
 * agent controls it reports nothing back to the inbox.
 */
import { SnoozeControl } from '@/messaging/inbox/SnoozeControl'
import { channelOf, type InboxConversation } from '@/messaging/model/officialInbox'

export function InboxSnooze({ conversation }: { conversation: InboxConversation }) {
  const canal = channelOf(conversation)
  // Reading the state and cancelling carry the channel in the address, while the snooze address is
  // built with the id alone.
  const address = (action: string) =>
    route(`whatsapp.chat-oficial.conversacion.${action}`, { conversacion: conversation.id, canal })
  return (
    <SnoozeControl
      canal={canal}
      addresses={{
        state: address('snooze-estado'),
        snooze: route('whatsapp.chat-oficial.conversacion.snooze', { conversacion: conversation.id }),
        cancel: address('cancelar-snooze'),
      }}
    />
  )
}
