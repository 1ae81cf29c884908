import { withMessage as addOnce, olderBefore } from '@/messaging/engine/messagePages'
import type {
  GatewayConversation,
  GatewayCrmContext,
  GatewayMessage,
  GatewayRelatedIncident,
} from '@/messaging/model/gateway'

export type Id = GatewayConversation['id']

/** The messages of a conversation, and what came with them. */
export type Thread = {
  messages: readonly GatewayMessage[]
  related: readonly GatewayRelatedIncident[]
  crm: GatewayCrmContext | null
  hasOlder: boolean
  status: 'loading' | 'ready' | 'failed'
  /** Why it isn't there. */
  failure?: string
}

export type GatewayFilters = {
  busqueda: string
  sinLeer: boolean
  misChats: boolean
  estado: string
  tag: string
}

export type GatewayPageState = {
  conversaciones: readonly GatewayConversation[]
  cargaInicial: boolean
  /** The first load brought nothing but a failure. */
  isMissing: boolean
  cargandoMas: boolean
  page: number
  hayMasPaginas: boolean
  filtros: GatewayFilters
  /** The open conversation. A filter may have taken it out of the list. */
  actual: GatewayConversation | null
  /** A phone shows one thing at a time. */
  mobileShowChat: boolean
  /** What was shown of the last conversations, in the order in which they came here. */
  cacheMensajes: ReadonlyMap<Id, Thread>
}

export const NO_FILTERS: GatewayFilters = {
  busqueda: '',
  sinLeer: false,
  misChats: false,
  estado: '',
  tag: '',
}

export const EMPTY: GatewayPageState = {
  conversaciones: [],
  cargaInicial: true,
  isMissing: false,
  cargandoMas: false,
  page: 1,
  hayMasPaginas: false,
  filtros: NO_FILTERS,
  actual: null,
  mobileShowChat: false,
  cacheMensajes: new Map(),
}

export const NO_THREAD: Thread = { messages: [], related: [], crm: null, hasOlder: false, status: 'ready' }

const timeOf = ({ ultimo_mensaje_at, created_at }: GatewayConversation) =>
  ultimo_mensaje_at || created_at || ''

/** The latest first. */
const ordered = (rows: readonly GatewayConversation[]) =>
  rows.toSorted((one, other) => {
    const [a, b] = [timeOf(one), timeOf(other)]
    return a === b ? 0 : a < b ? 1 : -1
  })

// ---- one conversation

/** Changes a conversation wherever it stands: its row, and the open one. */
export function changeConversation(
  state: GatewayPageState,
  id: Id,
  change: Partial<GatewayConversation>,
): GatewayPageState {
  const edit = (one: GatewayConversation) => (one.id === id ? { ...one, ...change } : one)
  return {
    ...state,
    conversaciones: state.conversaciones.map(edit),
    actual: state.actual && edit(state.actual),
  }
}

const MOST_THREADS = 20

/** Keeps a thread; beyond twenty the one that came first goes, unless somebody reads it. */
export function storeThread(state: GatewayPageState, id: Id, thread: Thread): GatewayPageState {
  const threads = new Map(state.cacheMensajes).set(id, thread)
  for (const first of threads.keys()) {
    if (threads.size <= MOST_THREADS) break
    if (first !== state.actual?.id && first !== id) threads.delete(first)
  }
  return { ...state, cacheMensajes: threads }
}

export function changeThread(
  state: GatewayPageState,
  id: Id,
  edit: (thread: Thread) => Thread,
): GatewayPageState {
  const thread = state.cacheMensajes.get(id)
  return thread ? storeThread(state, id, edit(thread)) : state
}

/** Adds a message in its place, once. */
export const withMessage = (thread: Thread, message: GatewayMessage): Thread => {
  const messages = addOnce(thread.messages, message)
  return messages === thread.messages ? thread : { ...thread, messages }
}

/** A page from before the first message. */
export function withOlder(thread: Thread, page: readonly GatewayMessage[], hasOlder: boolean): Thread {
  const messages = olderBefore(thread.messages, page)
  return { ...thread, messages, hasOlder: hasOlder && messages.length > thread.messages.length }
}

// ---- the list

/** A row as the server sent it, unless this page has heard of something later. */
function latest(sent: GatewayConversation, known: GatewayConversation | undefined): GatewayConversation {
  if (!known) return sent
  // What a link told is known to this page alone.
  const row = {
    ...sent,
    nombre_contacto: sent.nombre_contacto || known.nombre_contacto,
    incidente_codigo: sent.incidente_codigo ?? known.incidente_codigo,
  }
  if (timeOf(known) <= timeOf(sent)) return row
  const { ultimo_mensaje, ultimo_mensaje_at, no_leidos } = known
  return { ...row, ultimo_mensaje, ultimo_mensaje_at, no_leidos }
}

type Placing = {
  /** `replace` the list, `append` to it, or bring it up to date without taking anything away. */
  as: 'replace' | 'append' | 'refresh'
  /** Conversations of which events told since the question went out. */
  heard: ReadonlySet<Id>
}

export function withRows(
  state: GatewayPageState,
  sent: readonly GatewayConversation[],
  { as, heard }: Placing,
): GatewayPageState {
  const known = new Map(state.conversaciones.map(one => [one.id, one]))
  const rows = sent.map(one => latest(one, known.get(one.id)))
  const fresh = new Map(rows.map(one => [one.id, one]))
  if (as === 'append') {
    const present = state.conversaciones.map(one => fresh.get(one.id) ?? one)
    return { ...state, conversaciones: [...present, ...rows.filter(({ id }) => !known.has(id))] }
  }
  const kept = state.conversaciones.filter(({ id }) => !fresh.has(id) && (as === 'refresh' || heard.has(id)))
  return { ...state, conversaciones: kept.length > 0 ? ordered([...rows, ...kept]) : rows }
}

/** Puts a conversation first, where it stands only once. */
export const onTop = (
  rows: readonly GatewayConversation[],
  conversation: GatewayConversation,
): GatewayConversation[] => [conversation, ...rows.filter(({ id }) => id !== conversation.id)]

/** The server has a conversation that began on this page: it takes the temporary one's place, and all that belongs to it. */
export function adopt(state: GatewayPageState, temporary: Id, stored: GatewayConversation): GatewayPageState {
  const began =
    state.conversaciones.find(({ id }) => id === temporary) ??
    (state.actual?.id === temporary ? state.actual : undefined)
  const real: GatewayConversation = {
    ...stored,
    nombre_contacto: stored.nombre_contacto || (began?.nombre_contacto ?? null),
    incidente_codigo: stored.incidente_codigo ?? began?.incidente_codigo,
  }
  const others = state.conversaciones.filter(({ id }) => id !== real.id)
  const isListed = others.some(({ id }) => id === temporary)
  const threads = new Map(state.cacheMensajes)
  const thread = threads.get(temporary)
  if (thread && !threads.has(real.id)) threads.set(real.id, thread)
  threads.delete(temporary)
  return {
    ...state,
    conversaciones: isListed ? others.map(one => (one.id === temporary ? real : one)) : [real, ...others],
    actual: state.actual?.id === temporary || state.actual?.id === real.id ? real : state.actual,
    cacheMensajes: threads,
  }
}

// ---- events

export type MessageEvent = {
  conversacion: Pick<
    GatewayConversation,
    'id' | 'telefono' | 'nombre_contacto' | 'ultimo_mensaje' | 'asignado_a' | 'tags'
  >
  mensaje: GatewayMessage
}

type Viewer = {
  userId: number
  /** The open conversation is in front of somebody. */
  sees: boolean
  /** The message was told of before: this time only its state changed. */
  isKnown: boolean
}

/** It stands on a page that isn't loaded: only its state is news. */
const isOlder = ({ messages, hasOlder }: Thread, { id }: GatewayMessage) =>
  hasOlder && messages[0] !== undefined && id < messages[0].id

/** A message came or went, or is only further on its way. */
export function messageHeard(
  state: GatewayPageState,
  { conversacion, mensaje }: MessageEvent,
  { userId, sees, isKnown }: Viewer,
): GatewayPageState {
  const inThread = changeThread(state, conversacion.id, thread => {
    const isThere = thread.messages.some(({ id }) => id === mensaje.id)
    // A thread that still loads gets it too: the page on its way may not have it.
    if (!isThere) return isKnown || isOlder(thread, mensaje) ? thread : withMessage(thread, mensaje)
    const { estado } = mensaje
    return {
      ...thread,
      messages: thread.messages.map(one => (one.id === mensaje.id ? { ...one, estado } : one)),
    }
  })
  if (isKnown) return inThread

  const at = mensaje.created_at ?? new Date().toISOString()
  const { ultimo_mensaje, asignado_a } = conversacion
  const concerns = asignado_a === null || asignado_a === userId
  const isRead = sees && concerns && state.actual?.id === conversacion.id
  const adds = mensaje.direccion === 'entrante' && !isRead ? 1 : 0
  const isMeant = ({ id }: GatewayConversation) => id === conversacion.id
  const isListed = state.conversaciones.some(isMeant)
  // A filter may have taken the open conversation out of the list.
  const known =
    state.conversaciones.find(isMeant) ?? (state.actual && isMeant(state.actual) ? state.actual : null)
  if (known) {
    const last = timeOf(known)
    const isNews = at > last || (at === last && ultimo_mensaje !== known.ultimo_mensaje)
    if (!isNews) return inThread
    const news = {
      nombre_contacto: known.nombre_contacto || conversacion.nombre_contacto,
      ...{ ultimo_mensaje, ultimo_mensaje_at: at, no_leidos: known.no_leidos + adds },
    }
    const changed = changeConversation(inThread, known.id, news)
    const rows = changed.conversaciones
    return {
      ...changed,
      conversaciones: ordered(isListed || !concerns ? rows : [...rows, { ...known, ...news }]),
    }
  }
  if (!concerns) return inThread
  // Older than all that is listed: it stands on a further page, and only its message's state changed.
  const lowest = state.conversaciones.at(-1)
  if (state.hayMasPaginas && lowest && at < timeOf(lowest)) return inThread
  const added: GatewayConversation = {
    id: conversacion.id,
    telefono: conversacion.telefono,
    nombre_contacto: conversacion.nombre_contacto,
    ultimo_mensaje,
    ultimo_mensaje_at: at,
    no_leidos: adds,
    estado: 'activa',
    asignado_a,
    tags: conversacion.tags ?? [],
  }
  return { ...inThread, conversaciones: ordered([...inThread.conversaciones, added]) }
}

/** Somebody gave a conversation to an agent, tagged or closed it. `isOpenToMe`: this agent may still answer it. */
export function conversationChanged(
  state: GatewayPageState,
  conversation: GatewayConversation,
  isOpenToMe: boolean,
): GatewayPageState {
  const { id, asignado_a, agente_asignado, estado, tags } = conversation
  const changed = changeConversation(state, id, { asignado_a, agente_asignado, estado, tags })
  const others = changed.conversaciones.filter(one => one.id !== id)
  // Whoever has it open goes on reading, and can take along what he was writing.
  if (!isOpenToMe) return { ...changed, conversaciones: others }
  const isListed = others.length < changed.conversaciones.length
  const isFiltered = Object.values(state.filtros).some(Boolean)
  const last = state.conversaciones.at(-1)
  const isFurtherDown = state.hayMasPaginas && last !== undefined && timeOf(conversation) < timeOf(last)
  if (isListed || isFiltered || isFurtherDown) return changed
  return { ...changed, conversaciones: ordered([...others, conversation]) }
}

/** An incident's state or priority changed: every conversation about it shows that. */
export function incidentChanged(
  state: GatewayPageState,
  { id, ...change }: Pick<GatewayRelatedIncident, 'id'> & Partial<GatewayRelatedIncident>,
): GatewayPageState {
  const edit = (one: GatewayConversation) =>
    one.incidente?.id === id ? { ...one, incidente: { ...one.incidente, ...change } } : one
  const threads = [...state.cacheMensajes].map(([key, thread]) => {
    if (!thread.related.some(one => one.id === id)) return [key, thread] as const
    const related = thread.related.map(one => (one.id === id ? { ...one, ...change } : one))
    return [key, { ...thread, related }] as const
  })
  return {
    ...state,
    conversaciones: state.conversaciones.map(edit),
    actual: state.actual && edit(state.actual),
    cacheMensajes: new Map(threads),
  }
}
