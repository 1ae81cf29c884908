import type { ChatPerson } from '@/messaging/model/chatPeople'

export type CallKind = 'audio' | 'video'

/** A call that rings. */
export type ChatCall = {
  id: number
  conversacion_id: number
  tipo: CallKind
  caller: ChatPerson & { nombre: string }
  /** When the server gives up on it. */
  expira_at: string
}

/** What somebody who is called answers. */
export type CallAnswer = 'aceptada' | 'rechazada' | 'sin_microfono'

/** Why a call that rang came to nothing. */
export type CallEnding = 'rechazada' | 'sin_microfono' | 'sin_respuesta' | 'cancelada'

/** What the caller reads; of his own cancelling he needs no word. */
export const CALL_ENDINGS: Record<CallEnding, string | null> = {
  rechazada: 'Llamada rechazada',
  sin_microfono: 'No se pudo acceder al micrófono.',
  sin_respuesta: 'Sin respuesta',
  cancelada: null,
}

export const RINGS_FOR = 45_000
