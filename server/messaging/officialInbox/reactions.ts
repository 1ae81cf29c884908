/*
 * Stores emoji reactions on inbox messages, from contacts through receiveReaction and from staff
 * through the route. Both build the reaction with newReaction, let keep replace the party's
 * earlier one, and broadcast the result to the conversation's audience. They differ in how a party
 * is recognised: a contact by wa_id, a member of staff by user id.
 */
import type { InboxMessage, InboxReaction } from '@/messaging/model/officialInbox'
import { broadcast } from '../../core/broadcast'
import { nowIso } from '../../core/clock'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import { integer, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { askedConversation, audience, inboxChannel, inboxMessages, type StoredConversation } from './records'

/** Each party keeps one reaction on a message; an empty one takes it back. */
function keep(
  message: InboxMessage,
  reaction: InboxReaction,
  isSameParty: (other: InboxReaction) => boolean,
) {
  // Removing the party's earlier reaction first covers both cases: a new emoji is appended to the
  // rest, and an empty one leaves just the rest.
  const others = (message.reactions ?? []).filter(other => !isSameParty(other))
  inboxMessages.update(message.id, { reactions: reaction.reaction_emoji ? [...others, reaction] : others })
}

const newReaction = (message: InboxMessage, reaction_emoji: string) => ({
  id: message.id * 100 + (message.reactions?.length ?? 0),
  reaction_emoji,
  reaction_to_message_id: message.id,
  reaction_to_wamid: message.wamid ?? undefined,
  created_at: nowIso(),
})

/** What a contact gives to a message, his own or the company's. */
export function receiveReaction(conversation: StoredConversation, messageId: number, emoji: string) {
  const message = inboxMessages.findOrFail(messageId)
  // The plus sign goes, so that "+56981234410" and "56981234410" count as the same party. Staff
  // reactions carry no wa_id and are left alone.
  const wa_id = (conversation.telefono ?? '').replace('+', '')
  const reaction = { ...newReaction(message, emoji), wa_id, direccion: 'entrante' as const }
  keep(message, reaction, other => other.wa_id === wa_id)
  const { id, telefono } = conversation
  // Sent for an empty emoji too, which is how open pages learn that a reaction was taken back.
  broadcast(
    inboxChannel(),
    '.reaccion.recibida',
    { reaccion: { ...reaction, emoji }, conversacion: { id, telefono } },
    { only: audience(conversation) },
  )
  return reaction
}

export default post('whatsapp.chat-oficial.enviar-reaccion', { permission: MAY.readInbox }, ({ user }) => {
  const { mensaje_id, emoji } = validate({ mensaje_id: [required, integer], emoji: [optional, max(20)] })
  const message = inboxMessages.findOrFail(mensaje_id)
  const conversation = askedConversation(user, message.conversacion_id)
  // The reaction names its message by the wamid. Incoming Messenger and Instagram messages are
  // given a message_id instead, so they are refused here.
  if (message.direccion !== 'entrante' || !message.wamid)
    throw refused('WhatsApp no acepta reacciones a este mensaje.')
  const reaction = {
    ...newReaction(message, emoji ?? ''),
    enviado_por: user.id,
    enviador: { nombre: user.nombre, apellido: user.apellido },
    direccion: 'saliente' as const,
  }
  keep(message, reaction, other => other.enviado_por === user.id)
  // Broadcast directly and not through changeConversation, so the conversation's last message and
  // its time stay as they were.
  broadcast(
    inboxChannel(),
    '.mensaje.enviado',
    {
      mensaje: { ...reaction, tipo: 'reaction' },
      conversacion: { id: conversation.id, canal: conversation.canal },
    },
    { only: audience(conversation) },
  )
  return { success: true, reaccion: reaction }
})
