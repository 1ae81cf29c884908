import type { Channel } from '@/messaging/model/officialInbox'
import type { ScheduledMessage, ScheduledState } from '@/messaging/model/scheduledMessages'
import { now } from '../core/clock'
import { due } from '../core/due'
import { collection } from '../core/records'
import { refused } from '../core/refusals'
import { type StaffUser, users } from '../core/staff'
import { date, max, oneOf, required, validate } from '../core/validation'
import { notify } from '../shell/notify'

/** Messages of both inboxes wait in one list: their ids say by themselves which one is to be cancelled. */
export type StoredScheduled = Omit<ScheduledMessage, 'contenido' | 'estado'> & {
  canal: Channel | 'textmebot'
  contenido: { body: string }
  estado: ScheduledState
  conversacion_id: number
  usuario_id: number
}
export const scheduledMessages = collection<StoredScheduled>('inbox_programados')

/** "Mañana vamos" is wrong by then, such as where its company was deactivated. In ms. */
const MOST_LATE = 12 * 3_600_000

type Conversation = { id: number; nombre_contacto?: string | null; telefono?: string | null }

type ScheduleKind<Kind extends Conversation> = {
  work: string
  find: (id: number | undefined) => Kind | undefined
  /** Why nothing can go out right now. */
  hindrance: (conversation: Kind) => string | undefined
  send: (author: StaffUser, conversation: Kind, text: string) => void
  /** What became of a message. */
  ended?: (conversation: Kind, author: StaffUser, isSent: boolean) => void
  /** Who hears that one didn't go out, and where the conversation is read. */
  heir: (author: number, conversation: Kind) => number
  addressOf: (conversation: Kind) => string
}

/** The messages that one inbox sends at their time. */
export function schedulesOf<Kind extends Conversation>(kind: ScheduleKind<Kind>) {
  const sending = due<{ programado_id: number }>(kind.work, ({ programado_id }) => {
    const planned = scheduledMessages.find(programado_id)
    const conversation = kind.find(planned?.conversacion_id)
    const author = users.find(planned?.usuario_id)
    if (planned?.estado !== 'pendiente' || !conversation || !author) return
    const isStale = now() - Date.parse(planned.programado_para) > MOST_LATE
    const error = isStale ? 'No pudo salir a su hora: prográmalo otra vez.' : kind.hindrance(conversation)
    if (error) {
      scheduledMessages.update(planned.id, { estado: 'fallido', error })
      const { nombre_contacto, telefono } = conversation
      notify({
        tipo: 'warning',
        titulo: 'Mensaje programado sin enviar',
        mensaje: `${nombre_contacto || telefono}: ${error}`,
        url: kind.addressOf(conversation),
        usuario_id: kind.heir(author.id, conversation),
      })
    } else {
      kind.send(author, conversation, planned.contenido.body)
      scheduledMessages.update(planned.id, { estado: 'enviado' })
    }
    kind.ended?.(conversation, author, !error)
  })

  /** As the request asks. */
  return (conversation: Kind, user: StaffUser, canal: StoredScheduled['canal']): StoredScheduled => {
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
      ...{ canal, tipo_mensaje, contenido },
      programado_para: new Date(programado_para).toISOString(),
      estado: 'pendiente',
    })
    // If it is cancelled, its time finds nothing to send.
    sending.at(message.programado_para, { programado_id: message.id })
    return message
  }
}

/** The latest first. */
export const scheduledFor = (conversation: { id: number }, isOfGateway: boolean): StoredScheduled[] =>
  scheduledMessages
    .where(one => one.conversacion_id === conversation.id && (one.canal === 'textmebot') === isOfGateway)
    .sort((one, other) => other.programado_para.localeCompare(one.programado_para))
