/*
 * Ties a chat to an incident, contact, deal, merchant or company, or lets detection by phone
 * number do it. Most routes go through one helper: it checks the conversation, asks the handler
 * for the changed fields, drops a deal that no longer fits, then saves and returns the
 * conversation. Handlers therefore return changes and leave saving the conversation to the helper.
 * Loading the module also registers a listener that moves chats along when a contact changes
 * company.
 */
import type { CrmContact } from '@/crm/model/contacts'
import { refused } from '../../core/refusals'
import { del, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { email, idOf, max, optional, required, validate } from '../../core/validation'
import { companies, contacts, deals } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { knownMerchant } from '../../servicedesk/merchants/records'
import { onConversation } from '../officialInbox/conversationPath'
import {
  askedConversation,
  inboxConversations,
  type StoredConversation,
  shownConversation,
} from '../officialInbox/records'
import { foundByNumber, incidentsOf } from './whoWrites'

type Changes = Partial<StoredConversation>

/** A route that ties a conversation to a record. Its handler says what that changes. */
const tie = (action: string, changesOf: (conversation: StoredConversation, user: StaffUser) => Changes) =>
  post(`whatsapp.chat-oficial.conversacion.${action}`, onConversation(action), ({ user, params }) => {
    // Access is checked before the handler runs, so no contact or company is created for a chat
    // the user may not open.
    const conversation = askedConversation(user, params.conversacion)
    return changed(conversation, withOwnDeal(conversation, changesOf(conversation, user)))
  })

/** With another customer, a conversation leaves the deal of the former one. */
function withOwnDeal(conversation: StoredConversation, changes: Changes): Changes {
  // Tests for the key, not its value: a company set to null is a change as well. Ties to an
  // incident, a deal or a merchant have neither key and pass through untouched.
  if (!('crm_contacto_id' in changes || 'crm_empresa_id' in changes)) return changes
  // Laid over each other to judge the deal by the customer as it will be after saving.
  const { crm_deal_id, crm_contacto_id, crm_empresa_id } = { ...conversation, ...changes }
  const deal = deals.find(crm_deal_id)
  // One match is enough: a deal of company 3 stays if the contact changes but the company is still
  // 3. The leading checks keep two empty ids from counting as a match.
  const isTheirs =
    deal &&
    ((deal.crm_contacto_id && deal.crm_contacto_id === crm_contacto_id) ||
      (deal.crm_empresa_id && deal.crm_empresa_id === crm_empresa_id))
  return isTheirs ? changes : { ...changes, crm_deal_id: null }
}

/** Whoever goes to work for another company writes from there; a company that somebody chose for the chat stays. */
contacts.whenSaved(({ action, record, before }) => {
  // The default makes undefined and null equal, so a contact that still has no company isn't taken
  // for one that moved.
  const { id, crm_empresa_id = null } = record
  if (action !== 'updated' || !before?.crm_empresa_id || before.crm_empresa_id === crm_empresa_id) return
  // The old company is part of the search, which is what spares a chosen one. If a contact moves
  // from company 3 to 2, their chats under 3 go to 2, and a chat tied to company 1 is left alone.
  const former = { crm_contacto_id: id, crm_empresa_id: before.crm_empresa_id }
  for (const conversation of inboxConversations.where(former))
    inboxConversations.update(conversation.id, withOwnDeal(conversation, { crm_empresa_id }))
})

/**
 * Returns the conversation as stored after the update, so the inbox can redraw it from the reply.
 */
const changed = ({ id }: StoredConversation, changes: Changes) => ({
  success: true,
  conversacion: shownConversation(inboxConversations.update(id, changes)),
})

const person = { email: [optional, email, max(255)], cargo: [optional, max(255)] } as const

/**
 * The chat's number serves as both phone and WhatsApp, and whoever creates the contact becomes the
 * one assigned to it.
 */
const newContact = (
  { telefono }: StoredConversation,
  user: StaffUser,
  sent: Pick<CrmContact, 'nombre' | 'apellido' | 'email' | 'cargo' | 'crm_empresa_id'>,
) =>
  contacts.create({
    ...sent,
    telefono,
    whatsapp: telefono,
    es_principal: false,
    valores_custom: [],
    usuario_asignado_id: user.id,
  })

export default [
  tie('vincular-incidente', conversation => {
    const { incidente_id } = validate({ incidente_id: [required, idOf(incidents)] })
    // The id may exist and still be refused: it has to be among the incidents found for this
    // conversation.
    if (!incidentsOf(conversation).some(({ id }) => id === incidente_id))
      throw refused('Ese incidente es de otro comercio.')
    return { qpl_incidente_id: incidente_id }
  }),
  del(
    'whatsapp.chat-oficial.conversacion.desvincular-incidente',
    onConversation('desvincular-incidente'),
    ({ user, params }) => changed(askedConversation(user, params.conversacion), { qpl_incidente_id: null }),
  ),

  tie('vincular-contacto-crm', () => {
    const { crm_contacto_id } = validate({ crm_contacto_id: [required, idOf(contacts)] })
    // A contact without a company sets null, so the former customer's company doesn't linger on
    // the chat.
    const { crm_empresa_id = null } = contacts.findOrFail(crm_contacto_id)
    return { tipo_contexto: 'crm', crm_contacto_id, crm_empresa_id }
  }),
  tie('vincular-deal-crm', () => validate({ crm_deal_id: [required, idOf(deals)] })),

  tie('asociar-comercio-manual', () => {
    // The CRM ids stay on the conversation; the context is what changes.
    const { comercio_codigo } = validate({ comercio_codigo: [...knownMerchant] })
    return { tipo_contexto: 'qpl', codigo_comercio: comercio_codigo }
  }),
  tie('asociar-empresa-crm-manual', () => {
    // Leaves the contact as it is, so a chat may be tied to a company other than its contact's
    // own.
    const { empresa_id } = validate({ empresa_id: [required, idOf(companies)] })
    return { tipo_contexto: 'crm', crm_empresa_id: empresa_id }
  }),

  tie('crear-contacto-crm', (conversation, user) => {
    const sent = validate({
      nombre: [required, max(255)],
      apellido: [optional, max(255)],
      crm_empresa_id: [optional, idOf(companies)],
      ...person,
    })
    const { id, crm_empresa_id = null } = newContact(conversation, user, sent)
    return { tipo_contexto: 'crm', crm_contacto_id: id, crm_empresa_id }
  }),
  tie('crear-empresa-crm-con-contacto', (conversation, user) => {
    // What remains in `rest` is the email and the position, both meant for the contact.
    const { nombre, nombre_contacto, ...rest } = validate({
      nombre: [required, max(255)],
      nombre_contacto: [required, max(255)],
      ...person,
    })
    // The first word becomes the name and the others the surname: "Ana Soto Díaz" gives "Ana" and
    // "Soto Díaz". A single word leaves the surname empty. Trimming keeps a leading space from
    // producing an empty first name.
    const [first = '', ...others] = nombre_contacto.trim().split(/\s+/)
    // The company comes first because the contact is stored with its id.
    const company = companies.create({ nombre_empresa: nombre, estado: 'lead', habilitado: true })
    const contact = newContact(conversation, user, {
      nombre: first,
      apellido: others.join(' '),
      crm_empresa_id: company.id,
      ...rest,
    })
    return { tipo_contexto: 'crm', crm_contacto_id: contact.id, crm_empresa_id: company.id }
  }),

  post(
    'whatsapp.chat-oficial.conversacion.detectar-contexto',
    onConversation('detectar-contexto'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      // Finding nothing isn't an error: the changes are empty, existing ties stay, and
      // contexto_encontrado is false.
      const found = foundByNumber(conversation)
      return {
        ...changed(conversation, withOwnDeal(conversation, found ?? {})),
        contexto_encontrado: found !== undefined,
      }
    },
  ),
]
