import type { ChatConversation, ChatMessage, ChatPollOption } from '@/messaging/model/chat'
import type { CallEnding, ChatCall } from '@/messaging/model/chatCalls'
import type { ChatPerson, PersonKind } from '@/messaging/model/chatPeople'

/** Who did it; staff where the kind is missing. */
type Doer = { usuario_id: number; tipo_usuario?: PersonKind }

export type ChatTyping = Doer & { nombre_usuario?: string; nombre?: string }

/** What `chat.<conversation>` brings. */
export type ConversationEvents = {
  '.mensaje.enviado': { mensaje: ChatMessage }
  '.mensaje.entregado': Doer
  '.mensaje.leido': Doer
  '.usuario.tipeando': ChatTyping
  '.mensaje.editado': { mensaje_id: number; contenido: string; editado_at: string }
  '.mensaje.eliminado': { mensaje_id: number; eliminado_por: number; eliminado_at: string }
  '.encuesta.actualizada': {
    mensaje_id: number
    resultados: ChatPollOption[]
    activa?: boolean
    cerrada_at?: string | null
    /** For the voter's own windows. */
    mi_voto_opcion_ids?: number[]
  }
}

type InConversation = { conversacion_id: number }

/** What `chat-empresa.<company>` brings: each person hears only of conversations of his own. */
export type CompanyChatEvents = {
  '.mensaje.enviado': { mensaje: ChatMessage; conversacion: ChatConversation }
  '.mensaje.entregado': InConversation & Doer
  '.mensaje.leido': InConversation & Doer
  '.mensaje.editado': InConversation & { mensaje_id: number; contenido: string; editado_at: string }
  '.mensaje.eliminado': InConversation & { mensaje_id: number; eliminado_at: string }
  '.llamada.entrante': ChatCall
  /** Whoever accepted first has the call: the caller sends him his offer, everybody else stops ringing. */
  '.llamada.aceptada': InConversation & { llamada_id: number; por: ChatPerson }
  '.llamada.terminada': InConversation & { llamada_id: number; motivo: CallEnding }
}
