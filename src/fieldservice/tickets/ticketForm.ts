import type { DynamicFieldRecord, DynamicValue } from '@/fieldservice/model/dynamicFields'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { dayOf, formatTime, toDate } from '@/lib/format'

/** What a coordinator writes of a ticket; ids as the selects hold them, empty for none. */
export type TicketForm = {
  titulo: string
  descripcion: string
  prioridad: string
  servicio_id: string
  tipo_ticket_id: string
  tipo_equipo_id: string
  equipo_marca_modelo: string
  equipo_serie: string
  cliente_id: string
  punto_servicio_id: string
  ubicacion_descripcion: string
  tecnico_id: string
  /** As a date-and-time field has it: by the clock on the wall. */
  fecha_agendada: string
  observaciones: string
  /** Those of other ticket types stay too, in case the type is changed back. */
  campos_dinamicos: Record<string, DynamicValue>
}

export type TicketToEdit = FieldServiceTicketRecord & {
  [Field in
    | 'servicio_id'
    | 'tipo_ticket_id'
    | 'tipo_equipo_id'
    | 'cliente_id'
    | 'punto_servicio_id'
    | 'tecnico_id']?: number | null
}

export function ticketFormOf(ticket?: TicketToEdit): TicketForm {
  const text = (value: string | number | null | undefined) => String(value ?? '')
  return {
    titulo: text(ticket?.titulo),
    descripcion: text(ticket?.descripcion),
    prioridad: ticket?.prioridad || 'media',
    servicio_id: text(ticket?.servicio_id),
    tipo_ticket_id: text(ticket?.tipo_ticket_id),
    tipo_equipo_id: text(ticket?.tipo_equipo_id),
    equipo_marca_modelo: text(ticket?.equipo_marca_modelo),
    equipo_serie: text(ticket?.equipo_serie),
    cliente_id: text(ticket?.cliente_id),
    punto_servicio_id: text(ticket?.punto_servicio_id),
    ubicacion_descripcion: text(ticket?.ubicacion_descripcion),
    tecnico_id: text(ticket?.tecnico_id),
    fecha_agendada: wallClock(ticket?.fecha_agendada),
    observaciones: text(ticket?.observaciones),
    campos_dinamicos: ticket?.campos_dinamicos ?? {},
  }
}

function wallClock(moment: string | null | undefined): string {
  const date = toDate(moment)
  return date ? `${dayOf(date)}T${formatTime(date)}` : ''
}

/** The questions of the chosen ticket type, in their order. */
export const questionsOf = (fields: DynamicFieldRecord[], type: string): DynamicFieldRecord[] =>
  fields
    .filter(({ tipo_ticket_id }) => String(tipo_ticket_id) === type)
    .sort((a, b) => a.orden - b.orden || a.id - b.id)

/** What goes out: answers only to what was asked. */
export function ticketBody(
  { campos_dinamicos, fecha_agendada, ...form }: TicketForm,
  questions: DynamicFieldRecord[],
) {
  const answers = questions.flatMap(({ id }) => {
    const answer = campos_dinamicos[id]
    return answer === undefined ? [] : [[id, answer] as const]
  })
  return {
    ...form,
    fecha_agendada: toDate(fecha_agendada)?.toISOString() ?? null,
    campos_dinamicos: Object.fromEntries(answers),
  }
}
