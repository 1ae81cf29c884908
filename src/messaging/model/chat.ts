import type { ChatPerson, PersonIds, ReceiptKey } from '@/messaging/model/chatPeople'
import type { ChatMessageKind } from '@/messaging/model/messageKinds'

type Text = string | null | undefined

/** A conversation among colleagues, or between them and the customers of a portal. */
export type ChatConversation = {
  id: number
  tipo: 'directa' | 'grupal' | 'ticket'
  es_grupo?: boolean
  /** A group's name. */
  titulo: string | null
  /** The title for whoever asked: a direct conversation goes by the other person's name. */
  titulo_mostrar?: Text
  descripcion?: Text
  foto_url?: Text
  /** `portal_soporte` where a customer takes part. */
  origen?: Text
  /** Only administrators write here. */
  es_canal_anuncios?: boolean
  /** `cerrada`: nobody writes here any more. */
  estado?: Text
  /** Who made it: for a group, who may change its people beside the administrators. */
  creado_por?: ChatPerson | null
  empresa_cliente?: { nombre: string } | null
  /** The kind of record that it belongs to, such as `SoporteTicket`. */
  contexto_type?: Text
  contexto?: ChatTicket | null
  ticket?: ChatTicket | null
  punto_servicio?: { nombre: string } | null
  etiquetas?: string[]
  participantes?: ChatParticipant[]
  ultimo_mensaje?: ChatMessage | null
  ultimo_mensaje_at?: string | null
  created_at?: string
}

export type ChatTicket = { numero_ticket: string; estado?: Text; prioridad?: Text }

export type ChatParticipant = PersonIds & {
  id: number
  usuario?: ChatStaffPerson | null
  usuario_cliente?: ChatCustomer | null
  usuario_portal_fs?: (ChatCustomer & { nombre_completo?: Text; avatar_path?: Text }) | null
  nombre_participante?: Text
  nombre?: Text
  apellido?: Text
  email?: Text
  rol?: Text
  /** This and the following three are each participant's own: others don't learn of them. */
  anclado?: boolean
  silenciado?: boolean
  archivado?: boolean
  mensajes_no_leidos?: number
}

type ChatStaffPerson = {
  id: number
  name?: Text
  nombre?: Text
  apellido?: Text
  email?: Text
  cargo?: Text
  roles?: string[]
  foto_perfil_url?: Text
}

type ChatCustomer = { id: number; nombre?: Text; apellido?: Text; email?: Text }

/** Its author is the one of the three ids that is set. */
export type ChatMessage = PersonIds & {
  id: number
  conversacion_id: number
  usuario?: ChatStaffPerson | null
  usuario_cliente?: ChatCustomer | null
  autor_nombre?: Text
  autor_iniciales?: Text
  autor_tipo?: 'interno' | 'portal'
  /** Others show their text. */
  tipo_mensaje?: ChatMessageKind | (string & {}) | null
  /** The text, the caption of files or the name of a place. */
  contenido?: Text
  es_sistema?: boolean
  /** Staff among themselves; no portal learns of it. */
  es_nota_interna?: boolean
  es_interno?: boolean
  adjuntos?: ChatAttachment[]
  metadata?: ChatMetadata | null
  respuesta_a_id?: number | null
  respuesta_a?: ChatQuotedMessage | null
  /** How many messages answer this one. */
  respuestas_count?: number
  menciones?: ChatMention[]
  reacciones?: ChatReaction[]
  link_preview?: ChatLinkPreview | null
  reenviado?: boolean
  /** Whoever asked keeps it among the favourites. */
  es_favorito?: boolean
  fijado_at?: string | null
  editado?: boolean
  editado_at?: string | null
  /** Deletion marks come in two sets, by the channel that brought the news: `isDeletedMessage` reads both. */
  fue_eliminado?: boolean
  eliminado_por?: number | null
  eliminado_visual_at?: string | null
  eliminado?: boolean
  eliminado_at?: string | null
  encuesta?: ChatPoll | null
  encuesta_directa?: ChatPoll | null
  entregado_por?: Receipts
  leido_por?: Receipts
  hora_formateada?: Text
  created_at?: string
}

export type ChatQuotedMessage = Pick<
  ChatMessage,
  | 'id'
  | 'usuario_id'
  | 'usuario_cliente_id'
  | 'usuario_portal_fs_id'
  | 'usuario'
  | 'usuario_cliente'
  | 'autor_nombre'
  | 'tipo_mensaje'
  | 'contenido'
>

/** The keys of those who have it, as a list or as the keys of an object. */
export type Receipts = ReceiptKey[] | Partial<Record<ReceiptKey, unknown>> | null

export type ChatAttachment = {
  id: number
  url: string
  thumbnail_url?: Text
  nombre_original?: Text
  archivo_nombre_original?: Text
  tamano_formateado?: Text
}

export type ChatMetadata = {
  latitud?: number | null
  longitud?: number | null
  direccion?: Text
  encuesta?: ChatPoll | null
}

export type ChatMention = { id: number; nombre: string }
export type ChatReaction = PersonIds & { emoji: string }

export type ChatLinkPreview = {
  url: string
  imagen_url?: Text
  sitio_nombre?: Text
  titulo?: Text
  descripcion?: Text
}

export type ChatPoll = {
  pregunta: string
  resultados: ChatPollOption[]
  opcion_multiple?: boolean
  anonima?: boolean
  /** Missing: it is open. */
  activa?: boolean
  cerrada_at?: string | null
  mi_voto_opcion_ids?: number[]
}

export type ChatPollOption = { id: number; texto: string; votos?: number }

/** Somebody to talk to. */
export type ChatContact = {
  /** Counted apart for staff and customers: `tipo` tells which. */
  id: number
  nombre: string
  iniciales?: Text
  email?: Text
  cargo?: Text
  empresa?: Text
  es_portal?: boolean
  es_externo?: boolean
  online?: boolean
  tipo?: Text
  punto_servicio?: Text
}

export const DELETED_TEXT = 'Este mensaje fue eliminado'

export const isDeletedMessage = ({
  fue_eliminado,
  eliminado,
}: Pick<ChatMessage, 'fue_eliminado' | 'eliminado'>) => Boolean(fue_eliminado || eliminado)

/** The poll that a message is, wherever the server put it. */
export const pollOf = ({ encuesta, encuesta_directa, metadata }: ChatMessage): ChatPoll | null =>
  encuesta ?? encuesta_directa ?? metadata?.encuesta ?? null

export const isOpenPoll = ({ activa, cerrada_at }: ChatPoll) => activa !== false && !cerrada_at

type Writable = Pick<ChatConversation, 'estado' | 'es_canal_anuncios'>

/** Texts, files, answers in threads and polls alike. */
export const mayWriteIn = (
  { estado, es_canal_anuncios }: Writable,
  { isAdministrator }: { isAdministrator: boolean },
) => estado !== 'cerrada' && (!es_canal_anuncios || isAdministrator)

const ADMINISTRATORS = ['Velora SuperAdmin', 'Administrador']

export const isChatAdministrator = (user: { roles?: string[] } | null | undefined) =>
  ADMINISTRATORS.some(role => user?.roles?.includes(role))

/** How colleagues' lists call a conversation. */
export const titleOf = ({ id, titulo, titulo_mostrar }: ChatConversation) =>
  titulo_mostrar || titulo || `Conversación #${id}`

/** So many files go with one message. */
export const MOST_FILES = 5
