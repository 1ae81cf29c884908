import type { ChatServer } from '@/messaging/engine/chatServer'
import { added, type ChatState, withLast } from '@/messaging/engine/chatState'
import { NO_DRAFT, readDraft, takeBack } from '@/messaging/engine/composer/drafts'
import type { HeldState } from '@/messaging/engine/heldState'
import {
  type Delivery,
  type Letter,
  lettersTo,
  type NewLetter,
  post,
  withdraw,
} from '@/messaging/engine/outbox'
import type { ChatMessage } from '@/messaging/model/chat'
import { MESSAGE_KINDS } from '@/messaging/model/messageKinds'
import { whyNot } from '@/shell/forms/write'

export type SendOptions = { esNotaInterna?: boolean; respuestaAId?: number | null }
type Sent = { mensaje?: ChatMessage }

type ChatSendingOptions<Options extends SendOptions> = {
  held: HeldState<ChatState>
  server: ChatServer
  /** What a plain message carries besides its text. */
  buildSendPayload?: (text: string, options: Options) => Record<string, unknown>
  onSent: (message: ChatMessage) => void
  /** The conversation may have changed: closed, or without this person. */
  onRefused: () => void
  /** Says why nothing was sent. */
  fail: (error: string) => null
}

/** It never comes back to where messages to all are written. */
const NOTE = { label: '🔒 Nota interna', isFixed: true }

/** Where the unsent messages of a conversation wait. */
export const lineOf = (conversation: number) => `chat ${conversation}`

/** Texts, files and places on their way to the conversation in which they were written. */
export class ChatSending<Options extends SendOptions> {
  /** Whoever waits for the outcome of a message. */
  private readonly waiting = new Map<string, (message: ChatMessage | null) => void>()
  private forwarding: readonly number[] = []

  constructor(private readonly options: ChatSendingOptions<Options>) {}

  /** Gives the message once the server has it, and nothing once it was refused. */
  enviarMensaje = (text: string, options: Options = {} as Options): Promise<ChatMessage | null> => {
    const contenido = text.trim()
    if (!contenido) return Promise.resolve(null)
    const { esNotaInterna, respuestaAId } = options
    if (esNotaInterna) return this.send('nota-interna', { body: { contenido }, text: contenido, ...NOTE })
    const further = this.options.buildSendPayload?.(contenido, options)
    const body = { contenido, respuesta_a_id: respuestaAId ?? null, ...further }
    return this.send('enviar-mensaje', { body, text: contenido })
  }

  enviarAdjuntos = (
    files: File[],
    caption?: string | null,
    respuestaAId?: number | null,
  ): Promise<ChatMessage | null> => {
    if (files.length === 0) return Promise.resolve(null)
    const body: [string, string | File][] = files.map(file => ['archivos[]', file])
    if (caption) body.push(['contenido', caption])
    if (respuestaAId) body.push(['respuesta_a_id', String(respuestaAId)])
    return this.send('enviar-adjunto', { body, text: caption ?? '', files })
  }

  enviarUbicacion = (
    latitud: number,
    longitud: number,
    nombre?: string | null,
    direccion?: string | null,
  ): Promise<ChatMessage | null> => {
    const body = { latitud, longitud, nombre: nombre ?? null, direccion: direccion ?? null }
    return this.send('enviar-ubicacion', {
      body,
      text: nombre ?? MESSAGE_KINDS.location.words!,
      isFixed: true,
    })
  }

  /** For what goes to several conversations at once, by a request of the caller's. */
  enviarAVarias = async <Answer>(ids: readonly number[], send: () => Promise<Answer>): Promise<Answer> => {
    this.forwarding = [...this.forwarding, ...ids]
    const answer = await send()
    this.forwarding = this.forwarding.filter(id => !ids.includes(id))
    return answer
  }

  /** Own messages of such a conversation are news to others only, whichever comes first: their event or their answer. */
  expectsFrom = (id: number): boolean => lettersTo(lineOf(id)).length > 0 || this.forwarding.includes(id)

  private send(
    op: 'nota-interna' | 'enviar-mensaje' | 'enviar-adjunto' | 'enviar-ubicacion',
    letter: Omit<NewLetter, 'url' | 'after'>,
  ): Promise<ChatMessage | null> {
    const { held, server } = this.options
    const { conversacionActiva, mensajes } = held.get()
    if (!conversacionActiva) return Promise.resolve(null)
    const { id } = conversacionActiva
    held.set(state => (state.error ? { ...state, error: null } : state))
    const url = server.r(op, { conversacion: id })
    const sent = post(lineOf(id), { ...letter, url, after: mensajes.at(-1)?.id })
    return new Promise(resolve => this.waiting.set(sent, resolve))
  }

  /** What was refused can be corrected where it was written, unless something else stands there by now. */
  private takeBack(id: number, letter: Letter, reason: string): void {
    const { body, files } = letter
    const { respuesta_a_id } = Array.isArray(body) ? Object.fromEntries(body) : body
    const respuestaA = this.options.held.get().mensajes.find(one => one.id === Number(respuesta_a_id))
    if (letter.isFixed || readDraft(id) !== NO_DRAFT) return
    takeBack(id, letter, respuestaA)
    withdraw(lineOf(id), letter)
    this.options.fail(`Error al enviar ${files.length > 0 ? 'archivo' : 'mensaje'}: ${reason}`)
  }

  /** The server has decided on a message, perhaps on one of an earlier page. */
  hear = ({ conversation, letter, outcome }: Delivery): boolean => {
    const [line, number] = conversation.split(' ')
    const id = Number(number)
    if (line !== 'chat') return false
    const { held, onSent, onRefused } = this.options
    const message = outcome.kind === 'recorded' ? (outcome.data as Sent).mensaje : undefined
    if (message) {
      onSent(message)
      held.set(state => withLast(added(state, id, message), id, message))
    } else if (outcome.kind === 'refused') {
      this.takeBack(id, letter, whyNot(outcome))
      onRefused()
    }
    this.waiting.get(letter.id)?.(message ?? null)
    this.waiting.delete(letter.id)
    return true
  }
}
