import { routeIfKnown } from '@/lib/routes'
import type { ChatConversation } from '@/messaging/model/chat'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { type PortalChatOptions, usePortalEngine } from '@/messaging/portals/portalChat'
import { judgedCall } from '@/shell/forms/judgedCall'

export type NewSupportGroup = {
  titulo: string
  descripcion?: string
  /** Ids of staff. */
  participantes_internos: number[]
}

/** The chat of the support portal's customers. Groups and pins are there where the server knows them. */
export function usePortalChat(options: PortalChatOptions) {
  const { changeMessage, ...chat } = usePortalEngine(options, 'portal')
  const { conversacionActiva, setConversaciones, setError, r } = chat

  /** Whoever asks says that there is none. */
  const crearGrupo = async (body: NewSupportGroup): Promise<ChatConversation | null> => {
    const outcome = await judgedCall<TeamChatReplies['crear-grupo']>('POST', r('crear-grupo'), { body })
    const group = outcome.kind === 'recorded' ? outcome.data.conversacion : undefined
    if (!group) return null
    setConversaciones(all => (all.some(({ id }) => id === group.id) ? all : [group, ...all]))
    return group
  }

  const toggleFijado = async (mensaje: number): Promise<void> => {
    if (!conversacionActiva) return
    const address = r('toggle-fijado', { conversacion: conversacionActiva.id, mensaje })
    const outcome = await judgedCall<TeamChatReplies['toggle-fijado']>('POST', address)
    if (outcome.kind !== 'recorded') return setError('Error al fijar mensaje')
    const { fijado_at } = outcome.data
    changeMessage(mensaje, message => ({ ...message, fijado_at }))
  }

  const isKnown = (operation: string, params = {}) =>
    routeIfKnown(`${options.baseRoute}.${operation}`, params) !== undefined
  return {
    ...chat,
    crearGrupo: isKnown('crear-grupo') ? crearGrupo : undefined,
    toggleFijado: isKnown('toggle-fijado', { conversacion: 0, mensaje: 0 }) ? toggleFijado : undefined,
  }
}

export type SupportChat = ReturnType<typeof usePortalChat>
