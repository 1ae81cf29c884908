/*
 * Lists, plans and cancels messages that are to go out later. It gives schedulesOf what is
 * particular to the official inbox, and gets back the function that plans a message from the
 * request. Planning and listing concern this inbox alone, while cancelling serves the gateway's
 * messages too, because both wait in one collection. What happens to a message of the official
 * inbox is also told in its conversation's history.
 */
import { shownMoment } from '../core/days'
import { forbidden, refused } from '../core/refusals'
import { del, get, post } from '../core/routes'
import { permissionsOf } from '../core/staff'
import { tellHistory } from './client/history'
import { askedConversation as askedGatewayConversation } from './gateway/records'
import { onConversation } from './officialInbox/conversationPath'
import { sendMessage } from './officialInbox/messages'
import {
  askedConversation,
  inboxConversations,
  isOpenTo,
  type StoredConversation,
} from './officialInbox/records'
import { isShut, SHUT } from './officialInbox/writable'
import { heirOf } from './ownChats'
import { MAY } from './permissions'
import { type StoredScheduled, scheduledFor, scheduledMessages, schedulesOf } from './schedules'

const schedule = schedulesOf<StoredConversation>({
  work: 'inbox.programado',
  find: id => inboxConversations.find(id),
  // Asked when the message is due, not when it is planned: by then the window may have shut, or a
  // new message from the contact may have opened it.
  hindrance: conversation => (isShut(conversation) ? SHUT : undefined),
  send: (author, conversation, contenido) => {
    sendMessage(author, conversation, { tipo: 'text', contenido })
  },
  ended: (conversation, author, isSent) =>
    tellHistory(conversation, author, 'mensaje_programado', {
      metadata: { accion: isSent ? 'enviar' : 'fallar' },
    }),
  // If the author has left or may no longer open the conversation, its present agent hears of the
  // failure instead.
  heir: (author, conversation) => heirOf(author, conversation, isOpenTo),
  addressOf: ({ id, canal }) => `/whatsapp/chat-oficial?chat=${id}&canal=${canal}`,
})

/**
 * Leaves out the ids of conversation and author, which the page isn't sent.
 */
const shown = ({ conversacion_id: _, usuario_id: __, ...message }: StoredScheduled) => message

export default [
  get(
    'whatsapp.chat-oficial.conversacion.mensajes-programados',
    onConversation('mensajes-programados'),
    ({ user, params }) => {
      const messages = scheduledFor(askedConversation(user, params.conversacion), false)
      return { success: true, mensajes: messages.map(shown) }
    },
  ),

  post(
    'whatsapp.chat-oficial.conversacion.programar-mensaje',
    onConversation('programar-mensaje'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      // A conversation without a channel counts as WhatsApp, as it does in isShut.
      const message = schedule(conversation, user, conversation.canal ?? 'whatsapp')
      const para = shownMoment(message.programado_para)
      tellHistory(conversation, user, 'mensaje_programado', { metadata: { accion: 'programar', para } })
      return { success: true, mensaje_programado: shown(message) }
    },
  ),

  del(
    'whatsapp.mensaje-programado.cancelar',
    { permission: [MAY.readInbox, MAY.readGateway], path: '/whatsapp/mensaje-programado/{mensaje}' },
    ({ user, params }) => {
      const message = scheduledMessages.findOrFail(params.mensaje)
      const isOfGateway = message.canal === 'textmebot'
      // The route names both permissions, so the one for this message's inbox is checked here:
      // whoever reads only the gateway can't cancel a message of the official inbox.
      if (!permissionsOf(user).includes(isOfGateway ? MAY.readGateway : MAY.readInbox)) throw forbidden()
      const asked = isOfGateway ? askedGatewayConversation : askedConversation
      // Looked up with the user for gateway messages too, although their id isn't used afterwards:
      // the permission covers an inbox, not each conversation in it.
      const { id } = asked(user, message.conversacion_id)
      if (message.estado !== 'pendiente') throw refused('Este mensaje ya no está pendiente.')
      // The work planned for its time isn't withdrawn. It still runs, finds a state other than
      // pendiente and returns without sending or notifying.
      scheduledMessages.update(message.id, { estado: 'cancelado' })
      if (!isOfGateway) tellHistory({ id }, user, 'mensaje_programado', { metadata: { accion: 'cancelar' } })
      return { success: true }
    },
  ),
]
