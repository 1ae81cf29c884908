/*
 * Keeps one person's chat state up to date from three sides: what the person does, what the server
 * answers and what live events bring. Each of them ends in a function from chatState that is
 * applied to `held`. Answers can be late, so every opening or closing raises `opening`, and work
 * that began under an earlier number stops; the list instead remembers which conversations were
 * heard of or read while it was on its way. `connect` joins the live channels and `start` loads
 * and listens to the window. Both return a function that ends what they began.
 */
import { call } from '@/lib/http'
import type { Realtime } from '@/lib/realtime'
import { ChatChannels } from '@/messaging/engine/chatChannels'
import { ChatSending, type SendOptions } from '@/messaging/engine/chatSending'
import { type ChatServer, chatServer, PATIENCE } from '@/messaging/engine/chatServer'
import {
  acknowledged,
  added,
  type ChatState,
  isOpen,
  listed,
  NO_CHAT,
  opened,
  read,
  typed,
  unseen,
  withLast,
  withNewestPage,
  withOlderPage,
  withRows,
  withStatuses,
} from '@/messaging/engine/chatState'
import { HeldState } from '@/messaging/engine/heldState'
import { inTurn } from '@/messaging/engine/inTurn'
import { LatestQuestion } from '@/messaging/engine/latestQuestion'
import { watchLetters, whenDelivered } from '@/messaging/engine/outbox'
import { TypingNotices } from '@/messaging/engine/typingNotices'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'
import type { CompanyChatEvents, ConversationEvents } from '@/messaging/model/chatEvents'
import { type ChatPerson, isPersons, receiptKey } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'
import { judgedCall } from '@/shell/forms/judgedCall'
import { toast } from '@/ui/toast'

/**
 * Used for the first page and the older ones alike. Page numbers only fit together when all pages
 * have the same size.
 */
const PAGE = 50
const POLL_EVERY = 12_000
/**
 * Just the newest of the person's own messages are asked about, so a long thread doesn't make the
 * request grow.
 */
const MOST_POLLED = 50

/**
 * These two texts also serve as marks: a later success clears the error only if it is still this
 * one, and leaves other failures on screen.
 */
const LIST_FAILED = 'Error al cargar conversaciones'
const NOT_LOADED = 'Error al cargar mensajes'

type Query = Record<string, string | number | boolean | null | undefined>

type ChatStoreOptions<Options extends SendOptions> = {
  me: ChatPerson
  /** The name before an operation's, asked again at every request. */
  base: () => string
  buildSendPayload?: (text: string, options: Options) => Record<string, unknown>
}

/**
 * One person's chat and all that changes it. Whatever takes time belongs to the conversation in which it began: its answer
 * changes that one, whichever is open by then.
 */
export class ChatStore<Options extends SendOptions = SendOptions> {
  /**
   * Has to stand above the fields that take functions from it, because fields are set in the order
   * in which they are written.
   */
  private readonly held = new HeldState<ChatState>(NO_CHAT)
  private readonly me: ChatPerson
  private readonly server: ChatServer
  private readonly channels: ChatChannels
  readonly sending: ChatSending<Options>
  readonly typing: TypingNotices
  private poll: ReturnType<typeof setInterval> | undefined

  /** Counts how often a conversation was opened or closed: answers for an earlier one come to nothing. */
  private opening = 0
  /**
   * False from the opening of a conversation until its newest page has come. Then a retry or a
   * request for more asks for page 1.
   */
  private hasFirstPage = false
  /**
   * The last page request that `load` began. `ponerseAlDia` waits for it so as not to ask beside
   * it.
   */
  private loading: Promise<unknown> = Promise.resolve()
  private readonly listQuestion = new LatestQuestion()
  private readonly contactQuestion = new LatestQuestion()
  /**
   * Conversations that an event named since the list was last asked for.
   */
  private heard = new Set<number>()
  /**
   * Conversations that were marked read since then; the list on its way may still count them as
   * unread.
   */
  private readMeanwhile = new Set<number>()
  /** Messages that were counted: the list and the events may both bring one. */
  private readonly told = new Set<number>()
  private readonly report = inTurn(50)
  /**
   * Whether the page shows the conversation at all. `sees` also wants it to be open and the
   * document visible.
   */
  private isInSight = true
  /**
   * The open conversation holds something that the server hasn't been told is read. The next look
   * makes up for it.
   */
  private hasUnseen = false

  /**
   * Fields are set before this body runs, so the handlers defined further down can be passed on
   * here. They are arrow functions because they are called without the store in front.
   */
  constructor({ me, base, buildSendPayload }: ChatStoreOptions<Options>) {
    const { held } = this
    this.me = me
    this.server = chatServer(base)
    this.r = this.server.r
    this.typing = new TypingNotices(held, this.server, me)
    this.sending = new ChatSending<Options>({
      held,
      server: this.server,
      buildSendPayload,
      // Once the answer is here, the message's own event must not count it as unread.
      onSent: ({ id }) => this.told.add(id),
      onRefused: () => this.ponerseAlDia(),
      fail: this.fail,
    })
    this.channels = new ChatChannels({
      inCompany: this.heardInCompany,
      inConversation: this.heardHere,
      receipt: this.acknowledge,
      typing: this.typing.hear,
      change: held.hear,
    })
  }

  /** The address of an operation. */
  readonly r: ChatServer['r']
  /**
   * These functions are called on the store, not on `held`, so they must not depend on their own
   * `this`.
   */
  getState = this.held.get
  subscribe = this.held.subscribe
  setConversaciones = this.held.setterOf('conversaciones')
  setConversacionActiva = this.held.setterOf('conversacionActiva')
  setMensajes = this.held.setterOf('mensajes')
  setError = this.held.setterOf('error')

  private get state(): ChatState {
    return this.held.get()
  }

  /** Into the thread, where its conversation is still open. */
  addMensaje = (message: ChatMessage): void =>
    this.held.set(state => added(state, message.conversacion_id, message))

  actualizarConversacionConMensaje = (id: number, message: ChatMessage): void => {
    // The caller has the message already, so an event that brings it later is no news.
    this.told.add(message.id)
    this.held.set(state => withLast(state, id, message))
  }

  // ---- life

  start(): () => void {
    void this.cargarConversaciones()
    void this.cargarTotalNoLeidos()
    this.server.post('acusar-recibo-global').catch(() => undefined)
    // Stopping leaves the conversation in the state but ends its channel and its poll. Selecting
    // it again sets up both and loads its messages anew.
    if (this.state.conversacionActiva) void this.seleccionarConversacion(this.state.conversacionActiva)
    document.addEventListener('visibilitychange', this.look)
    window.addEventListener('online', this.retry)
    const stopHearing = whenDelivered(this.sending.hear)
    watchLetters()
    // The conversation is left, not closed: it stays in the state, and the next start opens it
    // again.
    return () => {
      stopHearing()
      document.removeEventListener('visibilitychange', this.look)
      window.removeEventListener('online', this.retry)
      this.listQuestion.cancel()
      this.contactQuestion.cancel()
      this.leaveConversation()
    }
  }

  /** Listens as long as the connection is the caller's. */
  connect(
    ...connection: [realtime: Realtime, prefix: string, tenant: number | null | undefined]
  ): () => void {
    const leave = this.channels.connect(...connection)
    const open = this.state.conversacionActiva
    // A conversation may have been opened before there was a connection, or have outlived the last
    // one.
    if (open) this.channels.join(open.id)
    return leave
  }

  private leaveConversation(): void {
    // Comes first, so that whatever was begun for this conversation finds another number when its
    // answer arrives.
    this.opening++
    this.channels.leave()
    clearInterval(this.poll)
    this.typing.forget()
  }

  /** After a lost connection nobody knows what was missed. */
  ponerseAlDia = (): void => {
    void this.askForAll()
    const { opening } = this
    // A first page may still be on its way. Failed pages come back as false and not as a
    // rejection, so this goes on after a failure too.
    void this.loading.then(async () => {
      const open = this.state.conversacionActiva
      // A conversation that was opened meanwhile loads its own messages.
      if (!open || this.opening !== opening) return
      const last = this.state.mensajes.at(-1)?.id
      const isLoaded = await this.loadNewest(open.id)
      // Only a new last message is worth telling: if 15 was the last and 16 is now, something
      // came; if it is still 15, nothing did.
      if (isLoaded && this.state.mensajes.at(-1)?.id !== last) this.readSoon(open.id)
    })
  }

  /** Short losses leave the live connection standing, but not what was asked for meanwhile. */
  private retry = (): void => {
    const { listaFallida, conversacionActiva } = this.state
    // Asks again only when the list or the first page is missing, so a short loss with everything
    // loaded costs no requests.
    if (listaFallida || (conversacionActiva && !this.hasFirstPage)) this.ponerseAlDia()
  }

  private askForAll = async (): Promise<void> => {
    // The list keeps its own failure in the state and the total ignores its own, so neither stops
    // the other or the receipt that follows.
    await Promise.all([this.askList({}), this.cargarTotalNoLeidos()])
    await this.server.post('acusar-recibo-global').catch(() => undefined)
  }

  // ---- what is in front of somebody

  private sees = (id: number): boolean =>
    isOpen(this.state, id) && this.isInSight && document.visibilityState === 'visible'

  /** On a phone the list covers the open conversation. */
  showConversation(isInSight: boolean): void {
    this.isInSight = isInSight
    this.look()
  }

  private look = (): void => {
    const open = this.state.conversacionActiva
    if (open && this.hasUnseen && this.sees(open.id)) void this.marcarLeido(open.id)
  }

  private readSoon(id: number): void {
    if (!this.sees(id)) {
      // Kept for `look`, which runs when the page or the conversation comes back into view.
      if (isOpen(this.state, id)) this.hasUnseen = true
      return
    }
    void this.report(`marcar-leido ${id}`, async () => {
      // Somebody may have left between the event and the turn of this report, so it is checked
      // again before anything is marked.
      if (this.sees(id)) await this.marcarLeido(id)
    })
  }

  private acknowledgeSoon = (id: number): void =>
    void this.report(`acusar-recibo ${id}`, () => this.server.post('acusar-recibo', id))

  marcarLeido = async (id: number): Promise<void> => {
    // Cleared before the request goes out, so that a message arriving meanwhile can set it again.
    if (isOpen(this.state, id)) this.hasUnseen = false
    const lastOf = () => this.state.conversaciones.find(one => one.id === id)?.ultimo_mensaje?.id
    // Remembers the last message as it was. If it is still the last after the answer, everything
    // in the row was there to be read.
    const last = lastOf()
    const isTold = await this.server.post('marcar-leido', id).then(
      ({ ok }) => ok,
      () => false,
    )
    if (!isTold) {
      // The next look tells it.
      if (isOpen(this.state, id)) this.hasUnseen = true
      return
    }
    // A list that was asked for earlier may come after this and bring back the old count.
    this.readMeanwhile.add(id)
    // Whoever left meanwhile hasn't read what came since.
    if (this.sees(id) || lastOf() === last) this.held.set(state => read(state, id))
    // The total covers all conversations, so the server counts it again; nothing is subtracted
    // here.
    await this.cargarTotalNoLeidos()
  }

  cargarTotalNoLeidos = async (): Promise<void> => {
    try {
      const { total } = await this.server.get('no-leidos')
      this.held.set(state =>
        state.totalNoLeidos === total ? state : { ...state, totalNoLeidos: total ?? 0 },
      )
    } catch {
      // The next one corrects it.
    }
  }

  // ---- the list

  cargarConversaciones = async (query: Query = {}): Promise<void> => {
    this.held.set(state => ({ ...state, cargandoConversaciones: true, error: null }))
    // An outdated question says nothing, because the newer one will settle the loading mark and
    // the error.
    if ((await this.askList(query)) === 'failed') this.fail(LIST_FAILED)
  }

  private async askList(query: Query): Promise<'done' | 'failed' | 'outdated'> {
    // Emptied as the question goes out, so by the time of the answer they hold just what happened
    // in between.
    this.heard = new Set()
    this.readMeanwhile = new Set()
    const end = await this.listQuestion.ask(
      (signal): Promise<ChatReplies['conversaciones'] | ChatConversation[]> =>
        this.server.get('conversaciones', { query, signal }),
      reply => {
        // The answer is either the bare rows or an object with them in `data`; without either, the
        // list is empty.
        const rows = Array.isArray(reply) ? reply : (reply.data ?? [])
        // The server's counts include these messages already. An event that brings one of them
        // later must not count it again.
        for (const { ultimo_mensaje } of rows) if (ultimo_mensaje) this.told.add(ultimo_mensaje.id)
        this.held.set(state => ({
          ...withRows(state, rows, { heard: this.heard, read: this.readMeanwhile }),
          cargandoConversaciones: false,
          error: state.error === LIST_FAILED ? null : state.error,
          listaFallida: false,
        }))
      },
    )
    // Clears the loading mark for every caller, also when `askForAll` asked and not
    // `cargarConversaciones`. The old rows stay.
    if (end === 'failed')
      this.held.set(state => ({ ...state, cargandoConversaciones: false, listaFallida: true }))
    return end
  }

  crearDirecta = async (
    id: number,
    fields: Record<string, unknown> = {},
  ): Promise<ChatConversation | null> => {
    this.held.set(state => ({ ...state, error: null }))
    // `fields` come after the number, so one named `usuario_id` would replace it.
    const outcome = await judgedCall<ChatReplies['crear-directa']>('POST', this.server.r('crear-directa'), {
      body: { usuario_id: id, ...fields },
      timeout: PATIENCE,
    })
    // Any other outcome, or an answer without a conversation, ends in the same message and null.
    const conversation = outcome.kind === 'recorded' ? outcome.data.conversacion : undefined
    if (!conversation) return this.fail('Error al crear conversación')
    this.held.set(state => listed(state, conversation))
    return conversation
  }

  /** Tells whether there was an answer, or a newer question. */
  cargarContactos = async (search = ''): Promise<boolean> => {
    this.held.set(state => ({ ...state, cargandoContactos: true }))
    const show = (contactos: ChatState['contactos']) =>
      this.held.set(state => ({ ...state, contactos, cargandoContactos: false }))
    const end = await this.contactQuestion.ask(
      signal => this.server.get('contactos', { query: { search }, signal }),
      reply => show(reply.contactos ?? []),
    )
    // A failed search shows nobody instead of the people from the last one. An outdated one leaves
    // list and loading mark to the newer question.
    if (end === 'failed') show([])
    return end !== 'failed'
  }

  // ---- the open conversation

  seleccionarConversacion = async (conversation: ChatConversation | null): Promise<void> => {
    // Comes before anything is awaited, so two quick presses can't leave two channels or two polls
    // running.
    this.leaveConversation()
    this.hasFirstPage = false
    this.hasUnseen = false
    // The conversation must be in the state before its channel is joined: `heardHere` drops
    // messages for one that isn't open.
    this.held.set(state => ({
      ...opened(state, conversation),
      error: state.error === NOT_LOADED ? null : state.error,
    }))
    if (!conversation) return
    const { id } = conversation
    // What arrives while the messages are on their way isn't lost.
    this.channels.join(id)
    this.poll = setInterval(() => void this.pollStatuses(id), POLL_EVERY)
    await this.loadFirst(id)
  }

  /** Leaves it, unless another one is open by now. */
  cerrarConversacion = (id: number): void => {
    if (isOpen(this.state, id)) void this.seleccionarConversacion(null)
  }

  /** Only what is there can have been read. */
  private async loadFirst(id: number): Promise<void> {
    const { opening } = this
    await this.load(() => this.loadNewest(id))
    // Stops when another opening has begun or the page failed: messages that nobody got are
    // neither received nor read.
    if (this.opening !== opening || !this.hasFirstPage) return
    // Received doesn't need anybody to look, so this goes out even when the conversation is
    // covered.
    this.acknowledgeSoon(id)
    if (this.sees(id)) await this.marcarLeido(id)
    else this.hasUnseen = true
  }

  /** Shows that messages are on their way, and says so when they don't come. */
  private async load(ask: () => Promise<boolean>): Promise<void> {
    const { opening } = this
    this.held.set(state => ({ ...state, cargandoMensajes: true, error: null }))
    const asking = ask()
    // Set before the wait, so that `ponerseAlDia` finds the request while it is running.
    this.loading = asking
    const isLoaded = await asking
    // The loading mark belongs to the newer opening by now, and clearing it would hide that one's
    // request.
    if (this.opening !== opening) return
    this.held.set(state => ({ ...state, cargandoMensajes: false }))
    if (!isLoaded) this.fail(NOT_LOADED)
  }

  /** Keeps what events brought since the question went out. */
  private async loadNewest(id: number): Promise<boolean> {
    const { opening } = this
    // Taken before the request; messages that are in the thread later but not in here came from
    // events.
    const asked = this.state.mensajes
    const page = await this.askMessages(id, 1)
    // False stands for a failure and for an outdated answer. `load` looks at the opening first and
    // so reports only the failure.
    if (!page || this.opening !== opening) return false
    this.hasFirstPage = true
    this.held.set(state => ({
      ...withNewestPage(state, page, asked),
      // They may have come with the returning connection.
      error: state.error === NOT_LOADED ? null : state.error,
    }))
    return true
  }

  cargarMasMensajes = async (): Promise<void> => {
    const { conversacionActiva: open, hayMasMensajes, cargandoMensajes } = this.state
    // One request at a time: a second press while a page is on its way does nothing.
    if (!open || !hayMasMensajes || cargandoMensajes) return
    // Goes through `loadFirst` and not just `loadNewest`, so that the messages are acknowledged
    // and marked read as well.
    if (!this.hasFirstPage) return this.loadFirst(open.id)
    await this.load(() => this.loadOlder(open.id))
  }

  private async loadOlder(id: number): Promise<boolean> {
    const { opening } = this
    // Page number and messages as they were at the asking, to compare with when the answer is
    // here.
    const { paginaMensajes, mensajes } = this.state
    const page = await this.askMessages(id, paginaMensajes + 1)
    if (!page) return false
    // After a long absence the newest messages took the place of all: these don't join up with them.
    if (this.opening !== opening || this.state.paginaMensajes !== paginaMensajes) return true
    this.held.set(state => withOlderPage(state, page))
    // So many messages came meanwhile that this page held known ones only.
    const hasOnlyKnown = this.state.hayMasMensajes && this.state.mensajes[0]?.id === mensajes[0]?.id
    // Say 51 to 100 are loaded and 50 new messages come by events. Page 2 then holds 51 to 100
    // again, the oldest stays 51, and page 3 is asked for, which brings 1 to 50. Each round moves
    // the page mark on, and the last page ends it.
    return hasOnlyKnown ? this.loadOlder(id) : true
  }

  /**
   * Turns a failure into undefined, so that the callers can tell it from a page without a try of
   * their own.
   */
  private askMessages = (conversacion: number, page: number) =>
    this.server.get('mensajes', { conversacion, query: { page, per_page: PAGE } }).catch(() => undefined)

  private async pollStatuses(id: number): Promise<void> {
    const { me } = this
    // The server keeps receipts by the messages of staff.
    if (me.tipo !== 'interno') return
    // The thread has the oldest first, so the cut from the end keeps the newest.
    const own = this.state.mensajes.filter(one => isPersons(one, me)).slice(-MOST_POLLED)
    if (own.length === 0) return
    try {
      const { statuses } = await call<ChatReplies['status-mensajes']>(
        'POST',
        this.server.r('status-mensajes', { conversacion: id }),
        { body: { mensaje_ids: own.map(one => one.id) }, timeout: PATIENCE },
      )
      // Receipts are matched by message number, so an answer from an earlier opening of the same
      // conversation is still good.
      if (isOpen(this.state, id)) this.held.set(state => withStatuses(state, statuses ?? {}))
    } catch {
      // The next poll makes it good.
    }
  }

  /**
   * Returns null so that a caller can report the failure and give up in one step.
   */
  private fail = (error: string): null => {
    // Whoever has gone on to another page hears of it there.
    if (!this.held.isWatched()) toast.error(error)
    this.held.set(state => ({ ...state, error }))
    return null
  }

  // ---- events

  private heardInCompany = (event: CompanyChatEvents['.mensaje.enviado']): void => {
    const { mensaje } = event
    const id = event.conversacion?.id ?? mensaje.conversacion_id
    const { me } = this
    const row = this.state.conversaciones.find(one => one.id === id)
    const people = event.conversacion?.participantes ?? row?.participantes
    // Only the server knows whether it concerns this person.
    if (!people && !row) return void this.report('conversaciones', this.askForAll)
    // An event for others ends here, before it could leave a receipt, a count or a row.
    if (people && !people.some(one => isPersons(one, me))) return

    if (!isPersons(mensaje, me)) this.acknowledgeSoon(id)
    // From here on, a list that is on its way must not undo what this event brings.
    this.heard.add(id)
    // What was just written here is news to others only, whichever comes first: its event or its answer.
    const isKnown = this.told.has(mensaje.id) || (this.sending.expectsFrom(id) && isPersons(mensaje, me))
    // Has to follow the check above, or every message would count as known.
    this.told.add(mensaje.id)
    // Somebody is looking, so the message goes into the thread and the row without being counted,
    // and is reported as read.
    if (this.sees(id)) {
      this.held.hear(state => withLast(added(state, id, mensaje), id, mensaje))
      this.readSoon(id)
      return
    }
    if (isOpen(this.state, id)) this.hasUnseen = true
    // The message still joins the thread if the conversation is open but covered. A known one only
    // renews the preview, any other raises the counts too.
    this.held.hear(state => {
      const inThread = added(state, id, mensaje)
      return isKnown
        ? withLast(inThread, id, mensaje)
        : unseen(inThread, { mensaje, conversacion: { ...event.conversacion, id } })
    })
  }

  private heardHere = (id: number, message: ChatMessage): void => {
    if (!isOpen(this.state, id)) return
    // Doesn't count as unread: the company's event does that, and counting in both places would
    // make two of one. If that event came first, the thread already has the message and stays as
    // it is.
    this.held.hear(state => withLast(added(typed(state, message), id, message), id, message))
    this.acknowledgeSoon(id)
    this.readSoon(id)
  }

  private acknowledge = (
    list: 'entregado_por' | 'leido_por',
    { usuario_id, tipo_usuario = 'interno' }: ConversationEvents['.mensaje.leido'],
    id: number,
  ): void => {
    // Receipts are entered on all loaded messages, so one for another conversation must not get
    // through.
    if (!isOpen(this.state, id)) return
    // An event without a kind is taken to come from staff, since the key needs both kind and
    // number.
    this.held.hear(state => acknowledged(state, list, receiptKey({ tipo: tipo_usuario, id: usuario_id })))
  }
}
