import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null | undefined

/** A visit that was agreed with a merchant: on one day, or on one of several weekdays. */
export type VisitBooking = {
  id: number
  estado: string
  tipo_agendamiento: 'fecha_fija' | 'rango_dias' | (string & {})
  fecha_reserva?: Text
  dias_semana_rango?: string[] | null
  hora_inicio?: Text
  hora_fin?: Text
  codigo_comercio?: Text
  nombre_comercio?: Text
  direccion_comercio?: Text
  contacto_nombre?: Text
  telefono_contacto?: Text
  id_incidente?: number | null
  id_tecnico?: number | null
  /** What the merchant wrote. */
  texto_original_cliente?: Text
  updated_at?: string
}

export const bookingStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  confirmada: { label: 'Confirmada', tone: 'success' },
  completada: { label: 'Completada', tone: 'success' },
  cancelada: { label: 'Cancelada', tone: 'error' },
  reprogramada: { label: 'Reprogramada', tone: 'info' },
})

export const BOOKING_COLOURS: Record<string, string> = {
  pendiente: 'var(--color-warning)',
  confirmada: 'var(--color-success)',
  completada: '#10b981',
  cancelada: 'var(--color-error)',
  reprogramada: 'var(--color-info)',
}

export type BookingEvent = {
  title: string
  /** Local times, without a zone. */
  start: string
  end?: Text
  backgroundColor?: Text
  /** "rango-dias" for a booking that may take place on several days. */
  classNames?: string[]
  extendedProps: { reserva_id: number; hora_inicio?: Text; hora_fin?: Text }
}

export type BookingStats = {
  total?: number
  pendientes?: number
  confirmadas?: number
  completadas?: number
  canceladas?: number
  por_tipo?: Record<string, number>
}
