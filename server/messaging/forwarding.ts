/*
 * Sends a message from one inbox conversation on to another. Both conversations are looked up for
 * the user, the target must be open for writing, and copyOf builds the new content, which
 * sendMessage then sends as the user's own. The order matters: the limit on channels is tested on
 * the copy, whose type can differ from that of the original.
 */
import { kindOf } from '@/messaging/model/messageKinds'
import type { InboxMessage } from '@/messaging/model/officialInbox'
import { refused } from '../core/refusals'
import { post } from '../core/routes'
import { integer, required, validate } from '../core/validation'
import { sendMessage } from './officialInbox/messages'
import { askedConversation, inboxMessages } from './officialInbox/records'
import { type Content, isShut, SHUT } from './officialInbox/writable'
import { MAY } from './permissions'

/** The same message for somebody else. Buttons and approved templates belong to their conversation: their text goes on. */
function copyOf(message: InboxMessage): Content {
  const { tipo, contenido, mensaje } = message
  // Kinds that can't be forwarded go on as plain text, contenido first and mensaje when that is
  // empty. With neither there is nothing to send, so it is refused.
  if (!kindOf(tipo).isForwarded) {
    const text = contenido || mensaje
    if (!text) throw refused('Este mensaje no se puede reenviar.')
    return { tipo: 'text', contenido: text }
  }
  // The copy refers to the same media_url as the original; the file isn't uploaded again here.
  const { media_url, media_filename, webhook_payload, contacts_data } = message
  const { location_latitude, location_longitude, location_name, location_address } = message
  return {
    ...{ tipo, contenido, media_url, media_filename, webhook_payload, contacts_data },
    ...{ location_latitude, location_longitude, location_name, location_address },
  }
}

export default post('whatsapp.chat-oficial.reenviar-mensaje', { permission: MAY.readInbox }, ({ user }) => {
  const { mensaje_id, conversacion_destino_id } = validate({
    mensaje_id: [required, integer],
    conversacion_destino_id: [required, integer],
  })
  const message = inboxMessages.findOrFail(mensaje_id)
  // The result isn't used: the call puts the message's own conversation through the same lookup as
  // the target, because mensaje_id alone says nothing about whether the user may read it.
  askedConversation(user, message.conversacion_id)
  const target = askedConversation(user, conversacion_destino_id)
  if (isShut(target)) throw refused(SHUT)
  const copy = copyOf(message)
  // A conversation without a canal counts as WhatsApp. A message with buttons may go to Messenger,
  // since its copy is already of type 'text', while an image is refused.
  if ((target.canal ?? 'whatsapp') !== 'whatsapp' && copy.tipo !== 'text')
    throw refused('Messenger e Instagram solo reciben mensajes de texto.')
  return { success: true, mensaje: sendMessage(user, target, copy) }
})
