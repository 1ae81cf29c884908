/*
 * Moves one conversation to an agent or to nobody, together with all that follows from it. The
 * agent is checked first, so a refusal leaves neither news nor history behind. Then the agent is
 * told, the history gets its entry, and the change itself is stored last.
 */
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { broadcast } from '../../../core/broadcast'
import { refused } from '../../../core/refusals'
import { personName, type StaffUser, staffWith } from '../../../core/staff'
import { keepForAbsent } from '../../../shell/absent'
import { tellHistory } from '../../client/history'
import { MAY } from '../../permissions'
import { changeConversation, type StoredConversation } from '../records'

/** Wherever the agent is, in the words that the inbox page uses too. */
function tellAgent(
  agentId: number,
  { id, nombre_contacto, telefono }: StoredConversation,
  by: number | null,
) {
  const news = {
    tipo: 'asignacion',
    titulo: 'Nueva conversación asignada',
    mensaje: `Te asignaron: ${nombre_contacto || telefono || 'Usuario'}`,
    data: { conversacion_id: id, agente_nuevo_id: agentId, asignado_por: by },
  }
  broadcast(`whatsapp-oficial.user.${agentId}`, '.notificacion', news)
  const url = `/whatsapp/chat-oficial?chat=${id}`
  keepForAbsent({ ...news, data: { ...news.data, url } }, user => user.id === agentId)
}

/** Gives a conversation to an agent, or to nobody, and tells those whom it concerns. */
export function assign(
  conversation: StoredConversation,
  agentId: number | null,
  /** Nobody, where a rule decides. */
  by: Pick<StaffUser, 'id'> | null,
): InboxConversation {
  // Null means nobody on purpose, while undefined means that the id belongs to no one who may read
  // the inbox; only the latter is refused.
  const agent = agentId === null ? null : staffWith(MAY.readInbox).find(({ id }) => id === agentId)
  if (agent === undefined) throw refused('Ese agente no atiende conversaciones.')
  // Whoever takes a conversation for themselves gets no news of it.
  if (agent && agent.id !== by?.id) tellAgent(agent.id, conversation, by?.id ?? null)
  // This reads the previous agent from the conversation, so it has to run before the change below.
  tellHistory(conversation, by, 'asignacion', {
    metadata: { agente_anterior: personName(conversation.asignado_a), agente_nuevo: personName(agentId) },
  })
  return changeConversation(conversation.id, { asignado_a: agentId }, '.conversacion.asignada', {
    agente_nuevo_id: agentId,
    agente_nuevo_nombre: personName(agentId),
    asignado_por: by?.id ?? null,
  })
}
