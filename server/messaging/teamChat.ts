/*
 * Holds the staff's own chat: its conversations and messages, how a conversation is titled and
 * counted for one person, and who may listen to its channels. A conversation's channel admits its
 * participants, and an unknown conversation admits nobody. The company channel admits staff whose
 * company number matches the one in its name.
 */
import { channel } from '../core/channels'
import { collection } from '../core/records'
import { type StaffUser, users } from '../core/staff'

type ChatConversation = {
  id: number
  tipo: 'directa' | 'grupal'
  titulo: string | null
  /**
   * Unread counts are kept per participant, so reading by one leaves the others' counts alone.
   */
  participantes: { usuario_id: number; mensajes_no_leidos: number }[]
  ultimo_mensaje_at: string | null
}
type ChatMessage = {
  id: number
  conversacion_id: number
  usuario_id: number
  tipo_mensaje: string
  contenido: string
}

export const chatConversations = collection<ChatConversation>('chat_conversaciones')
export const chatMessages = collection<ChatMessage>('chat_mensajes')

/**
 * Null when no such user is found, so callers must cope with a nameless person.
 */
const nameOf = (id: number | undefined) => {
  const user = users.find(id)
  return user ? `${user.nombre} ${user.apellido}` : null
}

/** How a conversation is called for one of its participants. */
export function titleFor({ tipo, titulo, participantes }: ChatConversation, userId: number): string | null {
  if (tipo === 'grupal') return titulo
  // A direct conversation is called after the other person: between users 4 and 9, user 4 sees the
  // name of 9.
  return nameOf(participantes.find(({ usuario_id }) => usuario_id !== userId)?.usuario_id)
}

/**
 * Someone who does not take part has 0 unread.
 */
export const unreadOf = ({ participantes }: ChatConversation, { id }: StaffUser) =>
  participantes.find(({ usuario_id }) => usuario_id === id)?.mensajes_no_leidos ?? 0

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
