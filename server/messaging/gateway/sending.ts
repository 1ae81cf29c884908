/*
 * Carries messages both ways between staff and merchants. The staff routes validate what was sent,
 * ask whether the gateway is down and hand the message to `sendThroughGateway`; an outage comes
 * back as the plain `DOWN` reply, not as an exception. The webhook goes the other way: it files
 * what a merchant wrote under the company that the request names.
 */
import { gatewayKindOf } from '@/messaging/model/messageKinds'
import { asTenant } from '../../core/context'
import { post } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { integer, matches, max, oneOf, optional, required, validate } from '../../core/validation'
import { webhook } from '../../core/webhooks'
import { gatewayIsDown } from '../gatewayStatus'
import { isDeserted } from '../ownChats'
import { MAY } from '../permissions'
import { conversationWith, receiveGatewayMessage, sendThroughGateway } from './messages'
import { askedConversation, gatewayConversations, ONE, shownConversation } from './records'
import { changeConversation } from './workflow'

const DOWN = { success: false, error: 'TextMeBot está desconectado.' }
/**
 * This is 10,485,760 bytes. The comparison below is strict, so a file of exactly this size still
 * passes.
 */
const MOST = 10 * 1024 * 1024

/**
 * `mensaje` stands in only when `texto` is null or absent; an empty `texto` does not fall back to
 * it. The label makes errors speak of "mensaje" whichever field was sent.
 */
const readText = (input: Record<string, unknown>) =>
  validate(
    { texto: [required, max(4096)] },
    { input: { texto: input.texto ?? input.mensaje }, labels: { texto: 'mensaje' } },
  ).texto

export default [
  post(
    'textmebot.iniciar',
    { path: '/textmebot/conversaciones/iniciar', permission: MAY.readGateway },
    ({ user, input }) => {
      const mensaje = readText(input)
      // The number may start with a plus and must otherwise be 8 to 15 digits: "+56911112222"
      // passes, the same number written with spaces does not.
      const { telefono, nombre } = validate(
        { telefono: [required, matches(/^\+?\d{8,15}$/)], nombre: [optional, max(255)] },
        { labels: { telefono: 'teléfono' } },
      )
      // Asked before the conversation is looked up, so that an outage changes no assignment.
      if (gatewayIsDown()) return DOWN
      const known = conversationWith(telefono, nombre)
      // A deserted conversation goes to the sender before access is checked below, so that the
      // check already sees the new assignee. One that is not deserted keeps its assignee.
      if (isDeserted(known, MAY.readGateway)) changeConversation(known.id, { asignado_a: user.id })
      // It may be a colleague's by now.
      const conversation = askedConversation(user, known.id)
      const sent = sendThroughGateway(user, conversation, { mensaje })
      // Read again after sending, because `conversation` was fetched before it and may lack what
      // the sending changed.
      const conversacion = shownConversation(gatewayConversations.findOrFail(conversation.id))
      return { success: true, ...sent, conversacion }
    },
  ),

  post(
    'textmebot.enviar',
    { path: `${ONE}/enviar`, permission: MAY.readGateway },
    ({ user, params, input }) => {
      const conversation = askedConversation(user, params.conversacion)
      const mensaje = readText(input)
      return gatewayIsDown()
        ? DOWN
        : { success: true, ...sendThroughGateway(user, conversation, { mensaje }) }
    },
  ),

  post(
    'textmebot.enviar-archivo',
    { path: `${ONE}/enviar-archivo`, permission: MAY.readGateway },
    async ({ user, params, input }) => {
      const conversation = askedConversation(user, params.conversacion)
      const { tipo, mensaje } = validate({
        tipo: [required, oneOf('imagen', 'audio', 'documento')],
        mensaje: [optional, max(1024)],
      })
      const { archivo } = input
      // The file is checked by hand, outside `validate`: a missing field and a plain string both
      // end here.
      if (!(archivo instanceof File)) return { success: false, error: 'Falta el archivo.' }
      if (archivo.size === 0) return { success: false, error: 'El archivo está vacío.' }
      if (archivo.size > MOST && tipo !== 'audio')
        return { success: false, error: 'El archivo es demasiado grande. Máximo 10MB.' }
      // This has to come before `storePrivate` below, or each attempt during an outage would leave
      // a stored file that belongs to no message.
      if (gatewayIsDown()) return DOWN
      const metadata = {
        media_url: `/storage/${await storePrivate(archivo, 'textmebot')}`,
        mime_type: archivo.type,
        filename: archivo.name,
        filesize: archivo.size,
      }
      const sent = sendThroughGateway(user, conversation, {
        mensaje: mensaje ?? '',
        tipo: gatewayKindOf(tipo),
        metadata,
      })
      return { success: true, ...sent }
    },
  ),

  // The gateway's own door for what merchants write.
  webhook('textmebot.webhook.mensaje', ({ input }) => {
    const { empresa_id, telefono, nombre, mensaje, tipo } = validate({
      empresa_id: [required, integer],
      telefono: [required, max(20)],
      nombre: [optional, max(255)],
      mensaje: [optional, max(4096)],
      tipo: [optional, max(20)],
    })
    // A message without a kind counts as text and so needs words. One that names its kind, such as
    // a picture, may come without them and is then passed on with an empty string.
    if (!tipo) validate({ mensaje: [required] })
    // The conversation is looked up inside the callback, so that it is sought in the company from
    // `empresa_id`.
    return asTenant(empresa_id, () =>
      receiveGatewayMessage(conversationWith(telefono, nombre), {
        mensaje: mensaje ?? '',
        tipo: tipo || 'text',
        metadata: input.metadata,
      }),
    )
  }),
]
