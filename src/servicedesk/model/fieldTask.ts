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
  longitud_toma?: number | null
  fecha_llegada?: Text
  latitud_llegada?: number | null
  longitud_llegada?: number | null
  fecha_cierre?: Text
  motivo_cancelacion?: Text
  cancelado_por?: Person | null
  /** Why it failed, or has to be visited again. */
  observaciones_cierre?: Text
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
  series?: (string | PickedSerial)[]
  fotos?: string[]
}

export type TaskRegisteredSerial = { serie: string; modelo?: Text; estado: string; foto_path?: Text }

type PickedSerial = { serie: string; modelo?: Text; foto_path?: Text }

/** As an object, with whatever else the closing recorded. */
export function storedPickup({ datos_retiro }: Pick<FieldTaskRecord, 'datos_retiro'>): TaskPickupData {
  if (typeof datos_retiro !== 'string') return datos_retiro ?? {}
  try {
    const data: unknown = JSON.parse(datos_retiro)
    return typeof data === 'object' && data !== null ? data : {}
  } catch {
    return {}
  }
}

/** What was picked up, as lists in any case, whatever the server's text may hold. */
export function pickupData(task: Pick<FieldTaskRecord, 'datos_retiro'>) {
  const { series, fotos } = storedPickup(task)
  return {
    series: listOf(series).flatMap((entry): PickedSerial[] => {
      const serial = typeof entry === 'string' ? { serie: entry } : (entry as PickedSerial | null)
      return serial ? [{ ...serial, serie: textOf(serial.serie) }] : []
    }),
    fotos: listOf(fotos).map(textOf).filter(Boolean),
  }
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

type PlacedPhoto = { path: string; place: number }

/** Photos with their places in a list, counted from 1. A place without a photo is left out. */
const placed = (photos: unknown): PlacedPhoto[] =>
  listOf(photos).flatMap((photo, index) => {
    const path = textOf(photo) || textOf((photo as { path?: string } | null)?.path)
    return path ? [{ path, place: index + 1 }] : []
  })

export const taskPhotos = ({ evidencias }: Pick<FieldTaskRecord, 'evidencias'>) =>
  placed(Array.isArray(evidencias) ? evidencias : evidencias?.fotos)

export const pickupPhotos = (task: Pick<FieldTaskRecord, 'datos_retiro'>) => placed(storedPickup(task).fotos)

export type RegisterEntry = TaskRegisteredSerial & { index: number }

/** The register under its places in the list, by which the server's routes count. An entry may lack its serial. */
export function registerEntries({
  series_registradas,
}: Pick<FieldTaskRecord, 'series_registradas'>): RegisterEntry[] {
  return (series_registradas ?? []).map((entry, index) => {
    const serial = typeof entry === 'string' ? { serie: entry, estado: '' } : entry
    return { ...serial, serie: textOf(serial?.serie), estado: textOf(serial?.estado), index }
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

/** The page of a task for those who follow the technicians. Unmarked, its number would mean an incident. */
export const taskAddress = (id: number) => route('qpl.terreno.tickets.show', { ticket: id, tareas: 1 })

/** Why a task ended without success. */
export const failureReasons = defineVocabulary({
  cliente_ausente: { label: 'Cliente Ausente', tone: 'error' },
  direccion_incorrecta: { label: 'Dirección Incorrecta', tone: 'error' },
  cliente_rechaza: { label: 'Cliente Rechaza Servicio', tone: 'error' },
  equipo_no_disponible: { label: 'Equipo No Disponible', tone: 'error' },
  problema_acceso: { label: 'Problema de Acceso', tone: 'error' },
  otro: { label: 'Otro Motivo', tone: 'error' },
})
