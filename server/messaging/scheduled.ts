import { now } from '../core/clock'
import { shownMoment } from '../core/days'
import { due } from '../core/due'
import { forbidden, refused } from '../core/refusals'
import { del, get, post } from '../core/routes'
import { permissionsOf, users } from '../core/staff'
import { date, max, oneOf, required, validate } from '../core/validation'
import { notify } from '../shell/notify'
import { tellHistory } from './client/history'
import { askedConversation as askedGatewayConversation, PERMISSION as GATEWAY } from './gateway/records'
import { onConversation } from './officialInbox/conversationPath'
import { sendMessage } from './officialInbox/messages'
import { askedConversation, heirOf, inboxConversations, PERMISSION } from './officialInbox/records'
import { isShut, SHUT } from './officialInbox/writable'
import { type StoredScheduled, scheduledMessages } from './scheduledRecords'

const sending = due<{ programado_id: number }>('inbox.programado', ({ programado_id }) => {
  const planned = scheduledMessages.find(programado_id)
  const conversation = inboxConversations.find(planned?.conversacion_id)
  const author = users.find(planned?.usuario_id)
  if (planned?.estado !== 'pendiente' || !conversation || !author) return
  if (!isShut(conversation)) {
    sendMessage(author, conversation, { tipo: 'text', contenido: planned.contenido.body })
    scheduledMessages.update(planned.id, { estado: 'enviado' })
    tellHistory(conversation, author, 'mensaje_programado', { metadata: { accion: 'enviar' } })
    return
  }
  scheduledMessages.update(planned.id, { estado: 'fallido', error: SHUT })
  tellHistory(conversation, author, 'mensaje_programado', { metadata: { accion: 'fallar' } })
  const { id, canal, nombre_contacto, telefono } = conversation
  notify({
    tipo: 'warning',
    titulo: 'Mensaje programado sin enviar',
    mensaje: `${nombre_contacto || telefono}: ${SHUT}`,
    url: `/whatsapp/chat-oficial?chat=${id}&canal=${canal}`,
    usuario_id: heirOf(author.id, conversation),
  })
})

const shown = ({ conversacion_id: _, usuario_id: __, envio: ___, ...message }: StoredScheduled) => message

export default [
  get(
    'whatsapp.chat-oficial.conversacion.mensajes-programados',
    onConversation('mensajes-programados'),
    ({ user, params }) => {
      const { id } = askedConversation(user, params.conversacion)
      const messages = scheduledMessages
        .where(one => one.conversacion_id === id && one.canal !== 'textmebot')
        .sort((one, other) => other.programado_para.localeCompare(one.programado_para))
      return { success: true, mensajes: messages.map(shown) }
    },
  ),

  post(
    'whatsapp.chat-oficial.conversacion.programar-mensaje',
    onConversation('programar-mensaje'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      const { tipo_mensaje, contenido, programado_para } = validate(
        {
          tipo_mensaje: [required, oneOf('text')],
          'contenido.body': [required, max(4096)],
          programado_para: [required, date],
        },
        { labels: { 'contenido.body': 'mensaje' } },
      )
      if (Date.parse(programado_para) <= now()) throw refused('La fecha debe ser posterior a la actual')
      const message = scheduledMessages.create({
        conversacion_id: conversation.id,
        usuario_id: user.id,
        canal: conversation.canal ?? 'whatsapp',
        tipo_mensaje,
        contenido,
        programado_para: new Date(programado_para).toISOString(),
        estado: 'pendiente',
      })
      const para = shownMoment(message.programado_para)
      tellHistory(conversation, user, 'mensaje_programado', { metadata: { accion: 'programar', para } })
      const envio = sending.at(message.programado_para, { programado_id: message.id })
      return { success: true, mensaje_programado: shown(scheduledMessages.update(message.id, { envio })) }
    },
  ),

  del(
    'whatsapp.mensaje-programado.cancelar',
    { permission: [PERMISSION, GATEWAY], path: '/whatsapp/mensaje-programado/{mensaje}' },
    ({ user, params }) => {
      const message = scheduledMessages.findOrFail(params.mensaje)
      const isOfGateway = message.canal === 'textmebot'
      if (!permissionsOf(user).includes(isOfGateway ? GATEWAY : PERMISSION)) throw forbidden()
      const asked = isOfGateway ? askedGatewayConversation : askedConversation
      const { id } = asked(user, message.conversacion_id)
      if (message.estado !== 'pendiente') throw refused('Este mensaje ya no está pendiente.')
      sending.cancel(message.envio)
      scheduledMessages.update(message.id, { estado: 'cancelado' })
      if (!isOfGateway) tellHistory({ id }, user, 'mensaje_programado', { metadata: { accion: 'cancelar' } })
      return { success: true }
    },
  ),
]
