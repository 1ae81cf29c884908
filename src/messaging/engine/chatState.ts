/*
 * Works out the next chat state from the present one and a piece of news, such as a loaded page,
 * an event, receipts or a fresh list. The functions copy what changes and leave the state they
 * were given as it was, so they can be chained inside one update. Many hand back the very same
 * state when the news changes nothing. The open thread and the list of conversations are separate
 * parts: a message goes into the first through `added` and into the second through `withLast` or
 * `unseen`, and the caller combines them.
 */
import { mergePage, olderBefore, withMessage } from '@/messaging/engine/messagePages'
import {
  type ChatContact,
  type ChatConversation,
  type ChatMessage,
  type ChatPoll,
  DELETED_TEXT,
} from '@/messaging/model/chat'
import type { ChatTyping, CompanyChatEvents, ConversationEvents } from '@/messaging/model/chatEvents'
import { type ChatPerson, personOf, type ReceiptKey, receiptsOf } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'

export type ChatState = {
  /** In the server's order until a message moves one to the top. */
  conversaciones: ChatConversation[]
  /** The open conversation as it was when it was opened. */
  conversacionActiva: ChatConversation | null
  /** Of the open conversation, the oldest first. */
  mensajes: ChatMessage[]
  /** What the last search found. */
  contactos: ChatContact[]
  cargandoConversaciones: boolean
  /** The list didn't come: that it holds nothing means nothing. */
  listaFallida: boolean
  /**
   * While this is true, a request for older messages is turned away, so it has to be cleared after
   * failures too.
   */
  cargandoMensajes: boolean
  cargandoContactos: boolean
  /**
   * Raised by one for each unseen message until the server's own number replaces it. Marking a row
   * as read leaves it alone.
   */
  totalNoLeidos: number
  /**
   * `typing` adds nobody twice, and opening a conversation empties the list.
   */
  tipeandoUsuarios: ChatTyping[]
  /** The oldest page that is loaded. */
  paginaMensajes: number
  /**
   * True before the first page has come, so that asking for more can also repeat a first page that
   * failed.
   */
  hayMasMensajes: boolean
  /** The last failure, in words for people. */
  error: string | null
}

export const NO_CHAT: ChatState = {
  conversaciones: [],
  conversacionActiva: null,
  mensajes: [],
  contactos: [],
  cargandoConversaciones: false,
  listaFallida: false,
  cargandoMensajes: false,
  cargandoContactos: false,
  totalNoLeidos: 0,
  tipeandoUsuarios: [],
  paginaMensajes: 1,
  hayMasMensajes: true,
  error: null,
}

export const isOpen = ({ conversacionActiva }: ChatState, id: number) => conversacionActiva?.id === id

// ---- the open conversation

export const opened = (state: ChatState, conversation: ChatConversation | null): ChatState => ({
  ...state,
  conversacionActiva: conversation,
  mensajes: [],
  tipeandoUsuarios: [],
  paginaMensajes: 1,
  hayMasMensajes: true,
  cargandoMensajes: false,
})

/**
 * The server sends `data` with the newest first, the reverse of the thread's order, so both users
 * of a page turn it round.
 */
type MessagePage = Pick<ChatReplies['mensajes'], 'data' | 'current_page' | 'last_page'>

/** `asked`: the messages that were there when the question went out. */
export function withNewestPage(state: ChatState, page: MessagePage, asked: ChatMessage[]): ChatState {
  // `asked` lets the merge tell what the question could already have known from what events
  // brought while it was on its way.
  const { messages, joinsUp } = mergePage(state.mensajes, page.data.toReversed(), asked)
  // The page continues what is loaded, so the older pages above it stay valid and the page marks
  // must not fall back to 1.
  if (joinsUp) return { ...state, mensajes: messages }
  // The page took the place of the thread, so paging starts over: page 1 of 3 leaves more to load,
  // page 1 of 1 doesn't.
  return {
    ...state,
    mensajes: messages,
    paginaMensajes: 1,
    hayMasMensajes: page.current_page < page.last_page,
  }
}

export const withOlderPage = (state: ChatState, page: MessagePage): ChatState => ({
  ...state,
  mensajes: olderBefore(state.mensajes, page.data.toReversed()),
  paginaMensajes: page.current_page,
  hayMasMensajes: page.current_page < page.last_page,
})

/** Into the thread, where its conversation is open. The message that it answers counts it. */
export function added(state: ChatState, conversation: number, message: ChatMessage): ChatState {
  if (!isOpen(state, conversation)) return state
  const mensajes = withMessage(state.mensajes, message)
  // The same message can come by two channels and as an answer. An unchanged array means it was
  // there already, and stopping here keeps the count of answers from rising twice.
  if (mensajes === state.mensajes) return state
  const longer = { ...state, mensajes }
  // Where the answered message isn't loaded, `messageChanged` leaves the longer thread as it is.
  return message.respuesta_a_id ? messageChanged(longer, message.respuesta_a_id, answeredOnceMore) : longer
}

/**
 * A message without a count has had no answers so far: missing becomes 1, and 2 becomes 3.
 */
const answeredOnceMore = (message: ChatMessage): ChatMessage => ({
  ...message,
  respuestas_count: (message.respuestas_count ?? 0) + 1,
})

/**
 * The common way to edit one loaded message. The edit must return a copy, since the old state
 * still holds the original.
 */
function messageChanged(
  state: ChatState,
  id: number,
  edit: (message: ChatMessage) => ChatMessage,
): ChatState {
  // Searches from the end, where the newest messages are. Without a match the place is -1, which
  // holds no message, so the check below must come before `with`, which would throw or replace the
  // wrong one.
  const place = state.mensajes.findLastIndex(one => one.id === id)
  const message = state.mensajes[place]
  return message ? { ...state, mensajes: state.mensajes.with(place, edit(message)) } : state
}

/** One event speaks for all messages that are loaded. */
export function acknowledged(
  state: ChatState,
  list: 'entregado_por' | 'leido_por',
  reader: ReceiptKey,
): ChatState {
  const lacks = (message: ChatMessage) => !receiptsOf(message[list]).includes(reader)
  // A repeated receipt adds nothing, so the state stays the same and nobody is entered twice.
  if (!state.mensajes.some(lacks)) return state
  const mensajes = state.mensajes.map(one =>
    lacks(one) ? { ...one, [list]: [...receiptsOf(one[list]), reader] } : one,
  )
  return { ...state, mensajes }
}

/** The server's word on receipts; messages that don't differ stay the very same. */
export function withStatuses(
  state: ChatState,
  statuses: ChatReplies['status-mensajes']['statuses'],
): ChatState {
  const mensajes = state.mensajes.map(one => {
    const status = statuses[one.id]
    // The server was asked about some messages only; those without an entry keep their receipts.
    if (!status) return one
    const { leido_por, entregado_por } = status
    // Only the numbers of receipts are compared: two readers against one replaces both lists, one
    // against one keeps the message.
    const isSame =
      receiptsOf(leido_por).length === receiptsOf(one.leido_por).length &&
      receiptsOf(entregado_por).length === receiptsOf(one.entregado_por).length
    return isSame ? one : { ...one, leido_por, entregado_por }
  })
  // `map` gives a new array in any case, so the messages themselves are compared to find out
  // whether anything changed.
  return mensajes.some((one, place) => one !== state.mensajes[place]) ? { ...state, mensajes } : state
}

type PollChange = Partial<ChatPoll>

/** Changes a poll where the server put it. */
export function withPoll(message: ChatMessage, change: PollChange): ChatMessage {
  const { encuesta, encuesta_directa, metadata } = message
  // The poll can sit in three places. The first one found is changed, in this order, and the
  // others stay untouched.
  if (encuesta) return { ...message, encuesta: { ...encuesta, ...change } }
  if (encuesta_directa) return { ...message, encuesta_directa: { ...encuesta_directa, ...change } }
  if (metadata?.encuesta)
    return { ...message, metadata: { ...metadata, encuesta: { ...metadata.encuesta, ...change } } }
  // A message without a poll comes back as the same object.
  return message
}

export function pollChanged(
  state: ChatState,
  { mensaje_id, ...told }: ConversationEvents['.encuesta.actualizada'],
): ChatState {
  // A field that is present but undefined would wipe out the known value when spread, so such
  // fields are dropped. Null is kept as a real value.
  const change = Object.fromEntries(Object.entries(told).filter(([, value]) => value !== undefined))
  return messageChanged(state, mensaje_id, one => withPoll(one, change))
}

// ---- who types

const isSameTyper = (one: ChatTyping, other: ChatTyping) =>
  one.usuario_id === other.usuario_id && one.tipo_usuario === other.tipo_usuario

/** Staff and customers are numbered apart; where the kind is missing, the number has to do. */
export const isOwnTyping = ({ usuario_id, tipo_usuario }: ChatTyping, me: ChatPerson) =>
  usuario_id === me.id && (!tipo_usuario || tipo_usuario === me.tipo)

export const typing = (state: ChatState, who: ChatTyping): ChatState =>
  state.tipeandoUsuarios.some(one => isSameTyper(one, who))
    ? state
    : { ...state, tipeandoUsuarios: [...state.tipeandoUsuarios, who] }

/**
 * Kind and number must both match, so customer 4 stays on the list when staff member 4 stops.
 */
export function stoppedTyping(state: ChatState, who: ChatTyping): ChatState {
  const left = state.tipeandoUsuarios.filter(one => !isSameTyper(one, who))
  return left.length < state.tipeandoUsuarios.length ? { ...state, tipeandoUsuarios: left } : state
}

/** Whoever has sent it isn't typing any more. */
export function typed(state: ChatState, message: ChatMessage): ChatState {
  const author = personOf(message)
  return author ? stoppedTyping(state, { usuario_id: author.id, tipo_usuario: author.tipo }) : state
}

// ---- the list

const timeOf = ({ ultimo_mensaje_at, created_at }: ChatConversation) => ultimo_mensaje_at || created_at || ''

/**
 * Newest first. Times are compared as text, which is right as long as all have the same format
 * with the largest unit in front; a row without a time counts as '' and goes to the end.
 */
const ordered = (rows: ChatConversation[]) =>
  rows.toSorted((one, other) => {
    const [a, b] = [timeOf(one), timeOf(other)]
    // Rows with equal times keep their order, because `toSorted` is stable.
    return a === b ? 0 : a < b ? 1 : -1
  })

/**
 * Gives a new state even if no row has this id, so callers that want to keep the old one check for
 * the row first.
 */
const rowChanged = (
  state: ChatState,
  id: number,
  edit: (row: ChatConversation) => ChatConversation,
): ChatState => ({
  ...state,
  conversaciones: state.conversaciones.map(one => (one.id === id ? edit(one) : one)),
})

/** Puts a conversation first, unless it is listed. */
export const listed = (state: ChatState, conversation: ChatConversation): ChatState =>
  state.conversaciones.some(({ id }) => id === conversation.id)
    ? state
    : { ...state, conversaciones: [conversation, ...state.conversaciones] }

/** Answers and events overtake each other: what is older than the row's last message leaves it as it is. */
function isOlder(message: ChatMessage, { ultimo_mensaje, ultimo_mensaje_at }: ChatConversation): boolean {
  // Without both times or a last message nothing can be compared, and the message is taken as
  // newer.
  if (!ultimo_mensaje || !ultimo_mensaje_at || !message.created_at) return false
  // Both number and time must be lower. Message 12 from 10:00 is older than message 15 from 10:05,
  // but with equal times it would still replace it.
  return message.id < ultimo_mensaje.id && message.created_at < ultimo_mensaje_at
}

/** Makes a message its conversation's last one. */
export function withLast(state: ChatState, id: number, message: ChatMessage): ChatState {
  const row = state.conversaciones.find(one => one.id === id)
  // A conversation that isn't listed stays unlisted; only `listed`, `unseen` and `withRows` bring
  // in rows.
  if (!row || isOlder(message, row)) return state
  // A message without a time leaves the row's time, and so its place in the order, as it was.
  const ultimo_mensaje_at = message.created_at ?? row.ultimo_mensaje_at
  const changed = rowChanged(state, id, one => ({ ...one, ultimo_mensaje: message, ultimo_mensaje_at }))
  return { ...changed, conversaciones: ordered(changed.conversaciones) }
}

/**
 * Changes the count of every participant in the row, not just one person's. A missing count starts
 * at 0, and a row without participants has nothing to count.
 */
const counting = (row: ChatConversation, count: (unread: number) => number): ChatConversation => ({
  ...row,
  participantes: row.participantes?.map(one => ({
    ...one,
    mensajes_no_leidos: count(one.mensajes_no_leidos ?? 0),
  })),
})

export function read(state: ChatState, id: number): ChatState {
  const row = state.conversaciones.find(one => one.id === id)
  // Zero and missing counts are both falsy, so a row that is read already leaves the state
  // unchanged.
  const isUnread = row?.participantes?.some(({ mensajes_no_leidos }) => mensajes_no_leidos)
  return isUnread ? rowChanged(state, id, one => counting(one, () => 0)) : state
}

/** A message that nobody here has seen: one more to read, and its conversation moves up. */
export function unseen(
  state: ChatState,
  { mensaje, conversacion }: CompanyChatEvents['.mensaje.enviado'],
): ChatState {
  // The total rises whether or not the row is listed. Callers have to make sure that a message
  // comes here once.
  const counted = { ...state, totalNoLeidos: state.totalNoLeidos + 1 }
  if (state.conversaciones.some(({ id }) => id === conversacion.id)) {
    const raised = rowChanged(counted, conversacion.id, one => counting(one, unread => unread + 1))
    // The count has risen already, even if the message turns out older than the row's last one and
    // the preview stays.
    return withLast(raised, conversacion.id, mensaje)
  }
  // A new row goes on top with the unread counts that the event brought; they aren't raised here.
  const row = { ...conversacion, ultimo_mensaje: mensaje, ultimo_mensaje_at: mensaje.created_at }
  return { ...counted, conversaciones: [row, ...state.conversaciones] }
}

/** What happened while the server was putting the list together. */
type Meanwhile = { heard: ReadonlySet<number>; read: ReadonlySet<number> }

/**
 * Joins the server's list with what happened since it was asked for. The server's rows win, except
 * where an event has brought something later or the person has read a conversation in the
 * meantime.
 */
export function withRows(state: ChatState, rows: ChatConversation[], { heard, read }: Meanwhile): ChatState {
  const known = new Map(state.conversaciones.map(one => [one.id, one]))
  const sent = new Set(rows.map(({ id }) => id))
  const latest = rows.map(row => {
    const mine = known.get(row.id)
    // An event alone isn't enough, as the server may have known of it. With 10:05 here and 10:00
    // in the answer, the local message, time and counts stay; with equal times the answer is
    // taken.
    if (mine && heard.has(row.id) && timeOf(mine) > timeOf(row)) {
      const { ultimo_mensaje, ultimo_mensaje_at, participantes } = mine
      return { ...row, ultimo_mensaje, ultimo_mensaje_at, participantes }
    }
    // The answer may still hold the unread count from before the reading.
    return read.has(row.id) ? counting(row, () => 0) : row
  })
  // A conversation that an event brought while the server was answering would vanish with the old
  // list. Other rows that the answer leaves out do go.
  const isMissing = ({ id }: ChatConversation) => heard.has(id) && !sent.has(id)
  const added = state.conversaciones.filter(isMissing)
  // `latest` has the same places as `rows`, so a differing time shows a row that kept its local
  // message. Without such news the server's order stands, whatever it sorted by.
  const hasNews = added.length > 0 || latest.some((row, place) => timeOf(row) !== timeOf(rows[place]!))
  return { ...state, conversaciones: hasNews ? ordered([...added, ...latest]) : latest }
}

// ---- messages that change later

type Edited = ConversationEvents['.mensaje.editado']

const withText = (message: ChatMessage, { contenido, editado_at }: Edited): ChatMessage => ({
  ...message,
  contenido,
  editado: true,
  editado_at,
})

/** Answers quote the message that they answer. */
function quotesChanged(state: ChatState, id: number, contenido: string): ChatState {
  // Checking the text as well as the number leaves the state alone when the quotes are up to date.
  const isStale = ({ respuesta_a }: ChatMessage) =>
    respuesta_a?.id === id && respuesta_a.contenido !== contenido
  if (!state.mensajes.some(isStale)) return state
  const mensajes = state.mensajes.map(one =>
    isStale(one) ? { ...one, respuesta_a: { ...one.respuesta_a!, contenido } } : one,
  )
  return { ...state, mensajes }
}

/**
 * The message and its quotes are changed separately: an answer may be loaded while the message it
 * quotes isn't.
 */
export const edited = (state: ChatState, event: Edited): ChatState =>
  quotesChanged(
    messageChanged(state, event.mensaje_id, one => withText(one, event)),
    event.mensaje_id,
    event.contenido,
  )

/**
 * Clears text, attachments and metadata of the message, while the answers that quote it show the
 * substitute text.
 */
export const deleted = (
  state: ChatState,
  { mensaje_id, eliminado_por, eliminado_at }: ConversationEvents['.mensaje.eliminado'],
): ChatState =>
  quotesChanged(
    messageChanged(state, mensaje_id, one => ({
      ...one,
      fue_eliminado: true,
      eliminado_por,
      eliminado_visual_at: eliminado_at,
      contenido: null,
      adjuntos: [],
      metadata: null,
    })),
    mensaje_id,
    DELETED_TEXT,
  )

/** In the list, where the message is a conversation's last one. */
const previewChanged = (
  state: ChatState,
  { conversacion_id, mensaje_id }: { conversacion_id: number; mensaje_id: number },
  change: Partial<ChatMessage>,
): ChatState => {
  const row = state.conversaciones.find(({ id }) => id === conversacion_id)
  const last = row?.ultimo_mensaje
  // An older message of the conversation can change without the preview showing it. This also
  // covers a row that isn't listed or has no last message.
  if (last?.id !== mensaje_id) return state
  return rowChanged(state, conversacion_id, one => ({ ...one, ultimo_mensaje: { ...last, ...change } }))
}

export function editedSomewhere(state: ChatState, event: CompanyChatEvents['.mensaje.editado']): ChatState {
  const listed = previewChanged(state, event, { contenido: event.contenido, editado: true })
  // The thread holds messages of the open conversation only, so elsewhere the preview is all there
  // is to change.
  return isOpen(state, event.conversacion_id) ? edited(listed, event) : listed
}

export function deletedSomewhere(
  state: ChatState,
  event: CompanyChatEvents['.mensaje.eliminado'],
): ChatState {
  const mark = { contenido: DELETED_TEXT, eliminado: true }
  const listed = previewChanged(state, event, mark)
  if (!isOpen(state, event.conversacion_id)) return listed
  const { mensaje_id, eliminado_at } = event
  // The thread's message gets the same mark as the preview, and the time besides.
  return messageChanged(listed, mensaje_id, one => ({ ...one, ...mark, eliminado_at }))
}
