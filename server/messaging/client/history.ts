/*
 * Keeps a log of what happened to each conversation and serves it, newest first. Other modules add
 * entries through tellHistory; the route reads them back for a conversation the user may open.
 * Entries hold the id of the person, and the name is looked up on reading, so it is the current
 * one.
 */
import { fullName } from '@/lib/people'
import type { InboxActivity } from '@/messaging/model/clientData'
import { collection } from '../../core/records'
import { get } from '../../core/routes'
import { users } from '../../core/staff'
import { onConversation } from '../officialInbox/conversationPath'
import { askedConversation } from '../officialInbox/records'

type Entry = Omit<InboxActivity, 'user' | 'created_at'> & {
  conversacion_id: number
  usuario_id: number | null
}
const entries = collection<Entry>('inbox_historial')

type Doer = { id: number } | null

/** Writes down what happened to a conversation; `by` nobody, where a rule or the clock did it. */
export function tellHistory(
  conversation: { id: number },
  by: Doer,
  tipo: string,
  told: Pick<Entry, 'metadata' | 'descripcion'>,
) {
  // The fixed fields come after the spread, so nothing in `told` can replace them.
  entries.create({ ...told, tipo, conversacion_id: conversation.id, usuario_id: by?.id ?? null })
}

const MOST = 50

export default get(
  'whatsapp.chat-oficial.conversacion.actividades',
  onConversation('actividades'),
  ({ user, params, query }) => {
    const { id } = askedConversation(user, params.conversacion)
    // A missing, zero or unreadable limit becomes 50, and 200 is cut to 50, while 10 stays 10.
    const limit = Math.min(Number(query.limit) || MOST, MOST)
    // Entries are stored in order of creation, so the last ones are the newest. They are cut first
    // and then turned round.
    const actividades = entries
      .where({ conversacion_id: id })
      .slice(-limit)
      .reverse()
      .map(({ conversacion_id: _, usuario_id, ...entry }): InboxActivity => {
        const doer = users.find(usuario_id)
        return { ...entry, user: doer ? { nombre: fullName(doer) } : null }
      })
    return { success: true, actividades }
  },
)
