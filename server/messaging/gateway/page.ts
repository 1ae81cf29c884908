/*
 * Answers the inbox's reading requests: the page itself, the list of conversations, the messages
 * of one, and marking it as read. The route's permission only opens the door; which conversations
 * a user gets is decided for each one, by isOpenTo in the list and by askedConversation elsewhere.
 * Stored conversations pass through shownConversation before they leave. Related incidents and CRM
 * data are worked out at each request from the merchant behind the conversation.
 */
import { fullName } from '@/lib/people'
import { phoneForms } from '@/lib/phones'
import type { GatewayCrmContext } from '@/messaging/model/gateway'
import type { Fields } from '../../core/fields'
import { filtered, paginated } from '../../core/lists'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { inCurrency } from '../../crm/currencies/homeCurrency'
import { companies, deals, pipelineStages } from '../../crm/records'
import { type Incident, incidents } from '../../servicedesk/incidents/records'
import { contactBehind, incidentBehind } from '../knownByNumber'
import { moduleIsOn } from '../officialInbox/assignment/assignmentRules'
import { isOwnOrFree } from '../ownChats'
import { MAY } from '../permissions'
import {
  askedConversation,
  gatewayConversations,
  gatewayMessages,
  gatewayTags,
  isOpenTo,
  ONE,
  type StoredConversation,
  shownConversation,
  shownIncident,
} from './records'

const PER_PAGE = 30
const MESSAGES = 50
const MOST_INCIDENTS = 10

/**
 * A conversation without messages counts from its creation. One with neither time gets an empty
 * text, which sorts to the end of a list that runs from newest to oldest.
 */
const lastTouched = ({ ultimo_mensaje_at, created_at }: StoredConversation) =>
  ultimo_mensaje_at ?? created_at ?? ''

function listed(user: StaffUser, query: Fields) {
  const rows = gatewayConversations
    .where(one => isOpenTo(user, one))
    .sort((one, other) => lastTouched(other).localeCompare(lastTouched(one)))
  // Only the text 1 switches a filter on; anything else, true included, leaves it off.
  const isOn = (key: string) => query[key] === '1'
  // State and search go to the shared filter, and the inbox's own switches follow. They all have
  // to hold together, and a conversation without tags never matches a tag.
  const found = filtered(
    rows,
    {
      search: ['nombre_contacto', one => phoneForms(one.telefono), 'ultimo_mensaje', numberOf],
      filters: ['estado'],
    },
    { estado: query.estado, search: query.buscar },
  ).filter(
    one =>
      (!isOn('no_leidos') || one.no_leidos > 0) &&
      (!isOn('mis_chats') || one.asignado_a === user.id) &&
      (!query.tag_id || one.tag_ids?.includes(Number(query.tag_id))),
  )
  // Paging comes before shownConversation, so agent, tags, incident and contact are looked up for
  // at most 30 rows and not for the whole list.
  const { data, meta } = paginated(found, { size: PER_PAGE })
  const { current_page, last_page, total } = meta
  return { data: data.map(shownConversation), current_page, last_page, total }
}

/** People search by the incident's number too. */
const numberOf = (conversation: StoredConversation) => incidentBehind(conversation)?.incidente

/** Those of the same merchant, the conversation's own first. */
function relatedIncidents(conversation: StoredConversation) {
  const own = incidentBehind(conversation)
  if (!own) return []
  const others: Incident[] = incidents
    .where(({ id, codigo_comercio }) => codigo_comercio === own.codigo_comercio && id !== own.id)
    .sort((one, other) => other.created_at.localeCompare(one.created_at))
  // The limit counts the conversation's own incident too, so at most nine others follow it, newest
  // first. Since it stands first, the cut can never drop it.
  return [own, ...others].slice(0, MOST_INCIDENTS).map(shownIncident)
}

function crmContext(conversation: StoredConversation): GatewayCrmContext | null {
  const contact = contactBehind(conversation)
  if (!contact) return null
  const company = companies.find(contact.crm_empresa_id)
  // Deals count if they belong to the contact or to the contact's company. Without a company only
  // the contact's own remain.
  const theirs = deals.where(
    one => one.crm_contacto_id === contact.id || (company !== undefined && one.crm_empresa_id === company.id),
  )
  // A deal's stage is shown by its name, or by its stored key if no pipeline stage has that key.
  return {
    contacto: {
      id: contact.id,
      nombre: fullName(contact),
      email: contact.email,
      telefono: contact.whatsapp || contact.telefono,
      cargo: contact.cargo,
      etapa: contact.etapa,
    },
    empresa: company
      ? {
          id: company.id,
          nombre: company.nombre_empresa,
          rut: company.rut,
          telefono: company.telefono,
          email: company.email,
        }
      : null,
    negocios: theirs.map(inCurrency).map(({ id, titulo, etapa, valor_estimado, moneda }) => ({
      id,
      titulo,
      etapa: pipelineStages.first(({ clave }) => clave === etapa)?.nombre ?? etapa,
      valor: valor_estimado,
      moneda,
    })),
  }
}

export default [
  get('textmebot.chat', { path: '/textmebot/chat', permission: MAY.readGateway }, ({ user }) =>
    page('messaging/gateway/GatewayInbox', {
      puedeVerTodosLosChats: permissionsOf(user).includes(MAY.readWholeGateway),
      qplEnabled: moduleIsOn('qpl'),
      crmEnabled: moduleIsOn('crm'),
      tagsDisponibles: gatewayTags.all().map(({ id, nombre, color }) => ({ id, nombre, color })),
    }),
  ),

  get(
    'textmebot.conversaciones',
    { path: '/textmebot/conversaciones', permission: MAY.readGateway },
    ({ user, query }) => ({ conversaciones: listed(user, query) }),
  ),

  get(
    'textmebot.mensajes',
    { path: `${ONE}/mensajes`, permission: MAY.readGateway },
    ({ user, params, query }) => {
      // This throws for a conversation the user may not see, so it must come before anything is
      // read.
      const conversation = askedConversation(user, params.conversacion)
      // A missing, zero or unreadable antes_de becomes infinity, which means the newest messages.
      const before = Number(query.antes_de) || Number.POSITIVE_INFINITY
      // The comparison is strict, so the message named by antes_de is not sent twice. Of 130
      // messages, the first answer holds the last 50; asking before the oldest of those leaves 80
      // and gives 50 more; the third gives 30 and says that no more remain. Taking the end of the
      // list relies on the collection keeping the oldest first.
      const all = gatewayMessages.where(one => one.conversacion_id === conversation.id && one.id < before)
      return {
        conversacion: shownConversation(conversation),
        mensajes: all.slice(-MESSAGES),
        has_more_messages: all.length > MESSAGES,
        incidentes_relacionados: relatedIncidents(conversation),
        crm_contexto: crmContext(conversation),
      }
    },
  ),

  post('textmebot.marcar-leida', { path: `${ONE}/marcar-leida`, permission: MAY.readGateway }, visit => {
    const conversation = askedConversation(visit.user, visit.params.conversacion)
    // Somebody who merely looks into a colleague's conversation must not clear the count that the
    // colleague still needs. The answer is a success either way.
    if (isOwnOrFree(visit.user, conversation)) gatewayConversations.update(conversation.id, { no_leidos: 0 })
    return { success: true }
  }),
]
