import type { CompanyChatEvents, ConversationEvents } from '@/messaging/model/chatEvents'
import { personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import type { Saved } from '../../core/records'
import { recipientOf } from './people'
import type { StoredChat, StoredMessage } from './records'
import { canSee, shownChat, shownMessage } from './shown'

/** Tells those who have the conversation open. */
export const tellOpen = <Event extends keyof ConversationEvents>(
  { id }: StoredChat,
  event: Event,
  data: ConversationEvents[Event],
  to?: readonly ReceiptKey[],
) => broadcast(`chat.${id}`, event, data, { only: to?.map(recipientOf) })

/** Tells people wherever they are in the application. */
export const tellPeople = <Event extends keyof CompanyChatEvents>(
  people: readonly ReceiptKey[],
  event: Event,
  data: CompanyChatEvents[Event],
) => broadcast(`chat-empresa.${currentTenant()}`, event, data, { only: people.map(recipientOf) })

const peopleOf = ({ participantes }: StoredChat) => participantes.map(({ persona }) => persona)

/** Who may know of this message. */
export const readersOf = (chat: StoredChat, message: StoredMessage): ReceiptKey[] =>
  chat.participantes.filter(one => canSee(message, one)).map(({ persona }) => persona)

/** A new message, in the words of each participant: titles and counts differ. */
export function tellOfMessage(chat: Saved<StoredChat>, message: Saved<StoredMessage>) {
  for (const persona of readersOf(chat, message)) {
    const mensaje = shownMessage(chat, message, persona)
    tellOpen(chat, '.mensaje.enviado', { mensaje }, [persona])
    tellPeople([persona], '.mensaje.enviado', { mensaje, conversacion: shownChat(chat, persona) })
  }
}

/** Somebody has received or read everything so far. */
export function tellOfReceipt(
  chat: StoredChat,
  event: '.mensaje.entregado' | '.mensaje.leido',
  by: ReceiptKey,
) {
  const { tipo, id } = personOfKey(by)
  const doer = { usuario_id: id, tipo_usuario: tipo }
  tellOpen(chat, event, doer)
  tellPeople(peopleOf(chat), event, { conversacion_id: chat.id, ...doer })
}
