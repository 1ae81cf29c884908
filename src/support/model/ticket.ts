import type { Priority } from '@/lib/priorities'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null | undefined

/** A request that a customer, or an agent in his name, made to the help desk. */
export type SupportTicket = {
  id: number
  /** Shown behind a number sign. */
  numero_ticket: string
  asunto: string
  descripcion: string
  estado: TicketState | (string & {})
  estado_badge: ServerBadge
  prioridad: Priority | (string & {})
  prioridad_badge: ServerBadge
  categoria: { nombre: string; color?: Text } | null
  agente_asignado_id: number | null
  usuario_cliente: TicketCustomer | null
  cc_emails: string[] | null
  archivos: SupportTicketFile[]
  respuestas?: SupportTicketReply[]
  historial?: SupportTicketHistoryEntry[]
  /** From 1 to 5, once the customer rated it. */
  calificacion: number | null
  /** Dates come ready to show on the ticket's own pages. */
  fecha_resolucion: string | null
  /** The last word of whoever closed it. */
  resolucion?: string | null
  created_at: string
  updated_at: string
}

/** What the portal shows of it to whoever asked. */
export type CustomerTicket = Pick<
  SupportTicket,
  | 'id'
  | 'numero_ticket'
  | 'asunto'
  | 'descripcion'
  | 'estado'
  | 'estado_badge'
  | 'categoria'
  | 'archivos'
  | 'calificacion'
  | 'resolucion'
  | 'created_at'
  | 'updated_at'
> & { respuestas: Omit<SupportTicketReply, 'es_interno'>[] }

/** How the server wants a state or priority shown. */
export type ServerBadge = { label: string; color?: Text }

export type TicketCustomer = {
  id?: number
  nombre: string
  apellido?: Text
  email?: Text
  telefono?: Text
  cargo?: Text
  crm_empresa?: { nombre_empresa: string } | null
}

export type SupportTicketReply = {
  id: number
  mensaje: string
  /** A note among colleagues: it never reaches the customer's browser. */
  es_interno: boolean
  autor_tipo: 'cliente' | (string & {})
  autor_nombre: string
  created_at: string
  archivos?: SupportTicketFile[]
}

export type SupportTicketFile = {
  id: number
  ruta: string
  nombre_original: string
  /** A voice note. */
  es_audio?: boolean
}
export type SupportTicketHistoryEntry = { id: number; descripcion: string; created_at: string }

/** What agents with the ticket open hear of it; its page asks anew. */
export type TicketEvent = { id: number; eliminado?: true }

export const ticketStates = defineVocabulary({
  nuevo: { label: 'Nuevo', tone: 'info' },
  abierto: { label: 'Abierto', tone: 'primary' },
  en_proceso: { label: 'En Proceso', tone: 'warning' },
  pendiente: { label: 'Pendiente', tone: 'warning' },
  en_espera_cliente: { label: 'Esperando Cliente', tone: 'neutral' },
  en_espera_tercero: { label: 'Esperando Tercero', tone: 'neutral' },
  resuelto: { label: 'Resuelto', tone: 'success' },
})
/** `cerrado` is no choice: a ticket is closed with a text of its own. */
type TicketState = (typeof ticketStates.options)[number]['value'] | 'cerrado'

export const isClosed = ({ estado }: Pick<SupportTicket, 'estado'>) => estado === 'cerrado'
