/*
 * Serves the routes through which staff send text, files and quick replies into an official
 * conversation, and the webhook through which contacts' messages arrive. Each sending route first
 * gets its conversation from askedConversation, then hands the content to sendMessage. The four
 * file routes come from one factory, which differs only in kind and form fields. The webhook goes
 * the other way: it finds the company and the conversation, then passes the content to
 * receiveReaction or receiveMessage.
 */
import { CHANNEL_FILES, type FileKind } from '@/messaging/model/messageKinds'
import type { Channel } from '@/messaging/model/officialInbox'
import { asTenant } from '../../core/context'
import { refused } from '../../core/refusals'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { integer, max, oneOf, optional, required, validate } from '../../core/validation'
import { webhook } from '../../core/webhooks'
import { MAY } from '../permissions'
import { isBlocked } from '../profile/records'
import { conversationWith, receiveMessage, sendMessage } from './messages'
import { receiveReaction } from './reactions'
import { askedConversation, type StoredConversation, windowIsOpen } from './records'
import { readOptions } from './replyOptions'
import { SHUT } from './writable'

/** Sends a file of a kind; its text is a caption, or the name of a document. */
const file = (path: string, tipo: FileKind, field: string, textField: string | null) =>
  post(`whatsapp.chat-oficial.${path}`, { permission: MAY.readInbox }, async ({ user, input }) => {
    const conversation = askedConversation(user, input.conversacion_id)
    if (!windowIsOpen(conversation)) throw refused(SHUT)
    const sent = input[field]
    // A text sent under the same field name is not a File, so it is refused here before size and
    // name are read from it.
    if (!(sent instanceof File)) throw refused('Falta el archivo.')
    if (sent.size === 0) throw refused('El archivo está vacío.')
    const most = CHANNEL_FILES[tipo].megabytes
    // The limit is in binary megabytes and includes its own edge: with a limit of 5, a file of
    // 5,242,880 bytes passes and one byte more is refused.
    if (sent.size > most * 1024 * 1024)
      throw refused(`WhatsApp no acepta este archivo: pesa más de ${most} MB.`)
    const text = textField ? String(input[textField] ?? '') : ''
    const isDocument = tipo === 'document'
    // The file is stored while this argument is built, so the message is made only once its
    // address exists. All the refusals above come earlier, so a refused file is never stored. A
    // document's text becomes its filename, with the file's own name when the text is empty; other
    // kinds keep the text as contenido.
    const mensaje = sendMessage(user, conversation, {
      tipo,
      contenido: isDocument ? '' : text,
      media_url: `/storage/${await storePrivate(sent, 'inbox')}`,
      media_filename: (isDocument && text) || sent.name,
      webhook_payload: isDocument ? { mime_type: sent.type, file_size: sent.size } : undefined,
    })
    return { success: true, mensaje }
  })

/**
 * The text comes from the request through validate, so callers pass only the conversation and an
 * optional payload. The payload is worked out before this runs, so unreadable quick replies are
 * refused before any message is sent.
 */
function sendText(user: StaffUser, conversation: StoredConversation, webhook_payload?: object) {
  const { mensaje: contenido } = validate({ mensaje: [required, max(4096)] })
  const mensaje = sendMessage(user, conversation, { tipo: 'text', contenido, webhook_payload })
  return { success: true, mensaje }
}

export default [
  post('whatsapp.chat-oficial.enviar-mensaje', { permission: MAY.readInbox }, ({ user, input }) => {
    const conversation = askedConversation(user, input.conversacion_id)
    if (!windowIsOpen(conversation)) throw refused(SHUT)
    return sendText(user, conversation)
  }),
  post(
    'whatsapp.chat-oficial.enviar-mensaje-social-inbox',
    { permission: MAY.readInbox },
    ({ user, input }) =>
      sendText(
        user,
        askedConversation(user, input.conversacion_id),
        input.tipo === 'quick_replies' ? readOptions(input.quick_replies) : undefined,
      ),
  ),
  file('enviar-imagen', 'image', 'imagen', 'caption'),
  file('enviar-video', 'video', 'video', 'caption'),
  file('enviar-audio', 'audio', 'audio', null),
  file('enviar-documento', 'document', 'documento', 'filename'),

  // The channels' own door for what contacts write.
  webhook('whatsapp.webhook', () => {
    const sent = validate({
      empresa_id: [required, integer],
      canal: [optional, oneOf('whatsapp', 'messenger', 'instagram')],
      telefono: [optional, max(20)],
      platform_user_id: [optional, max(100)],
      nombre: [optional, max(255)],
      tipo: [optional, max(20)],
      mensaje: [optional, max(4096)],
      media_url: [optional, max(500)],
      media_filename: [optional, max(255)],
      /** Of a reaction, whose emoji stands in `mensaje`. */
      reaction_to_message_id: [optional, integer],
    })
    return asTenant(sent.empresa_id, () => {
      // This stands before conversationWith, so a blocked number neither finds nor starts a
      // conversation, and the caller still gets a success.
      if (isBlocked(sent.telefono)) return { success: true }
      // An absent or empty canal counts as whatsapp. The null values of optional fields become
      // undefined here.
      const conversation = conversationWith({
        canal: (sent.canal || 'whatsapp') as Channel,
        telefono: sent.telefono ?? undefined,
        platform_user_id: sent.platform_user_id ?? undefined,
        nombre: sent.nombre,
      })
      // A reaction needs the id of its message to count as one; without it, the content goes on as
      // a message of tipo 'reaction'. An absent emoji is passed on as an empty text.
      if (sent.tipo === 'reaction' && sent.reaction_to_message_id)
        return receiveReaction(conversation, sent.reaction_to_message_id, sent.mensaje ?? '')
      return receiveMessage(conversation, {
        tipo: sent.tipo || 'text',
        contenido: sent.mensaje ?? '',
        media_url: sent.media_url,
        media_filename: sent.media_filename,
      })
    })
  }),
]
