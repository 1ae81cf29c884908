import type { CueReceipt, IncidentRecord, VisitWindows } from '@/servicedesk/model/incident'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null | undefined
type Person = { nombre: string; apellido?: string | null }

/** A piece of field work that a supervisor made out of an incident. */
export type FieldTaskRecord = {
  id: number
  numero_tarea: number | null
  qpl_incidente_id: number
  incidente?: Pick<IncidentRecord, 'id' | 'incidente' | 'prioridad' | 'codigo_comercio'> &
    Partial<IncidentRecord> &
    VisitWindows & { cues?: CueReceipt[] }
  comercio?: TaskMerchant | null
  tecnico_id: number | null
  tecnico?: Person | null
  nombre_tecnico?: Text
  asignado_por?: Person | null
  subtipo: string
  descripcion?: Text
  /** A local day, with its hours beside it. */
  fecha_programada?: Text
  hora_inicio?: Text
  hora_fin?: Text
  estado: string
  resultado?: Text
  created_at: string
  fecha_asignacion?: Text
  fecha_toma?: Text
  latitud_toma?: number | null
  fecha_llegada?: Text
  latitud_llegada?: number | null
  fecha_cierre?: Text
  evidencias?: PhotoReference[] | { fotos: PhotoReference[] } | null
  /** Some servers send it as JSON text: read it with `pickupData`. */
  datos_retiro?: TaskPickupData | string | null
  series_registradas?: (TaskRegisteredSerial | string)[] | null
}

type TaskMerchant = {
  nombre_fantasia?: Text
  razon_social?: Text
  direccion?: Text
  numero?: Text
  local?: Text
  comuna?: Text
  ciudad?: Text
  region?: Text
  dir_concat?: Text
}

type PhotoReference = string | { path: string }

/** What the closing of a task recorded. */
export type TaskPickupData = {
  series?: (string | { serie: string; modelo?: Text; foto_path?: Text })[]
  fotos?: string[]
}

export type TaskRegisteredSerial = { serie: string; modelo?: Text; estado: string; foto_path?: Text }

export function pickupData(task: Pick<FieldTaskRecord, 'datos_retiro'>): TaskPickupData {
  const { datos_retiro } = task
  if (typeof datos_retiro !== 'string') return datos_retiro ?? {}
  try {
    return (JSON.parse(datos_retiro) as TaskPickupData | null) ?? {}
  } catch {
    return {}
  }
}

export function taskPhotos({ evidencias }: Pick<FieldTaskRecord, 'evidencias'>): string[] {
  const photos = Array.isArray(evidencias) ? evidencias : (evidencias?.fotos ?? [])
  return photos.map(photo => (typeof photo === 'string' ? photo : photo.path))
}

/** The serials of the register under their places in the list, which the server's routes count by. */
export function registeredSerials({ series_registradas }: Pick<FieldTaskRecord, 'series_registradas'>) {
  return (series_registradas ?? []).flatMap((entry, index) => {
    const serial: TaskRegisteredSerial = typeof entry === 'string' ? { serie: entry, estado: '' } : entry
    return serial.serie ? [{ ...serial, index }] : []
  })
}

const pending = { label: 'Pendiente', tone: 'neutral' } as const

/** A state without words of its own counts as pending. */
export const taskStates = defineVocabulary(
  {
    pendiente: pending,
    asignado: { label: 'Asignado', tone: 'info' },
    en_ruta: { label: 'En Ruta', tone: 'warning' },
    en_sitio: { label: 'En Sitio', tone: 'primary' },
    finalizado: { label: 'Finalizado', tone: 'success' },
    sin_exito: { label: 'Sin Éxito', tone: 'error' },
    cancelado: { label: 'Cancelado', tone: 'neutral' },
  },
  pending,
)

export const taskKinds = defineVocabulary({
  visita_tecnica: { label: 'Visita Técnica', tone: 'neutral' },
  retiro_equipo: { label: 'Retiro de Equipo', tone: 'neutral' },
  instalacion: { label: 'Instalación', tone: 'neutral' },
  mantenimiento: { label: 'Mantenimiento', tone: 'neutral' },
})

export const taskResults = defineVocabulary({
  exitoso: { label: 'Exitoso', tone: 'success' },
  sin_exito: { label: 'Sin Éxito', tone: 'error' },
  reagendado: { label: 'Reagendado', tone: 'info' },
  en_espera: { label: 'En Espera', tone: 'warning' },
  cancelado: { label: 'Cancelado', tone: 'neutral' },
})

/** Why a task ended without success. */
export const failureReasons = defineVocabulary({
  cliente_ausente: { label: 'Cliente Ausente', tone: 'error' },
  direccion_incorrecta: { label: 'Dirección Incorrecta', tone: 'error' },
  cliente_rechaza: { label: 'Cliente Rechaza Servicio', tone: 'error' },
  equipo_no_disponible: { label: 'Equipo No Disponible', tone: 'error' },
  problema_acceso: { label: 'Problema de Acceso', tone: 'error' },
  otro: { label: 'Otro Motivo', tone: 'error' },
})
