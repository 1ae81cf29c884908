import type { InboxConversation } from '@/messaging/model/officialInbox'
import { refused } from '../../core/refusals'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { changeConversation, PERMISSION, type StoredConversation } from './records'

/** Gives a conversation to an agent, or to nobody, and tells those whom it concerns. */
export function assign(
  conversation: StoredConversation,
  agentId: number | null,
  /** Nobody, where a rule decides. */
  by: Pick<StaffUser, 'id'> | null,
): InboxConversation {
  const agent = agentId === null ? null : users.find(agentId)
  if (agentId !== null && !(agent && permissionsOf(agent).includes(PERMISSION)))
    throw refused('Ese agente no atiende conversaciones.')
  return changeConversation(conversation.id, { asignado_a: agentId }, '.conversacion.asignada', {
    agente_nuevo_id: agentId,
    agente_nuevo_nombre: agent ? `${agent.nombre} ${agent.apellido}` : null,
    asignado_por: by?.id ?? null,
  })
}
