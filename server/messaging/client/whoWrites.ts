import { companies, contacts } from '../../crm/records'
import { incidents } from '../../servicedesk/incidents/records'
import { merchantOf } from '../../servicedesk/merchants/records'
import { contactBehind, merchantPeopleAt, numbersOf, sortedBy } from '../knownByNumber'
import { moduleIsOn } from '../officialInbox/assignment/assignmentRules'
import { inboxConversations, type StoredConversation } from '../officialInbox/records'

/** Whether a conversation belongs to the sales department's customers or to the service desk's. */
export const isOfCrm = ({ tipo_contexto, crm_contacto_id, crm_empresa_id }: StoredConversation) =>
  tipo_contexto ? tipo_contexto === 'crm' : Boolean(crm_contacto_id || crm_empresa_id)

export function crmOf({ crm_contacto_id, crm_empresa_id }: StoredConversation) {
  const contact = contacts.find(crm_contacto_id)
  return { contact, company: companies.find(crm_empresa_id ?? contact?.crm_empresa_id) }
}

/** The merchant that somebody chose, else the one whose people have this number. */
export function merchantBehind({ codigo_comercio, telefono }: StoredConversation) {
  const [contact] = merchantPeopleAt(telefono)
  return { contact, merchant: merchantOf({ codigo_comercio: codigo_comercio ?? contact?.codigo_comercio }) }
}

/** The newest first. */
export function incidentsOf(conversation: StoredConversation) {
  const { merchant } = merchantBehind(conversation)
  if (!merchant) return []
  return incidents
    .where({ codigo_comercio: merchant.codigo_comercio })
    .sort((one, other) => other.created_at.localeCompare(one.created_at))
}

/** What a conversation is tied to by its number alone. */
export function foundByNumber(conversation: StoredConversation): Partial<StoredConversation> | undefined {
  const { telefono } = conversation
  if (!telefono) return undefined
  const { merchant } = merchantBehind({ ...conversation, codigo_comercio: null })
  if (merchant && moduleIsOn('qpl'))
    return { tipo_contexto: 'qpl', codigo_comercio: merchant.codigo_comercio }
  const contact = moduleIsOn('crm') && contactBehind({ telefono })
  if (!contact) return undefined
  return { tipo_contexto: 'crm', crm_contacto_id: contact.id, crm_empresa_id: contact.crm_empresa_id }
}

/** Whoever writes for the first time is recognised at once. */
inboxConversations.whenSaved(({ action, record }) => {
  const found = action === 'created' && foundByNumber(record)
  if (found) inboxConversations.update(record.id, found)
})

const isStranger = ({
  tipo_contexto,
  codigo_comercio,
  crm_contacto_id,
  crm_empresa_id,
}: StoredConversation) => !tipo_contexto && !codigo_comercio && !crm_contacto_id && !crm_empresa_id
const strangersAt = sortedBy(inboxConversations, one => (isStranger(one) ? numbersOf(one) : []))

/** Others are once the CRM has them: agents would enter them again. */
contacts.whenSaved(({ action, record }) => {
  const strangers = action === 'removed' ? [] : numbersOf(record).flatMap(strangersAt)
  for (const stranger of strangers) inboxConversations.update(stranger.id, foundByNumber(stranger) ?? {})
})
