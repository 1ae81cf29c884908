import { call, HttpError, request } from '@/lib/http'
import { chatNumber, samePhone } from '@/lib/phones'
import { HeldState } from '@/messaging/engine/heldState'
import { LatestQuestion } from '@/messaging/engine/latestQuestion'
import { type Delivery, whenDelivered, withdraw } from '@/messaging/engine/outbox'
import {
  type Channel,
  channelOf,
  chatKey,
  type InboxConversation,
  type InboxMessage,
  isTemporary,
} from '@/messaging/model/officialInbox'
import { drafts } from '@/messaging/officialInbox/composer/drafts'
import {
  changedInList,
  fileMessage,
  isReadBy,
  read,
  type Viewer,
} from '@/messaging/officialInbox/state/events'
import { listQuery } from '@/messaging/officialInbox/state/filters'
import {
  adoptRecord,
  changeChat,
  dropConversation,
  EMPTY,
  type InboxFilters,
  type InboxState,
  mergeRows,
  type NewContact,
  NO_FILTERS,
  onTop,
  openChat,
  renameChat,
  storeChat,
  withNewestPage,
  withOpenRow,
  withTemporary,
} from '@/messaging/officialInbox/state/inboxState'
import { keyOfLine } from '@/messaging/officialInbox/state/sendMessage'
import { whyNot } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

type ListReply = {
  conversaciones?: {
    data?: InboxConversation[]
    total?: number
    current_page?: number
    last_page?: number
  }
  total_no_leidos?: number
}
type MessagesReply = {
  conversacion?: InboxConversation
  mensajes?: InboxMessage[]
  hay_mas_antiguos?: boolean
}

type MessageReply = { mensaje?: InboxMessage; conversacion?: Partial<InboxConversation> }

const PATH = '/whatsapp/chat-oficial'
/** What the client can't decide by itself is asked again, but not for every event of a busy minute. */
const QUIET_LOAD_EVERY = 2000

type StoreOptions = {
  userId: number
  seesAll: boolean
  canal?: Channel
  /** The composer's buttons that the company switched on or off. */
  buttons?: Record<string, boolean> | null
}

/**
 * The inbox's state and all that changes it. The press decides which conversation is open; answers touch the screen
 * only while theirs still is.
 */
export class InboxStore {
  private readonly held: HeldState<InboxState>
  private readonly listQuestion = new LatestQuestion()
  /** Older messages on their way, by conversation. */
  private readonly older = new Map<string, Promise<void>>()
  private pageSize = 30
  private wasHeardMeanwhile = false
  private opening: AbortController | undefined
  private quietLoad: ReturnType<typeof setTimeout> | undefined
  private lastQuietLoad = 0
  /** A phone shows one thing at a time. The page says which. */
  isMobile = false

  constructor(readonly options: StoreOptions) {
    this.held = new HeldState({ ...EMPTY, canalActivo: options.canal ?? 'whatsapp' })
  }

  private get state(): InboxState {
    return this.held.get()
  }

  getState = (): InboxState => this.state
  subscribe = (listener: () => void) => this.held.subscribe(listener)
  set = (change: (state: InboxState) => InboxState): void => this.held.set(change)

  /** "Open" means in sight: the page is visible and, on a phone, the chat stands in front. */
  viewer = (): Viewer => ({
    userId: this.options.userId,
    seesAll: this.options.seesAll,
    sees: document.visibilityState === 'visible' && (!this.isMobile || this.state.mobileShowChat),
  })

  start(): () => void {
    const stopHearing = whenDelivered(this.delivered)
    void this.cargarConversaciones()
    window.addEventListener('online', this.retry)
    return () => {
      stopHearing()
      window.removeEventListener('online', this.retry)
      this.listQuestion.cancel()
      clearTimeout(this.quietLoad)
    }
  }

  /** Short losses leave the live connection standing, but not what was asked for meanwhile. */
  private retry = (): void => {
    const { listStatus, openKey, chats } = this.state
    if (listStatus === 'failed') void this.cargarConversaciones()
    const open = openKey === null ? undefined : chats.get(openKey)
    if (open?.status === 'failed')
      void this.cargarMensajes(open.conversation.id, channelOf(open.conversation))
  }

  // ---- the list

  /**
   * Page 1 under the present channel and filters. A newer question cancels the older one. A quiet load, which nobody asked
   * for, leaves further pages where they are.
   */
  cargarConversaciones = async (replaces = true): Promise<void> => {
    if (!replaces && this.listQuestion.isOpen()) {
      this.wasHeardMeanwhile = true
      return
    }
    this.wasHeardMeanwhile = false
    const ended = await this.listQuestion.ask(
      signal => this.askList(1, signal),
      reply => this.set(state => this.withList(state, reply, replaces)),
    )
    if (ended === 'failed')
      this.set(state => ({ ...state, listStatus: state.listStatus === 'ready' ? 'ready' : 'failed' }))
    if (ended !== 'outdated') this.askedList()
  }

  cargarMas = async (): Promise<void> => {
    const { hasMore, conversaciones } = this.state
    if (!hasMore || this.listQuestion.isOpen()) return
    // Rows that moved since are asked for once more rather than passed over.
    const page = Math.floor(conversaciones.filter(one => !isTemporary(one)).length / this.pageSize) + 1
    const take = ({ conversaciones: list }: ListReply) =>
      this.set(state => {
        const known = new Set(state.conversaciones.map(chatKey))
        const more = (list?.data ?? []).filter(one => !known.has(chatKey(one)))
        const hasMore = (list?.current_page ?? 1) < (list?.last_page ?? 1)
        return { ...state, conversaciones: [...state.conversaciones, ...more], hasMore }
      })
    // After a failure, scrolling on asks again.
    const ended = await this.listQuestion.ask(signal => this.askList(page, signal), take)
    if (ended !== 'outdated') this.askedList()
  }

  /** What was heard while the list was asked for may be missing in it. */
  private askedList(): void {
    if (this.wasHeardMeanwhile) this.reloadSoon()
    this.wasHeardMeanwhile = false
  }

  private askList(page: number, signal: AbortSignal): Promise<ListReply> {
    const { history } = this.state
    const path = `${PATH}/${history ? 'historial' : 'conversaciones'}`
    return call<ListReply>('GET', path, { query: listQuery(this.state, page), signal })
  }

  private withList(
    state: InboxState,
    { conversaciones: list, total_no_leidos }: ListReply,
    replaces: boolean,
  ): InboxState {
    const page = list?.data ?? []
    const isWhole = (list?.current_page ?? 1) >= (list?.last_page ?? 1)
    if (!isWhole) this.pageSize = page.length || this.pageSize
    const { rows, found } = withTemporary(
      state,
      replaces ? page : isWhole ? withOpenRow(state, page) : mergeRows(state.conversaciones, page),
    )
    const listed: InboxState = {
      ...state,
      conversaciones: rows,
      total: list?.total ?? 0,
      hasMore: !isWhole && rows.length < (list?.total ?? 0),
      listStatus: 'ready',
      totalNoLeidos: state.history ? state.totalNoLeidos : (total_no_leidos ?? 0),
    }
    const temporary = state.conversaciones.find(isTemporary)
    if (!found || !temporary) return listed
    // Whoever still looks at the temporary conversation goes on in the real one.
    if (state.openKey === chatKey(temporary)) queueMicrotask(() => void this.seleccionarConversacion(found))
    return { ...dropConversation(listed, chatKey(temporary)), nuevoContacto: null }
  }

  /**
   * An event came. A list that was asked for before may not know of it yet. On a busy day hundreds come at once: the
   * screen follows them once a frame.
   */
  hear = (change: (state: InboxState) => InboxState): void => {
    if (this.listQuestion.isOpen()) this.wasHeardMeanwhile = true
    this.held.hear(change)
  }

  /** After an event that only the server can place. */
  reloadSoon = (): void => {
    if (this.listQuestion.isOpen()) this.wasHeardMeanwhile = true
    if (this.quietLoad) return
    const wait = Math.max(0, this.lastQuietLoad + QUIET_LOAD_EVERY - Date.now())
    this.quietLoad = setTimeout(() => {
      this.quietLoad = undefined
      this.lastQuietLoad = Date.now()
      if (!this.listQuestion.isOpen()) void this.cargarConversaciones(false)
      else this.wasHeardMeanwhile = true
    }, wait)
  }

  cambiarFiltros = (changes: Partial<InboxFilters>): void => {
    this.set(state => ({ ...state, filtros: { ...state.filtros, ...changes } }))
    void this.cargarConversaciones()
  }

  quitarFiltros = (): void => {
    this.set(state => ({ ...state, filtros: NO_FILTERS }))
    void this.cargarConversaciones()
  }

  cambiarCanal = (canalActivo: Channel): void => {
    this.set(state => ({
      ...state,
      canalActivo,
      conversaciones: [],
      listStatus: 'loading',
      openKey: null,
      mobileShowChat: false,
    }))
    void this.cargarConversaciones()
  }

  verHistorial = (history: boolean): void => {
    this.set(state => ({ ...state, history, conversaciones: [], listStatus: 'loading' }))
    void this.cargarConversaciones()
  }

  // ---- the open conversation

  /** Whoever steps through many leaves only the last one's question open. */
  seleccionarConversacion = async (conversation: InboxConversation): Promise<void> => {
    const key = chatKey(conversation)
    this.set(state => {
      const shown = { ...state, openKey: key, mobileShowChat: true }
      const isKnown = state.chats.has(key) && state.chats.get(key)?.status !== 'failed'
      if (isKnown) return changeChat(shown, key, chat => ({ ...chat, target: undefined }))
      const status = isTemporary(conversation) ? 'ready' : 'loading'
      return storeChat(shown, key, { conversation, messages: [], hasOlder: false, status })
    })
    this.opening?.abort()
    if (isTemporary(conversation)) return
    const opening = new AbortController()
    this.opening = opening
    const { signal } = opening
    // What is known shows first.
    if (this.state.chats.get(key)?.status === 'ready') await new Promise(resolve => setTimeout(resolve))
    if (!signal.aborted) await this.cargarMensajes(conversation.id, channelOf(conversation), signal)
  }

  /** Opens a conversation by its id, also one that isn't listed. */
  abrirPorId = async (id: number, named?: Channel): Promise<void> => {
    const listed = this.state.conversaciones.find(
      one => one.id === id && (named === undefined || channelOf(one) === named),
    )
    const canal = named ?? this.state.canalActivo
    if (listed) return this.seleccionarConversacion(listed)
    const unknown: InboxConversation = {
      id,
      canal,
      estado: 'abierta',
      asignado_a: null,
      ultimo_mensaje: null,
      ultimo_mensaje_at: null,
      no_leidos: 0,
    }
    this.reloadSoon()
    return this.seleccionarConversacion(unknown)
  }

  /** Opens the conversation with a number, which the server looks for; without one it begins here. */
  abrirPorTelefono = async (telefono: string): Promise<void> => {
    const { canalActivo } = this.state
    const digits = telefono.replace(/\D/g, '')
    if (!digits) return
    const query = { canal: 'whatsapp', buscar: digits.slice(-9), page: 1 }
    const ask = async (list: string) => {
      const { conversaciones } = await call<ListReply>('GET', `${PATH}/${list}`, { query })
      return conversaciones?.data?.find(one => samePhone(one.telefono, digits))
    }
    try {
      const known = (await ask('conversaciones')) ?? (await ask('historial'))
      if (known) return this.seleccionarConversacion(known)
      if (canalActivo !== 'whatsapp') this.cambiarCanal('whatsapp')
      this.iniciarChat({ telefono: chatNumber(digits), nombre: '' })
    } catch {
      toast.error('No pudimos buscar la conversación con ese número')
    }
  }

  /** Loads the newest messages; what is loaded already stands meanwhile. */
  cargarMensajes = async (
    id: number | string,
    canal: Channel = this.state.canalActivo,
    signal?: AbortSignal,
  ): Promise<void> => {
    const key = chatKey({ id, canal })
    const { mis_chats } = this.state.filtros
    try {
      const reply = await call<MessagesReply>('GET', `${PATH}/mensajes`, {
        query: { conversacion_id: id, canal, mis_chats: mis_chats ? 1 : undefined },
        signal,
      })
      const real = chatKey({ id, canal: reply.conversacion ? channelOf(reply.conversacion) : canal })
      this.set(asked => {
        const state = renameChat(asked, key, real)
        const withRecord = reply.conversacion
          ? adoptRecord(state, reply.conversacion, reply.conversacion)
          : state
        return changeChat(withRecord, real, chat => ({
          ...chat,
          status: 'ready',
          ...withNewestPage(
            chat.messages,
            listable(reply.mensajes),
            reply.hay_mas_antiguos ?? false,
            chat.hasOlder,
          ),
        }))
      })
      const isSeen = this.state.openKey === real && this.viewer().sees
      if (isSeen && reply.conversacion?.no_leidos) this.marcarComoLeido(reply.conversacion)
    } catch (error) {
      if (signal?.aborted) return
      if (error instanceof HttpError && error.status === 403)
        return this.refusedAccess({ id, canal }, error.data)
      this.set(state =>
        changeChat(state, key, chat => (chat.status === 'loading' ? { ...chat, status: 'failed' } : chat)),
      )
    }
  }

  /**
   * A colleague answers there now. Whoever was writing sees who it is, and keeps what he wrote, also after a reload; what
   * was never shown to him closes.
   */
  private async refusedAccess(which: Pick<InboxConversation, 'id' | 'canal'>, data: unknown): Promise<void> {
    const key = chatKey(which)
    const { conversacion } = (data ?? {}) as { conversacion?: Partial<InboxConversation> }
    await drafts.restore(key)
    if (conversacion && (this.state.chats.get(key)?.status === 'ready' || drafts.read(key))) {
      this.set(state =>
        changeChat(changedInList(state, which, conversacion, this.viewer()), key, chat => ({
          ...chat,
          status: 'ready',
        })),
      )
      return
    }
    const wasOpen = this.state.openKey === key
    this.set(state => dropConversation(state, key))
    if (wasOpen) toast.error('No tienes acceso a esta conversación')
  }

  /** The server has decided on a message, perhaps on one of an earlier page. */
  private delivered = ({ conversation: line, letter, outcome }: Delivery): boolean => {
    const key = keyOfLine(line)
    if (key === undefined) return false
    const [id, canal] = key.split('_') as [string, Channel]
    const which = { id: Number(id), canal }
    if (outcome.kind === 'recorded') {
      const { mensaje } = outcome.data as MessageReply
      if (mensaje) this.fileMessage(mensaje, which)
      return true
    }
    if (outcome.kind !== 'refused') return true
    const { conversacion } = outcome.data as MessageReply
    if (conversacion) this.set(state => changedInList(state, which, conversacion, this.viewer()))
    else void this.cargarMensajes(which.id, canal)
    // It can be corrected where it was written, unless something else stands there by now.
    if (letter.files.length > 0 || drafts.read(key)) return true
    drafts.change(key, letter.text)
    withdraw(line, letter)
    toast.error(`Error: ${whyNot(outcome)}`)
    return true
  }

  /** The page before the first message. It fails when no answer comes: the list asks again as people scroll on. */
  cargarMensajesAntiguos = (): Promise<void> => {
    const chat = openChat(this.state)
    const first = chat?.messages[0]
    if (!chat?.hasOlder || !first) return Promise.resolve()
    const key = chatKey(chat.conversation)
    const running = this.older.get(key) ?? this.askOlder(chat.conversation, first.id)
    this.older.set(key, running)
    return running.finally(() => this.older.delete(key))
  }

  private askOlder = async (conversation: InboxConversation, before: number): Promise<void> => {
    const canal = channelOf(conversation)
    const reply = await call<MessagesReply>('GET', `${PATH}/mensajes`, {
      query: { conversacion_id: conversation.id, before_id: before, canal },
    })
    const older = listable(reply.mensajes)
    this.set(state =>
      changeChat(state, chatKey(conversation), chat => {
        // The chat may have been loaded anew from its end.
        if (chat.messages[0]?.id !== before) return chat
        return {
          ...chat,
          messages: [...older, ...chat.messages],
          hasOlder: older.length > 0 && (reply.hay_mas_antiguos ?? false),
        }
      }),
    )
  }

  /** Brings a loaded message into sight, also when it was so before. */
  irAMensaje = (conversation: InboxConversation, id: number): void => {
    const aim = (target?: number) =>
      this.set(state => changeChat(state, chatKey(conversation), chat => ({ ...chat, target })))
    aim()
    setTimeout(() => aim(id))
  }

  volverALista = (): void => this.set(state => ({ ...state, mobileShowChat: false }))

  /** The user looks at the conversation: nothing in it waits to be read any more, unless it waits for a colleague. */
  marcarComoLeido = (conversation: Pick<InboxConversation, 'id' | 'canal'>): void => {
    const known = this.state.chats.get(chatKey(conversation))?.conversation
    if (known && !isReadBy(this.viewer(), known)) return
    const canal = channelOf(conversation)
    this.set(state => read(state, { conversacion_id: Number(conversation.id), canal }))
    const body = { conversacion_id: conversation.id, canal }
    request('POST', route('whatsapp.chat-oficial.marcar-leido'), { body }).catch(() => undefined)
  }

  // ---- conversations that begin here

  /** A contact who never wrote: the conversation exists on this screen until its first message is sent. */
  iniciarChat = ({ telefono, nombre }: NewContact): void => {
    const conversation: InboxConversation = {
      id: `temp-${Date.now()}`,
      canal: this.state.canalActivo,
      telefono,
      nombre_contacto: nombre || telefono,
      estado: 'nuevo',
      asignado_a: null,
      ultimo_mensaje: null,
      ultimo_mensaje_at: new Date().toISOString(),
      no_leidos: 0,
      es_temporal: true,
    }
    this.set(state => ({
      ...state,
      conversaciones: onTop(
        state.conversaciones.filter(one => !isTemporary(one)),
        conversation,
      ),
      nuevoContacto: { telefono, nombre },
    }))
    void this.seleccionarConversacion(conversation)
  }

  /** The server has the conversation that began here. It opens only if its temporary one still is open. */
  conversacionReal = (conversation: InboxConversation): Promise<void> => {
    const real = {
      ...conversation,
      asignado_a_relacion: conversation.asignado_a_obj ?? conversation.asignado_a_relacion ?? null,
    }
    // The agent may have begun another one since.
    const isHis = (contact: { telefono?: string | null }) => samePhone(contact.telefono, real.telefono)
    const temporary = this.state.conversaciones.find(one => isTemporary(one) && isHis(one))
    const isOpen = temporary !== undefined && this.state.openKey === chatKey(temporary)
    this.set(state => {
      const rest = temporary ? dropConversation(state, chatKey(temporary)) : state
      const nuevoContacto = rest.nuevoContacto && !isHis(rest.nuevoContacto) ? rest.nuevoContacto : null
      return { ...rest, conversaciones: onTop(rest.conversaciones, real), nuevoContacto }
    })
    return isOpen || this.state.openKey === null ? this.seleccionarConversacion(real) : Promise.resolve()
  }

  /** Puts a message that was just sent into its own conversation, once, whichever is open now. */
  fileMessage = (
    message: InboxMessage,
    which: Pick<InboxConversation, 'id' | 'canal'>,
    change: Partial<InboxConversation> = {},
  ): void => {
    const text = message.contenido || message.mensaje
    const preview: Partial<InboxConversation> = {
      // For a file without words the server's event has them.
      ...(text && { ultimo_mensaje: text }),
      ultimo_mensaje_at: message.created_at ?? new Date().toISOString(),
      ultimo_mensaje_entrante: false,
      ...change,
    }
    const key = chatKey(which)
    this.set(state =>
      changeChat(fileMessage(state, key, message, preview, this.viewer()), key, chat => ({
        ...chat,
        target: message.id,
      })),
    )
  }
}

/** Reactions belong to their messages, which carry them. */
const listable = (messages: InboxMessage[] = []) => messages.filter(({ tipo }) => tipo !== 'reaction')
