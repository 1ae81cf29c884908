/*
 * Takes in what people send to a conversation: text, internal notes, files, places and reactions;
 * it also opens direct conversations. The handlers for new messages validate their input and make
 * a draft of it, which `sent` stores through `say` and returns as the sender sees it. Reactions
 * take another way: they change a message that `askedMessage` has found. `sending` builds the same
 * routes for each entry of `SIDES`.
 */
import { idsOf, personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'
import { fileKindOf, MESSAGE_KINDS } from '@/messaging/model/messageKinds'
import { notFound, refused } from '../../core/refusals'
import { storePrivate } from '../../core/storage'
import {
  file,
  integer,
  list,
  max,
  number,
  optional,
  type Rule,
  required,
  validate,
  wantedState,
} from '../../core/validation'
import { askedContact } from './contacts'
import { linkPreviewOf, mentionedIn } from './foundInText'
import { messages, participantOf, type StoredChat, type StoredFile } from './records'
import { canSee, seenBy, shownChat, shownMessage } from './shown'
import { type AskedChat, ask, askIn, SIDES, type Side } from './sides'
import { type Draft, directChat, mustBeWritable, say } from './writing'

/**
 * Limits of one message: the length of its text, the number of its files and the size of each
 * file.
 */
export const TEXT = 10_000
const FILES = 5
const KILOBYTES = 50_000

/** The message that is answered, if it stands in the same conversation and the person knows it. */
function answered(chat: StoredChat, me: ReceiptKey): number | null {
  const { respuesta_a_id } = validate({ respuesta_a_id: [optional, integer] })
  if (!respuesta_a_id) return null
  // Looking through `seenBy` refuses a message of another conversation, or one hidden from this
  // person, in the same words as one that is gone.
  if (!seenBy(chat, me).some(({ id }) => id === respuesta_a_id))
    throw refused('El mensaje que respondes ya no está.')
  return respuesta_a_id
}

const kindOf = (files: readonly File[]) => {
  // The set leaves one entry per kind. Files of a single kind give the message that kind, while an
  // image beside a PDF makes it a document, as does an empty list.
  const kinds = new Set(files.map(({ type }) => fileKindOf(type)))
  const [kind = 'document'] = kinds
  return MESSAGE_KINDS[kinds.size > 1 ? 'document' : kind].chatName
}

/** Only people of the conversation, and only as the text names them. */
function mentions(chat: StoredChat, me: ReceiptKey, text: string) {
  // For customers the mentions are found in the text itself; only staff send a list of them.
  if (personOfKey(me).tipo !== 'interno') return mentionedIn(chat, text)
  const { menciones } = validate({
    menciones: [optional, list, max(50)],
    'menciones.*.id': [required, integer],
    'menciones.*.nombre': [required, max(200)],
  })
  return (menciones ?? []).filter(
    ({ id, nombre }) => chat.participantes.some(one => one.id === id) && text.includes(`@${nombre}`),
  )
}

function sent({ me, chat }: AskedChat, draft: Draft): ChatReplies['enviar-mensaje'] {
  // Comes before `say`, so a refusal leaves nothing stored.
  mustBeWritable(chat, me)
  const message = say(chat, me, draft)
  return { mensaje: shownMessage(chat, message, me) }
}

const sending = (side: Side) => [
  ask(side, 'POST', 'crear-directa', ({ me }): ChatReplies['crear-directa'] => ({
    conversacion: shownChat(directChat(me, askedContact(me)), me),
  })),

  askIn(side, 'POST', 'enviar-mensaje', asked => {
    const { contenido } = validate({ contenido: [required, max(TEXT)] }, { labels: { contenido: 'mensaje' } })
    return sent(asked, {
      contenido,
      respuesta_a_id: answered(asked.chat, asked.me),
      menciones: mentions(asked.chat, asked.me, contenido),
      link_preview: linkPreviewOf(contenido),
    })
  }),

  askIn(side, 'POST', 'nota-interna', asked => {
    const { contenido } = validate({ contenido: [required, max(TEXT)] }, { labels: { contenido: 'nota' } })
    return sent(asked, { contenido, es_nota_interna: true })
  }),

  askIn(side, 'POST', 'enviar-adjunto', async asked => {
    const { archivos, contenido } = validate(
      {
        archivos: [required, list, max(FILES)],
        'archivos.*': [required, file, max(KILOBYTES)],
        contenido: [optional, max(TEXT)],
      },
      { labels: { 'archivos.*': 'archivo', contenido: 'mensaje' } },
    )
    // `sent` checks this again, but only after the files are in the store. Checking it here,
    // together with the answered message, keeps a refusal from leaving files behind that belong to
    // no message.
    mustBeWritable(asked.chat, asked.me)
    const respuesta_a_id = answered(asked.chat, asked.me)
    const files = archivos as File[]
    const kept: StoredFile[] = []
    // One after another, so the ids follow the order of sending: the first file gets 1, the second
    // 2. They are unique only within the message.
    for (const one of files)
      kept.push({
        id: kept.length + 1,
        ruta: await storePrivate(one, 'chat'),
        nombre: one.name,
        bytes: one.size,
      })
    return sent(asked, {
      tipo_mensaje: kindOf(files),
      contenido: contenido ?? null,
      archivos: kept,
      respuesta_a_id,
    })
  }),

  askIn(side, 'POST', 'enviar-ubicacion', asked => {
    const { latitud, longitud, nombre, direccion } = validate({
      latitud: [required, number, between(90)],
      longitud: [required, number, between(180)],
      nombre: [optional, max(255)],
      direccion: [optional, max(500)],
    })
    // The name of the place serves as the text of the message, and the coordinates go into
    // `metadata`.
    return sent(asked, {
      tipo_mensaje: 'ubicacion',
      contenido: nombre ?? null,
      metadata: { latitud, longitud, direccion: direccion ?? null },
    })
  }),

  askIn(
    side,
    'POST',
    'toggle-reaccion',
    asked => {
      const { me } = asked
      const { emoji } = validate({ emoji: [required, max(16)] })
      const message = askedMessage(asked)
      const isOwn = (one: { persona: ReceiptKey; emoji: string }) => one.persona === me && one.emoji === emoji
      const isWanted = wantedState('puesta', message.reacciones.some(isOwn))
      // The person's same emoji is taken out in either case and added again only if wanted, so it
      // can't stand there twice. His other emojis stay.
      const others = message.reacciones.filter(one => !isOwn(one))
      const reacciones = isWanted ? [...others, { persona: me, emoji }] : others
      messages.update(message.id, { reacciones })
      return {
        action: isWanted ? 'added' : 'removed',
        reaccion: { emoji, ...idsOf(personOfKey(me)) },
      } satisfies ChatReplies['toggle-reaccion']
    },
    'mensajes/{mensaje}/toggle-reaccion',
  ),
]

/**
 * `check` gives false for a good value and the message for a bad one. The limit itself is allowed:
 * with 90, -90 passes and 90.5 doesn't. What isn't a number passes too, as NaN is never greater,
 * so `number` must stand before this rule. Declaring it below its use works because the handler
 * calls it only when a request comes in.
 */
const between = (most: number): Rule => ({
  check: (value: unknown) => Math.abs(Number(value)) > most && 'La ubicación no es válida.',
})

/** A message of the conversation that the person can read and that wasn't deleted. */
export function askedMessage({ me, chat, params }: AskedChat) {
  // The id comes from the path and may belong to any conversation, hence the comparison with
  // `chat`. An unknown id fails that comparison first, so `canSee` never gets an undefined
  // message. Unknown, foreign, hidden and deleted messages all get the same answer.
  const message = messages.find(params.mensaje)
  const isThere =
    message?.conversacion_id === chat.id && canSee(message, participantOf(chat, me)!) && !message.eliminado_at
  if (!isThere) throw notFound('Este mensaje ya no está.')
  return message
}

export default SIDES.map(sending)
