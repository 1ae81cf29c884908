import { useRef } from 'react'
import { call } from '@/lib/http'
import type { Realtime } from '@/lib/realtime'
import { useChatEngine } from '@/messaging/engine/useChatEngine'
import type { ChatMessage } from '@/messaging/model/chat'
import type { PersonKind } from '@/messaging/model/chatPeople'
import type { ChatBase, ChatReplies } from '@/messaging/model/chatRequests'
import { hasReaction, withReaction } from '@/messaging/thread/reactions/reactions'
import { judgedCall } from '@/shell/forms/judgedCall'

/** So long somebody waits for an answer that may never come. */
export const PATIENCE = 30_000

/** What a chat has to know of the customer who uses it. */
export type PortalChatUser = { id: number; id_empresa?: number | null }

export type PortalChatOptions = {
  usuario: PortalChatUser
  baseRoute: ChatBase
  /** The page's own, which is null until it is made. Left out, the shared one serves. */
  realtimeConnection?: Realtime | null
}

/** What the chats of both portals have in common: the engine, reactions, and the search in the open conversation. */
export function usePortalEngine(
  { usuario, baseRoute, realtimeConnection }: PortalChatOptions,
  tipoUsuario: Exclude<PersonKind, 'interno'>,
) {
  const engine = useChatEngine({
    usuario,
    tipoUsuario,
    getRoutePrefix: baseRoute,
    channelPrefix: 'chat',
    getRealtimeClient: realtimeConnection === undefined ? undefined : () => realtimeConnection,
    resolveEmpresaId: ({ id_empresa }) => id_empresa,
  })
  const { conversacionActiva, getState, setMensajes, r } = engine
  const me = { tipo: tipoUsuario, id: usuario.id }

  /** Whichever conversation is open by then: the message is found, or nothing happens. */
  const changeMessage = (id: number, edit: (message: ChatMessage) => ChatMessage) =>
    setMensajes(all => all.map(message => (message.id === id ? edit(message) : message)))

  const running = useRef(new Set<string>())
  /** Nothing while the same is on its way. */
  const toggle = async <Reply>(op: string, mensaje: number, body: Record<string, unknown>) => {
    if (!conversacionActiva) return null
    const address = r(op, { conversacion: conversacionActiva.id, mensaje })
    const key = `${address} ${body.emoji}`
    if (running.current.has(key)) return null
    running.current.add(key)
    const outcome = await judgedCall<Reply>('POST', address, { body, timeout: PATIENCE })
    running.current.delete(key)
    return outcome
  }

  const toggleReaccion = async (mensaje: number, emoji: string): Promise<void> => {
    const message = getState().mensajes.find(({ id }) => id === mensaje)
    const body = { emoji, ...(message && { puesta: !hasReaction(message, emoji, me) }) }
    const outcome = await toggle<ChatReplies['toggle-reaccion']>('toggle-reaccion', mensaje, body)
    if (outcome?.kind === 'recorded')
      changeMessage(mensaje, message => withReaction(message, emoji, outcome.data, me))
  }

  const buscarMensajes = async (q: string): Promise<ChatMessage[]> => {
    if (!conversacionActiva || !q.trim()) return []
    const address = r('buscar-mensajes', { conversacion: conversacionActiva.id })
    return call<ChatReplies['buscar-mensajes']>('GET', address, { query: { q }, timeout: PATIENCE }).then(
      ({ mensajes }) => mensajes ?? [],
      () => [],
    )
  }

  return { chat: { ...engine, toggleReaccion, buscarMensajes }, toggle, changeMessage }
}
