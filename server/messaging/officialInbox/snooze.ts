import type { ConversationSnooze } from '@/messaging/model/officialInbox'
import { now } from '../../core/clock'
import { due } from '../../core/due'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { del, get, post } from '../../core/routes'
import { date, max, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { tellHistory } from '../client/history'
import { onConversation } from './conversationPath'
import { askedConversation, heirOf, inboxConversations } from './records'

type Snooze = {
  id: number
  conversacion_id: number
  snooze_until: string
  motivo: string | null
  usuario_id: number
  /** The number of the work that ends it. */
  aviso?: number
}
const snoozes = collection<Snooze>('inbox_pospuestas')

const snoozeOf = (conversation: { id: number }) => snoozes.first({ conversacion_id: conversation.id })

const clock = new Intl.DateTimeFormat('es-CL', {
  timeZone: 'America/Santiago',
  weekday: 'short',
  day: 'numeric',
  month: 'short',
  hour: '2-digit',
  minute: '2-digit',
  hourCycle: 'h23',
})
const shownSnooze = ({ id, snooze_until, motivo }: Snooze): ConversationSnooze => ({
  id,
  snooze_until,
  snooze_until_human: clock.format(new Date(snooze_until)),
  motivo,
})

/** Whoever put the conversation aside hears that its time has come, or who took it over since. */
const awakening = due<{ pospuesta_id: number }>('inbox.pospuesta', ({ pospuesta_id }) => {
  const snooze = snoozes.find(pospuesta_id)
  const conversation = inboxConversations.find(snooze?.conversacion_id)
  if (!snooze || !conversation) return
  snoozes.remove(snooze.id)
  tellHistory(conversation, null, 'snooze', { metadata: { accion: 'completar' } })
  const { id, canal, nombre_contacto, username, telefono } = conversation
  notify({
    tipo: 'info',
    titulo: 'Conversación pospuesta',
    mensaje: [nombre_contacto || username || telefono, snooze.motivo].filter(Boolean).join(': '),
    url: `/whatsapp/chat-oficial?chat=${id}&canal=${canal}`,
    usuario_id: heirOf(snooze.usuario_id, conversation),
  })
})

function wake(conversation: { id: number }) {
  const snooze = snoozeOf(conversation)
  if (!snooze) return
  awakening.cancel(snooze.aviso)
  snoozes.remove(snooze.id)
}

export default [
  get(
    'whatsapp.chat-oficial.conversacion.snooze-estado',
    onConversation('snooze-estado'),
    ({ user, params }) => {
      const snooze = snoozeOf(askedConversation(user, params.conversacion))
      return {
        success: true,
        tiene_snooze: snooze !== undefined,
        snooze: snooze ? shownSnooze(snooze) : null,
      }
    },
  ),

  post('whatsapp.chat-oficial.conversacion.snooze', onConversation('snooze'), ({ user, params }) => {
    const { snooze_until, motivo } = validate({
      snooze_until: [required, date],
      motivo: [optional, max(255)],
    })
    const conversation = askedConversation(user, params.conversacion)
    if (Date.parse(snooze_until) <= now()) throw refused('La fecha debe ser posterior a la actual')
    wake(conversation)
    const snooze = snoozes.create({
      conversacion_id: conversation.id,
      snooze_until: new Date(snooze_until).toISOString(),
      motivo: motivo ?? null,
      usuario_id: user.id,
    })
    const aviso = awakening.at(snooze.snooze_until, { pospuesta_id: snooze.id })
    const hasta = clock.format(new Date(snooze.snooze_until))
    tellHistory(conversation, user, 'snooze', { metadata: { accion: 'aplicar', hasta } })
    return { success: true, snooze: shownSnooze(snoozes.update(snooze.id, { aviso })) }
  }),

  del(
    'whatsapp.chat-oficial.conversacion.cancelar-snooze',
    onConversation('cancelar-snooze'),
    ({ user, params }) => {
      const conversation = askedConversation(user, params.conversacion)
      if (snoozeOf(conversation))
        tellHistory(conversation, user, 'snooze', { metadata: { accion: 'cancelar' } })
      wake(conversation)
      return { success: true }
    },
  ),
]
