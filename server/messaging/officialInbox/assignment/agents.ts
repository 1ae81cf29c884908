/*
 * Serves the agents' side of the shared inbox: who can be given conversations, how many each
 * holds, and a hand-over of several at once. Both lists start from the staff whose permission lets
 * them read the inbox. The hand-over sorts the chosen conversations by what the user may touch and
 * passes each one that is ready to assign, which checks the agent and spreads the news.
 */
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { type InboxAgent, shownName } from '@/messaging/model/officialInbox'
import { chosenOf } from '../../../core/chosen'
import { get, post } from '../../../core/routes'
import { type StaffUser, staffWith, users } from '../../../core/staff'
import { integer, list, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { askedConversation, inboxConversations, isOpenTo, shownConversation, takenBy } from '../records'
import { assign } from './assignment'

const shownAgent = (agent: StaffUser): InboxAgent => ({
  id: agent.id,
  full_name: fullName(agent),
  email: agent.email,
})

/** Whoever reads the inbox can be given conversations. */
export const inboxAgents = () => staffWith(MAY.readInbox)

export default [
  get('whatsapp.chat-oficial.agentes-disponibles', { permission: MAY.readInbox }, () => ({
    success: true,
    agentes: inboxAgents().map(shownAgent),
  })),

  get('whatsapp.chat-oficial.agentes-con-chats', { permission: MAY.readInbox }, ({ user }) => {
    // The counts cover only what this user may open, so two users can see different numbers for
    // the same agent.
    const open = inboxConversations.where(one => one.estado !== 'cerrada' && isOpenTo(user, one))
    // With null this counts the conversations that nobody holds.
    const heldBy = (id: number | null) => open.filter(one => one.asignado_a === id).length
    const agents = inboxAgents()
    // What somebody has left behind who is gone, or answers here no more, is found until it is handed on.
    const former = users.where(({ id }) => heldBy(id) > 0 && !agents.some(agent => agent.id === id))
    return {
      success: true,
      agentes: [...agents, ...former].map(agent => ({
        ...shownAgent(agent),
        chats_count: heldBy(agent.id),
      })),
      sin_asignar_count: heldBy(null),
    }
  }),

  post('whatsapp.chat-oficial.reasignar-masivo', { permission: MAY.readInbox }, ({ user }) => {
    // Without an agente_id the conversations are taken from whoever holds them and given to
    // nobody.
    const { conversacion_ids, agente_id } = validate({
      conversacion_ids: [required, list],
      agente_id: [optional, integer],
    })
    const ids = conversacion_ids as number[]
    // Somebody who may touch none of them is told why.
    if (ids.length === 1) askedConversation(user, ids[0])
    const { ready, sin_cambios } = chosenOf(inboxConversations, ids, {
      name: one => shownName(shownConversation(one)),
      hindrance: one => !isOpenTo(user, one) && takenBy(one),
    })
    // The agent is checked inside assign before anything is written, so an unsuitable one is
    // refused at the first conversation.
    for (const conversation of ready) assign(conversation, agente_id ?? null, user)
    const count = ready.length
    const words = counted(count, 'conversación', 'conversaciones')
    // Only "reasignada" takes the plural: 3 gives "reasignadas", 1 gives "reasignada", and "sin
    // agente" stays as it is.
    return {
      success: true,
      sin_cambios,
      message: `${words} ${agente_id ? 'reasignada' : 'sin agente'}${count === 1 || !agente_id ? '' : 's'}`,
    }
  }),
]
