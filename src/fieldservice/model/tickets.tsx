/*
 * Defines the ticket that the field service pages work with, the rules that its state sets, and
 * the badges for state and priority. The state's code drives both sides: `ticketStates` turns it
 * into a label and a tone, while the lists of codes below decide whether a ticket can be closed,
 * can be reopened or counts as finished. A new state therefore needs an entry in the vocabulary
 * and a decision for each list, as no type links them.
 */
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { priorities, priorityTone } from '@/lib/priorities'
import { Badge, type Tone } from '@/ui/Badge'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null
type Person = { id?: number; nombre?: Text; apellido?: Text }
type Named = { id?: number; nombre?: Text }

/**
 * The region stands beside `comuna` here, whereas a `Site` nests it inside the commune. Almost
 * everything is optional, which also lets a ticket's client pass as a place.
 */
export type ServicePointRecord = {
  id?: number
  nombre?: Text
  codigo_referencia?: Text
  direccion?: Text
  numero_direccion?: Text
  comuna?: { nombre?: Text } | null
  region?: { nombre?: Text } | null
  latitud?: number | string | null
  longitud?: number | string | null
}

export type ServicePointContactRecord = {
  id: number
  nombre_completo: string
  cargo?: Text
  es_principal?: boolean
  datos: { tipo: 'telefono' | 'whatsapp' | 'email'; valor: string }[]
}

/** A request for work at a client's site, as every page of the module receives it. */
export type FieldServiceTicketRecord = {
  id: number
  numero_ticket?: Text
  titulo?: Text
  descripcion?: Text
  estado?: Text
  prioridad?: Text
  servicio?: (Named & { categoria?: Named | null }) | null
  tipo_ticket?: Named | null
  tipo_equipo?: Named | null
  equipo_marca_modelo?: Text
  equipo_serie?: Text
  cliente?:
    | (Named & {
        razon_social?: Text
        direccion?: Text
        latitud?: number | string | null
        longitud?: number | string | null
      })
    | null
  /**
   * Null or absent where no site was chosen; `workPlace` then falls back to `cliente`.
   */
  punto_servicio?: ServicePointRecord | null
  /** Where at the site the work is: "segundo piso". */
  ubicacion_descripcion?: Text
  tecnico?: Person | null
  tecnico_id?: number | null
  coordinador?: Person | null
  solicitante?: Person | null
  fecha_agendada?: Text
  observaciones?: Text
  /** By the dynamic field's id. */
  campos_dinamicos?: Record<string, string | string[]> | null
  historial?: TicketChange[] | null
  /**
   * Comes in several shapes, the text of a JSON value among them. Read it through `visitsOf`,
   * which gives a list for each of them and an empty one for text that doesn't parse.
   */
  historial_visitas?: FieldServiceVisitRecord[] | { visitas?: FieldServiceVisitRecord[] } | string | null
  cue?: { numero_cue?: Text } | null
  fecha_cierre?: Text
  created_at?: Text
  updated_at?: Text
}

export type TicketChange = {
  id: number
  accion: string
  descripcion?: Text
  usuario?: Person | null
  created_at?: Text
}

/**
 * Kept apart because it is used twice, as the entry for `pendiente` and as the second argument of
 * `defineVocabulary`, so that both stay the same term.
 */
const pending = { label: 'Pendiente', tone: 'neutral' } as const

export const ticketStates = defineVocabulary(
  {
    pendiente: pending,
    asignado: { label: 'Asignado', tone: 'primary' },
    en_ruta: { label: 'En Ruta', tone: 'primary' },
    en_sitio: { label: 'En Sitio', tone: 'warning' },
    en_progreso: { label: 'Trabajando', tone: 'primary' },
    pausado: { label: 'Pausado', tone: 'warning' },
    en_espera: { label: 'En Espera', tone: 'warning' },
    resuelto: { label: 'Resuelto', tone: 'success' },
    resuelto_exitoso: { label: 'Resuelto con Éxito', tone: 'success' },
    resuelto_sin_exito: { label: 'Resuelto sin Éxito', tone: 'error' },
    cerrado: { label: 'Cerrado', tone: 'neutral' },
    cancelado: { label: 'Cancelado', tone: 'error' },
  },
  pending,
)

/**
 * Leaves out `resuelto`, which is the whole difference from `FINISHED_STATES`: such a ticket
 * counts as finished and can still be closed.
 */
const SHUT = ['resuelto_exitoso', 'resuelto_sin_exito', 'cerrado', 'cancelado']
export const FINISHED_STATES = ['resuelto', ...SHUT]
/**
 * `cerrado` is missing, so a closed ticket stays closed, while one that was cancelled or resolved
 * with or without success can come back.
 */
const REOPENABLE = ['resuelto_exitoso', 'resuelto_sin_exito', 'cancelado']

type WithState = Pick<FieldServiceTicketRecord, 'estado'>
/**
 * A ticket without a state becomes '' here, which is in no list: it can be closed, can't be
 * reopened and isn't finished.
 */
export const canBeClosed = ({ estado }: WithState) => !SHUT.includes(estado ?? '')
export const canBeReopened = ({ estado }: WithState) => REOPENABLE.includes(estado ?? '')
/** Nothing is left to do: it belongs to the history, not to a day's work. */
export const isFinished = ({ estado }: WithState) => FINISHED_STATES.includes(estado ?? '')

export function EstadoTicketBadge({ estado }: { estado?: Text }) {
  // The label can differ from the code: `en_progreso` reads "Trabajando".
  const { label, tone } = ticketStates.term(estado)
  return <Badge tone={tone}>{label}</Badge>
}

/** An unknown priority counts as the middle one. */
export function PrioridadTicketBadge({ prioridad }: { prioridad?: Text }) {
  // Asking `has` first replaces an unknown code before `term` sees it, so both label and tone are
  // those of `media`.
  const { label, tone } = priorities.term(priorities.has(prioridad) ? prioridad : 'media')
  return <Badge tone={tone}>{label}</Badge>
}

/**
 * Tones without an entry get the plain `border-border` in `PrioridadBadgeCompacta`.
 */
const OUTLINES: Partial<Record<Tone, string>> = {
  success: 'border-success text-success-ink',
  warning: 'border-warning text-warning-ink',
  error: 'border-error text-error-ink',
}

/** For lists of types: the value itself, outlined. */
export function PrioridadBadgeCompacta({ prioridad }: { prioridad?: Text }) {
  // Shows the code with a capital instead of the vocabulary's label, so "alta" becomes "Alta" and
  // an unknown value stays readable. Null and empty text give "N/A".
  return (
    <span
      className={`inline-flex rounded-sm border px-1.5 font-medium text-xs ${OUTLINES[priorityTone(prioridad)] ?? 'border-border'}`}
    >
      {prioridad ? prioridad.charAt(0).toUpperCase() + prioridad.slice(1) : 'N/A'}
    </span>
  )
}
