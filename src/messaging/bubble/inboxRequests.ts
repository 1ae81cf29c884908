import { call } from '@/lib/http'
import type { ChatKind } from '@/messaging/bubble/unreadChat'

export type InboxKind = Exclude<ChatKind, 'chat-interno'>

/** A message as either inbox sends it. */
export type BubbleMessage = {
  id: number
  direccion: string
  contenido?: string | null
  mensaje?: string | null
  tipo?: string
  created_at?: string
}

type Requests = {
  messages(id: number): Promise<{ mensajes?: BubbleMessage[] }>
  markRead(id: number): Promise<unknown>
}

/** The same questions, as each inbox wants to be asked. They fail on a refusal. */
export const inboxRequests: Record<InboxKind, Requests> = {
  whatsapp: {
    messages: id => call('GET', route('whatsapp.chat-oficial.mensajes'), { query: { conversacion_id: id } }),
    markRead: id =>
      call('POST', route('whatsapp.chat-oficial.marcar-leido'), { body: { conversacion_id: id } }),
  },
  textmebot: {
    messages: id => call('GET', route('textmebot.mensajes', id)),
    markRead: id => call('POST', route('textmebot.marcar-leida', id)),
  },
}
