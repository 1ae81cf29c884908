import { now } from '../../core/clock'
import { shownMoment } from '../../core/days'
import { due } from '../../core/due'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { del, get, post } from '../../core/routes'
import { date, max, optional, required, validate } from '../../core/validation'
import { notify } from '../../shell/notify'
import { askedConversation, gatewayConversations, ONE, PERMISSION } from './records'

type Snooze = {
  id: number
  conversacion_id: number
  snooze_until: string
  motivo: string | null
  usuario_id: number
  /** The number of the work that ends it. */
  aviso?: number
}
const snoozes = collection<Snooze>('textmebot_pospuestas')

const snoozeOf = ({ id }: { id: number }) => snoozes.first({ conversacion_id: id })

const shown = ({ id, snooze_until, motivo }: Snooze) => ({
  ...{ id, snooze_until, motivo },
  snooze_until_human: shownMoment(snooze_until),
})

/** Whoever put the conversation aside hears that its time has come. */
const awakening = due<{ pospuesta_id: number }>('textmebot.pospuesta', ({ pospuesta_id }) => {
  const snooze = snoozes.find(pospuesta_id)
  const conversation = gatewayConversations.find(snooze?.conversacion_id)
  if (!snooze || !conversation) return
  snoozes.remove(snooze.id)
  const { nombre_contacto, telefono } = conversation
  notify({
    tipo: 'info',
    titulo: 'Conversación pospuesta',
    mensaje: [nombre_contacto || telefono, snooze.motivo].filter(Boolean).join(': '),
    url: `/textmebot/chat?telefono=${telefono}`,
    usuario_id: snooze.usuario_id,
  })
})

function wake(conversation: { id: number }) {
  const snooze = snoozeOf(conversation)
  if (!snooze) return
  awakening.cancel(snooze.aviso)
  snoozes.remove(snooze.id)
}

const guard = { permission: PERMISSION }

export default [
  get('textmebot.snooze-estado', { path: `${ONE}/snooze-estado`, ...guard }, ({ user, params }) => {
    const snooze = snoozeOf(askedConversation(user, params.conversacion))
    return { success: true, tiene_snooze: snooze !== undefined, snooze: snooze ? shown(snooze) : null }
  }),

  post('textmebot.snooze', { path: `${ONE}/snooze`, ...guard }, ({ user, params }) => {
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
    return { success: true, snooze: shown(snoozes.update(snooze.id, { aviso })) }
  }),

  del('textmebot.cancelar-snooze', { path: `${ONE}/snooze`, ...guard }, ({ user, params }) => {
    wake(askedConversation(user, params.conversacion))
    return { success: true }
  }),
]
