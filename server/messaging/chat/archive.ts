/*
 * Lets staff search all their conversations at once and download one of them as a text file. Both
 * take their messages from what the reader may see, so neither shows more than the chat itself.
 * Titles and authors are likewise worked out for the person who asks.
 */
import { DELETED_TEXT } from '@/messaging/model/chat'
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { shownMoment } from '../../core/days'
import type { Saved } from '../../core/records'
import { download } from '../../core/replies'
import { fold } from '../../core/text'
import { nameOf, shownPerson } from './people'
import { chats, participantOf, type StoredMessage } from './records'
import { seenBy, titleFor } from './shown'
import { ask, askIn, TEAM } from './sides'

const SHORTEST = 2
const FOUND = 50

/**
 * Writes one message as one entry: moment, author, text. A file appears as its name in brackets,
 * and empty parts drop out before joining. A deleted message keeps its entry, but neither its text
 * nor its file names.
 */
function lineOf({
  autor,
  contenido,
  archivos,
  metadata,
  es_sistema,
  eliminado_at,
  created_at,
}: Saved<StoredMessage>) {
  const place = metadata?.latitud ? `${metadata.latitud},${metadata.longitud}` : undefined
  const parts = [contenido, ...archivos.map(({ nombre }) => `[${nombre}]`), place && `[${place}]`]
  const text = eliminado_at ? DELETED_TEXT : parts.filter(Boolean).join(' ')
  return `${shownMoment(created_at)} ${es_sistema ? '⚙' : `${nameOf(autor)}:`} ${text}`
}

export default [
  ask(TEAM, 'GET', 'buscar-global', ({ me, query }): TeamChatReplies['buscar-global'] => {
    const wanted = fold(query.q)
    // Counted after folding; a single character would match nearly everything.
    if (wanted.length < SHORTEST) return { mensajes: [] }
    const isMeant = ({ contenido, eliminado_at }: StoredMessage) =>
      !eliminado_at && fold(contenido).includes(wanted)
    return {
      mensajes: chats
        .where(chat => participantOf(chat, me) !== undefined)
        .flatMap(chat =>
          seenBy(chat, me)
            .filter(isMeant)
            .map(message => ({ chat, message })),
        )
        .sort((one, other) => other.message.id - one.message.id)
        .slice(0, FOUND)
        .map(({ chat, message: { id, contenido, autor, created_at } }) => ({
          id,
          conversacion_id: chat.id,
          conversacion_titulo: titleFor(chat, me),
          contenido,
          created_at,
          ...authorOf(autor, me),
        })),
    }
  }),

  askIn(TEAM, 'GET', 'exportar', ({ me, chat }) => {
    // The title also becomes the file name, so a conversation without one gets its number instead.
    const title = titleFor(chat, me) ?? `Conversación ${chat.id}`
    const lines = seenBy(chat, me).map(lineOf)
    // Editors of Windows take it for another alphabet without the mark.
    const text = `\uFEFF${[title, '', ...lines].join('\r\n')}\r\n`
    // Characters that file names can't hold become hyphens: "Turno 1/2" is saved as "Turno
    // 1-2.txt".
    return download(text, `${title.replace(/[/\\:*?"<>|]/g, '-')}.txt`, 'text/plain; charset=utf-8')
  }),
]

/**
 * Passes on just the two author fields, not everything known of the person.
 */
function authorOf(autor: ReceiptKey, reader: ReceiptKey) {
  const { usuario, usuario_cliente } = shownPerson(autor, reader)
  return { usuario, usuario_cliente }
}
