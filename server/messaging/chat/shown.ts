/*
 * Turns stored conversations and messages into what one participant gets to read, so the same
 * record comes out differently for each reader key. `canSee` decides which messages are listed,
 * quoted or counted as unread, and it needs the reader's seat in the conversation. `shownChat`
 * draws on the rest: it takes the last visible message, has `shownMessage` fill it in, and adds
 * participants and ticket. Nothing here writes to the records; the index of answers is what stays
 * between calls.
 */
import {
  type ChatAttachment,
  type ChatConversation,
  type ChatMessage,
  type ChatParticipant,
  type ChatPoll,
  type ChatTicket,
  DELETED_TEXT,
} from '@/messaging/model/chat'
import { idsOf, personOfKey, type ReceiptKey } from '@/messaging/model/chatPeople'
import type { Saved } from '../../core/records'
import { urlOf } from '../../core/routes'
import { users } from '../../core/staff'
import { fieldTickets, servicePoints } from '../../fieldservice/records'
import { tickets } from '../../support/tickets/records'
import {
  companyOf,
  initialsOf,
  isSameSide,
  isStaff,
  nameOf,
  positionOf,
  recordOf,
  shownPerson,
} from './people'
import {
  messages,
  messagesIn,
  participantOf,
  type StoredChat,
  type StoredFile,
  type StoredMessage,
  type StoredParticipant,
} from './records'

type Message = Saved<StoredMessage>

/** Notes stay with the side that wrote them. */
export const canSee = (
  { id, autor, es_nota_interna }: StoredMessage,
  reader: Pick<StoredParticipant, 'persona' | 've_desde'>,
) => (!es_nota_interna || isSameSide(autor, reader.persona)) && id >= (reader.ve_desde ?? 0)

/** What this participant reads of the conversation, oldest first. */
export const seenBy = (chat: StoredChat, reader: ReceiptKey): Message[] => {
  const participant = participantOf(chat, reader)
  return participant ? messagesIn(chat.id).filter(message => canSee(message, participant)) : []
}

const sizes = new Intl.NumberFormat('es-CL', { maximumFractionDigits: 1 })
/**
 * Small files don't show as 0 KB: 300 bytes round to 0 and are raised to 1. From 1,048,576 bytes
 * on the unit is MB, so 1,572,864 bytes read "1,5 MB" with the Chilean decimal comma.
 */
const sizeOf = (bytes: number) =>
  bytes < 1024 * 1024
    ? `${Math.max(1, Math.round(bytes / 1024))} KB`
    : `${sizes.format(bytes / 1024 / 1024)} MB`

const shownFile = (mensaje: number, { id, nombre, bytes }: StoredFile): ChatAttachment => ({
  id,
  url: urlOf('chat.archivos.show', { mensaje, archivo: id }),
  nombre_original: nombre,
  archivo_nombre_original: nombre,
  tamano_formateado: sizeOf(bytes),
})

/**
 * Votes are stored one by one with their person; what goes out is the number for each option and
 * the reader's own choices. Votes for options 1, 1 and 2 give 2 and 1, and an option nobody chose
 * gets 0.
 */
export function shownPoll({ encuesta }: StoredMessage, reader: ReceiptKey): ChatPoll | null {
  if (!encuesta) return null
  const { pregunta, opciones, votos, opcion_multiple, anonima, cerrada_at } = encuesta
  return {
    pregunta,
    resultados: opciones.map(option => ({
      ...option,
      votos: votos.filter(({ opcion_id }) => opcion_id === option.id).length,
    })),
    opcion_multiple,
    anonima,
    activa: !cerrada_at,
    cerrada_at,
    mi_voto_opcion_ids: votos.filter(({ persona }) => persona === reader).map(({ opcion_id }) => opcion_id),
  }
}

/**
 * The quote has to pass `canSee` by itself: an answer to the other side's note, or to something
 * said before the reader joined, carries null here. A deleted message is still quoted, but with
 * the fixed wording.
 */
function quoted(id: number | null, reader: ReceiptKey, chat: StoredChat): ChatMessage['respuesta_a'] {
  const message = messages.find(id)
  const participant = participantOf(chat, reader)
  if (!message || !participant || !canSee(message, participant)) return null
  const { autor, tipo_mensaje, contenido, eliminado_at } = message
  return {
    id: message.id,
    ...shownPerson(autor, reader),
    autor_nombre: nameOf(autor),
    tipo_mensaje: eliminado_at ? 'texto' : tipo_mensaje,
    contenido: eliminado_at ? DELETED_TEXT : contenido,
  }
}

/**
 * One mark per participant stands for all messages up to that id. With `leido_hasta` at 40
 * somebody counts as a reader of 38 and 40 but not of 41.
 */
const receipts = (chat: StoredChat, until: 'leido_hasta' | 'recibido_hasta', id: number) =>
  chat.participantes.filter(one => one[until] >= id).map(({ persona }) => persona)

/** The message as one participant reads it. */
export function shownMessage(chat: StoredChat, message: Message, reader: ReceiptKey): ChatMessage {
  const { id, autor, eliminado_at } = message
  const nombre = nameOf(autor)
  // Counting the other side's notes would tell a customer that there are some, so they drop out
  // before `answers.length` is taken.
  const answers = answersTo(message).filter(
    answer => !answer.es_nota_interna || isSameSide(answer.autor, reader),
  )
  // The spread for deleted messages has to stay last: it replaces the `tipo_mensaje` and
  // `contenido` set above it, and placed earlier it would be overwritten by the original text.
  return {
    id,
    conversacion_id: chat.id,
    ...shownPerson(autor, reader),
    autor_nombre: nombre,
    autor_iniciales: initialsOf(nombre),
    autor_tipo: personOfKey(autor).tipo === 'interno' ? 'interno' : 'portal',
    tipo_mensaje: message.tipo_mensaje,
    contenido: message.contenido,
    es_sistema: message.es_sistema,
    es_nota_interna: message.es_nota_interna,
    es_interno: message.es_nota_interna,
    adjuntos: message.archivos.map(file => shownFile(id, file)),
    metadata: message.metadata,
    respuesta_a_id: message.respuesta_a_id,
    respuesta_a: quoted(message.respuesta_a_id, reader, chat),
    respuestas_count: answers.length,
    menciones: message.menciones,
    reacciones: message.reacciones.map(({ emoji, persona }) => ({ emoji, ...idsOf(personOfKey(persona)) })),
    link_preview: message.link_preview,
    reenviado: message.reenviado,
    es_favorito: message.favorito_de.includes(reader),
    fijado_at: message.fijado_at,
    editado: message.editado_at !== null,
    editado_at: message.editado_at,
    encuesta: shownPoll(message, reader),
    leido_por: receipts(chat, 'leido_hasta', id),
    entregado_por: receipts(chat, 'recibido_hasta', id),
    created_at: message.created_at,
    ...(eliminado_at && {
      tipo_mensaje: 'texto',
      contenido: DELETED_TEXT,
      eliminado: true,
      eliminado_at,
    }),
  }
}

/**
 * Index of answers, kept by the array it was built from, so that showing many messages does not
 * scan the conversation for each. It relies on a changed conversation coming as a new array: a
 * message pushed into the old one would not be found here.
 */
const answered = new WeakMap<readonly Message[], Map<number, Message[]>>()

/** Answers to a message, oldest first. */
export function answersTo({ id, conversacion_id }: StoredMessage): readonly Message[] {
  const all = messagesIn(conversacion_id)
  let known = answered.get(all)
  if (!known) {
    known = new Map()
    for (const message of all) {
      if (message.respuesta_a_id === null) continue
      const list = known.get(message.respuesta_a_id)
      if (list) list.push(message)
      else known.set(message.respuesta_a_id, [message])
    }
    answered.set(all, known)
  }
  return known.get(id) ?? []
}

function countUnread(chat: StoredChat, reader: StoredParticipant): number {
  const all = messagesIn(chat.id)
  let count = 0
  // Starts at the newest and stops at the first message already read, which needs ids that rise
  // along the list. With ids 5 to 8, `leido_hasta` 6 and 7 written by the reader, it counts 8,
  // passes over 7 and stops at 6: one unread.
  for (let at = all.length - 1; at >= 0 && all[at]!.id > reader.leido_hasta; at--)
    if (all[at]!.autor !== reader.persona && canSee(all[at]!, reader)) count++
  return count
}

export function unreadOf(chat: StoredChat, reader: ReceiptKey): number {
  const participant = participantOf(chat, reader)
  return participant ? countUnread(chat, participant) : 0
}

function shownParticipant(chat: StoredChat, one: StoredParticipant, reader: ReceiptKey): ChatParticipant {
  const { tipo, id } = personOfKey(one.persona)
  const person = recordOf(one.persona)
  // Ids count within their kind, so customer 3 must not be looked up as colleague 3.
  const user = tipo === 'interno' ? users.find(id) : undefined
  // E-mail goes out to staff alone, and an empty one becomes null. The flags and the unread count
  // are added just to the reader's own entry.
  return {
    id: one.id,
    ...shownPerson(one.persona, reader),
    nombre_participante: nameOf(one.persona),
    nombre: person?.nombre ?? null,
    apellido: person?.apellido ?? null,
    email: (isStaff(reader) && person?.email) || null,
    // Customers of the support portal read it below the name.
    rol: user && personOfKey(reader).tipo !== 'portal_fs' ? positionOf(user) : null,
    ...(one.persona === reader && {
      anclado: one.anclado ?? false,
      silenciado: one.silenciado ?? false,
      archivado: one.archivado ?? false,
      mensajes_no_leidos: countUnread(chat, one),
    }),
  }
}

export const shownParticipants = (chat: StoredChat, reader: ReceiptKey) =>
  chat.participantes.map(one => shownParticipant(chat, one, reader))

/** How a conversation is called for one of its participants. */
export function titleFor(chat: StoredChat, reader: ReceiptKey): string | null {
  if (chat.titulo) return chat.titulo
  // Without a title the first other participant gives the name, even among several; somebody alone
  // gets null.
  const other = chat.participantes.find(({ persona }) => persona !== reader)
  return other ? nameOf(other.persona) : null
}

function ticketOf({ soporte_ticket_id, fs_ticket_id }: StoredChat): ChatTicket | null {
  const ticket = soporte_ticket_id ? tickets.find(soporte_ticket_id) : fieldTickets.find(fs_ticket_id)
  return ticket
    ? { numero_ticket: ticket.numero_ticket, estado: ticket.estado, prioridad: ticket.prioridad }
    : null
}

/** The last message that this participant reads. */
export function lastSeen(chat: StoredChat, reader: ReceiptKey): Message | undefined {
  const participant = participantOf(chat, reader)
  // Searched from the end: where the newest message is a note of the other side, the newest one
  // the reader may see is found instead.
  return participant && messagesIn(chat.id).findLast(message => canSee(message, participant))
}

/** The conversation as one participant finds it in his list. */
export function shownChat(chat: Saved<StoredChat>, reader: ReceiptKey): ChatConversation {
  const last = lastSeen(chat, reader)
  const customer = chat.participantes.find(({ persona }) => personOfKey(persona).tipo === 'portal')
  const company = customer && companyOf(customer.persona)
  const ticket = ticketOf(chat)
  const point = servicePoints.find(chat.punto_servicio_id)
  const title = titleFor(chat, reader)
  // The field portal takes a prepared title for one without a person behind it, whose picture it would show.
  const isField = personOfKey(reader).tipo === 'portal_fs'
  // Field portal readers get the prepared title in `titulo`; others get the stored one there and
  // the prepared one in `titulo_mostrar`. The end of `foto` goes into the address so that a new
  // picture is not hidden by a cached one.
  return {
    id: chat.id,
    tipo: chat.tipo,
    es_grupo: chat.tipo === 'grupal',
    titulo: isField ? title : chat.titulo,
    titulo_mostrar: isField ? null : title,
    descripcion: chat.descripcion,
    foto_url: chat.foto && `${urlOf('chat.fotos.show', { conversacion: chat.id })}?v=${chat.foto.slice(-12)}`,
    origen: customer ? 'portal_soporte' : null,
    es_canal_anuncios: chat.es_canal_anuncios,
    estado: chat.estado,
    creado_por: chat.creado_por && personOfKey(chat.creado_por),
    empresa_cliente: company ? { nombre: company } : null,
    contexto_type: chat.soporte_ticket_id ? 'SoporteTicket' : chat.fs_ticket_id ? 'FieldServiceTicket' : null,
    contexto: ticket,
    ticket,
    punto_servicio: point ? { nombre: point.nombre } : null,
    etiquetas: chat.etiquetas,
    participantes: shownParticipants(chat, reader),
    ultimo_mensaje: last ? shownMessage(chat, last, reader) : null,
    ultimo_mensaje_at: last?.created_at ?? null,
    created_at: chat.created_at,
  }
}
