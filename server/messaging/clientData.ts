/*
 * Answers a read-only route with the contact and the merchant behind a conversation's number. The
 * conversation gives the channel and the number, the number leads to a contact, and the contact's
 * merchant code leads to the merchant. Contact and merchant are each answered as null when there
 * is none, and `success` stays true.
 */
import { samePhone } from '@/lib/phones'
import type { InboxClientData } from '@/messaging/model/clientData'
import { get } from '../core/routes'
import { merchantContacts, merchantOf } from '../servicedesk/merchants/records'
import { onConversation } from './officialInbox/conversationPath'
import { askedConversation } from './officialInbox/records'

/** Who writes in a conversation, as the service desk knows them. */
export default get(
  'whatsapp.chat-oficial.conversacion.datos-cliente',
  onConversation('datos-cliente'),
  ({ user, params }): InboxClientData => {
    const { canal, telefono } = askedConversation(user, params.conversacion)
    // Either of a contact's two numbers may match. When several contacts share a number, the first
    // one found decides the merchant too.
    const contact = merchantContacts.first(
      one => samePhone(one.telefono, telefono) || samePhone(one.whatsapp, telefono),
    )
    const merchant = merchantOf({ codigo_comercio: contact?.codigo_comercio })
    return {
      success: true,
      tipo_contexto: 'qpl',
      canal: canal ?? 'whatsapp',
      contacto: contact
        ? {
            nombre: contact.contacto,
            cargo: contact.cargo,
            email: contact.email,
            telefono: contact.telefono,
            whatsapp: contact.whatsapp,
          }
        : null,
      comercio: merchant
        ? {
            nombre_fantasia: merchant.nombre_fantasia,
            codigo: merchant.codigo_comercio,
            rut: merchant.rut,
            direccion: merchant.dir_concat ?? merchant.direccion,
            comuna: merchant.comuna,
            ciudad: merchant.ciudad,
          }
        : null,
    }
  },
)
