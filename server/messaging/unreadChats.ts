/*
 * Answers one route with the signed-in user's unread conversations, split into up to three parts.
 * The handler reads the user's permissions first, then builds a part only if its permission is
 * held. Both inbox parts go through the same function, because their records share the few fields
 * it needs, while the team part works from the user's own place in each chat. Nothing is stored or
 * marked as read here.
 */
import type { UnreadChatsReply, UnreadInboxChat } from '@/messaging/model/unreadChats'
import { get } from '../core/routes'
import { companies, permissionsOf, type StaffUser } from '../core/staff'
import { staffKey } from './chat/people'
import { chats, participantOf } from './chat/records'
import { lastSeen, titleFor, unreadOf } from './chat/shown'
import { gatewayConversations } from './gateway/records'
import { inboxConversations } from './officialInbox/records'
import { isOwnOrFree } from './ownChats'
import { MAY } from './permissions'

type Contact = {
  id: number
  telefono?: string | null
  nombre_contacto?: string | null
  ultimo_mensaje: string | null
  ultimo_mensaje_at: string | null
  no_leidos: number
  asignado_a: number | null
}

const companyOf = (user: StaffUser) => companies.find(user.id_empresa_pertenece)?.nombre_empresa ?? null

/**
 * The total counts conversations, not messages: two contacts with 3 and 5 unread give 2. A contact
 * without a name is shown by phone, then as 'Usuario'.
 */
function inboxPart(user: StaffUser, conversations: readonly Contact[]) {
  const unread = conversations.filter(one => one.no_leidos > 0 && isOwnOrFree(user, one))
  const chats: UnreadInboxChat[] = unread.map(one => ({
    id: one.id,
    telefono: one.telefono,
    nombre: one.nombre_contacto || one.telefono || 'Usuario',
    ultimo_mensaje: one.ultimo_mensaje ?? '',
    tiempo: one.ultimo_mensaje_at ?? '',
    no_leidos: one.no_leidos,
    empresa_nombre: companyOf(user),
  }))
  return { chats, total_chats_no_leidos: unread.length }
}

/** Silenced conversations wait in the chat itself, archived ones for their next message. */
function teamPart(user: StaffUser) {
  const me = staffKey(user)
  // Chats the user takes no part in are dropped before anything is counted for them.
  const unread = chats.where(one => {
    const participant = participantOf(one, me)
    if (!participant || participant.silenciado || participant.archivado) return false
    return unreadOf(one, me) > 0
  })
  return {
    total: unread.length,
    conversaciones: unread.map(one => {
      const last = lastSeen(one, me)
      return {
        id: one.id,
        titulo: titleFor(one, me),
        ultimo_mensaje: last ? { contenido: last.contenido, fecha: last.created_at } : null,
        no_leidos: unreadOf(one, me),
        empresa_nombre: companyOf(user),
      }
    }),
  }
}

/**
 * Spreading false adds no key, so a part without permission is absent from the reply, not empty.
 */
export default get('chat.api.todos-no-leidos', ({ user }): UnreadChatsReply => {
  const held = new Set(permissionsOf(user))
  return {
    ...(held.has(MAY.readInbox) && {
      whatsapp_oficial: inboxPart(user, inboxConversations.all()),
    }),
    ...(held.has(MAY.readGateway) && { textmebot: inboxPart(user, gatewayConversations.all()) }),
    ...(held.has(MAY.chat) && { chat_interno: teamPart(user) }),
  }
})
