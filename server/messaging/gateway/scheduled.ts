import { now } from '../../core/clock'
import { shownMoment } from '../../core/days'
import { due } from '../../core/due'
import { refused } from '../../core/refusals'
import { get, post } from '../../core/routes'
import { users } from '../../core/staff'
import { date, max, oneOf, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { gatewayIsDown } from '../gatewayStatus'
import { type StoredScheduled, scheduledMessages } from '../scheduledRecords'
import { sendThroughGateway } from './messages'
import { askedConversation, gatewayConversations, ONE, PERMISSION } from './records'

const DOWN = 'TextMeBot estaba desconectado'

const sending = due<{ programado_id: number }>('textmebot.programado', ({ programado_id }) => {
  const planned = scheduledMessages.find(programado_id)
  const conversation = gatewayConversations.find(planned?.conversacion_id)
  const author = users.find(planned?.usuario_id)
  if (planned?.estado !== 'pendiente' || !conversation || !author) return
  if (!gatewayIsDown()) {
    sendThroughGateway(author, conversation, { mensaje: planned.contenido.body })
    scheduledMessages.update(planned.id, { estado: 'enviado' })
    return
  }
  scheduledMessages.update(planned.id, { estado: 'fallido', error: DOWN })
  const { nombre_contacto, telefono } = conversation
  notify({
    tipo: 'warning',
    titulo: 'Mensaje programado sin enviar',
    mensaje: `${nombre_contacto || telefono}: ${DOWN}`,
    url: `/textmebot/chat?telefono=${telefono}`,
    usuario_id: author.id,
  })
})

const shown = ({
  id,
  tipo_mensaje,
  contenido,
  programado_para,
  estado,
  error,
  usuario_id,
}: StoredScheduled) => ({
  ...{ id, tipo_mensaje, contenido, programado_para, estado },
  programado_para_formatted: shownMoment(programado_para),
  error_detalle: error,
  user: { nombre: users.find(usuario_id)?.nombre },
})

export default [
  get(
    'textmebot.mensajes-programados',
    { path: `${ONE}/mensajes-programados`, permission: PERMISSION },
    ({ user, params }) => {
      const { id } = askedConversation(user, params.conversacion)
      const messages = scheduledMessages
        .where({ conversacion_id: id, canal: 'textmebot' })
        .sort((one, other) => other.programado_para.localeCompare(one.programado_para))
      return { success: true, mensajes_programados: messages.map(shown) }
    },
  ),

  post(
    'textmebot.programar-mensaje',
    { path: `${ONE}/programar-mensaje`, permission: PERMISSION },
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
        canal: 'textmebot',
        ...{ tipo_mensaje, contenido },
        programado_para: new Date(programado_para).toISOString(),
        estado: 'pendiente',
      })
      const envio = sending.at(message.programado_para, { programado_id: message.id })
      return { success: true, mensaje_programado: shown(scheduledMessages.update(message.id, { envio })) }
    },
  ),
]
