/*
 * Lets staff put a conversation aside until a chosen moment, see that state and cancel it. The
 * shared snoozesOf keeps the records and calls awake when the time comes; the routes add the
 * access check and the history entries. Putting aside, cancelling and waking each leave their own
 * accion in the history.
 */
import { del, get, post } from '../../core/routes'
import { notify } from '../../shell/notify'
import { tellHistory } from '../client/history'
import { heirOf } from '../ownChats'
import { snoozesOf } from '../snoozes'
import { onConversation } from './conversationPath'
import { askedConversation, inboxConversations, isOpenTo } from './records'

/**
 * The zone is fixed, so the shown hour doesn't depend on where the server runs, and h23 writes
 * midnight as 00 rather than 24.
 */
const clock = new Intl.DateTimeFormat('es-CL', {
  timeZone: 'America/Santiago',
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
})

const snoozes = snoozesOf({
  records: 'inbox_pospuestas',
  work: 'inbox.pospuesta',
  shownUntil: moment => clock.format(new Date(moment)),
  // Whoever put the conversation aside hears of it, or who took it over since.
  awake: ({ conversacion_id, motivo, usuario_id }) => {
    // The conversation may be gone by the time the snooze ends; then there is nobody to tell and
    // nothing to record.
    const conversation = inboxConversations.find(conversacion_id)
    if (!conversation) return
    // The user is null because time ended the snooze, not a person.
    tellHistory(conversation, null, 'snooze', { metadata: { accion: 'completar' } })
    const { id, canal, nombre_contacto, username, telefono } = conversation
    // Missing parts drop out with their separator: a contact Rosa with motivo 'pago' gives 'Rosa:
    // pago', and without a motivo just 'Rosa'.
    notify({
      tipo: 'info',
      titulo: 'Conversación pospuesta',
      mensaje: [nombre_contacto || username || telefono, motivo].filter(Boolean).join(': '),
      url: `/whatsapp/chat-oficial?chat=${id}&canal=${canal}`,
      usuario_id: heirOf(usuario_id, conversation, isOpenTo),
    })
  },
})

export default [
  get(
    'whatsapp.chat-oficial.conversacion.snooze-estado',
    onConversation('snooze-estado'),
    ({ user, params }) => snoozes.state(askedConversation(user, params.conversacion)),
  ),

  post('whatsapp.chat-oficial.conversacion.snooze', onConversation('snooze'), ({ user, params }) => {
    const conversation = askedConversation(user, params.conversacion)
    // The snooze is put before the history is written, so a refused one, such as a date in the
    // past, leaves no entry.
    const answer = snoozes.put(conversation, user)
    const hasta = answer.snooze.snooze_until_human
    tellHistory(conversation, user, 'snooze', { metadata: { accion: 'aplicar', hasta } })
    return answer
  }),

  del(
    'whatsapp.chat-oficial.conversacion.cancelar-snooze',
    onConversation('cancelar-snooze'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      // History is written only when wake reports that it ended something. The route answers
      // success in both cases, so cancelling twice does no harm.
      if (snoozes.wake(conversation))
        tellHistory(conversation, user, 'snooze', { metadata: { accion: 'cancelar' } })
      return { success: true }
    },
  ),
]
