import type { UnreadChatsReply, UnreadInboxChat } from '@/messaging/model/unreadChats'
import { get } from '../core/routes'
import { companies, permissionsOf, type StaffUser } from '../core/staff'
import { gatewayConversations } from './gateway/records'
import { inboxConversations } from './officialInbox/records'
import { isOwnOrFree } from './ownChats'
import { chatConversations, chatMessages, titleFor, unreadOf } from './teamChat'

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

function inboxPart(user: StaffUser, conversations: readonly Contact[]) {
  const unread = conversations.filter(one => one.no_leidos > 0 && isOwnOrFree(user, one))
  const chats: UnreadInboxChat[] = unread.map(one => ({
    id: one.id,
    nombre: one.nombre_contacto || one.telefono || 'Usuario',
    ultimo_mensaje: one.ultimo_mensaje ?? '',
    tiempo: one.ultimo_mensaje_at ?? '',
    no_leidos: one.no_leidos,
    empresa_nombre: companyOf(user),
  }))
  return { chats, total_chats_no_leidos: unread.length }
}

function teamPart(user: StaffUser) {
  const unread = chatConversations.where(one => unreadOf(one, user) > 0)
  return {
    total: unread.length,
    conversaciones: unread.map(one => {
      const last = chatMessages.where({ conversacion_id: one.id }).at(-1)
      return {
        id: one.id,
        titulo: titleFor(one, user.id),
        ultimo_mensaje: last ? { contenido: last.contenido, fecha: last.created_at } : null,
        no_leidos: unreadOf(one, user),
        empresa_nombre: companyOf(user),
      }
    }),
  }
}

export default get('chat.api.todos-no-leidos', ({ user }): UnreadChatsReply => {
  const held = new Set(permissionsOf(user))
  return {
    ...(held.has('ver chat whatsapp oficial') && {
      whatsapp_oficial: inboxPart(user, inboxConversations.all()),
    }),
    ...(held.has('ver chat textmebot') && { textmebot: inboxPart(user, gatewayConversations.all()) }),
    ...(held.has('ver chat interno') && { chat_interno: teamPart(user) }),
  }
})
