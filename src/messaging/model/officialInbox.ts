import type { MessageKind } from '@/messaging/model/messageKinds'

type Text = string | null | undefined

export type Channel = 'whatsapp' | 'messenger' | 'instagram'
export type InboxState = 'abierta' | 'en_proceso' | 'resuelta' | 'cerrada'

/** A conversation with one contact on one channel of the official inbox. */
export type InboxConversation = {
  /** `temp-…` for a conversation that exists on this screen only, until its first message is sent. */
  id: number | string
  /** WhatsApp where it is missing. */
  canal?: Channel | null
  /** Digits with the country code, with or without a plus sign. */
  telefono?: Text
  nombre_contacto?: Text
  /** The contact's name on Messenger or Instagram. */
  username?: Text
  profile_name?: Text
  platform_user_id?: Text
  profile_picture?: Text
  estado: InboxState | 'nuevo'
  /** The agent who answers it; null while it waits for one. */
  asignado_a: number | null
  asignado_a_relacion?: { id: number; full_name: string } | null
  /** The same agent under the name that a conversation just created carries. */
  asignado_a_obj?: { id: number; full_name: string } | null
  ultimo_mensaje: string | null
  ultimo_mensaje_at: string | null
  ultimo_mensaje_entrante?: boolean
  no_leidos: number
  /** The business may write freely: the contact wrote within the last 24 hours. */
  ventana_activa?: boolean | null
  ventana_24h_activa?: boolean | null
  ventana_expira?: string | null
  ventana_inicio?: string | null
  tags?: ConversationTag[]
  crm_contacto_id?: number | null
  crm_empresa_id?: number | null
  crm_deal_id?: number | null
  crm_contacto?: { id: number; nombre?: Text; apellido?: Text; empresa_id?: number | null } | null
  /** The service desk's incident that it is about. */
  qpl_incidente_id?: number | null
  incidente?: LinkedIncident | null
  es_temporal?: boolean
  created_at?: string
}

export type LinkedIncident = {
  id: number
  /** The number that people say. */
  incidente: string
  estado: string
  descripcion?: Text
  /** Its internal notes, as one text. */
  comentarios?: Text
}

export type ConversationTag = {
  id: number
  nombre: string
  color?: Text
  descripcion?: Text
  updated_at?: string
}

/** A conversation that somebody put aside for a while. */
export type ConversationSnooze = {
  id?: number
  snooze_until?: string
  /** As people read it. */
  snooze_until_human: string
  motivo?: Text
}

export type InboxMessage = {
  id: number
  conversacion_id: number
  tipo: MessageKind | (string & {})
  contenido?: Text
  /** Read where `contenido` is empty. */
  mensaje?: Text
  direccion: 'entrante' | 'saliente'
  /** How far an outgoing message has come. Only the server moves it on. */
  estado?: Text
  enviado_at?: Text
  entregado_at?: Text
  leido_at?: Text
  fallido_at?: Text
  error_code?: Text
  error_mensaje?: Text
  metadata?: Record<string, unknown> | null
  enviado_por?: number | null
  enviador?: { nombre?: Text; apellido?: Text } | null
  es_bot?: boolean
  media_url?: Text
  media_filename?: Text
  location_latitude?: number | string | null
  location_longitude?: number | string | null
  location_name?: Text
  location_address?: Text
  /** The channel's own payload. */
  webhook_payload?: unknown
  /** Parts of that payload which some records carry beside it, as objects or as JSON. */
  interactive_data?: unknown
  interactive_type?: Text
  interactive_buttons?: unknown
  contacts_data?: unknown
  /** What a customer chose in answer to an interactive message. */
  button_payload?: Text
  list_reply_id?: Text
  /** The message that this one answers. */
  reply_to?: Partial<InboxMessage> | null
  reactions?: InboxReaction[]
  /** The channel's own ids. */
  wamid?: Text
  message_id?: Text
  /** Of a message of kind `reaction`, which is never listed: it belongs to the message reacted to. */
  reaction_emoji?: Text
  reaction_to_message_id?: number | null
  reaction_to_wamid?: Text
  created_at?: string
}

export type InboxReaction = {
  id: number
  reaction_emoji: string
  reaction_to_message_id?: number | null
  reaction_to_wamid?: Text
  created_at?: string
  direccion: 'entrante' | 'saliente'
  enviado_por?: number | null
  enviador?: { nombre?: Text; apellido?: Text } | null
  /** The contact's phone, in digits. */
  wa_id?: Text
}

type Named = Pick<InboxConversation, 'id' | 'canal'>

export const channelOf = ({ canal }: Pick<InboxConversation, 'canal'>): Channel => canal || 'whatsapp'

/** Ids repeat between channels: only both together name a conversation. */
export const chatKey = (conversation: Named) => `${conversation.id}_${channelOf(conversation)}`

export const isSame = (one: Named, other: Named) => one.id === other.id && channelOf(one) === channelOf(other)

/**
 * Whether the company may write what it likes. Only WhatsApp shuts that window, a day after the contact's last message; a
 * time that can't be read counts as past.
 */
export function windowIsOpen(conversation: InboxConversation, now = Date.now()): boolean {
  if (channelOf(conversation) !== 'whatsapp') return true
  const { ventana_activa, ventana_expira } = conversation
  return Boolean(ventana_activa) && (!ventana_expira || Date.parse(ventana_expira) > now)
}

/** Exists on this screen only. */
export const isTemporary = ({ id, es_temporal }: InboxConversation) =>
  es_temporal === true || String(id).startsWith('temp-')

type Contact = Pick<InboxConversation, 'nombre_contacto' | 'username' | 'telefono'>

export const contactName = ({ nombre_contacto, username, telefono }: Contact) =>
  nombre_contacto || username || telefono || 'Usuario'

/** The same for the eye: where the number is all that is known, it reads like a number. */
export function shownName(contact: Contact): string {
  const name = contactName(contact)
  return name === contact.telefono ? shownPhone(name) : name
}

/** As people read it: servers send the number with and without its plus sign. */
export const shownPhone = (phone: string) => `+${phone.replace(/^\+/, '')}`

/** Somebody who answers conversations. */
export type InboxAgent = {
  id: number
  full_name: string
  email: string
  /** How many conversations the agent holds; told for the filter only. */
  chats_count?: number
}

/** Whether the company's WhatsApp numbers are connected. */
export type NumbersState = {
  /** All of them. */
  conectado: boolean
  /** In place of a state: "No configurado". */
  mensaje: string | null
  resumen: { conectados: number; total: number }
  numeros: { id: number; nombre: string; conectado: boolean; es_predeterminado: boolean }[]
}

/** Somebody to whom an agent can write, with or without a conversation. */
export type DirectoryContact = {
  nombre_completo: string
  origen: 'crm' | 'chat' | (string & {})
  telefono: string | null
  email: string | null
  empresa: string | null
  tiene_chat: boolean
  conversacion_id: number | null
  estado_conversacion: string | null
  /** The agent's name. */
  asignado_a: string | null
}
