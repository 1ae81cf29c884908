import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import type { InboxState } from '@/messaging/officialInbox/state/inboxState'

/** What the list is asked with. */
export function listQuery(
  { canalActivo, filtros }: InboxState,
  page: number,
): Record<string, string | number> {
  const { buscar, estado, mis_chats, con_incidente, no_leidos, sin_respuesta, tag_id, agentes_ids } = filtros
  return {
    canal: canalActivo,
    ...(buscar && { buscar }),
    ...(estado && { estado }),
    // Chosen agents win over one's own chats.
    ...(mis_chats && agentes_ids.length === 0 && { mis_chats: 1 }),
    ...(con_incidente && { con_incidente: 1 }),
    ...(no_leidos && { no_leidos: 1 }),
    ...(sin_respuesta && { sin_respuesta: 1 }),
    ...(tag_id !== null && { tag_id }),
    ...(agentes_ids.length > 0 && { agentes_ids: agentes_ids.join(',') }),
    page,
  }
}

/** Only the list of WhatsApp lets the other channels in; what is unread is counted alike. */
export const isOfList = (
  { canalActivo }: Pick<InboxState, 'canalActivo'>,
  conversation: Pick<InboxConversation, 'canal'>,
) => canalActivo === 'whatsapp' || channelOf(conversation) === canalActivo

/**
 * Whether a conversation belongs in the list as it is filtered now. Undefined where only the server can tell: a text may
 * stand in any message, and events come without tags.
 */
export function cumpleFiltrosConversacion(
  state: InboxState,
  conversation: InboxConversation,
  userId: number,
): boolean | undefined {
  const { estado, asignado_a, no_leidos, ultimo_mensaje_entrante, tags, qpl_incidente_id } = conversation
  const { filtros, history, openKey } = state
  if (!isOfList(state, conversation)) return false
  if (filtros.estado ? estado !== filtros.estado : (estado === 'cerrada') !== history) return false
  if (filtros.agentes_ids.length > 0) {
    if (!filtros.agentes_ids.includes(asignado_a === null ? 'sin_asignar' : String(asignado_a))) return false
  } else if (filtros.mis_chats && asignado_a !== userId) return false
  // Whoever reads and answers under these filters still finds the row that was pressed.
  const isOpen = openKey === chatKey(conversation)
  if (filtros.no_leidos && !no_leidos && !isOpen) return false
  if (filtros.sin_respuesta && !ultimo_mensaje_entrante && !isOpen) return false
  if (filtros.tag_id !== null) {
    if (!tags) return undefined
    if (!tags.some(({ id }) => id === filtros.tag_id)) return false
  }
  if (filtros.con_incidente && !qpl_incidente_id) return qpl_incidente_id === undefined ? undefined : false
  return filtros.buscar ? undefined : true
}
