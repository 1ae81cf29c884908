/*
 * Answers with one timeline of what was said with a contact, made of inbox conversations and
 * logged mails. Both sources are brought into the same shape, joined, and sorted with the newest
 * first. Seeing contacts is enough for the mails, while the conversations need a further
 * permission and are checked one by one.
 */
import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import type { ContactMessage } from '@/crm/model/communications'
import type { CrmContact } from '@/crm/model/contacts'
import { samePhone } from '@/lib/phones'
import { get } from '../../core/routes'
import { permissionsOf, personName, type StaffUser } from '../../core/staff'
import { inboxConversations, inboxMessages, isOpenTo } from '../../messaging/officialInbox/records'
import { MAY as CHATS } from '../../messaging/permissions'
import { MAY } from '../permissions'
import { activities, contacts } from '../records'

/**
 * The most messages shown for each conversation; reactions are taken out first and do not use up
 * places.
 */
const MESSAGES = 20

/** Conversations linked to the contact, and those with one of its numbers, if this person may read them. */
function chatsOf(contact: CrmContact, user: StaffUser): ContactMessage[] {
  // Without the right to read the inbox the chats are simply absent; the request still succeeds
  // and shows the mails.
  if (!permissionsOf(user).includes(CHATS.readInbox)) return []
  // A link decides alone: a chat linked to another contact is not shown here even if the number is
  // the same. Numbers are compared only for chats that have no link.
  const isTheirs = (chat: { crm_contacto_id?: number | null; telefono?: string | null }) =>
    chat.crm_contacto_id
      ? chat.crm_contacto_id === contact.id
      : samePhone(chat.telefono, contact.whatsapp) || samePhone(chat.telefono, contact.telefono)
  return inboxConversations
    .where(chat => isTheirs(chat) && isOpenTo(user, chat))
    .map(chat => ({
      id: `chat-${chat.id}`,
      tipo: 'chat',
      titulo: 'Conversación',
      texto: chat.ultimo_mensaje ?? '',
      autor: personName(chat.asignado_a),
      fecha: chat.ultimo_mensaje_at ?? chat.created_at ?? null,
      conversacion_id: chat.id,
      mensajes: inboxMessages
        .where(({ conversacion_id, tipo }) => conversacion_id === chat.id && tipo !== 'reaction')
        .slice(-MESSAGES)
        .map(message => ({
          id: message.id,
          texto: message.contenido || message.mensaje || '[Adjunto]',
          esEntrante: message.direccion === 'entrante',
          fecha: message.created_at ?? message.enviado_at ?? null,
        })),
    }))
}

/**
 * Ids of different owner types can coincide, so the type is compared along with the id; otherwise
 * a deal 101 could lend its mails to contact 101.
 */
const mailsOf = ({ id }: CrmContact): ContactMessage[] =>
  activities
    .where(
      ({ tipo, actividad_type, actividad_id }) =>
        tipo === 'email' && actividad_type === ACTIVITY_OWNERS.contacto && actividad_id === id,
    )
    .map(activity => ({
      id: `email-${activity.id}`,
      tipo: 'email',
      titulo: activity.titulo || 'Correo',
      texto: activity.descripcion,
      autor: personName(activity.creador_id),
      fecha: activity.created_at,
      enlace: activity.link_externo,
    }))

export default get(
  'crm.contactos.comunicaciones',
  { path: '/crm/contactos/{contacto}/comunicaciones', permission: MAY.seeContacts },
  ({ params, user }) => {
    const contact = contacts.findOrFail(params.contacto)
    const entries = [...chatsOf(contact, user), ...mailsOf(contact)]
    // Entries without a date compare as an empty text and end up last. The prefixes chat- and
    // email- keep the ids apart in the joined list.
    return { data: entries.sort((a, b) => (b.fecha ?? '').localeCompare(a.fecha ?? '')) }
  },
)
