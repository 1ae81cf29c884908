import type { CampoLabels, CrmCampoCustom } from '@/crm/model/catalogues'
import type { Channel, InboxConversation } from '@/messaging/model/officialInbox'

type Text = string | null | undefined

/** What the server knows of the customer of a conversation. Its dates are texts to read. */
export type InboxClientData = {
  success: boolean
  /** `crm` for a contact of the sales department, else the service desk's view. */
  tipo_contexto: string
  canal: Channel
  contacto: ClientContact | null
  /** The merchant, or the company in the CRM. */
  comercio: ClientCompany | null
  /** The merchant's incidents; in the CRM the contact's deals. */
  incidentes_relacionados?: RelatedRecord[]
  conversaciones_anteriores?: EarlierConversation[]
  notas_chat?: InboxChatNote[]
  estadisticas?: ClientStatistics | null
  /** The fields that the company added to its contacts, and how it calls the others. */
  campos_custom?: Pick<CrmCampoCustom, 'id' | 'nombre' | 'tipo'>[]
  campo_labels?: CampoLabels
}

export type ClientContact = {
  nombre?: Text
  cargo?: Text
  es_principal?: boolean
  score?: number | null
  documento?: Text
  linkedin?: Text
  email?: Text
  telefono?: Text
  whatsapp?: Text
  etapa?: Text
  sub_etapa?: Text
  tipo_contacto?: Text
  rol_decision?: Text
  valores_custom?: { crm_campo_custom_id: number; valor: Text }[]
  notas?: Text
  created_at?: Text
  ultimo_contacto_at?: Text
  /** On Messenger and Instagram. */
  username?: Text
  platform_user_id?: Text
  profile_picture?: Text
  cliente_desde?: Text
}

export type ClientCompany = {
  nombre_fantasia?: Text
  industria?: Text
  codigo?: Text
  rut?: Text
  telefono?: Text
  email?: Text
  direccion?: Text
  comuna?: Text
  ciudad?: Text
  pais?: Text
  tamaño?: Text
  sitio_web?: Text
  created_at?: Text
  notas?: Text
}

export type RelatedRecord = {
  id: number
  numero?: string | number | null
  titulo?: Text
  descripcion?: Text
  estado?: Text
  prioridad?: Text
  agente?: Text
  /** Of deals. */
  etapa?: Text
  valor?: number | null
  moneda?: Text
  probabilidad?: number | null
  responsable?: Text
}

export type EarlierConversation = Pick<
  InboxConversation,
  'id' | 'nombre_contacto' | 'telefono' | 'estado' | 'ultimo_mensaje' | 'ultimo_mensaje_at'
> & { incidente_numero?: Text }

export type ClientStatistics = {
  total_conversaciones?: number
  total_mensajes?: number
  mensajes_entrantes?: number
  mensajes_salientes?: number
  primera_interaccion?: Text
}

/** A note on a contact of the CRM, written while somebody answered a chat. */
export type InboxChatNote = { id: number; usuario: string; timestamp: string; texto: string }

/** What the CRM holds of the customer of a conversation. */
export type CrmContext = {
  actividades_crm?: CrmTimelineEntry[]
  deals?: ContextDeal[]
  tareas?: ContextTask[]
}

export type CrmTimelineEntry = {
  id: number | string
  tipo: string
  /** In place of the kind's own caption. */
  label?: Text
  completada?: boolean
  atrasada?: boolean
  titulo?: Text
  descripcion?: Text
  creador?: Text
  /** To read; where it is missing, the moment. */
  fecha?: Text
  fecha_iso?: Text
}

export type ContextDeal = {
  id: number
  nombre: string
  valor?: number | null
  moneda?: Text
  estado?: Text
  etapa?: { nombre: string } | null
  probabilidad?: number | null
  created_at?: Text
}

export type ContextTask = {
  id: number
  titulo: string
  descripcion?: Text
  es_vencida?: boolean
  estado?: Text
  prioridad?: Text
  tipo_tarea?: Text
  fecha_inicio?: Text
  fecha_fin?: Text
  creador?: Text
}

/** Something that happened to a conversation. What `metadata` holds depends on its kind. */
export type InboxActivity = {
  id: number
  tipo: string
  descripcion?: Text
  metadata?: Record<string, Text> | null
  /** Who did it. */
  user?: { nombre?: Text } | null
  created_at: string
}
