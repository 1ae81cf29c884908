import type { IncidentRecord, WindowNumber } from '@/servicedesk/model/incident'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null | undefined

/** A time for a visit: a day, or the names of weekdays, and its hours. */
export type ProviderSlot = { fecha: string; hora_inicio: string; hora_fin: string }

/** Some servers send it as JSON text: read it with `slotOf`. */
type StoredSlot = Partial<ProviderSlot> | string | null

/** An incident's pick-up that a subcontractor's technician does. */
export type ProviderTicketRecord = {
  id: number
  numero_ticket: string
  /** An id of `providerTicketStates`. */
  estado?: Text
  id_incidente_velora?: number | null
  incidente_velora?: IncidentRecord | null
  /** Its own address, for where its incident has none that somebody confirmed. */
  direccion?: Text
  comuna?: { nombre?: Text; region?: { nombre?: Text } | null } | null
  telefono?: Text
  email?: Text
  prioridad?: Text
  /** Which of the offered times the provider chose. */
  horario_seleccionado?: number | null
  /** Which of the provider's own proposals was accepted; 0 as long as none is. */
  horario_alternativo_aceptado?: number | null
  motivo_rechazo?: Text
  /** Why its technician came back with nothing. */
  observaciones?: Text
  /** Some servers send it as JSON text: read it with `providerPickup`. */
  datos_retiro?: Partial<ProviderPickup> | string | null
} & { [Field in `fecha_hora_${WindowNumber}` | `horario_propuesto_${WindowNumber}`]?: StoredSlot }

/** What the closing of a ticket recorded. */
export type ProviderPickup = {
  direccion_retiro: string
  nombre_entrega: string
  tipo_contacto: string
  contacto_entrega: string
  cantidad_equipos: string
  series: string[]
  /** Paths of stored photos. */
  fotos: string[]
  firma_entrega: string
  firma_tecnico: string
  fecha_retiro: string
}

/** Nothing for text that isn't JSON, and for JSON that is no record. */
function recordOf(value: unknown): Record<string, unknown> | undefined {
  let read = value
  if (typeof value === 'string') {
    try {
      read = JSON.parse(value)
    } catch {
      return undefined
    }
  }
  return typeof read === 'object' && read !== null ? (read as Record<string, unknown>) : undefined
}

const textOf = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''
const textsOf = (value: unknown) => (Array.isArray(value) ? value.map(textOf).filter(Boolean) : [])

/** Text that is no slot stands as its day. */
export function slotOf(stored: unknown): ProviderSlot | undefined {
  if (!stored) return undefined
  const slot = recordOf(stored)
  if (!slot) return { fecha: textOf(stored), hora_inicio: '', hora_fin: '' }
  return {
    fecha: textOf(slot.fecha),
    hora_inicio: textOf(slot.hora_inicio),
    hora_fin: textOf(slot.hora_fin),
  }
}

/** "07/03/2025"; names of weekdays as they come. */
export function slotDay(slot: ProviderSlot | undefined): string {
  const [, year, month, day] = /^(\d{4})-(\d{2})-(\d{2})$/.exec(slot?.fecha ?? '') ?? []
  return year ? `${day}/${month}/${year}` : slot?.fecha || '-'
}

/** The provider's own proposal goes before what was offered to it. */
export function agreedSlot(ticket: ProviderTicketRecord): ProviderSlot | undefined {
  const { horario_alternativo_aceptado: alternative, horario_seleccionado: chosen } = ticket
  return (
    slotOf(alternative && ticket[`horario_propuesto_${alternative as WindowNumber}`]) ??
    slotOf(chosen && ticket[`fecha_hora_${chosen as WindowNumber}`])
  )
}

/** Nothing when it can't be read. */
export function providerPickup({
  datos_retiro,
}: Pick<ProviderTicketRecord, 'datos_retiro'>): ProviderPickup | undefined {
  const data = recordOf(datos_retiro)
  return (
    data && {
      direccion_retiro: textOf(data.direccion_retiro),
      nombre_entrega: textOf(data.nombre_entrega),
      tipo_contacto: textOf(data.tipo_contacto),
      contacto_entrega: textOf(data.contacto_entrega),
      cantidad_equipos: textOf(data.cantidad_equipos),
      series: textsOf(data.series),
      fotos: textsOf(data.fotos),
      firma_entrega: textOf(data.firma_entrega),
      firma_tecnico: textOf(data.firma_tecnico),
      fecha_retiro: textOf(data.fecha_retiro),
    }
  )
}

export const providerTicketStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  pendiente_confirmacion: { label: 'Pendiente Confirmación', tone: 'warning' },
  confirmado: { label: 'Confirmado', tone: 'success' },
  agendado: { label: 'Agendado', tone: 'info' },
  en_sitio: { label: 'En Sitio', tone: 'primary' },
  completado: { label: 'Completado', tone: 'success' },
  atendido: { label: 'Atendido', tone: 'neutral' },
  cancelado: { label: 'Cancelado', tone: 'error' },
})
