import { type ChatServer, PATIENCE } from '@/messaging/engine/chatServer'
import { added, type ChatState, isOpen, withLast } from '@/messaging/engine/chatState'
import type { HeldState } from '@/messaging/engine/heldState'
import type { ChatMessage } from '@/messaging/model/chat'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { tellEndedSession } from '@/shell/forms/write'

/** Photos out of a basement take their time. */
const PATIENCE_WITH_FILES = 300_000

export type SendOptions = { esNotaInterna?: boolean; respuestaAId?: number | null }
type Sent = { mensaje?: ChatMessage }

type ChatSendingOptions<Options extends SendOptions> = {
  held: HeldState<ChatState>
  server: ChatServer
  /** What a plain message carries besides its text. */
  buildSendPayload?: (text: string, options: Options) => Record<string, unknown>
  onSent: (message: ChatMessage) => void
  /** Says why nothing was sent. */
  fail: (error: string) => null
}

/** Texts, files and places on their way to the conversation in which they were written, one at a time in each. */
export class ChatSending<Options extends SendOptions> {
  private readonly underWay = new Set<number>()
  private forwarding: readonly number[] = []

  constructor(private readonly options: ChatSendingOptions<Options>) {}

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
    return sent && (sent.message ?? this.options.fail('Error al enviar mensaje'))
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
    return sent && (sent.message ?? this.options.fail(`Error al enviar archivo: ${reasonOf(sent.outcome)}`))
  }

  enviarUbicacion = async (
    latitud: number,
    longitud: number,
    nombre?: string | null,
    direccion?: string | null,
  ): Promise<ChatMessage | null> => {
    const body = { latitud, longitud, nombre: nombre ?? null, direccion: direccion ?? null }
    const sent = await this.send('enviar-ubicacion', body)
    return sent && (sent.message ?? this.options.fail('Error al enviar ubicación'))
  }

  /** For what goes to several conversations at once, by a request of the caller's. */
  enviarAVarias = async <Answer>(ids: readonly number[], send: () => Promise<Answer>): Promise<Answer> => {
    this.forwarding = [...this.forwarding, ...ids]
    const answer = await send()
    this.forwarding = this.forwarding.filter(id => !ids.includes(id))
    return answer
  }

  isSendingTo = (id: number): boolean => this.underWay.has(id)

  /** Own messages of such a conversation are news to others only, whichever comes first: their event or their answer. */
  expectsFrom = (id: number): boolean => this.underWay.has(id) || this.forwarding.includes(id)

  /** Nothing comes back where no conversation is open or something is on its way. */
  private async send(
    op: 'nota-interna' | 'enviar-mensaje' | 'enviar-adjunto' | 'enviar-ubicacion',
    body: Record<string, unknown> | FormData,
    timeout = PATIENCE,
  ) {
    const { held, server, onSent } = this.options
    const id = held.get().conversacionActiva?.id
    if (id === undefined || this.underWay.has(id)) return null
    this.underWay.add(id)
    held.set(state => ({ ...state, enviando: true, error: null }))
    const url = server.r(op, { conversacion: id })
    const outcome = await judgedCall<Sent>('POST', url, { body, timeout })
    this.underWay.delete(id)
    if (outcome.kind === 'signedOut') tellEndedSession(outcome.isKept)
    const message = outcome.kind === 'recorded' ? outcome.data.mensaje : undefined
    if (message) onSent(message)
    held.set(state => {
      const sent = message ? added(state, id, message) : state
      const last = message && op !== 'enviar-ubicacion' ? withLast(sent, id, message) : sent
      return isOpen(state, id) ? { ...last, enviando: false } : last
    })
    return { outcome, message }
  }
}

function reasonOf(outcome: CallOutcome<Sent>): string {
  if (outcome.kind === 'refused')
    return String(Object.values(outcome.errors)[0] ?? 'el servidor no lo aceptó')
  if (outcome.kind === 'signedOut') return 'tu sesión terminó'
  return outcome.kind === 'unanswered' ? outcome.cause : 'no llegó la respuesta del servidor'
}
