import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'
import { joined, nameOf } from '@/servicedesk/model/address'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import {
  type IncidentRecord,
  type Location,
  VISIT_DAYS,
  type VisitDay,
  WINDOW_NUMBERS,
  type WindowNumber,
} from '@/servicedesk/model/incident'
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
  /** Of servers that keep the provider's proposals in one list. */
  horarios_propuestos?: StoredSlot[] | null
  /** Why its technician came back with nothing. */
  observaciones?: Text
  /** Some servers send it as JSON text: read it with `providerPickup`. */
  datos_retiro?: Partial<ProviderPickup> | string | null
} & { [Field in `fecha_hora_${WindowNumber}` | `horario_propuesto_${WindowNumber}`]?: StoredSlot }

/** What the closing of a ticket recorded. */
type ProviderPickup = {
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

/** As its compact view names the states. */
export const providerTicketSummaryStates = defineVocabulary({
  pendiente_confirmacion: { label: 'Pendiente Confirmación', tone: 'warning' },
  confirmado: { label: 'Confirmado', tone: 'info' },
  agendado: { label: 'Agendado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
  completado: { label: 'Completado', tone: 'neutral' },
})

type State = Pick<ProviderTicketRecord, 'estado'>

/** The provider still chooses among the offered times, or proposes others. */
export const mayAnswer = ({ estado }: State): boolean => estado === 'pendiente_confirmacion'

/** The visit is agreed: what is left is to say how it ended. */
export const mayPickUp = ({ estado }: State): boolean =>
  ['confirmado', 'agendado', 'en_sitio'].includes(estado ?? '')

const isOver = ({ estado }: State): boolean => ['completado', 'atendido', 'cancelado'].includes(estado ?? '')

type WithIncident = Pick<ProviderTicketRecord, 'estado' | 'incidente_velora'>

/** Its incident was closed without it: nobody has to go there any more. A terminal that was fetched still counts. */
export const isCalledOff = (ticket: WithIncident): boolean =>
  !isOver(ticket) && countsAsClosed(ticket.incidente_velora?.estado)

/** How far it has come, for whoever plans the day by it. */
export const shownState = (ticket: WithIncident) => (isCalledOff(ticket) ? 'cancelado' : ticket.estado)

type NumberedSlot = { number: number; slot: ProviderSlot }

function slotsOf(ticket: ProviderTicketRecord, kind: 'fecha_hora' | 'horario_propuesto'): NumberedSlot[] {
  return WINDOW_NUMBERS.flatMap(number => {
    const slot = slotOf(ticket[`${kind}_${number}`])
    return slot ? [{ number, slot }] : []
  })
}

/** The times that the desk offers to the provider. */
export const offeredSlots = (ticket: ProviderTicketRecord) => slotsOf(ticket, 'fecha_hora')

/** What is under discussion: the provider's own proposals once it has refused the offered times. */
export function shownSlots(ticket: ProviderTicketRecord): NumberedSlot[] {
  const numbered = slotsOf(ticket, 'horario_propuesto')
  const listed = (ticket.horarios_propuestos ?? []).flatMap((stored, index) => {
    const slot = slotOf(stored)
    return slot ? [{ number: index + 1, slot }] : []
  })
  const own = numbered.length > 0 ? numbered : listed
  return ticket.estado === 'rechazado' && own.length > 0 ? own : offeredSlots(ticket)
}

/** When the visit is: the provider's accepted proposal, or the window that its incident confirms. */
export function scheduledSlot(
  ticket: ProviderTicketRecord,
): { slot: ProviderSlot; isAlternative: boolean } | undefined {
  const { horario_alternativo_aceptado: accepted, incidente_velora: incident } = ticket
  const alternative = accepted ? slotOf(ticket[`horario_propuesto_${accepted as WindowNumber}`]) : undefined
  if (accepted) return alternative && { slot: alternative, isAlternative: true }
  const window = incident?.horario_confirmado as WindowNumber | null | undefined
  if (!window) return undefined
  const fecha = incident?.[`fecha_agendamiento_${window}`]
  const slot = fecha
    ? {
        fecha,
        hora_inicio: incident?.[`hora_inicio_${window}`] ?? '',
        hora_fin: incident?.[`hora_fin_${window}`] ?? '',
      }
    : slotOf(ticket[`fecha_hora_${window}`])
  return slot && { slot, isAlternative: false }
}

const capital = (word: string) => word.charAt(0).toUpperCase() + word.slice(1)

/** "lunes, 5 de mayo de 2025", or the weekdays on which it comes again. */
export function longSlotDay(fecha: Text): string {
  if (!fecha) return '-'
  const names = fecha.split(',').map(name => name.trim())
  const isWeekday = VISIT_DAYS.includes(fecha.trim().toLowerCase() as VisitDay)
  if (names.length > 1 || isWeekday) return names.map(capital).join(', ')
  const day = /^\d{4}-\d\d-\d\d/.exec(fecha)?.[0]
  const date = toDate(day)
  return date ? dateAs('lunes, 5 de mayo de 2025', date) : fecha
}

/** "09:00 - 13:00" */
export const slotHours = (
  { hora_inicio, hora_fin }: ProviderSlot,
  empty = 'Horario no disponible',
): string => (hora_inicio && hora_fin ? `${hora_inicio.slice(0, 5)} - ${hora_fin.slice(0, 5)}` : empty)

export const slotText = (slot: ProviderSlot): string => `${longSlotDay(slot.fecha)}, ${slotHours(slot, '')}`

/** Where the provider's people go, in one line. */
export function visitAddress(incident: Location): string {
  const { direccion_validada, numero_validado, local_validado, dir_concat, ciudad } = incident
  return joined([
    direccion_validada ? joined([direccion_validada, numero_validado], ' ') : dir_concat,
    local_validado && (/^local\b/i.test(local_validado) ? local_validado : `Local ${local_validado}`),
    incident.comuna_validada || nameOf(incident.comuna) || ciudad,
    incident.region_validada || nameOf(incident.region),
  ])
}
