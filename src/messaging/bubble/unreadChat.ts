/*
 * Merges the unread chats of three sources into one shape, marked by kind, for the bubble and its
 * list.
 */
import type { UnreadChatsReply, UnreadInboxChat } from '@/messaging/model/unreadChats'

export type ChatKind = 'whatsapp' | 'textmebot' | 'chat-interno'

/** An unread conversation of any of the three chats. */
export type UnreadChat = UnreadInboxChat & { tipo: ChatKind }

export type UnreadChats = { chats: UnreadChat[]; total: number }

/**
 * Limits the rows, not the count: with 20 chats waiting, the list holds 15 and the total still
 * says 20, as it adds up the servers' own counts.
 */
const LIMIT = 15

/** One list of all chats, those that wait longest first. */
export function gatherUnread({ whatsapp_oficial, textmebot, chat_interno }: UnreadChatsReply): UnreadChats {
  const all: UnreadChat[] = [
    ...(whatsapp_oficial?.chats ?? []).map(chat => ({ ...chat, tipo: 'whatsapp' as const })),
    ...(textmebot?.chats ?? []).map(chat => ({ ...chat, tipo: 'textmebot' as const })),
    ...(chat_interno?.conversaciones ?? []).map(chat => ({
      id: chat.id,
      nombre: chat.titulo || 'Chat',
      ultimo_mensaje: chat.ultimo_mensaje?.contenido ?? '',
      tiempo: chat.ultimo_mensaje?.fecha ?? '',
      no_leidos: chat.no_leidos,
      empresa_nombre: chat.empresa_nombre ?? null,
      tipo: 'chat-interno' as const,
    })),
  ]
  // Times are compared as text, and a chat without one comes first. Sorting changes the array in
  // place, which is harmless to the reply because the array was built above.
  return {
    chats: all.sort((a, b) => (a.tiempo ?? '').localeCompare(b.tiempo ?? '')).slice(0, LIMIT),
    total:
      (whatsapp_oficial?.total_chats_no_leidos ?? 0) +
      (textmebot?.total_chats_no_leidos ?? 0) +
      (chat_interno?.total ?? 0),
  }
}

/**
 * The id alone is not enough, since two kinds may use the same number.
 */
export const isSameChat = (a: Pick<UnreadChat, 'id' | 'tipo'>, b: Pick<UnreadChat, 'id' | 'tipo'>) =>
  a.id === b.id && a.tipo === b.tipo
