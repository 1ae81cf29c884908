import { fullName } from '@/lib/people'
import type { ConversationTag, InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { holdsWork } from '../../accounts/users/openWork'
import { broadcast } from '../../core/broadcast'
import { now } from '../../core/clock'
import { currentTenant } from '../../core/context'
import { collection } from '../../core/records'
import { forbidden } from '../../core/refusals'
import { permissionsOf, type StaffUser, users } from '../../core/staff'
import { contacts } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { audienceOf, isLive, isOwnOrFree } from '../ownChats'
import { MAY } from '../permissions'

export type StoredConversation = Omit<
  InboxConversation,
  'id' | 'asignado_a_relacion' | 'asignado_a_obj' | 'incidente'
> & {
  id: number
  /** Whose customer it is, once somebody or the number told: the CRM's or the service desk's. */
  tipo_contexto?: 'crm' | 'qpl' | null
  /** The merchant that somebody chose. */
  codigo_comercio?: string | null
}

export const inboxConversations = collection<StoredConversation>('inbox_conversaciones', {
  defaults: {
    canal: 'whatsapp',
    estado: 'abierta',
    asignado_a: null,
    ultimo_mensaje: null,
    ultimo_mensaje_at: null,
    ultimo_mensaje_entrante: false,
    no_leidos: 0,
    ventana_expira: null,
  },
})
holdsWork('conversación abierta', 'conversaciones abiertas', person =>
  inboxConversations.count(one => one.asignado_a === person && isLive(one)),
)
/** The company's catalogue of labels for conversations. `orden` is a tag's place once somebody sorted them. */
export const inboxTags = collection<ConversationTag & { orden?: number }>('inbox_tags')
export const inboxMessages = collection<InboxMessage>('inbox_mensajes')

export const isOpenTo = (user: StaffUser, conversation: { asignado_a: number | null }) =>
  isOwnOrFree(user, conversation) || permissionsOf(user).includes(MAY.readWholeInbox)

/** Why somebody may not touch it. */
export const takenBy = (conversation: StoredConversation): string =>
  `${shownConversation(conversation).asignado_a_relacion?.full_name ?? 'Otro agente'} atiende ahora esta conversación.`

/** The asked conversation, if this agent may see it. */
export function askedConversation(user: StaffUser, id: unknown): StoredConversation {
  const conversation = inboxConversations.findOrFail(String(id))
  if (isOpenTo(user, conversation)) return conversation
  const { canal, asignado_a, asignado_a_relacion } = shownConversation(conversation)
  throw forbidden(takenBy(conversation), {
    conversacion: { id: conversation.id, canal, asignado_a, asignado_a_relacion },
  })
}

/** As the catalogue has it now; nothing once it was deleted there. */
export const shownTag = (tag: ConversationTag | undefined): ConversationTag | undefined =>
  tag && { id: tag.id, nombre: tag.nombre, color: tag.color, descripcion: tag.descripcion }

/** The incident that a conversation is about. */
function linkedIncident({ qpl_incidente_id }: StoredConversation): InboxConversation['incidente'] {
  const incident = incidents.find(qpl_incidente_id)
  if (!incident) return null
  const { id, incidente, estado, categoria, comentarios } = incident
  return { id, incidente, estado, descripcion: categoria, comentarios }
}

function linkedContact({ crm_contacto_id }: StoredConversation): InboxConversation['crm_contacto'] {
  const contact = contacts.find(crm_contacto_id)
  if (!contact) return null
  const { id, nombre, apellido, crm_empresa_id } = contact
  return { id, nombre, apellido, empresa_id: crm_empresa_id }
}

/** As the inbox reads it: with its agent's name, its incident and the state of its window. */
export function shownConversation(conversation: StoredConversation): InboxConversation {
  const agent = users.find(conversation.asignado_a)
  const relation = agent ? { id: agent.id, full_name: fullName(agent) } : null
  const isOpen = windowIsOpen(conversation)
  return {
    ...conversation,
    asignado_a_relacion: relation,
    incidente: linkedIncident(conversation),
    crm_contacto: linkedContact(conversation),
    tags: (conversation.tags ?? []).flatMap(({ id }) => shownTag(inboxTags.find(id)) ?? []),
    ventana_activa: isOpen,
    ventana_24h_activa: isOpen,
  }
}

export const windowIsOpen = ({ ventana_expira }: Pick<StoredConversation, 'ventana_expira'>) =>
  Boolean(ventana_expira) && Date.parse(ventana_expira!) > now()

export const inboxChannel = () => `whatsapp-oficial.${currentTenant()}`
const socialChannel = () => `social-inbox.${currentTenant()}`

export const audience = (conversation: { asignado_a: number | null }) =>
  audienceOf(conversation, [MAY.readInbox], MAY.readWholeInbox)

type Changes = Partial<StoredConversation>

/**
 * The one way to change a conversation: stores it and tells the open pages by the event's name. What the event says
 * besides the conversation goes into `data`.
 */
export function changeConversation(
  id: number,
  changes: Changes,
  event: string,
  data: Record<string, unknown> = {},
): InboxConversation {
  const before = inboxConversations.findOrFail(id)
  const conversation = shownConversation(inboxConversations.update(id, changes))
  // Whoever loses it has to hear so too.
  const only = [...new Set([before, conversation].flatMap(audience))]
  const isSocial = event === '.SocialInboxMensajeRecibido'
  const { canal } = conversation
  const news = { conversacion_id: id, canal, conversacion: conversation, ...data }
  broadcast(isSocial ? socialChannel() : inboxChannel(), event, news, { only })
  return conversation
}
