/*
 * Turns ticket events into notifications in Spanish. A table holds one wording function per event
 * name; `ticketNotification` picks the one for the name, then adds the ids and the link. The
 * table's keys are also exported as the names to listen for, so an event added there is both heard
 * and worded.
 */
import type { RealtimeNotificationEvent } from '@/shell/notifications/notification'

/**
 * Ids are only put into text or passed on, so numbers and strings do equally well.
 */
type Id = number | string | null

/** What the service desk tells the company's channel about a ticket. Any field may be missing. */
export type RealtimeTicketEvent = {
  ticket_id?: Id
  incidente_id?: Id
  numero_ticket?: Id
  /** The number as `.fechas.actualizadas` sends it. */
  ticket_numero?: Id
  incidente_numero?: Id
  /** The card acquirer's own number. */
  ticket_qpl?: Id
  comercio_nombre?: string | null
  estado?: string | null
  /** "exitoso" for a successful closing. */
  resultado?: string | null
  tecnico?: { name?: string; [field: string]: unknown } | null
  mensaje?: string | null
  mensaje_extendido?: string | null
}

type Wording = (event: RealtimeTicketEvent) => {
  tipo: string
  titulo: string
  mensaje: string
  /** Details besides the ids and the link, which every entry carries. */
  data?: Record<string, unknown>
}

/**
 * The event's own text goes first. `||` passes over empty strings too, while `??` replaces just
 * null and undefined, so a number 0 is still printed. For instance, `.ticket.actualizado` with
 * nothing but `numero_ticket: 'Q-1'` reads "Ticket Q-1 - Estado: actualizado".
 */
const WORDINGS: Record<string, Wording> = {
  '.ticket.creado': event => ({
    tipo: 'ticket_creado',
    titulo: '🎫 Nuevo Ticket Asignado',
    mensaje:
      event.mensaje ||
      `Ticket ${event.numero_ticket ?? ''} creado para ${event.comercio_nombre || 'comercio'}`,
  }),
  '.ticket.actualizado': event => ({
    tipo: 'ticket_actualizado',
    titulo: '🔄 Ticket Actualizado',
    mensaje:
      event.mensaje || `Ticket ${event.numero_ticket ?? ''} - Estado: ${event.estado || 'actualizado'}`,
  }),
  '.tecnico.asignado': event => ({
    tipo: 'tecnico_asignado',
    titulo: '👤 Técnico Asignado',
    mensaje:
      event.mensaje || `Técnico ${event.tecnico?.name ?? ''} asignado al ticket ${event.numero_ticket ?? ''}`,
    data: { tecnico: event.tecnico },
  }),
  '.ticket.qpl.registrado': event => ({
    tipo: 'ticket_qpl_registrado',
    titulo: '🎫 Ticket QPL Registrado',
    mensaje:
      event.mensaje ||
      `Ticket QPL ${event.ticket_qpl ?? ''} registrado para KVR# ${event.incidente_numero ?? ''}`,
    data: { ticket_qpl: event.ticket_qpl },
  }),
  '.ticket.cerrado': event => ({
    tipo: 'ticket_cerrado',
    titulo: event.resultado === 'exitoso' ? '✅ Ticket Cerrado (Exitoso)' : '⚠️ Ticket Cerrado (Sin Éxito)',
    mensaje: event.mensaje_extendido || event.mensaje || `Ticket ${event.numero_ticket ?? ''} cerrado`,
    data: { resultado: event.resultado },
  }),
  '.fechas.actualizadas': event => ({
    tipo: 'fechas_actualizadas',
    titulo: '📅 Fechas Actualizadas',
    mensaje:
      event.mensaje ||
      `Se actualizaron las fechas del ticket ${event.ticket_numero || (event.incidente_numero ?? '')}`,
  }),
}

export const TICKET_EVENTS = Object.keys(WORDINGS)

/**
 * `name` must be one of `TICKET_EVENTS`: the `!` only quiets the type checker, and any other name
 * throws here.
 */
export function ticketNotification(name: string, event: RealtimeTicketEvent): RealtimeNotificationEvent {
  const { tipo, titulo, mensaje, data } = WORDINGS[name]!(event)
  const { incidente_id, ticket_id } = event
  // The incident's id stands in for a ticket id that is missing, empty or 0: `{ incidente_id: 7 }`
  // leads to a link ending in /7.
  const url = `/qpl/mi-panel/ver-ticket/${ticket_id || (incidente_id ?? '')}`
  // `url` comes after the spread, so that no detail from a wording can replace the link.
  return { tipo, titulo, mensaje, data: { incidente_id, ticket_id, ...data, url } }
}
