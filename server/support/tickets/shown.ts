/*
 * Turns stored tickets into what the pages receive: ids become names and colours, moments become
 * readable times, and replies, files and history are gathered from their own collections. Agents
 * get nearly the whole record, customers a list of named fields without notes. Both views share
 * the same helpers for badges, category and files, so a change in one of those shows on both
 * sides.
 */
import { priorities } from '@/lib/priorities'
import { type CustomerTicket, type SupportTicket, ticketStates } from '@/support/model/ticket'
import { shownMoment } from '../../core/days'
import type { Saved } from '../../core/records'
import {
  actions,
  categories,
  customerOf,
  replies,
  type StoredReply,
  type Ticket,
  ticketFiles,
} from './records'

/**
 * By stored value. A state missing here still gets its label, with null for the colour.
 */
const STATE_COLOURS: Record<string, string> = {
  nuevo: '#3B82F6',
  abierto: '#6366F1',
  en_proceso: '#F59E0B',
  pendiente: '#F97316',
  en_espera_cliente: '#8B5CF6',
  en_espera_tercero: '#06B6D4',
  resuelto: '#10B981',
  cerrado: '#6B7280',
}
const PRIORITY_COLOURS: Record<string, string> = {
  baja: '#6B7280',
  media: '#3B82F6',
  alta: '#F97316',
  critica: '#EF4444',
}
/**
 * `cerrado` is named here and never looked up in `ticketStates`.
 */
export const stateLabel = (estado: string) => (estado === 'cerrado' ? 'Cerrado' : ticketStates.label(estado))
export const badgesOf = ({ estado, prioridad }: Pick<Ticket, 'estado' | 'prioridad'>) => ({
  estado_badge: { label: stateLabel(estado), color: STATE_COLOURS[estado] ?? null },
  prioridad_badge: { label: priorities.label(prioridad), color: PRIORITY_COLOURS[prioridad] ?? null },
})

/**
 * With null it gives the files of the ticket itself, with an id those of that reply alone. A file
 * of an internal note is thus found only by asking for that note.
 */
const filesOf = (ticket_id: number, respuesta_id: number | null) =>
  ticketFiles.where({ ticket_id, respuesta_id }).map(({ id, ruta, nombre_original, es_audio }) => ({
    id,
    ruta,
    nombre_original,
    ...(es_audio && { es_audio }),
  }))

const categoryOf = ({ categoria_id }: Ticket) => {
  // Looks at no `activo`: a ticket keeps showing its category after that was switched off.
  const category = categories.find(categoria_id)
  return category ? { nombre: category.nombre, color: category.color } : null
}

/** The whole ticket, as agents read it. */
export function ticketForAgents(ticket: Saved<Ticket>): SupportTicket {
  // The three fields taken out go no further; whatever else a ticket holds reaches agents through
  // `rest`, new fields included.
  const { categoria_id: _category, secuencia: _number, usuario_cliente_id: _customer, ...rest } = ticket
  // `rest` comes first, so that the formatted times below replace the stored ones.
  return {
    ...rest,
    ...badgesOf(ticket),
    categoria: categoryOf(ticket),
    usuario_cliente: customerOf(ticket),
    archivos: filesOf(ticket.id, null),
    respuestas: replies.where({ ticket_id: ticket.id }).map(({ ticket_id: _, ...reply }) => ({
      ...reply,
      created_at: shownMoment(reply.created_at),
      archivos: filesOf(ticket.id, reply.id),
    })),
    historial: actions
      .where({ ticket_id: ticket.id })
      .map(({ id, descripcion, created_at }) => ({ id, descripcion, created_at: shownMoment(created_at) }))
      .reverse(),
    fecha_resolucion: ticket.fecha_resolucion && shownMoment(ticket.fecha_resolucion),
    created_at: shownMoment(ticket.created_at),
    updated_at: shownMoment(ticket.updated_at),
  }
}

/** What a customer's list and home show of a ticket. */
export function ticketRowForCustomer(ticket: Saved<Ticket>) {
  const { id, numero_ticket, asunto, created_at, updated_at } = ticket
  // Leaves the priority out: of the two badges the customer gets only the state.
  return {
    id,
    numero_ticket,
    asunto,
    estado_badge: badgesOf(ticket).estado_badge,
    categoria: categoryOf(ticket),
    created_at: shownMoment(created_at),
    updated_at: shownMoment(updated_at),
  }
}

const replyForCustomer = ({
  id,
  ticket_id,
  mensaje,
  autor_tipo,
  autor_nombre,
  created_at,
}: Saved<StoredReply>) => ({
  id,
  mensaje,
  autor_tipo,
  autor_nombre,
  created_at: shownMoment(created_at),
  archivos: filesOf(ticket_id, id),
})

/** Each field by its name: what a ticket learns to hold for agents doesn't reach the portal by itself. */
export function ticketForCustomer(ticket: Saved<Ticket>): CustomerTicket {
  const { id, descripcion, estado, resolucion } = ticket
  // A ticket rated 4 and then taken up again shows null, so it can be rated anew, while the 4
  // stays stored. Notes are dropped before the replies are mapped, and their files with them.
  return {
    ...ticketRowForCustomer(ticket),
    descripcion,
    estado,
    calificacion: ticket.por_recalificar ? null : ticket.calificacion,
    resolucion,
    archivos: filesOf(id, null),
    respuestas: replies.where({ ticket_id: id, es_interno: false }).map(replyForCustomer),
  }
}
