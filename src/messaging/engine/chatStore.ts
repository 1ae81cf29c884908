import type { RouteParams } from 'ziggy-js'
import { call, request } from '@/lib/http'
import type { Realtime, Subscription } from '@/lib/realtime'
import {
  acknowledged,
  added,
  type ChatState,
  deleted,
  deletedSomewhere,
  edited,
  editedSomewhere,
  isOpen,
  isOwnTyping,
  listed,
  NO_CHAT,
  opened,
  pollChanged,
  read,
  stoppedTyping,
  typed,
  typing,
  unseen,
  withLast,
  withNewestPage,
  withOlderPage,
  withRows,
  withStatuses,
} from '@/messaging/engine/chatState'
import { inTurn } from '@/messaging/engine/inTurn'
import type { ChatConversation, ChatMessage } from '@/messaging/model/chat'
import type { ChatTyping, CompanyChatEvents, ConversationEvents } from '@/messaging/model/chatEvents'
import { type ChatPerson, isPersons, receiptKey } from '@/messaging/model/chatPeople'
import type { ChatReplies } from '@/messaging/model/chatRequests'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { tellEndedSession } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

const PATIENCE = 30_000
/** Photos out of a basement take their time. */
const PATIENCE_WITH_FILES = 300_000
const PAGE = 50
const TYPING_TOLD_EVERY = 3000
const TYPING_SHOWN_FOR = 4000
const POLL_EVERY = 12_000
const MOST_POLLED = 50
/** Events that come this close together are painted together. */
const FRAME = 16

const LIST_FAILED = 'Error al cargar conversaciones'
const NOT_LOADED = 'Error al cargar mensajes'

export type SendOptions = { esNotaInterna?: boolean; respuestaAId?: number | null }
type Query = Record<string, string | number | boolean | null | undefined>
type Sent = { mensaje?: ChatMessage }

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
  private state: ChatState = NO_CHAT
  private readonly listeners = new Set<() => void>()
  private telling: ReturnType<typeof setTimeout> | undefined

  private connection: { realtime: Realtime; prefix: string } | undefined
  private conversationChannel: Subscription | undefined
  private poll: ReturnType<typeof setInterval> | undefined
  private typingTold = 0
  private readonly typingEnds = new Set<ReturnType<typeof setTimeout>>()

  /** Counts how often a conversation was opened or closed: answers for an earlier one come to nothing. */
  private opening = 0
  private hasFirstPage = false
  private loading: Promise<unknown> = Promise.resolve()
  private listRequest: AbortController | undefined
  private contactRequest: AbortController | undefined
  private heard = new Set<number>()
  private readMeanwhile = new Set<number>()
  /** Messages that were counted: the list and the events may both bring one. */
  private readonly told = new Set<number>()
  private readonly sending = new Set<number>()
  /** Where messages of this window are on their way to besides. */
  private forwarding: readonly number[] = []
  private readonly report = inTurn(50)
  private isInSight = true
  private hasUnseen = false

  constructor(private readonly options: ChatStoreOptions<Options>) {}

  getState = (): ChatState => this.state

  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  set = (change: (state: ChatState) => ChatState): void => {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.tell()
  }

  private tell(): void {
    clearTimeout(this.telling)
    this.telling = undefined
    for (const listener of this.listeners) listener()
  }

  /** For events: in a busy company they come by the hundred. */
  private hear(change: (state: ChatState) => ChatState): void {
    const next = change(this.state)
    if (next === this.state) return
    this.state = next
    this.telling ??= setTimeout(() => this.tell(), FRAME)
  }

  private setterOf =
    <Key extends keyof ChatState>(key: Key) =>
    (change: ChatState[Key] | ((before: ChatState[Key]) => ChatState[Key])): void =>
      this.set(state => ({ ...state, [key]: typeof change === 'function' ? change(state[key]) : change }))

  setConversaciones = this.setterOf('conversaciones')
  setConversacionActiva = this.setterOf('conversacionActiva')
  setMensajes = this.setterOf('mensajes')
  setError = this.setterOf('error')

  /** Into the thread, where its conversation is still open. */
  addMensaje = (message: ChatMessage): void =>
    this.set(state => added(state, message.conversacion_id, message))

  actualizarConversacionConMensaje = (id: number, message: ChatMessage): void => {
    this.told.add(message.id)
    this.set(state => withLast(state, id, message))
  }

  /** Sends to several conversations at once. That is news to others only, whichever comes first: its events or its answer. */
  enviarAVarias = async <Answer>(ids: readonly number[], send: () => Promise<Answer>): Promise<Answer> => {
    this.forwarding = [...this.forwarding, ...ids]
    const answer = await send()
    this.forwarding = this.forwarding.filter(id => !ids.includes(id))
    return answer
  }

  /** The address of an operation. */
  r = (op: string, params?: RouteParams<string>): string => route(`${this.options.base()}.${op}`, params)

  private get = <Op extends keyof ChatReplies>(
    op: Op,
    options: { conversacion?: number; query?: Query; signal?: AbortSignal } = {},
  ) => {
    const { conversacion, ...rest } = options
    return call<ChatReplies[Op]>('GET', this.r(op, conversacion ? { conversacion } : undefined), {
      timeout: PATIENCE,
      ...rest,
    })
  }

  private post = (op: keyof ChatReplies, conversacion?: number) =>
    request('POST', this.r(op, conversacion ? { conversacion } : undefined), { timeout: PATIENCE })

  // ---- life

  start(): () => void {
    void this.cargarConversaciones()
    void this.cargarTotalNoLeidos()
    this.post('acusar-recibo-global').catch(() => undefined)
    if (this.state.conversacionActiva) void this.seleccionarConversacion(this.state.conversacionActiva)
    document.addEventListener('visibilitychange', this.look)
    window.addEventListener('online', this.retry)
    return () => {
      document.removeEventListener('visibilitychange', this.look)
      window.removeEventListener('online', this.retry)
      this.listRequest?.abort()
      this.contactRequest?.abort()
      this.leaveConversation()
    }
  }

  /** Listens as long as the connection is the caller's. */
  connect(realtime: Realtime, prefix: string, tenant: number | null | undefined): () => void {
    this.connection = { realtime, prefix }
    const company = tenant ? realtime.join('private', `${prefix}-empresa.${tenant}`) : undefined
    company
      ?.listen('.mensaje.enviado', this.heardInCompany)
      .listen<CompanyChatEvents['.mensaje.entregado']>('.mensaje.entregado', event =>
        this.acknowledge('entregado_por', event, event.conversacion_id),
      )
      .listen<CompanyChatEvents['.mensaje.leido']>('.mensaje.leido', event =>
        this.acknowledge('leido_por', event, event.conversacion_id),
      )
      .listen<CompanyChatEvents['.mensaje.editado']>('.mensaje.editado', event =>
        this.hear(state => editedSomewhere(state, event)),
      )
      .listen<CompanyChatEvents['.mensaje.eliminado']>('.mensaje.eliminado', event =>
        this.hear(state => deletedSomewhere(state, event)),
      )
    const open = this.state.conversacionActiva
    if (open) this.joinConversation(open.id)
    return () => {
      company?.leave()
      this.conversationChannel?.leave()
      this.conversationChannel = undefined
      this.connection = undefined
    }
  }

  private joinConversation(id: number): void {
    this.conversationChannel?.leave()
    if (!this.connection) return
    const { realtime, prefix } = this.connection
    this.conversationChannel = realtime
      .join('private', `${prefix}.${id}`)
      .listen<ConversationEvents['.mensaje.enviado']>('.mensaje.enviado', ({ mensaje }) =>
        this.heardHere(id, mensaje),
      )
      .listen<ConversationEvents['.mensaje.entregado']>('.mensaje.entregado', event =>
        this.acknowledge('entregado_por', event, id),
      )
      .listen<ConversationEvents['.mensaje.leido']>('.mensaje.leido', event =>
        this.acknowledge('leido_por', event, id),
      )
      .listen<ChatTyping>('.usuario.tipeando', this.heardTyping)
      .listen<ConversationEvents['.mensaje.editado']>('.mensaje.editado', event =>
        this.hear(state => edited(state, event)),
      )
      .listen<ConversationEvents['.mensaje.eliminado']>('.mensaje.eliminado', event =>
        this.hear(state => deleted(state, event)),
      )
      .listen<ConversationEvents['.encuesta.actualizada']>('.encuesta.actualizada', event =>
        this.hear(state => pollChanged(state, event)),
      )
  }

  private leaveConversation(): void {
    this.opening++
    this.conversationChannel?.leave()
    this.conversationChannel = undefined
    clearInterval(this.poll)
    for (const end of this.typingEnds) clearTimeout(end)
    this.typingEnds.clear()
  }

  /** After a lost connection nobody knows what was missed. */
  ponerseAlDia = (): void => {
    void this.askForAll()
    const { opening } = this
    void this.loading.then(async () => {
      const open = this.state.conversacionActiva
      if (!open || this.opening !== opening) return
      const last = this.state.mensajes.at(-1)?.id
      const isLoaded = await this.loadNewest(open.id)
      if (isLoaded && this.state.mensajes.at(-1)?.id !== last) this.readSoon(open.id)
    })
  }

  /** Short losses leave the live connection standing, but not what was asked for meanwhile. */
  private retry = (): void => {
    const { listaFallida, conversacionActiva } = this.state
    if (listaFallida || (conversacionActiva && !this.hasFirstPage)) this.ponerseAlDia()
  }

  private askForAll = async (): Promise<void> => {
    await Promise.all([this.askList({}), this.cargarTotalNoLeidos()])
    await this.post('acusar-recibo-global').catch(() => undefined)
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
      if (isOpen(this.state, id)) this.hasUnseen = true
      return
    }
    void this.report(`marcar-leido ${id}`, async () => {
      if (this.sees(id)) await this.marcarLeido(id)
    })
  }

  private acknowledgeSoon = (id: number): void =>
    void this.report(`acusar-recibo ${id}`, () => this.post('acusar-recibo', id))

  marcarLeido = async (id: number): Promise<void> => {
    if (isOpen(this.state, id)) this.hasUnseen = false
    const lastOf = () => this.state.conversaciones.find(one => one.id === id)?.ultimo_mensaje?.id
    const last = lastOf()
    const isTold = await this.post('marcar-leido', id).then(
      ({ ok }) => ok,
      () => false,
    )
    if (!isTold) {
      // The next look tells it.
      if (isOpen(this.state, id)) this.hasUnseen = true
      return
    }
    this.readMeanwhile.add(id)
    // Whoever left meanwhile hasn't read what came since.
    if (this.sees(id) || lastOf() === last) this.set(state => read(state, id))
    await this.cargarTotalNoLeidos()
  }

  cargarTotalNoLeidos = async (): Promise<void> => {
    try {
      const { total } = await this.get('no-leidos')
      this.set(state => (state.totalNoLeidos === total ? state : { ...state, totalNoLeidos: total ?? 0 }))
    } catch {
      // The next one corrects it.
    }
  }

  // ---- the list

  cargarConversaciones = async (query: Query = {}): Promise<void> => {
    this.set(state => ({ ...state, cargandoConversaciones: true, error: null }))
    if ((await this.askList(query)) === 'failed') this.fail(LIST_FAILED)
  }

  /** Only the answer to the latest question counts. */
  private async askList(query: Query): Promise<'done' | 'failed' | 'outdated'> {
    this.listRequest?.abort()
    const asked = new AbortController()
    this.listRequest = asked
    this.heard = new Set()
    this.readMeanwhile = new Set()
    try {
      const reply: ChatReplies['conversaciones'] | ChatConversation[] = await this.get('conversaciones', {
        query,
        signal: asked.signal,
      })
      if (asked.signal.aborted) return 'outdated'
      const rows = Array.isArray(reply) ? reply : (reply.data ?? [])
      for (const { ultimo_mensaje } of rows) if (ultimo_mensaje) this.told.add(ultimo_mensaje.id)
      this.set(state => ({
        ...withRows(state, rows, { heard: this.heard, read: this.readMeanwhile }),
        cargandoConversaciones: false,
        error: state.error === LIST_FAILED ? null : state.error,
        listaFallida: false,
      }))
      return 'done'
    } catch {
      if (asked.signal.aborted) return 'outdated'
      this.set(state => ({ ...state, cargandoConversaciones: false, listaFallida: true }))
      return 'failed'
    }
  }

  crearDirecta = async (
    id: number,
    fields: Record<string, unknown> = {},
  ): Promise<ChatConversation | null> => {
    this.set(state => ({ ...state, error: null }))
    const outcome = await judgedCall<ChatReplies['crear-directa']>('POST', this.r('crear-directa'), {
      body: { usuario_id: id, ...fields },
      timeout: PATIENCE,
    })
    const conversation = outcome.kind === 'recorded' ? outcome.data.conversacion : undefined
    if (!conversation) return this.fail('Error al crear conversación')
    this.set(state => listed(state, conversation))
    return conversation
  }

  /** Only the answer to the latest question counts. */
  cargarContactos = async (search = ''): Promise<void> => {
    this.contactRequest?.abort()
    const asked = new AbortController()
    this.contactRequest = asked
    this.set(state => ({ ...state, cargandoContactos: true }))
    const contactos = await this.get('contactos', { query: { search }, signal: asked.signal }).then(
      reply => reply.contactos ?? [],
      () => [],
    )
    if (!asked.signal.aborted) this.set(state => ({ ...state, contactos, cargandoContactos: false }))
  }

  // ---- the open conversation

  seleccionarConversacion = async (conversation: ChatConversation | null): Promise<void> => {
    this.leaveConversation()
    this.hasFirstPage = false
    this.hasUnseen = false
    this.set(state => ({
      ...opened(state, conversation),
      enviando: conversation !== null && this.sending.has(conversation.id),
      error: state.error === NOT_LOADED ? null : state.error,
    }))
    if (!conversation) return
    const { id } = conversation
    // What arrives while the messages are on their way isn't lost.
    this.joinConversation(id)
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
    if (this.opening !== opening || !this.hasFirstPage) return
    this.acknowledgeSoon(id)
    if (this.sees(id)) await this.marcarLeido(id)
    else this.hasUnseen = true
  }

  /** Shows that messages are on their way, and says so when they don't come. */
  private async load(ask: () => Promise<boolean>): Promise<void> {
    const { opening } = this
    this.set(state => ({ ...state, cargandoMensajes: true, error: null }))
    const asking = ask()
    this.loading = asking
    const isLoaded = await asking
    if (this.opening !== opening) return
    this.set(state => ({ ...state, cargandoMensajes: false }))
    if (!isLoaded) this.fail(NOT_LOADED)
  }

  /** Keeps what events brought since the question went out. */
  private async loadNewest(id: number): Promise<boolean> {
    const { opening } = this
    const asked = this.state.mensajes
    const page = await this.askMessages(id, 1)
    if (!page || this.opening !== opening) return false
    this.hasFirstPage = true
    this.set(state => ({
      ...withNewestPage(state, page, asked),
      // They may have come with the returning connection.
      error: state.error === NOT_LOADED ? null : state.error,
    }))
    return true
  }

  cargarMasMensajes = async (): Promise<void> => {
    const { conversacionActiva: open, hayMasMensajes, cargandoMensajes } = this.state
    if (!open || !hayMasMensajes || cargandoMensajes) return
    if (!this.hasFirstPage) return this.loadFirst(open.id)
    await this.load(() => this.loadOlder(open.id))
  }

  private async loadOlder(id: number): Promise<boolean> {
    const { opening } = this
    const { paginaMensajes, mensajes } = this.state
    const page = await this.askMessages(id, paginaMensajes + 1)
    if (!page) return false
    // After a long absence the newest messages took the place of all: these don't join up with them.
    if (this.opening !== opening || this.state.paginaMensajes !== paginaMensajes) return true
    this.set(state => withOlderPage(state, page))
    // So many messages came meanwhile that this page held known ones only.
    const hasOnlyKnown = this.state.hayMasMensajes && this.state.mensajes[0]?.id === mensajes[0]?.id
    return hasOnlyKnown ? this.loadOlder(id) : true
  }

  private askMessages = (conversacion: number, page: number) =>
    this.get('mensajes', { conversacion, query: { page, per_page: PAGE } }).catch(() => undefined)

  private async pollStatuses(id: number): Promise<void> {
    const { me } = this.options
    // The server keeps receipts by the messages of staff.
    if (me.tipo !== 'interno') return
    const own = this.state.mensajes.filter(one => isPersons(one, me)).slice(-MOST_POLLED)
    if (own.length === 0) return
    try {
      const { statuses } = await call<ChatReplies['status-mensajes']>(
        'POST',
        this.r('status-mensajes', { conversacion: id }),
        { body: { mensaje_ids: own.map(one => one.id) }, timeout: PATIENCE },
      )
      if (isOpen(this.state, id)) this.set(state => withStatuses(state, statuses ?? {}))
    } catch {
      // The next poll makes it good.
    }
  }

  notificarTipeando = (): void => {
    const open = this.state.conversacionActiva
    if (!open || Date.now() - this.typingTold < TYPING_TOLD_EVERY) return
    this.typingTold = Date.now()
    this.post('tipeando', open.id).catch(() => undefined)
  }

  // ---- sending

  enviarMensaje = async (text: string, options: Options = {} as Options): Promise<ChatMessage | null> => {
    const contenido = text.trim()
    if (!contenido) return null
    const { esNotaInterna, respuestaAId } = options
    const sent = esNotaInterna
      ? await this.send('nota-interna', { contenido })
      : await this.send('enviar-mensaje', {
          contenido,
          respuesta_a_id: respuestaAId ?? null,
          ...this.options.buildSendPayload?.(contenido, options),
        })
    return sent && (sent.message ?? this.fail('Error al enviar mensaje'))
  }

  enviarAdjuntos = async (
    files: File[],
    caption?: string | null,
    respuestaAId?: number | null,
  ): Promise<ChatMessage | null> => {
    if (files.length === 0) return null
    const body = new FormData()
    for (const file of files) body.append('archivos[]', file)
    if (caption) body.set('contenido', caption)
    if (respuestaAId) body.set('respuesta_a_id', String(respuestaAId))
    const sent = await this.send('enviar-adjunto', body, PATIENCE_WITH_FILES)
    return sent && (sent.message ?? this.fail(`Error al enviar archivo: ${reasonOf(sent.outcome)}`))
  }

  enviarUbicacion = async (
    latitud: number,
    longitud: number,
    nombre?: string | null,
    direccion?: string | null,
  ): Promise<ChatMessage | null> => {
    const body = { latitud, longitud, nombre: nombre ?? null, direccion: direccion ?? null }
    const sent = await this.send('enviar-ubicacion', body)
    return sent && (sent.message ?? this.fail('Error al enviar ubicación'))
  }

  /** One at a time in each conversation. Nothing comes back where none is open or something is on its way. */
  private async send(
    op: 'nota-interna' | 'enviar-mensaje' | 'enviar-adjunto' | 'enviar-ubicacion',
    body: Record<string, unknown> | FormData,
    timeout = PATIENCE,
  ) {
    const id = this.state.conversacionActiva?.id
    if (id === undefined || this.sending.has(id)) return null
    this.sending.add(id)
    this.set(state => ({ ...state, enviando: true, error: null }))
    const outcome = await judgedCall<Sent>('POST', this.r(op, { conversacion: id }), { body, timeout })
    this.sending.delete(id)
    if (outcome.kind === 'signedOut') tellEndedSession(outcome.isKept)
    const message = outcome.kind === 'recorded' ? outcome.data.mensaje : undefined
    if (message) this.told.add(message.id)
    this.set(state => {
      const sent = message ? added(state, id, message) : state
      const last = message && op !== 'enviar-ubicacion' ? withLast(sent, id, message) : sent
      return isOpen(state, id) ? { ...last, enviando: false } : last
    })
    return { outcome, message }
  }

  private fail(error: string): null {
    // Whoever has gone on to another page hears of it there.
    if (this.listeners.size === 0) toast.error(error)
    this.set(state => ({ ...state, error }))
    return null
  }

  // ---- events

  private heardInCompany = (event: CompanyChatEvents['.mensaje.enviado']): void => {
    const { mensaje } = event
    const id = event.conversacion?.id ?? mensaje.conversacion_id
    const { me } = this.options
    const row = this.state.conversaciones.find(one => one.id === id)
    const people = event.conversacion?.participantes ?? row?.participantes
    // Only the server knows whether it concerns this person.
    if (!people && !row) return void this.report('conversaciones', this.askForAll)
    if (people && !people.some(one => isPersons(one, me))) return

    if (!isPersons(mensaje, me)) this.acknowledgeSoon(id)
    this.heard.add(id)
    // What was just written here is news to others only, whichever comes first: its event or its answer.
    const isUnderWay = this.sending.has(id) || this.forwarding.includes(id)
    const isKnown = this.told.has(mensaje.id) || (isUnderWay && isPersons(mensaje, me))
    this.told.add(mensaje.id)
    if (this.sees(id)) {
      this.hear(state => withLast(added(state, id, mensaje), id, mensaje))
      this.readSoon(id)
      return
    }
    if (isOpen(this.state, id)) this.hasUnseen = true
    this.hear(state => {
      const inThread = added(state, id, mensaje)
      return isKnown
        ? withLast(inThread, id, mensaje)
        : unseen(inThread, { mensaje, conversacion: { ...event.conversacion, id } })
    })
  }

  private heardHere(id: number, message: ChatMessage): void {
    if (!isOpen(this.state, id)) return
    this.hear(state => withLast(added(typed(state, message), id, message), id, message))
    this.acknowledgeSoon(id)
    this.readSoon(id)
  }

  private heardTyping = (who: ChatTyping): void => {
    if (isOwnTyping(who, this.options.me)) return
    this.hear(state => typing(state, who))
    const end = setTimeout(() => {
      this.typingEnds.delete(end)
      this.set(state => stoppedTyping(state, who))
    }, TYPING_SHOWN_FOR)
    this.typingEnds.add(end)
  }

  private acknowledge(
    list: 'entregado_por' | 'leido_por',
    { usuario_id, tipo_usuario = 'interno' }: ConversationEvents['.mensaje.leido'],
    id: number,
  ): void {
    if (!isOpen(this.state, id)) return
    this.hear(state => acknowledged(state, list, receiptKey({ tipo: tipo_usuario, id: usuario_id })))
  }
}

function reasonOf(outcome: CallOutcome<Sent>): string {
  if (outcome.kind === 'refused')
    return String(Object.values(outcome.errors)[0] ?? 'el servidor no lo aceptó')
  if (outcome.kind === 'signedOut') return 'tu sesión terminó'
  return outcome.kind === 'unanswered' ? outcome.cause : 'no llegó la respuesta del servidor'
}
