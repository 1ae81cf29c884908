import { call } from '@/lib/http'
import type { ChatKind } from '@/messaging/bubble/unreadChat'
import { judgedCall } from '@/shell/forms/judgedCall'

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

/** A second try after a lost answer is no second message. */
async function sendOnce(url: string, body: Record<string, unknown>): Promise<void> {
  const { kind } = await judgedCall('POST', url, { body, timeout: 30_000 })
  if (kind !== 'recorded') throw new Error(`The message is ${kind}`)
}

/** The same three questions, as each inbox wants to be asked. All of them fail on a refusal. */
export const inboxRequests: Record<InboxKind, Requests> = {
  whatsapp: {
    messages: id => call('GET', route('whatsapp.chat-oficial.mensajes'), { query: { conversacion_id: id } }),
    markRead: id =>
      call('POST', route('whatsapp.chat-oficial.marcar-leido'), { body: { conversacion_id: id } }),
    send: (id, mensaje) =>
      sendOnce(route('whatsapp.chat-oficial.enviar-mensaje'), { conversacion_id: id, mensaje }),
  },
  textmebot: {
    messages: id => call('GET', route('textmebot.mensajes', id)),
    markRead: id => call('POST', route('textmebot.marcar-leida', id)),
    send: (id, texto) => sendOnce(route('textmebot.enviar', id), { texto }),
  },
}
