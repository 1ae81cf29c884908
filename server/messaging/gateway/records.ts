/*
 * Holds the gateway inbox's collections and the rules for reading them. A conversation is stored
 * with bare ids, and its agent, tags, incident and contact are looked up whenever it is shown, so
 * a change in those records appears without touching the conversation. Access is decided here too:
 * routes ask for a conversation by id and get either the stored record or a refusal that tells who
 * attends it.
 */
import { fullName } from '@/lib/people'
import type {
  GatewayConversation,
  GatewayMessage,
  GatewayQuickReply,
  GatewayRelatedIncident,
  GatewayTag,
} from '@/messaging/model/gateway'
import { holdsWork } from '../../accounts/users/openWork'
import { collection } from '../../core/records'
import { forbidden } from '../../core/refusals'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { type Incident, merchantName } from '../../servicedesk/incidents/records'
import { contactBehind, incidentBehind } from '../knownByNumber'
import { isLive, isOwnOrFree } from '../ownChats'
import { MAY } from '../permissions'

/**
 * The fields left out are those that shownConversation works out or that are stored in another
 * form, such as tags, kept as tag_ids.
 */
export type StoredConversation = Omit<
  GatewayConversation,
  'id' | 'estado' | 'agente_asignado' | 'incidente' | 'crm_contacto' | 'tags' | 'es_temporal'
> & {
  id: number
  estado: Exclude<GatewayConversation['estado'], 'activa'>
  /** The service desk's incident that it was about when somebody wrote last. */
  qpl_incidente_id?: number | null
  crm_contacto_id?: number | null
  tag_ids?: number[]
}

/**
 * Thanks to these defaults a conversation can be created from little more than a number, as
 * conversationWith does with a cast.
 */
export const gatewayConversations = collection<StoredConversation>('textmebot_conversaciones', {
  defaults: {
    estado: 'abierta',
    asignado_a: null,
    nombre_contacto: null,
    ultimo_mensaje: null,
    ultimo_mensaje_at: null,
    no_leidos: 0,
  },
})
// Registers a count of the live conversations that a person still holds, with its singular and
// plural wording.
holdsWork('conversación abierta', 'conversaciones abiertas', person =>
  gatewayConversations.count(one => one.asignado_a === person && isLive(one)),
)
export const gatewayMessages = collection<GatewayMessage & { conversacion_id: number }>('textmebot_mensajes')
export const gatewayTags = collection<GatewayTag>('textmebot_tags')
export const gatewayReplies = collection<GatewayQuickReply>('textmebot_respuestas_rapidas', {
  defaults: { activo: true },
})

/**
 * It needs only asignado_a. The list and the single conversation share this rule, so what is
 * listed can also be opened.
 */
export const isOpenTo = (user: StaffUser, conversation: { asignado_a: number | null }) =>
  isOwnOrFree(user, conversation) || permissionsOf(user).includes(MAY.readWholeGateway)

/** The asked conversation, if this agent may see it. */
export function askedConversation(user: StaffUser, id: unknown): StoredConversation {
  // An unknown id fails here, before any question of permission.
  const conversation = gatewayConversations.findOrFail(String(id))
  if (isOpenTo(user, conversation)) return conversation
  // The refusal carries only the id and the agent, none of the conversation's text or number. If
  // the assigned user is not found, the sentence falls back to a general wording.
  const { asignado_a, agente_asignado } = shownConversation(conversation)
  const name = agente_asignado ? fullName(agente_asignado) : 'Otro agente'
  throw forbidden(`${name} atiende ahora esta conversación.`, {
    conversacion: { id: conversation.id, asignado_a, agente_asignado },
  })
}

export const shownIncident = (incident: Incident): GatewayRelatedIncident => ({
  id: incident.id,
  incidente: incident.incidente,
  estado: incident.estado,
  prioridad: incident.prioridad,
  categoria: incident.categoria,
  comercio: merchantName(incident),
  created_at: incident.created_at,
})

/** As the inbox reads it: with its agent, tags, incident and CRM contact. */
export function shownConversation(conversation: StoredConversation): GatewayConversation {
  // The raw ids are taken out so that they do not reach the page. Conversations without tag_ids
  // count as having no tags.
  const { tag_ids = [], qpl_incidente_id: _, crm_contacto_id: __, ...rest } = conversation
  const agent = users.find(conversation.asignado_a)
  // The incident is determined afresh and may differ from the stored qpl_incidente_id once that
  // one is closed.
  const incident = incidentBehind(conversation)
  const contact = contactBehind(conversation)
  // A tag id whose tag no longer exists is skipped, because flatMap drops the empty list put in
  // its place.
  return {
    ...rest,
    agente_asignado: agent
      ? { id: agent.id, nombre: agent.nombre, apellido: agent.apellido, email: agent.email }
      : null,
    tags: tag_ids
      .flatMap(id => gatewayTags.find(id) ?? [])
      .map(({ id, nombre, color }) => ({ id, nombre, color })),
    incidente: incident ? shownIncident(incident) : null,
    crm_contacto: contact ? { id: contact.id, nombre: fullName(contact) } : null,
  }
}

/**
 * The parameter's name must stay conversacion, since the handlers read params.conversacion.
 */
export const ONE = '/textmebot/conversaciones/{conversacion}'
