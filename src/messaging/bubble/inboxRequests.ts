import { call } from '@/lib/http'
import type { ChatKind } from '@/messaging/bubble/unreadChat'

export type InboxKind = Exclude<ChatKind, 'chat-interno'>

/** A message as either inbox sends it. */
export type BubbleMessage = {
  id: number | string
  direccion: string
  contenido?: string | null
  mensaje?: string | null
  tipo?: string
  created_at?: string
}

type Requests = {
  messages(id: number): Promise<{ mensajes?: BubbleMessage[] }>
  markRead(id: number): Promise<unknown>
  send(id: number, text: string): Promise<unknown>
}

/** The same three questions, as each inbox wants to be asked. All of them fail on a refusal. */
export const inboxRequests: Record<InboxKind, Requests> = {
  whatsapp: {
    messages: id => call('GET', route('whatsapp.chat-oficial.mensajes'), { query: { conversacion_id: id } }),
    markRead: id =>
      call('POST', route('whatsapp.chat-oficial.marcar-leido'), { body: { conversacion_id: id } }),
    send: (id, mensaje) =>
      call('POST', route('whatsapp.chat-oficial.enviar-mensaje'), { body: { conversacion_id: id, mensaje } }),
  },
  textmebot: {
    messages: id => call('GET', route('textmebot.mensajes', id)),
    markRead: id => call('POST', route('textmebot.marcar-leida', id)),
    send: (id, texto) => call('POST', route('textmebot.enviar', id), { body: { texto } }),
  },
}
