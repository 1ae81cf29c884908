import { inOrder, mergePage } from '@/messaging/engine/messagePages'
import {
  type Channel,
  type InboxState as ConversationState,
  chatKey,
  type InboxConversation,
  type InboxMessage,
  isSame,
  isTemporary,
} from '@/messaging/model/officialInbox'

export type InboxFilters = {
  buscar: string
  estado: ConversationState | ''
  mis_chats: boolean
  con_incidente: boolean
  no_leidos: boolean
  sin_respuesta: boolean
  tag_id: number | null
  /** `sin_asignar`, or agents' ids as texts. */
  agentes_ids: string[]
}

export const NO_FILTERS: InboxFilters = {
  buscar: '',
  estado: '',
  mis_chats: false,
  con_incidente: false,
  no_leidos: false,
  sin_respuesta: false,
  tag_id: null,
  agentes_ids: [],
}

/** A conversation with the messages that are loaded of it, oldest first. */
export type Chat = {
  conversation: InboxConversation
  messages: readonly InboxMessage[]
  hasOlder: boolean
  /** `loading` and `failed` speak of the first load alone: what stands here stays while it is refreshed. */
  status: 'loading' | 'ready' | 'failed'
  /** A message to bring into sight: one's own newest, or one that was quoted. */
  target?: number
}

export type NewContact = { telefono: string; nombre: string }

/** Everything the inbox page shows. Functions of this folder make the next state out of the present one. */
export type InboxState = {
  canalActivo: Channel
  filtros: InboxFilters
  /** The closed conversations in place of the live ones. */
  history: boolean
  conversaciones: readonly InboxConversation[]
  total: number
  hasMore: boolean
  listStatus: 'loading' | 'ready' | 'failed'
  /** How many conversations hold something unread, on all pages of the list. */
  totalNoLeidos: number
  /** The open conversation; what there is of it stands in `chats`. */
  openKey: string | null
  /** In the order in which they were first opened. */
  chats: ReadonlyMap<string, Chat>
  /** A contact who has no conversation yet, while the dialog for the first message is open. */
  nuevoContacto: NewContact | null
  /** On a phone: the open conversation stands in front of the list. */
  mobileShowChat: boolean
}

export const EMPTY: InboxState = {
  canalActivo: 'whatsapp',
  filtros: NO_FILTERS,
  history: false,
  conversaciones: [],
  total: 0,
  hasMore: false,
  listStatus: 'loading',
  totalNoLeidos: 0,
  openKey: null,
  chats: new Map(),
  nuevoContacto: null,
  mobileShowChat: false,
}

const KEPT_CHATS = 20

export const openChat = ({ chats, openKey }: InboxState): Chat | undefined =>
  openKey === null ? undefined : chats.get(openKey)

/** Changes a conversation's chat, if it is loaded. */
export function changeChat(state: InboxState, key: string, change: (chat: Chat) => Chat): InboxState {
  const chat = state.chats.get(key)
  if (!chat) return state
  const next = change(chat)
  return next === chat ? state : { ...state, chats: new Map(state.chats).set(key, next) }
}

/** The chat first opened makes room for a new one, unless it is the one on screen. */
export function storeChat(state: InboxState, key: string, chat: Chat): InboxState {
  const chats = new Map(state.chats).set(key, chat)
  if (chats.size > KEPT_CHATS) {
    const first = [...chats.keys()].find(other => other !== state.openKey && other !== key)
    if (first !== undefined) chats.delete(first)
  }
  return { ...state, chats }
}

/** A link names a conversation without its channel: the answer tells, and the chat moves to its own place. */
export function renameChat(state: InboxState, from: string, to: string): InboxState {
  const chat = state.chats.get(from)
  if (from === to || !chat) return state
  const chats = new Map(state.chats).set(to, chat)
  chats.delete(from)
  return { ...state, chats, openKey: state.openKey === from ? to : state.openKey }
}

export function dropConversation(state: InboxState, key: string): InboxState {
  const chats = new Map(state.chats)
  chats.delete(key)
  const isOpen = state.openKey === key
  return {
    ...state,
    chats,
    conversaciones: state.conversaciones.filter(one => chatKey(one) !== key),
    openKey: isOpen ? null : state.openKey,
    mobileShowChat: state.mobileShowChat && !isOpen,
  }
}

/**
 * Takes over the server's own record. What arrived or was read unseen since changes the unread total too, which the list
 * brought before.
 */
export function adoptRecord(
  state: InboxState,
  which: Pick<InboxConversation, 'id' | 'canal'>,
  record: InboxConversation,
): InboxState {
  const listed = state.conversaciones.find(one => isSame(one, which))
  const difference = listed ? Number(record.no_leidos > 0) - Number(listed.no_leidos > 0) : 0
  const changed = changeConversation(state, which, record)
  return difference ? { ...changed, totalNoLeidos: changed.totalNoLeidos + difference } : changed
}

/** Takes over what changed of a conversation, wherever it stands: in the list, and among the loaded chats. */
export function changeConversation(
  state: InboxState,
  which: Pick<InboxConversation, 'id' | 'canal'>,
  change: Partial<InboxConversation>,
): InboxState {
  const merged = (one: InboxConversation) => ({ ...one, ...change, id: one.id })
  const isListed = state.conversaciones.some(one => isSame(one, which))
  const listed = isListed
    ? { ...state, conversaciones: state.conversaciones.map(one => (isSame(one, which) ? merged(one) : one)) }
    : state
  return changeChat(listed, chatKey(which), chat => ({ ...chat, conversation: merged(chat.conversation) }))
}

/** An entry rises to the top of the list; a new one is put there. */
export const onTop = (list: readonly InboxConversation[], entry: InboxConversation) => [
  entry,
  ...list.filter(one => !isSame(one, entry)),
]

/** Each message stands once, whichever way it came first. */
export function addMessage(
  messages: readonly InboxMessage[],
  message: InboxMessage,
): readonly InboxMessage[] {
  const isThere = messages.some(
    ({ id, message_id }) => id === message.id || (message_id && message_id === message.message_id),
  )
  return isThere ? messages : inOrder(messages, message)
}

/**
 * The server's newest page over what is loaded: older pages stay where they join up with it, and a message heard while
 * the answer was on its way isn't lost to it.
 */
export function withNewestPage(
  loaded: readonly InboxMessage[],
  answer: readonly InboxMessage[],
  hasOlder: boolean,
  loadedHasOlder: boolean,
): Pick<Chat, 'messages' | 'hasOlder'> {
  const page = withKnown(loaded, answer)
  // Nothing that was heard meanwhile is older than the page.
  const { messages, joinsUp } = mergePage(loaded, page, loaded)
  return { messages, hasOlder: joinsUp ? loadedHasOlder : hasOlder }
}

/** What didn't change stays the same object: its bubble isn't drawn again. */
function withKnown(loaded: readonly InboxMessage[], page: readonly InboxMessage[]): readonly InboxMessage[] {
  const known = new Map(loaded.slice(-page.length * 2).map(message => [message.id, message]))
  return page.map(message => {
    const old = known.get(message.id)
    return old && JSON.stringify(old) === JSON.stringify(message) ? old : message
  })
}

/** Page 1, asked anew, over a list of several pages: it goes in front, and no loaded row is lost. */
export function mergeRows(
  loaded: readonly InboxConversation[],
  page: readonly InboxConversation[],
): readonly InboxConversation[] {
  const fresh = new Set(page.map(chatKey))
  return [...page, ...loaded.filter(one => !isTemporary(one) && !fresh.has(chatKey(one)))]
}

/** The open conversation keeps its row and its place, also once it was read or answered under a filter for what wasn't. */
export function withOpenRow(
  { conversaciones, openKey, filtros }: InboxState,
  page: readonly InboxConversation[],
): readonly InboxConversation[] {
  const place = conversaciones.findIndex(one => chatKey(one) === openKey)
  const open = conversaciones[place]
  const mayStay = (filtros.no_leidos || filtros.sin_respuesta) && open && !isTemporary(open)
  return mayStay && !page.some(one => isSame(one, open)) ? page.toSpliced(place, 0, open) : page
}

/** What a list answer does to the temporary conversation: it stays on top, or its real one has come. */
export function withTemporary(
  state: InboxState,
  rows: readonly InboxConversation[],
): { rows: readonly InboxConversation[]; found?: InboxConversation } {
  const temporary = state.conversaciones.find(isTemporary)
  if (!temporary) return { rows }
  const digits = digitsOf(temporary.telefono)
  const found = rows.find(({ telefono }) => digits !== '' && digitsOf(telefono) === digits)
  return found ? { rows, found } : { rows: [temporary, ...rows] }
}

/** The same number with and without the country's code. */
const digitsOf = (phone: string | null | undefined) => (phone ?? '').replace(/\D/g, '').slice(-9)
