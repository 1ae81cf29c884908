/*
 * Keeps the WhatsApp messages exchanged with merchants' contacts, and sends templates to those
 * contacts. `sendTemplate` looks for a hindrance, writes into the official inbox if there is none,
 * and records the outcome in `merchantMessages` either way. `sendsTo` reads those records back
 * through `countSends`, and the template routes compare the result with their limit, so a send
 * that went unrecorded would not count.
 */
import { fullName } from '@/lib/people'
import { chatNumber, samePhone } from '@/lib/phones'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'
import type { ContactoWhatsAppStats } from '@/servicedesk/model/templateSends'
import type { WhatsAppTemplate } from '@/shell/templates/templates'
import { templateText } from '@/shell/templates/templates'
import { collection, type Saved } from '../../../core/records'
import type { StaffUser } from '../../../core/staff'
import { conversationWith, hindranceAt, sendMessage } from '../../../messaging/officialInbox/messages'
import { inboxConversations } from '../../../messaging/officialInbox/records'

/** A WhatsApp message to or from somebody at a merchant's, on either channel. */
export type MerchantMessage = {
  id: number
  qpl_incidente_id: number | null
  codigo_comercio: string
  contacto_id: number | null
  tipo: 'oficial' | 'textmebot'
  direccion: 'saliente' | 'entrante'
  estado: 'enviado' | 'fallido'
  /**
   * The number as the contact has it, not the normalised form used for sending. It is empty when
   * the contact has none.
   */
  telefono: string
  /**
   * Messages without a template are left out of `countSends`.
   */
  template?: { nombre: string } | null
  mensaje: string
  usuario?: string | null
  error?: string | null
}

export const merchantMessages = collection<MerchantMessage>('qpl_whatsapp_envios')

type Sends = Pick<MerchantMessage, 'template' | 'direccion' | 'estado'>

/**
 * Only outgoing templates count. With two sent, one failed and one answer received, the result is
 * 2 `templates_enviados`, 1 `fallidos` and a `total` of 3.
 */
export function countSends(messages: readonly Sends[]): ContactoWhatsAppStats {
  const sends = messages.filter(({ template, direccion }) => template && direccion === 'saliente')
  const fallidos = sends.filter(({ estado }) => estado === 'fallido').length
  return { templates_enviados: sends.length - fallidos, fallidos, total: sends.length }
}

/**
 * Counts per incident and contact together: the same person starts from zero on another incident.
 */
export const sendsTo = (incident: { id: number }, contact: { id: number }) =>
  countSends(merchantMessages.where({ qpl_incidente_id: incident.id, contacto_id: contact.id }))

type Contact = Pick<MerchantContactRecord, 'id' | 'contacto' | 'telefono'>
type Author = Pick<StaffUser, 'id' | 'nombre' | 'apellido'>

/** What a message is about; a merchant may be written to without an incident. */
type Subject = { id: number | null; codigo_comercio: string }

/** Writes to a contact from the official inbox, where the answer will come in, and keeps it with the incident. */
export function sendTemplate(
  author: Author,
  incident: Subject,
  contact: Contact,
  template: Pick<WhatsAppTemplate, 'name' | 'body' | 'contenido'>,
): Saved<MerchantMessage> {
  const telefono = chatNumber(contact.telefono ?? '')
  const mensaje = templateText(template)
  const error = telefono ? hindranceAt(telefono) : 'El contacto no tiene un número para WhatsApp.'
  // With an error the inbox is left alone, so no conversation is opened for a message that cannot
  // go out.
  if (!error) {
    // A conversation without `canal` counts as WhatsApp. Reusing a known one, compared with
    // `samePhone`, keeps the thread together; only when none is found is `conversationWith` asked
    // for one.
    const known = inboxConversations.first(
      one => (one.canal ?? 'whatsapp') === 'whatsapp' && samePhone(one.telefono, telefono),
    )
    const conversation = known ?? conversationWith({ telefono, nombre: contact.contacto })
    sendMessage(
      author,
      conversation,
      { tipo: 'template', contenido: mensaje },
      incident.id === null ? {} : { qpl_incidente_id: incident.id },
    )
  }
  // Failures are recorded too, with their reason: callers show `error` to the user, and
  // `countSends` reports them under `fallidos`.
  return merchantMessages.create({
    qpl_incidente_id: incident.id,
    codigo_comercio: incident.codigo_comercio,
    contacto_id: contact.id,
    tipo: 'oficial',
    direccion: 'saliente',
    estado: error ? 'fallido' : 'enviado',
    telefono: contact.telefono ?? '',
    template: { nombre: template.name },
    mensaje,
    usuario: fullName(author),
    error,
  })
}
