/*
 * Describes equipment, its custom fields, the places that hold it and the movements between them,
 * and gives the codes in those records their Spanish labels and colours. The record types keep
 * codes such as `estado` and `tipo` as plain strings, while the vocabularies list the known ones,
 * so the compiler doesn't notice when the two drift apart. A page looks up a record's code in the
 * matching vocabulary to show it. Four of the vocabularies take their classes from `LOOKS`, so a
 * change to one colour there shows in several of them.
 */
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** There are more states than tones. */
const LOOKS = {
  green: 'bg-green-100 text-green-800 dark:bg-green-900 dark:text-green-200',
  yellow: 'bg-yellow-100 text-yellow-800 dark:bg-yellow-900 dark:text-yellow-200',
  blue: 'bg-blue-100 text-blue-800 dark:bg-blue-900 dark:text-blue-200',
  indigo: 'bg-indigo-100 text-indigo-800 dark:bg-indigo-900 dark:text-indigo-200',
  orange: 'bg-orange-100 text-orange-800 dark:bg-orange-900 dark:text-orange-200',
  purple: 'bg-purple-100 text-purple-800 dark:bg-purple-900 dark:text-purple-200',
  cyan: 'bg-cyan-100 text-cyan-800 dark:bg-cyan-900 dark:text-cyan-200',
  red: 'bg-red-100 text-red-800 dark:bg-red-900 dark:text-red-200',
}
type Named = { id?: number; nombre: string }

/** One piece of the company's equipment, with a code that nobody changes. */
export type EquipmentRecord = {
  /**
   * The database's own key, while `codigo_interno` is the code that people see.
   */
  id: number
  codigo_interno: string
  tipo_equipo_id: number
  tipo_equipo?: Named | null
  numero_serie?: Text
  marca?: Text
  modelo?: Text
  /**
   * Typed as any string: a code that `equipmentStates` lacks still compiles, and the same goes for
   * `condicion` and `conditions`.
   */
  estado: string
  condicion: string
  ubicacion_id?: number | null
  ubicacion?: (Named & { tipo?: Text; direccion?: Text }) | null
  fecha_ingreso?: Text
  notas?: Text
  /**
   * `valor` is text whatever the field's kind, so a number or a checkbox has to be converted by
   * its reader. `campo_custom` may be missing even where `campo_custom_id` is set.
   */
  campo_valores?: { id: number; campo_custom_id: number; valor: string; campo_custom?: Named | null }[]
}

/**
 * Seven states share five tones, so the tone alone can't tell them apart: `asignado` and
 * `en_mantenimiento` are both `warning`, `en_transito` and `devuelto` both `info`. The `look`
 * separates each pair, yellow from orange and blue from cyan.
 */
export const equipmentStates = defineVocabulary({
  disponible: { label: 'Disponible', tone: 'success', look: LOOKS.green },
  asignado: { label: 'Asignado', tone: 'warning', look: LOOKS.yellow },
  en_transito: { label: 'En Tránsito', tone: 'info', look: LOOKS.blue },
  en_mantenimiento: { label: 'En Mantención', tone: 'warning', look: LOOKS.orange },
  enviado: { label: 'Enviado', tone: 'primary', look: LOOKS.purple },
  devuelto: { label: 'Devuelto', tone: 'info', look: LOOKS.cyan },
  baja: { label: 'Baja', tone: 'error', look: LOOKS.red },
})

/**
 * One tone and no `look` for all five: only the label tells one condition from another.
 */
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
  /**
   * `string & {}` admits kinds not listed here and still lets the editor suggest the listed ones.
   * Code that branches on the kind therefore needs a default.
   */
  tipo: 'text' | 'number' | 'select' | 'date' | 'textarea' | 'checkbox' | 'url' | (string & {})
  tipo_equipo_id?: number | null
  tipo_equipo?: Named | null
  requerido: boolean
  /** The same, as the equipment's own forms read it. */
  obligatorio?: boolean
  /**
   * Required for every kind, so its presence doesn't mark a list of options; `tipo` does.
   */
  opciones: string[]
  orden: number
  activo: boolean
}

/**
 * The same seven kinds as in the `tipo` of `EquipmentCustomFieldRecord`. Nothing ties the two
 * together, so a new kind has to be added in both places.
 */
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
  /**
   * Set where the location stands for a site. The id and the nested `punto_servicio` are optional
   * independently of each other, so one may come without the other.
   */
  punto_servicio_id?: number | null
  responsable_id?: number | null
  activo: boolean
  punto_servicio?: { nombre: string } | null
  responsable?: { name: string } | null
  equipos_count?: number
}

/**
 * `cliente` and `transito` share the tone `warning` and differ by `look`. `transito` is orange
 * here, though equipment in the state `en_transito` has the same label in blue.
 */
export const locationKinds = defineVocabulary({
  bodega_central: { label: 'Bodega Central', tone: 'info', look: LOOKS.blue },
  bodega: { label: 'Bodega', tone: 'primary', look: LOOKS.indigo },
  punto_servicio: { label: 'Punto Servicio', tone: 'success', look: LOOKS.green },
  cliente: { label: 'Cliente', tone: 'warning', look: LOOKS.yellow },
  transito: { label: 'En Tránsito', tone: 'warning', look: LOOKS.orange },
})

/** Equipment that comes in, goes out or changes its place. */
export type StockMovementRecord = {
  id: number
  numero_documento: string
  tipo: string
  estado: string
  /**
   * Either end may be missing, and the type doesn't tie that to `tipo`: whoever shows the way from
   * one place to the other has to cope with one or both absent.
   */
  origen_id?: number | null
  destino_id?: number | null
  origen?: { nombre: string } | null
  destino?: { nombre: string } | null
  guia_despacho_numero?: Text
  observaciones?: Text
  items_count?: number
  fecha: string
}

export const movementKinds = defineVocabulary({
  ingreso: { label: 'Ingreso', tone: 'success', look: LOOKS.green },
  egreso: { label: 'Egreso', tone: 'error', look: LOOKS.red },
  transferencia: { label: 'Transferencia', tone: 'info', look: LOOKS.blue },
  devolucion: { label: 'Devolución', tone: 'warning', look: LOOKS.orange },
})

/**
 * A movement's `estado` has codes of its own, none of which is in `equipmentStates`, although both
 * records use the same field name.
 */
export const movementStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning', look: LOOKS.yellow },
  completado: { label: 'Completado', tone: 'success', look: LOOKS.green },
  anulado: { label: 'Anulado', tone: 'error', look: LOOKS.red },
})

/**
 * Each entry may name the place before and the place after; both are optional, as an action need
 * not carry either.
 */
export type EquipmentHistoryEntry = {
  id: number
  fecha: string
  accion: string
  ubicacion_anterior?: { nombre: string } | null
  ubicacion_nueva?: { nombre: string } | null
  usuario?: { name: string } | null
  observacion?: Text
}
