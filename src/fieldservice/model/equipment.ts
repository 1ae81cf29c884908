import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null
type Named = { id?: number; nombre: string }

/** One piece of the company's equipment, with a code that nobody changes. */
export type EquipmentRecord = {
  id: number
  codigo_interno: string
  tipo_equipo_id: number
  tipo_equipo?: Named | null
  numero_serie?: Text
  marca?: Text
  modelo?: Text
  estado: string
  condicion: string
  ubicacion_id?: number | null
  ubicacion?: (Named & { tipo?: Text; direccion?: Text }) | null
  fecha_ingreso?: Text
  notas?: Text
  campo_valores?: { id: number; campo_custom_id: number; valor: string; campo_custom?: Named | null }[]
}

export const equipmentStates = defineVocabulary({
  disponible: { label: 'Disponible', tone: 'success' },
  asignado: { label: 'Asignado', tone: 'warning' },
  en_transito: { label: 'En Tránsito', tone: 'info' },
  en_mantenimiento: { label: 'En Mantención', tone: 'warning' },
  enviado: { label: 'Enviado', tone: 'primary' },
  devuelto: { label: 'Devuelto', tone: 'info' },
  baja: { label: 'Baja', tone: 'error' },
})

export const conditions = defineVocabulary({
  nuevo: { label: 'Nuevo', tone: 'neutral' },
  bueno: { label: 'Bueno', tone: 'neutral' },
  regular: { label: 'Regular', tone: 'neutral' },
  malo: { label: 'Malo', tone: 'neutral' },
  irreparable: { label: 'Irreparable', tone: 'neutral' },
})

export type EquipmentCustomFieldRecord = {
  id: number
  nombre: string
  etiqueta: string
  tipo: 'text' | 'number' | 'select' | 'date' | 'textarea' | 'checkbox' | 'url' | (string & {})
  tipo_equipo_id?: number | null
  tipo_equipo?: Named | null
  requerido: boolean
  /** The same, as the equipment's own forms read it. */
  obligatorio?: boolean
  opciones: string[]
  orden: number
  activo: boolean
}

export const CUSTOM_FIELD_KINDS = [
  { value: 'text', label: 'Texto' },
  { value: 'number', label: 'Número' },
  { value: 'select', label: 'Lista de opciones' },
  { value: 'date', label: 'Fecha' },
  { value: 'textarea', label: 'Texto largo' },
  { value: 'checkbox', label: 'Checkbox' },
  { value: 'url', label: 'URL' },
]

/** Where equipment is: not a site itself, though one may stand for it. */
export type StockLocationRecord = {
  id: number
  nombre: string
  tipo: string
  direccion?: Text
  descripcion?: Text
  punto_servicio_id?: number | null
  responsable_id?: number | null
  activo: boolean
  punto_servicio?: { nombre: string } | null
  responsable?: { name: string } | null
  equipos_count?: number
}

export const locationKinds = defineVocabulary({
  bodega_central: { label: 'Bodega Central', tone: 'info' },
  bodega: { label: 'Bodega', tone: 'primary' },
  punto_servicio: { label: 'Punto Servicio', tone: 'success' },
  cliente: { label: 'Cliente', tone: 'warning' },
  transito: { label: 'En Tránsito', tone: 'warning' },
})

/** Equipment that comes in, goes out or changes its place. */
export type StockMovementRecord = {
  id: number
  numero_documento: string
  tipo: string
  estado: string
  origen_id?: number | null
  destino_id?: number | null
  origen?: { nombre: string } | null
  destino?: { nombre: string } | null
  guia_despacho_numero?: Text
  observaciones?: Text
  items_count?: number
  fecha: string
}

export const movementStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  completado: { label: 'Completado', tone: 'success' },
  anulado: { label: 'Anulado', tone: 'error' },
})

export type EquipmentHistoryEntry = {
  id: number
  fecha: string
  accion: string
  ubicacion_anterior?: { nombre: string } | null
  ubicacion_nueva?: { nombre: string } | null
  usuario?: { name: string } | null
  observacion?: Text
}
