/*
 * Lets staff plan a message for a gateway conversation and list what is planned there.
 * `schedulesOf` receives the lookup, the check for an outage, the sender and the heir, and gives
 * back the function that stores a plan. Both routes resolve the conversation for the user through
 * `askedConversation` before they touch any plan, and both answer in the shape that `shown`
 * builds.
 */
import { shownMoment } from '../../core/days'
import { get, post } from '../../core/routes'
import { users } from '../../core/staff'
import { gatewayIsDown } from '../gatewayStatus'
import { heirOf } from '../ownChats'
import { MAY } from '../permissions'
import { type StoredScheduled, scheduledFor, schedulesOf } from '../schedules'
import { sendThroughGateway } from './messages'
import { askedConversation, gatewayConversations, isOpenTo, ONE, type StoredConversation } from './records'

const schedule = schedulesOf<StoredConversation>({
  work: 'textmebot.programado',
  find: id => gatewayConversations.find(id),
  // A function, so the outage is looked up whenever it is called and not once when the module
  // loads.
  hindrance: () => (gatewayIsDown() ? 'TextMeBot estaba desconectado' : undefined),
  send: (author, conversation, mensaje) => void sendThroughGateway(author, conversation, { mensaje }),
  heir: (author, conversation) => heirOf(author, conversation, isOpenTo),
  addressOf: ({ telefono }) => `/textmebot/chat?telefono=${telefono}`,
})

/**
 * The author's name is read at the time of listing. If the user can't be found, `nombre` is
 * undefined and drops out of the JSON.
 */
const shown = (message: StoredScheduled) => {
  const { id, tipo_mensaje, contenido, programado_para, estado, error, usuario_id } = message
  return {
    ...{ id, tipo_mensaje, contenido, programado_para, estado },
    programado_para_formatted: shownMoment(programado_para),
    error_detalle: error,
    user: { nombre: users.find(usuario_id)?.nombre },
  }
}

export default [
  get(
    'textmebot.mensajes-programados',
    { path: `${ONE}/mensajes-programados`, permission: MAY.readGateway },
    ({ user, params }) => {
      const messages = scheduledFor(askedConversation(user, params.conversacion), true)
      return { success: true, mensajes_programados: messages.map(shown) }
    },
  ),

  post(
    'textmebot.programar-mensaje',
    { path: `${ONE}/programar-mensaje`, permission: MAY.readGateway },
    ({ user, params }) => {
      const message = schedule(askedConversation(user, params.conversacion), user, 'textmebot')
      return { success: true, mensaje_programado: shown(message) }
    },
  ),
]
