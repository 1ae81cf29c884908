import { fullName } from '@/lib/people'
import { chatNumber } from '@/lib/phones'

type Text = string | null | undefined

type GatewayState = 'abierta' | 'en_proceso' | 'resuelta' | 'cerrada'

/** A WhatsApp conversation with a merchant that goes through the TextMeBot gateway. */
export type GatewayConversation = {
  /** `temp-…` for one that exists on this screen only, until its first message is sent. */
  id: number | string
  telefono: string
  nombre_contacto: string | null
  ultimo_mensaje: string | null
  ultimo_mensaje_at: string | null
  created_at?: string
  no_leidos: number
  /** `activa` for those that a page began by itself. */
  estado: GatewayState | 'activa'
  asignado_a: number | null
  agente_asignado?: GatewayAgent | null
  tags?: GatewayTag[]
  incidente?: GatewayRelatedIncident | null
  /** What the conversation is about, where nothing more of the incident is known. */
  incidente_codigo?: Text
  crm_contacto?: { id: number; nombre?: Text } | null
  es_temporal?: boolean
}

export type GatewayTag = { id: number; nombre: string; color?: Text }

export type GatewayAgent = {
  id: number
  nombre?: Text
  apellido?: Text
  email?: Text
  chats_activos?: number
}

export type GatewayRelatedIncident = {
  id: number
  incidente: string
  estado: string
  prioridad?: Text
  categoria?: Text
  comercio?: Text
  created_at?: string
}

export type GatewayMessage = {
  id: number
  conversacion_id: number | string
  mensaje: string | null
  direccion: 'entrante' | 'saliente'
  /** How far an outgoing message has come. Only the server moves it on. */
  estado?: Text
  /** `text` where it is missing. */
  tipo?: Text
  /** What belongs to its kind, as an object or as JSON. */
  metadata?: unknown
  template?: unknown
  enviado_por?: number | null
  created_at?: string
}

/** What the CRM knows of the merchant's contact. */
export type GatewayCrmContext = {
  contacto: { id: number; nombre: string; email?: Text; telefono?: Text; cargo?: Text; etapa?: Text } | null
  empresa: { id: number; nombre: string; rut?: Text; telefono?: Text; email?: Text } | null
  negocios: { id: number; titulo: string; etapa?: Text; valor?: number | null; moneda?: Text }[]
}

/** A text that agents prepared, with placeholders that the server fills in. */
export type GatewayQuickReply = {
  id: number
  nombre: string
  descripcion?: Text
  mensaje: string
  activo: boolean
}

/** What the server can fill in: `{nombre}`. */
export const REPLY_PLACEHOLDERS = {
  nombre: 'Nombre del contacto',
  telefono: 'Teléfono',
  comercio: 'Nombre del comercio',
  direccion: 'Dirección del comercio',
  incidente: 'Número del incidente',
  estado_incidente: 'Estado del incidente',
  fecha_visita: 'Fecha de la visita',
  agente: 'Nombre del agente',
} as const

const PLACEHOLDER = /\{(\w+)\}/g

/** The names in braces, each once. */
export const replyPlaceholders = (text: string): string[] => [
  ...new Set([...text.matchAll(PLACEHOLDER)].map(([, name]) => name!)),
]

/** The text with its values. What isn't known is named instead. */
export function filledGatewayReply(text: string, values: Record<string, Text>) {
  const known = (name: string) => (Object.hasOwn(values, name) ? values[name]?.trim() : undefined)
  const missing = replyPlaceholders(text).filter(name => !known(name))
  return { missing, text: text.replace(PLACEHOLDER, (gap, name: string) => known(name) || gap) }
}

export const isTemporary = ({ id, es_temporal }: Pick<GatewayConversation, 'id' | 'es_temporal'>) =>
  es_temporal === true || String(id).startsWith('temp-')

export const agentName = ({ nombre, apellido, email }: GatewayAgent) =>
  fullName({ nombre, apellido }) || email || ''

export const digitsOf = (phone: Text) => (phone ?? '').replace(/\D/g, '')

/**
 * Whether a link's number is that of a conversation: they are stored with and without the country's code, so the last
 * nine digits count. A shorter one is the end of many numbers, and has to be the whole one.
 */
export function isLinkedPhone(phone: Text, linked: string): boolean {
  const [digits, wanted] = [digitsOf(phone), digitsOf(linked)]
  if (!wanted) return false
  return wanted.length < 9 ? digits === wanted : digits.endsWith(wanted.slice(-9))
}

/** `+56 9 1234 5678` */
export function readablePhone(phone: string): string {
  const digits = chatNumber(phone)
  const mobile = /^569(\d{4})(\d{4})$/.exec(digits)
  return mobile ? `+56 9 ${mobile[1]} ${mobile[2]}` : phone
}
