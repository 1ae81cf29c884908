import { call, HttpError, request } from '@/lib/http'
import { samePhone } from '@/lib/phones'
import { reasonOf } from '@/lib/useLookup'
import { HeldState } from '@/messaging/engine/heldState'
import { LatestQuestion } from '@/messaging/engine/latestQuestion'
import { mergePage } from '@/messaging/engine/messagePages'
import {
  type Delivery,
  type Letter,
  type NewLetter,
  post,
  whenDelivered,
  withdraw,
} from '@/messaging/engine/outbox'
import { drafts, lineOf, numberOf, numberOfLine } from '@/messaging/gateway/state/drafts'
import {
  adopt,
  changeConversation,
  changeThread,
  conversationChanged,
  EMPTY,
  type GatewayFilters,
  type GatewayPageState,
  type Id,
  incidentChanged,
  type MessageEvent,
  messageHeard,
  NO_FILTERS,
  NO_THREAD,
  onTop,
  storeThread,
  type Thread,
  withMessage,
  withOlder,
  withRows,
} from '@/messaging/gateway/state/gatewayState'
import {
  agentName,
  digitsOf,
  type GatewayConversation,
  type GatewayCrmContext,
  type GatewayMessage,
  type GatewayRelatedIncident,
  isLinkedPhone,
  isTemporary,
} from '@/messaging/model/gateway'
import { type GatewayFileKind, kindOf } from '@/messaging/model/messageKinds'
import { judgedCall } from '@/shell/forms/judgedCall'
import { whyNot, writeJson } from '@/shell/forms/write'
import { toast } from '@/ui/toast'

const PATH = '/textmebot/conversaciones'
const NO_NAME = 'Nuevo chat'

export type Link = { telefono: string; nombre?: string | null; ticket?: string | null }

type ListReply = {
  conversaciones?: { data?: GatewayConversation[]; current_page?: number; last_page?: number }
}
type ThreadReply = {
  conversacion?: Partial<GatewayConversation>
  mensajes?: GatewayMessage[]
  has_more_messages?: boolean
  incidentes_relacionados?: GatewayRelatedIncident[]
  crm_contexto?: GatewayCrmContext | null
}
type SendReply = {
  mensaje?: GatewayMessage
  conversacion?: GatewayConversation
  estado?: string
  delay_segundos?: number
  error?: string
  message?: string
}

/**
 * The inbox's state and all that changes it. Whatever takes time belongs to the conversation in which it began: its answer
 * changes that one, whichever is open by then.
 */
export class GatewayStore {
  private readonly held = new HeldState(EMPTY)
  private readonly listQuestion = new LatestQuestion()
  /** Conversations of which events told while the list was asked for. */
  private heard = new Set<Id>()
  /** Messages that were told of: what comes again is only further on its way. */
  private readonly told = new Set<number>()
  private link: Link | null = null
  /** What is listed isn't what the filters ask for: the answer never came. */
  private isBehind = false
  isMobile = false

  constructor(
    readonly userId: number,
    private readonly seesAll: boolean,
  ) {}

  private get state(): GatewayPageState {
    return this.held.get()
  }

  getState = this.held.get
  subscribe = this.held.subscribe
  set = this.held.set

  start(): () => void {
    const stopHearing = whenDelivered(this.delivered)
    return () => {
      stopHearing()
      this.listQuestion.cancel()
    }
  }

  /** "Open" means in sight: the page is visible and, on a phone, the conversation stands in front. */
  sees = (id: Id): boolean =>
    this.state.actual?.id === id &&
    document.visibilityState === 'visible' &&
    (!this.isMobile || this.state.mobileShowChat)

  private find = (id: Id): GatewayConversation | undefined =>
    this.state.actual?.id === id ? this.state.actual : this.state.conversaciones.find(one => one.id === id)

  // ---- the list

  /** Loads a page of the list. Only the newest question counts. */
  cargarConversaciones = async (
    page = 1,
    as: 'replace' | 'append' | 'refresh' = 'replace',
  ): Promise<void> => {
    this.heard = new Set()
    this.set(state => ({ ...state, cargandoMas: as === 'append' }))
    const ended = await this.listQuestion.ask(
      signal => this.askList(page, signal),
      ({ conversaciones: list }) =>
        this.set(state => {
          const { current_page = page, last_page = page } = list ?? {}
          const listed = withRows(state, list?.data ?? [], { as, heard: this.heard })
          // Bringing the first page up to date leaves the further ones as they are.
          if (as === 'refresh' && state.page > 1) return listed
          return { ...listed, page: current_page, hayMasPaginas: current_page < last_page, isMissing: false }
        }),
    )
    if (ended === 'outdated') return
    if (as === 'replace') this.isBehind = ended === 'failed'
    if (ended === 'failed') {
      this.set(state => ({ ...state, isMissing: state.conversaciones.length === 0 }))
      if (as !== 'refresh') toast.error('Error al cargar conversaciones')
    } else if (as !== 'append') void this.followLink()
    this.set(state => ({ ...state, cargaInicial: false, cargandoMas: false }))
  }

  private askList(page: number, signal?: AbortSignal, filters = this.state.filtros): Promise<ListReply> {
    const { busqueda, sinLeer, misChats, tag, estado } = filters
    const query = {
      buscar: busqueda,
      no_leidos: sinLeer ? '1' : '0',
      mis_chats: misChats ? '1' : '0',
      page,
      tag_id: tag,
      estado,
    }
    return call<ListReply>('GET', PATH, { query, signal })
  }

  cargarMas = (): void => {
    const { hayMasPaginas, page } = this.state
    if (hayMasPaginas && !this.listQuestion.isOpen()) void this.cargarConversaciones(page + 1, 'append')
  }

  cambiarFiltros = (changes: Partial<GatewayFilters>): void => {
    this.set(state => ({ ...state, filtros: { ...state.filtros, ...changes } }))
    void this.cargarConversaciones()
  }

  // ---- conversations that begin here

  /** Another page named a phone: its conversation opens with the next list. */
  abrirEnlace = (link: Link): void => {
    this.link = digitsOf(link.telefono) ? link : null
  }

  private async followLink(): Promise<void> {
    const link = this.link
    if (!link) return
    this.link = null
    const isMeant = ({ telefono }: GatewayConversation) => isLinkedPhone(telefono, link.telefono)
    const code = link.ticket ? { incidente_codigo: link.ticket } : {}
    const digits = digitsOf(link.telefono)
    const listed = this.state.conversaciones.find(isMeant) ?? (await this.search(digits, isMeant))
    if (listed) {
      const found = { ...listed, ...code }
      this.set(state => {
        const isThere = state.conversaciones.some(({ id }) => id === found.id)
        return isThere
          ? changeConversation(state, found.id, code)
          : { ...state, conversaciones: onTop(state.conversaciones, found) }
      })
      void this.seleccionarConversacion(found)
      return
    }
    this.begin(digits, link.nombre, link.ticket)
  }

  /** The conversation may stand on a later page, or outside of the filters. */
  private async search(digits: string, isMeant: (one: GatewayConversation) => boolean) {
    try {
      const filters = { ...NO_FILTERS, busqueda: digits.slice(-9) }
      const { conversaciones } = await this.askList(1, undefined, filters)
      return conversaciones?.data?.find(isMeant)
    } catch {
      return undefined
    }
  }

  /** Opens the conversation with a typed number, or begins one. */
  onNuevoChat = (telefono: string, nombre?: string): void => {
    const digits = digitsOf(telefono)
    if (!digits) return
    const listed = this.state.conversaciones.find(one => one.telefono === digits)
    if (listed) void this.seleccionarConversacion(listed)
    else this.begin(digits, nombre)
  }

  /** Until its first message is sent, the conversation exists on this page only. */
  private begin(digits: string, nombre?: string | null, code?: string | null): void {
    const conversation: GatewayConversation = {
      id: `temp-${Date.now()}`,
      telefono: digits,
      nombre_contacto: nombre || NO_NAME,
      incidente_codigo: code || null,
      ultimo_mensaje: code ? `Ticket: ${code}` : 'Inicia la conversación...',
      ultimo_mensaje_at: new Date().toISOString(),
      no_leidos: 0,
      estado: 'activa',
      asignado_a: null,
      es_temporal: true,
    }
    this.set(state => ({ ...state, conversaciones: onTop(state.conversaciones, conversation) }))
    void this.seleccionarConversacion(conversation)
    toast.info(`💬 Nueva conversación con ${nombre || digits}${code ? ` (${code})` : ''}`)
  }

  /** The server has a conversation that began here. */
  private adopt(temporary: Id, stored: GatewayConversation): void {
    this.set(state => adopt(state, temporary, stored))
  }

  // ---- the open conversation

  seleccionarConversacion = async (conversation: GatewayConversation): Promise<void> => {
    const { id } = conversation
    const known = this.state.cacheMensajes.get(id)
    const isNew = isTemporary(conversation)
    this.set(state => {
      const shown = { ...state, actual: conversation, mobileShowChat: true }
      if (known && known.status !== 'failed') return shown
      return storeThread(shown, id, { ...NO_THREAD, status: isNew ? 'ready' : 'loading' })
    })
    if (!isNew) await this.cargarMensajes(id, conversation.no_leidos > 0)
  }

  volverALista = (): void => this.set(state => ({ ...state, mobileShowChat: false }))

  /** Loads the newest messages; what is loaded already stands meanwhile. */
  cargarMensajes = async (id: Id, wasUnread = false): Promise<void> => {
    const before = this.state.cacheMensajes.get(id) ?? NO_THREAD
    const asked = before.messages
    const knownThen = this.find(id)
    try {
      const reply = await call<ThreadReply>('GET', `${PATH}/${id}/mensajes`)
      const page = reply.mensajes ?? []
      const known = new Set(asked.map(one => one.id))
      const hasNews = page.some(one => one.direccion === 'entrante' && !known.has(one.id))
      this.set(state => {
        const loaded = state.cacheMensajes.get(id) ?? NO_THREAD
        const { messages, joinsUp } = mergePage(loaded.messages, page, asked)
        const thread: Thread = {
          ...loaded,
          messages,
          hasOlder: joinsUp ? loaded.hasOlder : (reply.has_more_messages ?? false),
          related: loaded.related === before.related ? (reply.incidentes_relacionados ?? []) : loaded.related,
          crm: reply.crm_contexto ?? null,
          status: 'ready',
        }
        const facts = { ...factsOf(reply.conversacion), tags: reply.conversacion?.tags ?? [] }
        return changeConversation(
          storeThread(state, id, thread),
          id,
          unchanged(facts, knownThen, this.find(id)),
        )
      })
      const isUnread = wasUnread || (reply.conversacion?.no_leidos ?? 0) > 0 || (asked.length > 0 && hasNews)
      if (isUnread && this.sees(id)) this.marcarLeida(id)
    } catch (error) {
      // It became a colleague's while nothing reached this page.
      const { conversacion } = (error instanceof HttpError && (error.data as ThreadReply | null)) || {}
      if (conversacion) this.cambiar(id, conversacion)
      const isEmpty = this.state.cacheMensajes.get(id)?.status === 'loading'
      const failed = { status: 'failed', failure: reasonOf(error) } as const
      this.set(state => changeThread(state, id, thread => (isEmpty ? { ...thread, ...failed } : thread)))
      if (isEmpty && this.state.actual?.id === id) toast.error('Error al cargar mensajes')
    }
  }

  /** The page before the first message. It fails when no answer comes: the list asks again as people scroll on. */
  cargarAnteriores = async (id: Id): Promise<void> => {
    const thread = this.state.cacheMensajes.get(id)
    const first = thread?.messages[0]
    if (!first || !thread.hasOlder) return
    const reply = await call<ThreadReply>('GET', `${PATH}/${id}/mensajes`, { query: { antes_de: first.id } })
    this.set(state =>
      changeThread(state, id, thread =>
        withOlder(thread, reply.mensajes ?? [], reply.has_more_messages ?? false),
      ),
    )
  }

  /** Who only looks on takes no message from the agent who has to answer it. */
  marcarLeida = (id: Id): void => {
    const agent = this.find(id)?.asignado_a
    if (agent && agent !== this.userId) return
    this.set(state => changeConversation(state, id, { no_leidos: 0 }))
    request('POST', route('textmebot.marcar-leida', id)).catch(() => undefined)
  }

  // ---- events

  escuchar = (event: MessageEvent): void => {
    const { conversacion, mensaje } = event
    const isKnown = this.told.has(mensaje.id)
    this.told.add(mensaje.id)
    if (this.listQuestion.isOpen()) this.heard.add(conversacion.id)
    const sees = this.sees(conversacion.id)
    this.set(state => messageHeard(state, event, { userId: this.userId, sees, isKnown }))
    this.adoptListed(conversacion.id)
    if (mensaje.direccion === 'entrante' && !isKnown && this.sees(conversacion.id))
      this.marcarLeida(conversacion.id)
  }

  /** A colleague changed it: whoever was writing there learns at once that it is somebody else's now. */
  conversacionCambiada = (conversation: GatewayConversation): void =>
    this.set(state => conversationChanged(state, conversation, this.isOpenToMe(conversation)))

  /** The news of a stored conversation can be here before the answer to its first message. */
  private adoptListed(id: Id): void {
    const rows = this.state.conversaciones
    const stored = rows.find(one => one.id === id)
    const begun = rows.find(one => isTemporary(one) && samePhone(one.telefono, stored?.telefono))
    if (!stored || !begun || stored.estado !== 'activa') return
    this.adopt(begun.id, stored)
    if (this.state.actual?.id === id) void this.cargarMensajes(id)
  }

  /** After a lost connection: the list, and the newest messages of the open conversation. */
  ponerseAlDia = (): void => {
    if (!this.listQuestion.isOpen()) void this.cargarConversaciones(1, this.isBehind ? 'replace' : 'refresh')
    const { actual } = this.state
    if (actual && !isTemporary(actual)) void this.cargarMensajes(actual.id, actual.no_leidos > 0)
  }

  /** Whoever comes back to a conversation in which something arrived has read it now. */
  mirar = (): void => {
    const { actual } = this.state
    if (actual && actual.no_leidos > 0 && !isTemporary(actual) && this.sees(actual.id))
      this.marcarLeida(actual.id)
  }

  // ---- sending

  private post = (conversation: GatewayConversation, letter: Omit<NewLetter, 'after'>): void => {
    const after = this.state.cacheMensajes.get(conversation.id)?.messages.at(-1)?.id
    post(lineOf(conversation), { ...letter, after })
  }

  /** What the composer holds. From here on it stands in the thread until the server has it. */
  enviarMensaje = (conversation: GatewayConversation): void => {
    const number = numberOf(conversation)
    const mensaje = drafts.read(number)
    if (!mensaje.trim()) return
    this.post(
      conversation,
      isTemporary(conversation)
        ? { url: `${PATH}/iniciar`, body: firstMessage(conversation, mensaje), text: mensaje }
        : { url: `${PATH}/${conversation.id}/enviar`, body: { mensaje }, text: mensaje },
    )
    drafts.change(number, '')
  }

  enviarArchivo = (conversation: GatewayConversation, file: File, tipo: GatewayFileKind): void =>
    this.post(conversation, {
      url: `${PATH}/${conversation.id}/enviar-archivo`,
      body: [
        ['archivo', file],
        ['tipo', tipo],
        ['mensaje', ''],
      ],
      text: '',
      files: [file],
    })

  /** The server has decided on a message, perhaps on one of an earlier page. */
  private delivered = ({ conversation: line, letter, outcome }: Delivery): boolean => {
    const number = numberOfLine(line)
    if (number === undefined) return false
    if (outcome.kind === 'recorded') this.wasSent(number, letter, outcome.data as SendReply)
    if (outcome.kind !== 'refused') return true
    const { conversacion } = outcome.data as SendReply
    const known = this.withNumber(number)
    if (known && conversacion) this.cambiar(known.id, conversacion)
    toast.error(whyNot(outcome))
    // It can be corrected where it was written, unless something else stands there by now.
    if (letter.files.length > 0 || drafts.read(number)) return true
    drafts.change(number, letter.text)
    withdraw(line, letter)
    return true
  }

  private withNumber(number: string): GatewayConversation | undefined {
    const { actual, conversaciones } = this.state
    return [...(actual ? [actual] : []), ...conversaciones].find(one => numberOf(one) === number)
  }

  private wasSent(number: string, { files }: Letter, reply: SendReply): void {
    const { mensaje, conversacion, estado, delay_segundos = 0 } = reply
    if (estado === 'en_cola') {
      // Of several messages the last one's says it all.
      const options = { id: 'textmebot-en-cola', duration: 3000 }
      toast.info(`⏱️ Mensaje en cola (se enviará en ${delay_segundos} seg)`, options)
    }
    if (files.length > 0) toast.success(`${kindOf(mensaje?.tipo).words ?? '📎 Archivo'} enviado`)
    const known = this.withNumber(number)
    const isNew = known !== undefined && isTemporary(known)
    const preview = {
      ultimo_mensaje: (isNew ? undefined : conversacion?.ultimo_mensaje) ?? mensaje?.mensaje ?? null,
      ultimo_mensaje_at: mensaje?.created_at ?? new Date().toISOString(),
    }
    if (isNew && conversacion) {
      this.adopt(known.id, { ...conversacion, ...preview })
      if (mensaje) this.fileMessage(conversacion.id, mensaje)
      void this.cargarMensajes(conversacion.id)
      return
    }
    const id = known?.id ?? mensaje?.conversacion_id
    if (id === undefined) return
    if (mensaje) this.fileMessage(id, mensaje)
    const row = this.state.conversaciones.find(one => one.id === id)
    // For a file without words the server's event has them.
    if (!row || files.length > 0) return
    this.set(state => {
      // A later message may have come in meanwhile.
      const isLast = (row.ultimo_mensaje_at ?? '') <= preview.ultimo_mensaje_at
      return { ...state, conversaciones: onTop(state.conversaciones, isLast ? { ...row, ...preview } : row) }
    })
  }

  /** Puts a message that was sent into its own conversation, once. */
  private fileMessage(id: Id, message: GatewayMessage): void {
    this.told.add(message.id)
    this.set(state => changeThread(state, id, thread => withMessage(thread, message)))
  }

  // ---- what else is done with a conversation

  asignarTag = async ({ id }: GatewayConversation, tag_id: number): Promise<void> => {
    const words = { success: 'Tag asignado correctamente', failed: 'Error al asignar tag' }
    const outcome = await writeJson('POST', `${PATH}/${id}/tags`, { tag_id }, words)
    if (outcome.kind !== 'recorded') return
    try {
      const { conversacion } = await call<ThreadReply>('GET', `${PATH}/${id}/mensajes`)
      this.set(state => changeConversation(state, id, { tags: conversacion?.tags ?? [] }))
    } catch {
      // They come with the next look at the conversation.
    }
  }

  aplicarRespuestaRapida = async (conversation: GatewayConversation, respuesta_id: number): Promise<void> => {
    type Reply = { mensaje?: string; variables_faltantes?: string[] }
    const url = `${PATH}/${conversation.id}/procesar-respuesta-rapida`
    const outcome = await judgedCall<Reply>('POST', url, { body: { respuesta_id }, timeout: 30_000 })
    if (outcome.kind === 'recorded') {
      drafts.change(numberOf(conversation), outcome.data.mensaje ?? '')
      toast.success('Respuesta rápida aplicada')
      return
    }
    const { variables_faltantes: missing, mensaje } = outcome.kind === 'refused' ? outcome.data : {}
    if (missing?.length) toast.error(`Faltan datos requeridos: ${missing.join(', ')}`)
    else toast.error(mensaje || whyNot(outcome))
  }

  /** Agents answer their own conversations and those that wait for somebody. */
  isOpenToMe = ({ asignado_a }: Pick<GatewayConversation, 'asignado_a'>): boolean =>
    this.seesAll || asignado_a === null || asignado_a === this.userId

  /**
   * Whoever gives a conversation to a colleague loses sight of it, unless he sees them all, or was writing there: that
   * text can still be taken along.
   */
  asignada = (id: Id, { asignado_a, agente_asignado }: GatewayConversation): void => {
    this.cambiar(id, { asignado_a, agente_asignado })
    if (this.isOpenToMe({ asignado_a })) {
      this.mirar()
      return
    }
    const { actual } = this.state
    const isLeft = actual?.id === id && !drafts.read(numberOf(actual)).trim()
    this.set(state => ({
      ...state,
      conversaciones: state.conversaciones.filter(one => one.id !== id),
      ...(isLeft && { actual: null, mobileShowChat: false }),
    }))
    toast.info(`Conversación asignada a ${agente_asignado ? agentName(agente_asignado) : 'otro agente'}`)
  }

  incidenteCambiado = (
    incident: Pick<GatewayRelatedIncident, 'id'> & Partial<GatewayRelatedIncident>,
  ): void => this.set(state => incidentChanged(state, incident))

  cambiar = (id: Id, change: Partial<GatewayConversation>): void =>
    this.set(state => changeConversation(state, id, change))
}

/** With the name that the agent gave the new contact. */
const firstMessage = ({ telefono, nombre_contacto: nombre }: GatewayConversation, mensaje: string) => ({
  ...{ telefono, mensaje },
  ...(nombre && nombre !== NO_NAME && { nombre }),
})

/** What the answer with a conversation's messages says of the conversation itself. */
function factsOf(sent: Partial<GatewayConversation> = {}): Partial<GatewayConversation> {
  const { agente_asignado, asignado_a, incidente, crm_contacto, estado } = sent
  const facts = { agente_asignado, asignado_a, incidente, crm_contacto, estado }
  return Object.fromEntries(Object.entries(facts).filter(([, value]) => value !== undefined))
}

/** Without what was changed here while the answer was on its way. */
function unchanged(
  facts: Partial<GatewayConversation>,
  before?: GatewayConversation,
  present?: GatewayConversation,
): Partial<GatewayConversation> {
  const isAsBefore = (field: string) => {
    const key = field as keyof GatewayConversation
    return before?.[key] === present?.[key]
  }
  return Object.fromEntries(Object.entries(facts).filter(([field]) => isAsBefore(field)))
}
