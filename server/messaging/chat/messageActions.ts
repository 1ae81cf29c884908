/*
 * Handles what people do to a single message: pin, mark as favourite, edit, delete, forward and
 * read its thread. onMessage registers each operation and hands its handler the chat together with
 * the message asked for. Handlers check ownership and state first, then write the record, and
 * those that edit or delete finally tell the readers. Stored files can be shared between messages,
 * so deleting one message doesn't always remove its file.
 */
import { personOfKey } from '@/messaging/model/chatPeople'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'
import { nowIso } from '../../core/clock'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { removePrivate } from '../../core/storage'
import { integer, list, max, required, validate, wantedState } from '../../core/validation'
import { linkPreviewOf } from './foundInText'
import { readersOf, tellOpen, tellPeople } from './news'
import { chatFor, messages, type StoredFile, type StoredMessage } from './records'
import { askedMessage, TEXT } from './sending'
import { answersTo, shownMessage } from './shown'
import { type AskedChat, askIn, type Side, SUPPORT, TEAM } from './sides'
import { mustBeWritable, say } from './writing'

const FORWARDED = 10

type AskedMessage = AskedChat & { message: Saved<StoredMessage> }

/**
 * Builds on askIn, which supplies the person and the chat, and adds the message before calling
 * `handle`. The operation also ends the path: "hilo" is served under mensajes/{mensaje}/hilo.
 */
export const onMessage = (
  side: Side,
  method: Parameters<typeof askIn>[1],
  operation: string,
  handle: (asked: AskedMessage) => unknown,
) =>
  askIn(
    side,
    method,
    operation,
    asked => handle({ ...asked, message: askedMessage(asked) }),
    `mensajes/{mensaje}/${operation}`,
  )

/**
 * System lines carry as author the person who caused them, such as whoever created a group.
 * Without the second test he could rewrite or delete them.
 */
function mustBeOwn({ me, message }: AskedMessage) {
  if (message.autor !== me || message.es_sistema) throw forbidden('Este mensaje no es tuyo.')
}

const pin = (side: Side) =>
  onMessage(side, 'POST', 'toggle-fijado', ({ me, chat, message }): TeamChatReplies['toggle-fijado'] => {
    mustBeWritable(chat, me)
    const isPinned = wantedState('fijado', message.fijado_at !== null)
    // Pinning a message that is pinned already keeps its first time instead of moving it to now.
    const fijado_at = isPinned ? (message.fijado_at ?? nowIso()) : null
    messages.update(message.id, { fijado_at })
    return { fijado_at }
  })

/** Forwarded messages share the stored file: it goes with the last of them. */
function discard(files: readonly StoredFile[]) {
  // A message forwarded to two chats leaves three records with the same ruta. The file stays while
  // one of them still lists it.
  for (const { ruta } of files) {
    const isUsed = messages.first(({ archivos }) => archivos.some(one => one.ruta === ruta))
    if (!isUsed) removePrivate(ruta)
  }
}

/**
 * Pinning is registered for both sides; the operations after it belong to the team alone.
 */
export default [
  [TEAM, SUPPORT].map(pin),

  onMessage(TEAM, 'POST', 'toggle-favorito', ({ me, message }): TeamChatReplies['toggle-favorito'] => {
    const es_favorito = wantedState('favorito', message.favorito_de.includes(me))
    // Oneself is taken out first and then added if wanted, so repeating the request never enters a
    // person twice.
    const others = message.favorito_de.filter(person => person !== me)
    messages.update(message.id, { favorito_de: es_favorito ? [...others, me] : others })
    return { es_favorito }
  }),

  onMessage(TEAM, 'PUT', 'editar-mensaje', (asked): TeamChatReplies['editar-mensaje'] => {
    const { me, chat, message } = asked
    mustBeOwn(asked)
    mustBeWritable(chat, me)
    if (message.tipo_mensaje !== 'texto' || message.encuesta)
      throw refused('Solo los mensajes de texto se pueden editar.')
    const { contenido } = validate({ contenido: [required, max(TEXT)] }, { labels: { contenido: 'mensaje' } })
    const editado_at = nowIso()
    const menciones = message.menciones.filter(({ nombre }) => contenido.includes(`@${nombre}`))
    const link_preview = linkPreviewOf(contenido)
    const edited = messages.update(message.id, { contenido, editado_at, menciones, link_preview })
    const readers = readersOf(chat, edited)
    const change = { mensaje_id: edited.id, contenido, editado_at }
    tellOpen(chat, '.mensaje.editado', change, readers)
    // People are told outside the open conversation too, so this event has to say which chat it
    // belongs to.
    tellPeople(readers, '.mensaje.editado', { conversacion_id: chat.id, ...change })
    return { mensaje: shownMessage(chat, edited, me) }
  }),

  onMessage(TEAM, 'DELETE', 'eliminar-mensaje', (asked): TeamChatReplies['eliminar-mensaje'] => {
    const { me, chat, message } = asked
    mustBeOwn(asked)
    const eliminado_at = nowIso()
    // The record stays with its id and a deletion time, while its content and everything attached
    // to it are emptied.
    const deleted = messages.update(message.id, {
      eliminado_at,
      contenido: null,
      archivos: [],
      metadata: null,
      encuesta: null,
      menciones: [],
      reacciones: [],
      link_preview: null,
      fijado_at: null,
    })
    // Has to follow the update: as long as this message lists the file, discard finds it in use
    // and keeps it.
    discard(message.archivos)
    const readers = readersOf(chat, deleted)
    const mark = { mensaje_id: deleted.id, eliminado_at }
    tellOpen(chat, '.mensaje.eliminado', { ...mark, eliminado_por: personOfKey(me).id }, readers)
    tellPeople(readers, '.mensaje.eliminado', { conversacion_id: chat.id, ...mark })
    return { success: true }
  }),

  onMessage(TEAM, 'POST', 'reenviar-mensaje', ({ me, message }): TeamChatReplies['reenviar-mensaje'] => {
    const { conversacion_ids } = validate({
      conversacion_ids: [required, list, max(FORWARDED)],
      'conversacion_ids.*': [required, integer],
    })
    // The copies carry no note flag, so a forwarded note would turn into an ordinary message.
    if (message.es_nota_interna) throw refused('Las notas internas no se reenvían.')
    if (message.encuesta) throw refused('Las encuestas no se reenvían.')
    // Repeated ids count once: [5, 5, 7] gives two messages, not three.
    const targets = [...new Set(conversacion_ids)].map(id => chatFor(me, id))
    // All of them, or none.
    for (const chat of targets) mustBeWritable(chat, me)
    // Mentions, reactions, favourites and the pin stay behind with the original. The files are
    // listed again by the same path, not stored a second time.
    const { tipo_mensaje, contenido, archivos, metadata, link_preview } = message
    const draft = { tipo_mensaje, contenido, archivos, metadata, link_preview, reenviado: true }
    return { mensajes: targets.map(chat => shownMessage(chat, say(chat, me, draft), me)) }
  }),

  onMessage(TEAM, 'GET', 'hilo', ({ me, chat, message }): TeamChatReplies['hilo'] => ({
    mensajes: answersTo(message).map(answer => shownMessage(chat, answer, me)),
  })),
]
