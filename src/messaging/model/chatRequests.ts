import type {
  ChatContact,
  ChatConversation,
  ChatMessage,
  ChatParticipant,
  ChatPoll,
  ChatReaction,
  Receipts,
} from '@/messaging/model/chat'
import type { ChatCall } from '@/messaging/model/chatCalls'
import type { ChatPresence, ChatPresenceState } from '@/messaging/model/presence'

/** The names before an operation's: `chat.api.enviar-mensaje`. */
export type ChatBase = 'chat.api' | 'soporte.cliente.chat.api' | 'fieldservice.portal.chat.api'

/** What every base answers. `{conversacion}` is a parameter of the routes under the second heading. */
export type ChatReplies = {
  /** GET */
  conversaciones: { data: ChatConversation[] }
  'no-leidos': { total: number }
  /** `?search=` */
  contactos: { contactos: ChatContact[] }
  /** POST `{ usuario_id, tipo? }` */
  'crear-directa': { conversacion: ChatConversation }
  'acusar-recibo-global': { success: true }

  /** GET `?page=&per_page=`, or `?antes_de=<id>`; newest first */
  mensajes: { data: ChatMessage[]; current_page: number; last_page: number; total: number }
  /** `?q=` */
  'buscar-mensajes': { mensajes: ChatMessage[] }
  /** POST `{ contenido, respuesta_a_id?, menciones? }` */
  'enviar-mensaje': { mensaje: ChatMessage }
  /** `{ contenido }` */
  'nota-interna': { mensaje: ChatMessage }
  /** `archivos[]`, `contenido?`, `respuesta_a_id?` */
  'enviar-adjunto': { mensaje: ChatMessage }
  /** `{ latitud, longitud, nombre?, direccion? }` */
  'enviar-ubicacion': { mensaje: ChatMessage }
  'marcar-leido': { success: true }
  'acusar-recibo': { success: true }
  tipeando: { success: true }
  /** `{ mensaje_ids }` */
  'status-mensajes': { statuses: Record<number, { leido_por: Receipts; entregado_por: Receipts }> }
  /** `{mensaje}` too, POST `{ emoji }` */
  'toggle-reaccion': { action: 'added' | 'removed'; reaccion: ChatReaction }
}

/** What the staff's chat answers besides; the support portal knows `crear-grupo` and `toggle-fijado` too. */
export type TeamChatReplies = {
  /** POST `{ titulo, participantes, descripcion }`; a portal's customers name `participantes_internos` */
  'crear-grupo': { conversacion: ChatConversation }
  /** GET `?ids[]=` of staff */
  estados: { estados: Record<number, ChatPresence> }
  /** GET, and PUT `{ estado }` at `mi-estado.actualizar` */
  'mi-estado': { estado: ChatPresenceState }
  /** GET `?q=` */
  'buscar-global': { mensajes: GlobalSearchResult[] }

  /** With `{conversacion}`: POST */
  'toggle-anclado': { anclado: boolean }
  'toggle-silenciado': { silenciado: boolean }
  archivar: { archivado: boolean }
  /** GET */
  participantes: { participantes: ChatParticipant[] }
  /** POST `{ usuario_id, tipo? }` */
  'agregar-participante': { participantes: ChatParticipant[] }
  /** POST `{ participante_id }` */
  'remover-participante': { participantes: ChatParticipant[] }
  /** POST `foto` */
  'foto-grupo': { foto_url: string }
  /** GET: a file to keep */
  exportar: never
  /** POST `{ pregunta, opciones, opcion_multiple, anonima }` */
  'crear-encuesta': { mensaje: ChatMessage }

  /** With `{conversacion}` and `{mensaje}`: GET, oldest first */
  hilo: { mensajes: ChatMessage[] }
  /** POST */
  'toggle-fijado': { fijado_at: string | null }
  'toggle-favorito': { es_favorito: boolean }
  /** PUT `{ contenido }` */
  'editar-mensaje': { mensaje: ChatMessage }
  /** DELETE */
  'eliminar-mensaje': { success: true }
  /** POST `{ conversacion_ids }` */
  'reenviar-mensaje': { mensajes: ChatMessage[] }
  /** POST `{ opcion_id }` */
  'votar-encuesta': { encuesta: ChatPoll }
  /** POST */
  'cerrar-encuesta': { encuesta: ChatPoll }
}

/** Calls, of staff and of the support portal. */
export type CallReplies = {
  /** With `{conversacion}`: POST `{ tipo }` */
  llamar: { llamada: ChatCall }
  /** GET: what still rings for the person */
  'llamada-entrante': { llamada: ChatCall | null }
  /** With `{llamada}`: POST `{ respuesta }`, a `CallAnswer`; refused when it rings no more */
  'responder-llamada': { success: true }
  /** With `{llamada}`: POST; the caller gives up before anybody answered */
  'cancelar-llamada': { success: true }
}

export type GlobalSearchResult = Pick<
  ChatMessage,
  'id' | 'conversacion_id' | 'contenido' | 'created_at' | 'usuario' | 'usuario_cliente'
> & { conversacion_titulo: string | null }
