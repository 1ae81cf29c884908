/*
 * Gives each side its conversations, unread total, contacts, pages of messages and search, and
 * notes how far somebody has received or read. `reading` builds the same routes for each entry of
 * `SIDES`. Messages are first narrowed by `seenBy` to what the person may see, then put in his
 * terms by `shownMessage`. Receipts go through `reached`, which is told which of the participant's
 * two marks is meant.
 */
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import { personOfKey } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'
import { fold } from '../../core/text'
import { integer, list, max, required, validate } from '../../core/validation'
import { contactsFor } from './contacts'
import { tellOpen } from './news'
import { nameOf } from './people'
import { chats, messages, messagesIn, participantOf, type StoredChat } from './records'
import { seenBy, shownChat, shownMessage, unreadOf } from './shown'
import { ask, askIn, SIDES, type Side } from './sides'
import { reached } from './writing'

/**
 * Messages on a page unless the request says otherwise, the most it may ask for, and the most
 * results of a search.
 */
const PAGE = 50
const MOST = 200
const FOUND = 50

/** A conversation that somebody only opened appears to the other once there is something to read. */
function isListed(chat: StoredChat, me: ReceiptKey): boolean {
  // The list and the unread total both ask here, so an archived conversation is missing from both.
  const participant = participantOf(chat, me)
  if (!participant || participant.archivado) return false
  // An empty direct conversation is listed only for whoever created it; groups and tickets are
  // listed even when empty.
  return chat.tipo !== 'directa' || chat.creado_por === me || messagesIn(chat.id).length > 0
}

/** Those with the latest news come first. */
function listFor(me: ReceiptKey) {
  const rows = chats.where(chat => isListed(chat, me)).map(chat => shownChat(chat, me))
  // Without a last message the creation counts. A row with neither goes to the end, since empty
  // text sorts lowest and the order is descending.
  const momentOf = (row: (typeof rows)[number]) => row.ultimo_mensaje_at ?? row.created_at ?? ''
  return rows.sort((a, b) => momentOf(b).localeCompare(momentOf(a)))
}

/**
 * Whole numbers are pulled to the nearest bound and anything else gives the usual value. For
 * `per_page`, "500" gives 200, "0" gives 1, and "abc" or "2.5" gives 50.
 */
const within = (sent: unknown, least: number, most: number, usual: number) => {
  const value = Number(sent ?? usual)
  return Number.isInteger(value) ? Math.min(most, Math.max(least, value)) : usual
}

const reading = (side: Side) => [
  ask(side, 'GET', 'conversaciones', ({ me }): ChatReplies['conversaciones'] => ({ data: listFor(me) })),

  ask(side, 'GET', 'no-leidos', ({ me }): ChatReplies['no-leidos'] => ({
    total: chats.where(chat => isListed(chat, me)).reduce((total, chat) => total + unreadOf(chat, me), 0),
  })),

  ask(side, 'GET', 'contactos', ({ me, query }): ChatReplies['contactos'] => ({
    contactos: contactsFor(me, String(query.search ?? '')),
  })),

  // Pages count from the newest message. `antes_de` doesn't shift when another one arrives.
  askIn(side, 'GET', 'mensajes', ({ me, chat, query }): ChatReplies['mensajes'] => {
    const size = within(query.per_page, 1, MOST, PAGE)
    // A missing `antes_de` becomes NaN, which is falsy like 0, so no limit applies. Comparing ids
    // works as a limit in time because they only grow.
    const before = Number(query.antes_de)
    const seen = seenBy(chat, me).filter(({ id }) => !before || id < before)
    // At least 1, so that an empty conversation is page 1 of 1.
    const last_page = Math.max(1, Math.ceil(seen.length / size))
    const page = within(query.page, 1, Number.MAX_SAFE_INTEGER, 1)
    // With 120 messages and a size of 50, page 1 holds the newest 50 and page 3 the oldest 20. A
    // page past the last one is empty.
    const data = seen
      .toReversed()
      .slice((page - 1) * size, page * size)
      .map(message => shownMessage(chat, message, me))
    return { data, current_page: page, last_page, total: seen.length }
  }),

  askIn(side, 'GET', 'buscar-mensajes', ({ me, chat, query }): ChatReplies['buscar-mensajes'] => {
    // A blank search finds nothing; without this check it would match every message, as any text
    // includes the empty one.
    const wanted = fold(query.q).trim()
    const found = wanted
      ? seenBy(chat, me).filter(
          ({ contenido, eliminado_at }) => !eliminado_at && fold(contenido).includes(wanted),
        )
      : []
    // Cut from the end: of 80 matches the last 50 remain.
    return { mensajes: found.slice(-FOUND).map(message => shownMessage(chat, message, me)) }
  }),

  askIn(side, 'POST', 'marcar-leido', ({ me, chat }) => {
    reached(chat, me, 'leido_hasta')
    return { success: true }
  }),

  askIn(side, 'POST', 'acusar-recibo', ({ me, chat }) => {
    reached(chat, me, 'recibido_hasta')
    return { success: true }
  }),

  ask(side, 'POST', 'acusar-recibo-global', ({ me }) => {
    // Taking part is enough here, unlike in `isListed`, so archived conversations get their
    // receipt too.
    for (const chat of chats.where(one => participantOf(one, me) !== undefined))
      reached(chat, me, 'recibido_hasta')
    return { success: true }
  }),

  askIn(side, 'POST', 'tipeando', ({ me, chat }) => {
    const { tipo, id } = personOfKey(me)
    // In a closed conversation nobody is told, yet the request succeeds.
    if (chat.estado !== 'cerrada')
      tellOpen(chat, '.usuario.tipeando', { usuario_id: id, tipo_usuario: tipo, nombre_usuario: nameOf(me) })
    return { success: true }
  }),

  askIn(side, 'POST', 'status-mensajes', ({ me, chat }): ChatReplies['status-mensajes'] => {
    const { mensaje_ids } = validate({ mensaje_ids: [required, list, max(50)], 'mensaje_ids.*': [integer] })
    const asked = (mensaje_ids as number[]).map(id => messages.find(id))
    // Ids that are unknown, from another conversation or of somebody else's message are left out
    // without an error.
    const own = asked.filter(message => message?.conversacion_id === chat.id && message.autor === me)
    return {
      statuses: Object.fromEntries(
        own.map(message => {
          const { leido_por, entregado_por } = shownMessage(chat, message!, me)
          return [message!.id, { leido_por: leido_por!, entregado_por: entregado_por! }]
        }),
      ),
    }
  }),
]

export default SIDES.map(reading)
