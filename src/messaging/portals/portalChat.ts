import { call } from '@/lib/http'
import type { Realtime } from '@/lib/realtime'
import { useChatEngine } from '@/messaging/engine/useChatEngine'
import type { ChatMessage } from '@/messaging/model/chat'
import { isPersons, type PersonKind } from '@/messaging/model/chatPeople'
import type { ChatBase, ChatReplies } from '@/messaging/model/chatRequests'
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
  const { conversacionActiva, setMensajes, r } = engine
  const me = { tipo: tipoUsuario, id: usuario.id }

  /** Whichever conversation is open by then: the message is found, or nothing happens. */
  const changeMessage = (id: number, edit: (message: ChatMessage) => ChatMessage) =>
    setMensajes(all => all.map(message => (message.id === id ? edit(message) : message)))

  /** The server decides whether it adds or takes away. */
  const toggleReaccion = async (mensaje: number, emoji: string): Promise<void> => {
    if (!conversacionActiva) return
    const address = r('toggle-reaccion', { conversacion: conversacionActiva.id, mensaje })
    const outcome = await judgedCall<ChatReplies['toggle-reaccion']>('POST', address, {
      body: { emoji },
      timeout: PATIENCE,
    })
    if (outcome.kind !== 'recorded') return
    const { action, reaccion } = outcome.data
    changeMessage(mensaje, message => {
      const known = message.reacciones ?? []
      const isOwn = (one: typeof reaccion) => one.emoji === emoji && isPersons(one, me)
      const reacciones = action === 'removed' ? known.filter(one => !isOwn(one)) : [...known, reaccion]
      return { ...message, reacciones }
    })
  }

  const buscarMensajes = async (q: string): Promise<ChatMessage[]> => {
    if (!conversacionActiva || !q.trim()) return []
    const address = r('buscar-mensajes', { conversacion: conversacionActiva.id })
    return call<ChatReplies['buscar-mensajes']>('GET', address, { query: { q }, timeout: PATIENCE }).then(
      ({ mensajes }) => mensajes ?? [],
      () => [],
    )
  }

  return { ...engine, toggleReaccion, buscarMensajes, changeMessage }
}
