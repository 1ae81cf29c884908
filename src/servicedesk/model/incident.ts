import { joined, type NamedPlace } from './address'
import type { TerminalSerialRecord } from './inventory'
import type { MerchantContactRecord } from './merchant'
import type { SlaState } from './sla'

type Text = string | null | undefined
type Person = { nombre: string; apellido?: string | null }

/** Where a merchant is: as it was received, and as someone confirmed it. */
export type Location = {
  dir_concat?: Text
  region?: NamedPlace
  comuna?: NamedPlace
  ciudad?: Text
  region_validada?: Text
  comuna_validada?: Text
  ciudad_validada?: Text
  direccion_validada?: Text
  numero_validado?: Text
  local_validado?: Text
}

export const WINDOW_NUMBERS = [1, 2, 3, 4] as const
export type WindowNumber = (typeof WINDOW_NUMBERS)[number]

/** The weekdays that a visit window may name in place of a date, in the week's order. */
export const VISIT_DAYS = ['lunes', 'martes', 'miercoles', 'jueves', 'viernes', 'sabado', 'domingo'] as const
export type VisitDay = (typeof VISIT_DAYS)[number]

/** The four agreed times of a visit. A window without a date is free; a date may also name weekdays. */
export type VisitWindows = {
  [Field in
    | `fecha_agendamiento_${WindowNumber}`
    | `hora_inicio_${WindowNumber}`
    | `hora_fin_${WindowNumber}`]?: Text
}

/** A merchant's terminals to be brought back or looked after, at the request of the card acquirer. */
export type IncidentRecord = Location &
  VisitWindows & {
    id: number
    /** The number that people say. */
    incidente: string
    /** The acquirer's own number. */
    ticket_qpl_interno?: Text
    numeros_qpl?: AcquirerNumber[]
    /** An id of `estadosIncidente`, perhaps with a detail in brackets. */
    estado: string
    resultado_cierre?: Text
    prioridad: 'baja' | 'media' | 'alta' | 'critica'
    /** How far the visit has come: an id of the technician states, perhaps with a detail in brackets. */
    estado_tecnico?: Text
    agente_id?: number | null
    /** Who opened it here; nobody where it came in with a file. */
    creado_por_id?: number | null
    agente?: Person | null
    tecnico_qpl_id?: number | null
    tecnico_qpl?: Person | null
    fecha_asignacion_tecnico?: Text
    codigo_comercio: string
    nombre_fantasia?: Text
    razon_social?: Text
    /** What the acquirer wants: "OPN", "LIMPIEZA", … */
    categoria?: Text
    latitud?: number | null
    longitud?: number | null
    comercio?: {
      id: number
      nombre_fantasia?: Text
      rut?: Text
      contactos?: MerchantContactRecord[]
    } | null
    telefono_validado?: Text
    contacto_validado?: Text
    correo_validado?: Text
    /** As they were received, before somebody confirmed them. */
    contacto?: Text
    correo?: Text
    /** The window that a provider agreed to. */
    horario_confirmado?: number | null
    medio_coordinacion?: 'llamada' | 'whatsapp' | 'ambas' | null
    motivo_baja?: Text
    /** Notes one after the other, each headed by its time and author. */
    comentarios?: Text
    actividades?: IncidentActivity[]
    actividades_count?: number
    /** Terminal serials, separated by commas. */
    series_validadas?: Text
    /** Where its terminals are on their way back. */
    inventario_series?: TerminalSerialRecord[]
    adjuntos?: IncidentFile[]
    cues?: CueReceipt[]
    fecha_cierre?: Text
    /** How it does against the rule of its category and priority. */
    sla?: SlaState | null
    /** Accounted for with the acquirer. */
    rendido?: boolean
    /** An export told the acquirer of it. */
    enviado_qpl?: boolean
    historial_visitas?: { visitas: IncidentVisitRecord[] } | null
    created_at?: string
    updated_at?: string
  }

export type AcquirerNumber = {
  id: number
  numero_qpl: string
  /** "manual", "importacion", or whatever the server did by itself. */
  origen: string
  usuario?: Person | null
  created_at: string
}

/** A file that somebody added to the incident. */
export type IncidentFile = {
  id: number
  nombre: string
  path: string
  tamano?: number | null
  created_at: string
}

export type IncidentActivity = {
  id: number
  usuario?: { nombre: string } | null
  tipo: string
  descripcion: string
  /** Of notes that began as one of the usual ones. */
  tipo_predefinido?: Text
  created_at: string
}

/** The "Comprobante Único de Equipos": what the merchant keeps for the terminals handed over. */
export type CueReceipt = {
  id?: number
  numero_cue: string
  /** Of which visit it is, where the server says so. */
  numero_visita?: number
  /** The field task, or the provider's ticket, that it belongs to: their numbers begin at 1 as those of visits do. */
  tarea_id?: number
  ticket_id?: number
  pdf_path?: Text
  enviado_email_at?: Text
  enviado_whatsapp_at?: Text
}

/** Those of the incident's own visits, the latest first. Tasks and providers' tickets have receipts beside them. */
export const visitReceipts = (receipts: CueReceipt[] | null | undefined): CueReceipt[] =>
  (receipts ?? []).filter(({ tarea_id, ticket_id }) => !tarea_id && !ticket_id)

export type VisitResult = 'exitoso' | 'sin_exito' | 'en_espera'

/** One visit to the merchant. The last in the list is the latest. */
export type IncidentVisitRecord = {
  /** The place in the list, counted from 1, where it is missing. */
  numero_visita?: number
  fecha_cierre?: Text
  fecha?: Text
  resultado?: VisitResult | null
  latitud?: number | null
  longitud?: number | null
  cerrado_por_id?: number | null
  cerrado_por_nombre?: Text
  /** Why it failed or has to be repeated, or what else its technician noted. */
  observaciones?: Text
}

/** Those that one technician has made to an incident. */
export const visitsBy = (
  technician: number | undefined,
  { historial_visitas }: Pick<IncidentRecord, 'historial_visitas'>,
): IncidentVisitRecord[] =>
  (historial_visitas?.visitas ?? []).filter(({ cerrado_por_id }) => cerrado_por_id === technician)

/** A step of the technician's, as the incident remembers it. */
export type IncidentChangeEntry = {
  id?: number
  tipo_cambio: 'tomar_ticket' | 'en_sitio' | 'cierre' | 'visita_espera' | (string & {})
  /** Why a visit ended without success or has to be repeated. */
  motivo?: Text
  created_at?: string
}

/** A file that the merchant sent by WhatsApp. */
export type WhatsAppMediaItem = {
  id: number
  tipo: 'image' | 'sticker' | 'video' | 'audio' | 'document' | (string & {})
  url?: Text
  nombre?: Text
  tamano?: number | null
}

export const merchantName = ({
  nombre_fantasia,
  razon_social,
}: Pick<IncidentRecord, 'nombre_fantasia' | 'razon_social'>) =>
  nombre_fantasia || razon_social || 'Sin nombre'

/** Where the merchant is, in one line. */
export const merchantAddress = (place: Location): string =>
  joined([
    ...(place.direccion_validada
      ? [joined([place.direccion_validada, place.numero_validado], ' '), place.local_validado]
      : [place.dir_concat]),
    place.comuna_validada,
  ])

/** Of an address nobody gets one part from one person and one from another: `together` of its forms. */
export const CONFIRMED_ADDRESS = [
  [
    'region_validada',
    'comuna_validada',
    'ciudad_validada',
    'direccion_validada',
    'numero_validado',
    'local_validado',
  ],
] as const
