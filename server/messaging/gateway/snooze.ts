/*
 * Puts gateway conversations aside for a while and brings them back. The routes resolve the
 * conversation through `askedConversation` and pass it to the one `snoozes` object, which does the
 * storing; `awake` is its callback for telling a user that a conversation is back.
 */
import { shownMoment } from '../../core/days'
import { del, get, post } from '../../core/routes'
import { notify } from '../../shell/notify'
import { heirOf } from '../ownChats'
import { MAY } from '../permissions'
import { snoozesOf } from '../snoozes'
import { askedConversation, gatewayConversations, isOpenTo, ONE } from './records'

const snoozes = snoozesOf({
  records: 'textmebot_pospuestas',
  work: 'textmebot.pospuesta',
  shownUntil: shownMoment,
  // Whoever put the conversation aside hears of it, or who took it over since.
  awake: ({ conversacion_id, motivo, usuario_id }) => {
    const conversation = gatewayConversations.find(conversacion_id)
    // Without the conversation there is no name, number or heir to build a notice from, so nobody
    // is told.
    if (!conversation) return
    const { nombre_contacto, telefono } = conversation
    // The name gives way to the number when it is empty, and a missing reason leaves no trailing
    // colon: "Ana" with "Llamar" reads "Ana: Llamar", without a reason just "Ana".
    notify({
      tipo: 'info',
      titulo: 'Conversación pospuesta',
      mensaje: [nombre_contacto || telefono, motivo].filter(Boolean).join(': '),
      url: `/textmebot/chat?telefono=${telefono}`,
      usuario_id: heirOf(usuario_id, conversation, isOpenTo),
    })
  },
})

const guard = { permission: MAY.readGateway }

export default [
  get('textmebot.snooze-estado', { path: `${ONE}/snooze-estado`, ...guard }, ({ user, params }) =>
    snoozes.state(askedConversation(user, params.conversacion)),
  ),

  post('textmebot.snooze', { path: `${ONE}/snooze`, ...guard }, ({ user, params }) =>
    snoozes.put(askedConversation(user, params.conversacion), user),
  ),

  del('textmebot.cancelar-snooze', { path: `${ONE}/snooze`, ...guard }, ({ user, params }) => {
    snoozes.wake(askedConversation(user, params.conversacion))
    return { success: true }
  }),
]
