import type { ChatConversation } from '@/messaging/model/chat'
import { type ChatPerson, isPersons, type PersonKind, personOf } from '@/messaging/model/chatPeople'

export type CallKind = 'audio' | 'video'

/** The portal of field service has a chat without calls. */
export const hasCalls = (kind: PersonKind | undefined) => kind !== 'portal_fs'

/** Whether there is somebody to call. Announcements are for reading. */
export const mayCallIn = (
  {
    estado,
    es_canal_anuncios,
    participantes = [],
  }: Pick<ChatConversation, 'estado' | 'es_canal_anuncios' | 'participantes'>,
  me: ChatPerson,
) =>
  estado !== 'cerrada' &&
  !es_canal_anuncios &&
  participantes.some(one => !isPersons(one, me) && hasCalls(personOf(one)?.tipo))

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
