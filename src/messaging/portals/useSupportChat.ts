/*
 * Extends the shared portal chat engine with creating groups and pinning messages. Both post to
 * the server, then write its answer into the engine's own state, so the list and the thread change
 * without a reload. Either one is undefined when its route isn't registered, and callers must
 * check before use.
 */
import { routeIfKnown } from '@/lib/routes'
import type { ChatConversation } from '@/messaging/model/chat'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { PATIENCE, type PortalChatOptions, usePortalEngine } from '@/messaging/portals/portalChat'
import { judgedCall } from '@/shell/forms/judgedCall'
import { complaintOf } from '@/shell/forms/write'

export type NewSupportGroup = {
  titulo: string
  descripcion?: string
  /** Ids of staff. */
  participantes_internos: number[]
}

/** The chat of the support portal's customers. Groups and pins are there where the server knows them. */
export function usePortalChat(options: PortalChatOptions) {
  const { chat, toggle, changeMessage } = usePortalEngine(options, 'portal')
  const { setConversaciones, setError, r } = chat

  /** `error` says why there is none. */
  const crearGrupo = async (body: NewSupportGroup, filling?: string): Promise<ChatConversation | null> => {
    setError(null)
    const outcome = await judgedCall<TeamChatReplies['crear-grupo']>('POST', r('crear-grupo'), {
      body,
      filling,
      timeout: PATIENCE,
    })
    if (outcome.kind !== 'recorded') {
      setError(complaintOf(outcome))
      return null
    }
    const group = outcome.data.conversacion
    // The group may already be in the list by the time the answer comes, so it goes to the front
    // only when its id is absent.
    setConversaciones(all => (all.some(({ id }) => id === group.id) ? all : [group, ...all]))
    return group
  }

  const toggleFijado = async (mensaje: number): Promise<void> => {
    const message = chat.getState().mensajes.find(({ id }) => id === mensaje)
    // The body names the wanted state: a message with a fijado_at asks for fijado false. One that
    // isn't loaded here is sent with an empty body.
    const body = message ? { fijado: !message.fijado_at } : {}
    const outcome = await toggle<TeamChatReplies['toggle-fijado']>('toggle-fijado', mensaje, body)
    if (!outcome) return
    if (outcome.kind !== 'recorded') return setError('Error al fijar mensaje')
    const { fijado_at } = outcome.data
    changeMessage(mensaje, message => ({ ...message, fijado_at }))
  }

  // The params only fill the route's placeholders, so zeros will do: just the existence of the
  // address counts.
  const isKnown = (operation: string, params = {}) =>
    routeIfKnown(`${options.baseRoute}.${operation}`, params) !== undefined
  return {
    ...chat,
    crearGrupo: isKnown('crear-grupo') ? crearGrupo : undefined,
    toggleFijado: isKnown('toggle-fijado', { conversacion: 0, mensaje: 0 }) ? toggleFijado : undefined,
  }
}

export type SupportChat = ReturnType<typeof usePortalChat>
