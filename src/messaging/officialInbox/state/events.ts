import {
  type Channel,
  chatKey,
  contactName,
  type InboxConversation,
  type InboxMessage,
  type InboxReaction,
  isSame,
} from '@/messaging/model/officialInbox'
import { cumpleFiltrosConversacion, isOfList } from '@/messaging/officialInbox/state/filters'
import {
  addMessage,
  changeChat,
  changeConversation,
  type InboxState,
  onTop,
} from '@/messaging/officialInbox/state/inboxState'

type ConversationChange = Partial<InboxConversation> & { id: number }

export type MessageEvent = { mensaje: InboxMessage; conversacion: ConversationChange }
export type StageEvent = {
  mensaje: Pick<
    InboxMessage,
    | 'id'
    | 'estado'
    | 'enviado_at'
    | 'entregado_at'
    | 'leido_at'
    | 'fallido_at'
    | 'error_code'
    | 'error_mensaje'
    | 'metadata'
  > & { conversacion_id?: number }
}
export type ReactionEvent = {
  reaccion: {
    id: number
    emoji: string
    reaction_to_message_id: number
    reaction_to_wamid?: string
    created_at?: string
    wa_id?: string
  }
  conversacion: { id: number; telefono?: string }
}
export type ReadEvent = { conversacion_id: number; canal?: Channel }
export type StateEvent = {
  conversacion_id: number
  canal?: Channel
  estado_anterior: string
  estado_nuevo: InboxConversation['estado']
  conversacion?: Partial<InboxConversation>
}
export type AssignmentEvent = {
  conversacion_id: number
  canal?: Channel
  agente_nuevo_id: number | null
  agente_nuevo_nombre: string | null
  asignado_por?: unknown
  conversacion?: Partial<InboxConversation>
}

export type Viewer = {
  userId: number
  /** The open conversation is really in front of him. */
  sees: boolean
  /** He may also open what colleagues answer. */
  seesAll?: boolean
}

/** What an event does to the page. `isUncertain`: only the server knows what the list holds now. */
export type Change = { state: InboxState; isUncertain?: boolean }

/** An event takes no field away that it doesn't name. */
function windowOf(conversation: Partial<InboxConversation>): Partial<InboxConversation> {
  const { ventana_activa, ventana_24h_activa, ventana_expira, ventana_inicio } = conversation
  const fields = { ventana_activa, ventana_24h_activa, ventana_expira, ventana_inicio }
  return Object.fromEntries(
    Object.entries(fields).filter(([, value]) => value !== null && value !== undefined),
  )
}

/** Agents read and answer their own conversations and those that wait for somebody. */
export const isOpenTo = (
  viewer: Pick<Viewer, 'userId' | 'seesAll'>,
  conversation: Partial<InboxConversation>,
) => viewer.seesAll || isReadBy(viewer, conversation)

/** Who only looks on takes no message from the agent who has to answer it. */
export const isReadBy = ({ userId }: Pick<Viewer, 'userId'>, { asignado_a }: Partial<InboxConversation>) =>
  !asignado_a || asignado_a === userId

/** Whether it stands in the list: events reach the whole company, also about what this user may not open. */
const belongs = (state: InboxState, conversation: InboxConversation, viewer: Viewer) =>
  isOpenTo(viewer, conversation) && cumpleFiltrosConversacion(state, conversation, viewer.userId)

/** Events and answers overtake each other: the list goes on showing the last message, and whether it waits for an answer. */
function withLast(
  before: Partial<InboxConversation> | undefined,
  change: Partial<InboxConversation>,
): Partial<InboxConversation> {
  const isOlder = Date.parse(change.ultimo_mensaje_at ?? '') < Date.parse(before?.ultimo_mensaje_at ?? '')
  if (!isOlder) return change
  const { ultimo_mensaje: _, ultimo_mensaje_at: __, ultimo_mensaje_entrante: ___, ...rest } = change
  return rest
}

/** A contact wrote, on any channel. */
export function received(state: InboxState, { mensaje, conversacion }: MessageEvent, viewer: Viewer): Change {
  const key = chatKey(conversacion)
  const listed = state.conversaciones.find(one => isSame(one, conversacion))
  const isRead = state.openKey === key && viewer.sees && isReadBy(viewer, conversacion)
  const before = listed ?? state.chats.get(key)?.conversation
  const no_leidos = isRead ? 0 : before ? before.no_leidos + 1 : (conversacion.no_leidos ?? 1)
  const change = withLast(before, {
    ultimo_mensaje: conversacion.ultimo_mensaje ?? mensaje.contenido ?? null,
    ultimo_mensaje_at: conversacion.ultimo_mensaje_at ?? mensaje.created_at ?? null,
    ultimo_mensaje_entrante: conversacion.ultimo_mensaje_entrante ?? true,
    no_leidos,
    ...windowOf(conversacion),
    // Writing again opens a closed conversation.
    ...(conversacion.estado && { estado: conversacion.estado }),
  })
  const withMessage = changeChat(state, key, chat => ({
    ...chat,
    conversation: { ...chat.conversation, ...change },
    messages: addMessage(chat.messages, mensaje),
  }))
  const becameUnread =
    !isRead && isOfList(state, conversacion) && (before ? before.no_leidos === 0 : no_leidos === 1)
  const counted = { ...withMessage, totalNoLeidos: state.totalNoLeidos + (becameUnread ? 1 : 0) }

  const entry = { ...(listed ?? (conversacion as InboxConversation)), ...change }
  if (!listed && !isOpenTo(viewer, conversacion)) return { state: withMessage }
  const isIn = belongs(state, entry, viewer)
  if (isIn === false) return { state: without(counted, key) }
  // What can't be decided here keeps its row; whether a new one comes is the server's to say.
  if (isIn === undefined && !listed) return { state: counted, isUncertain: true }
  return {
    state: {
      ...counted,
      conversaciones: onTop(state.conversaciones, entry),
      total: state.total + (listed ? 0 : 1),
    },
  }
}

/** Somebody of the company wrote, perhaps this very user. */
export function sent(state: InboxState, { mensaje, conversacion }: MessageEvent, viewer: Viewer): Change {
  const key = chatKey(conversacion)
  if (mensaje.tipo === 'reaction') {
    const reaction: InboxReaction = {
      id: mensaje.id,
      reaction_emoji: mensaje.reaction_emoji ?? '',
      reaction_to_message_id: mensaje.reaction_to_message_id,
      reaction_to_wamid: mensaje.reaction_to_wamid,
      created_at: mensaje.created_at,
      enviado_por: mensaje.enviado_por,
      enviador: mensaje.enviador,
      direccion: 'saliente',
    }
    return { state: react(state, key, reaction, other => other.enviado_por === reaction.enviado_por) }
  }
  const change: Partial<InboxConversation> = {
    ultimo_mensaje: conversacion.ultimo_mensaje ?? mensaje.contenido ?? null,
    ultimo_mensaje_at: conversacion.ultimo_mensaje_at ?? mensaje.created_at ?? null,
    ultimo_mensaje_entrante: conversacion.ultimo_mensaje_entrante ?? false,
    ...windowOf(conversacion),
  }
  return { state: fileMessage(state, key, mensaje, change, viewer) }
}

/** Puts a message into its own conversation, whichever is open: its messages, its preview, its place in the list. */
export function fileMessage(
  state: InboxState,
  key: string,
  message: InboxMessage,
  told: Partial<InboxConversation>,
  viewer: Viewer,
): InboxState {
  const listed = state.conversaciones.find(one => chatKey(one) === key)
  const change = withLast(listed ?? state.chats.get(key)?.conversation, told)
  const withMessage = changeChat(state, key, chat => ({
    ...chat,
    conversation: { ...chat.conversation, ...change },
    messages: addMessage(chat.messages, message),
  }))
  if (!listed) return withMessage
  const entry = { ...listed, ...change }
  if (belongs(state, entry, viewer) === false) return without(withMessage, key)
  return { ...withMessage, conversaciones: onTop(withMessage.conversaciones, entry) }
}

/** A message was sent, delivered, read, or failed. */
export function stageChanged(state: InboxState, { mensaje }: StageEvent): InboxState {
  const { id, conversacion_id: _, metadata, ...stage } = mensaje
  for (const [key, chat] of state.chats) {
    const index = chat.messages.findIndex(message => message.id === id)
    if (index < 0) continue
    const old = chat.messages[index]!
    const changed = { ...old, ...stage, metadata: metadata ? { ...old.metadata, ...metadata } : old.metadata }
    return changeChat(state, key, chat => ({ ...chat, messages: chat.messages.with(index, changed) }))
  }
  return state
}

/** A contact reacted to a message. */
export function reacted(state: InboxState, { reaccion, conversacion }: ReactionEvent): InboxState {
  const phone = conversacion.telefono ?? ''
  const party = reaccion.wa_id ?? phone.replace('+', '')
  const { emoji, ...rest } = reaccion
  const reaction: InboxReaction = { ...rest, reaction_emoji: emoji, wa_id: party, direccion: 'entrante' }
  const names = [party, phone, phone.replace('+', '')]
  return react(
    state,
    chatKey(conversacion),
    reaction,
    ({ wa_id }) => Boolean(wa_id) && names.includes(wa_id!),
  )
}

/** Each party has one reaction; an empty one takes it back. */
export function react(
  state: InboxState,
  key: string,
  reaction: InboxReaction,
  isSameParty: (other: InboxReaction) => boolean,
): InboxState {
  return changeChat(state, key, chat => ({
    ...chat,
    messages: chat.messages.map(message => {
      if (message.id !== reaction.reaction_to_message_id) return message
      const reactions = message.reactions ?? []
      const place = reactions.findIndex(isSameParty)
      if (!reaction.reaction_emoji)
        return { ...message, reactions: reactions.filter((_, at) => at !== place) }
      return {
        ...message,
        reactions: place < 0 ? [...reactions, reaction] : reactions.with(place, reaction),
      }
    }),
  }))
}

export function read(state: InboxState, { conversacion_id, canal }: ReadEvent): InboxState {
  const which = { id: conversacion_id, canal }
  const known =
    state.conversaciones.find(one => chatKey(one) === chatKey(which)) ??
    state.chats.get(chatKey(which))?.conversation
  const changed = changeConversation(state, which, { no_leidos: 0 })
  return known && known.no_leidos > 0 && isOfList(state, known)
    ? { ...changed, totalNoLeidos: Math.max(0, state.totalNoLeidos - 1) }
    : changed
}

export const stateChanged = (
  state: InboxState,
  { conversacion_id, canal, estado_nuevo }: StateEvent,
  viewer: Viewer,
) => changedInList(state, { id: conversacion_id, canal }, { estado: estado_nuevo }, viewer)

export const assigned = (
  state: InboxState,
  { conversacion_id, canal, agente_nuevo_id, agente_nuevo_nombre }: AssignmentEvent,
  viewer: Viewer,
) =>
  changedInList(
    state,
    { id: conversacion_id, canal },
    {
      asignado_a: agente_nuevo_id || null,
      asignado_a_relacion: agente_nuevo_id
        ? { id: agente_nuevo_id, full_name: agente_nuevo_nombre ?? '' }
        : null,
    },
    viewer,
  )

/** What an event or a control says of a conversation; it leaves the list when it no longer belongs there. */
export function changedInList(
  state: InboxState,
  which: Pick<InboxConversation, 'id' | 'canal'>,
  change: Partial<InboxConversation>,
  viewer: Viewer,
): InboxState {
  const changed = changeConversation(state, which, change)
  const entry = changed.conversaciones.find(one => chatKey(one) === chatKey(which))
  if (!entry || belongs(changed, entry, viewer) !== false) return changed
  const rest = without(changed, chatKey(which))
  const isLost = entry.no_leidos > 0 && !isOpenTo(viewer, entry)
  return isLost ? { ...rest, totalNoLeidos: Math.max(0, rest.totalNoLeidos - 1) } : rest
}

const without = (state: InboxState, key: string): InboxState => {
  const conversaciones = state.conversaciones.filter(one => chatKey(one) !== key)
  const total = state.total - (state.conversaciones.length - conversaciones.length)
  return { ...state, conversaciones, total }
}

const PREVIEW = 50

/** What the bell says of a message that nobody looked at. The server words its own notices alike. */
export function messageNotice({ mensaje, conversacion }: MessageEvent) {
  const { canal, id, telefono } = conversacion
  const isSocial = canal === 'messenger' || canal === 'instagram'
  const text = mensaje.contenido?.slice(0, PREVIEW) || 'Archivo adjunto'
  return {
    tipo: isSocial ? 'nuevo_mensaje_social' : 'nuevo_mensaje',
    titulo: isSocial
      ? `Nuevo mensaje de ${canal === 'messenger' ? 'Messenger' : 'Instagram'}`
      : 'Nuevo mensaje de WhatsApp',
    mensaje: `${contactName(conversacion)}: ${text}`,
    data: isSocial ? { conversacion_id: id, canal } : { conversacion_id: id, telefono },
  }
}
