import type { ChatConversation, ChatMessage } from '@/messaging/model/teamChat'
import { broadcast } from '../core/broadcast'
import { channel } from '../core/channels'
import { currentTenant } from '../core/context'
import { collection } from '../core/records'
import { type StaffUser, users } from '../core/staff'
import { pushTo } from '../shell/webPush'

export const chatConversations = collection<ChatConversation>('chat_conversaciones')
export const chatMessages = collection<ChatMessage>('chat_mensajes')

const nameOf = (id: number | undefined) => {
  const user = users.find(id)
  return user ? `${user.nombre} ${user.apellido}` : null
}

/** How a conversation is called for one of its participants. */
export function titleFor({ tipo, titulo, participantes }: ChatConversation, userId: number): string | null {
  if (tipo === 'grupal') return titulo
  return nameOf(participantes.find(({ usuario_id }) => usuario_id !== userId)?.usuario_id)
}

export const unreadOf = ({ participantes }: ChatConversation, { id }: StaffUser) =>
  participantes.find(({ usuario_id }) => usuario_id === id)?.mensajes_no_leidos ?? 0

/** Keeps a colleague's message and tells the others. */
export function sendChatMessage(
  conversation: ChatConversation,
  author: number,
  contenido: string,
): ChatMessage {
  const message = chatMessages.create({
    conversacion_id: conversation.id,
    usuario_id: author,
    tipo_mensaje: 'texto',
    contenido,
  })
  const changed = chatConversations.update(conversation.id, {
    ultimo_mensaje_at: message.created_at,
    participantes: conversation.participantes.map(participant =>
      participant.usuario_id === author
        ? participant
        : { ...participant, mensajes_no_leidos: participant.mensajes_no_leidos + 1 },
    ),
  })
  const event = { mensaje: message, conversacion: changed }
  broadcast(`chat.${conversation.id}`, '.mensaje.enviado', event)
  broadcast(`chat-empresa.${currentTenant()}`, '.mensaje.enviado', event)
  const others = conversation.participantes.map(({ usuario_id }) => usuario_id).filter(id => id !== author)
  pushTo(others, {
    title: nameOf(author) ?? 'Chat',
    body: contenido,
    url: `/chat?conversacion=${conversation.id}`,
    tag: `chat-${conversation.id}`,
  })
  return message
}

export default [
  channel('chat.{conversacion}', ({ user, params }) =>
    Boolean(
      chatConversations
        .find(params.conversacion)
        ?.participantes.some(({ usuario_id }) => usuario_id === user.id),
    ),
  ),
  channel(
    'chat-empresa.{empresa}',
    ({ user, params }) => user.id_empresa_pertenece === Number(params.empresa),
  ),
]
