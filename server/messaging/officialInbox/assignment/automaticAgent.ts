import type { AssignmentContext } from '@/messaging/model/autoAssignment'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { roles, type StaffUser } from '../../../core/staff'
import { contactBehind, incidentBehind } from '../../knownByNumber'
import { isDeserted } from '../../ownChats'
import { MAY } from '../../permissions'
import { inboxConversations, inboxMessages, type StoredConversation } from '../records'
import { inboxAgents } from './agents'
import { assign } from './assignment'
import { moduleIsOn, onlineUsers, rememberTurn, ruleFor } from './assignmentRules'

type Found = { agent: StaffUser /** The incident's number, where it decided. */; ticket?: string }

/** Whom somebody means who asks for an agent: the one who works on the ticket, else the next by the company's rule. */
export function foundAgent(conversation: StoredConversation): Found | undefined {
  const byTicket = agentOfTicket(conversation)
  if (byTicket) return byTicket
  const agent = nextAgent(contextOf(conversation))
  return agent && { agent }
}

/** Whoever opened it, else whoever works on it. */
function agentOfTicket(conversation: StoredConversation): Found | undefined {
  const ticket = incidentBehind(conversation)
  const agents = ticket ? inboxAgents() : []
  const [agent] = [ticket?.creado_por_id, ticket?.agente_id].flatMap(
    wanted => agents.find(({ id }) => id === wanted) ?? [],
  )
  return agent && { agent, ticket: ticket?.incidente }
}

function contextOf(conversation: StoredConversation): AssignmentContext {
  if (moduleIsOn('qpl') && incidentBehind(conversation)) return 'qpl'
  return moduleIsOn('crm') && contactBehind(conversation) ? 'crm' : 'general'
}

function agentByRule(conversation: StoredConversation): StaffUser | undefined {
  const context = contextOf(conversation)
  const rule = ruleFor(context)
  if (!rule.activo) return undefined
  const isFirst = context === 'qpl' && rule.prioridad_qpl_creador !== false
  return (isFirst && agentOfTicket(conversation)?.agent) || nextAgent(context)
}

/** The next agent by a context's strategy; nobody where agents take conversations themselves. */
function nextAgent(context: AssignmentContext): StaffUser | undefined {
  const rule = ruleFor(context)
  if (!rule.activo || rule.estrategia === 'manual') return undefined
  const role = roles.find(rule.rol_id)?.name
  const online = rule.solo_online ? onlineUsers() : undefined
  const load = (agent: StaffUser) =>
    inboxConversations.count(one => one.asignado_a === agent.id && one.estado !== 'cerrada')
  const agents = inboxAgents()
    .filter(agent => (!role || agent.roles.includes(role)) && (!online || online.has(agent.id)))
    .filter(agent => !rule.max_chats_por_agente || load(agent) < rule.max_chats_por_agente)
    .sort((one, other) => one.id - other.id)
  if (rule.estrategia === 'random') return agents[Math.floor(Math.random() * agents.length)]
  if (rule.estrategia === 'menos_carga') return agents.sort((one, other) => load(one) - load(other))[0]
  const next = agents.find(({ id }) => id > (rule.ultimo_agente_id ?? 0)) ?? agents[0]
  if (next) rememberTurn(rule, next)
  return next
}

/** What the company wrote before doesn't count: an incident's question, a campaign. */
const opensConversation = ({ id, conversacion_id }: InboxMessage) =>
  !inboxMessages.first(
    one => one.conversacion_id === conversacion_id && one.direccion === 'entrante' && one.id !== id,
  )

/**
 * A contact's first message finds its agent before anybody hears of it. So does the next one once that agent is gone:
 * where no rule names another, it waits for everybody.
 */
inboxMessages.whenSaved(({ action, record }) => {
  if (action !== 'created' || record.direccion !== 'entrante') return
  const conversation = inboxConversations.find(record.conversacion_id)
  if (!conversation) return
  const isLeft = isDeserted(conversation, MAY.readInbox)
  const isNew = conversation.asignado_a === null && opensConversation(record)
  const agent = isNew || isLeft ? agentByRule(conversation) : undefined
  if (agent) assign(conversation, agent.id, null)
  else if (isLeft) assign(conversation, null, null)
})
