import { type Amount, formatNumber } from '@/lib/format'
import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** A warehouse. */
export type Almacen = {
  id: number
  nombre: string
  codigo: string
  /** The slug of a kind of the company's own list. */
  tipo: string
  direccion?: Text
  latitud?: number | null
  longitud?: number | null
  responsable_id?: number | null
  /** As it was when the person was chosen. */
  responsable_nombre?: Text
  telefono?: Text
  descripcion?: Text
  activo: boolean
}

/** The company's own kinds; a warehouse holds the slug. */
export type TipoAlmacen = { id: number; slug: string; nombre: string; color?: Text }

/** How much of one product lies in one warehouse. */
export type StockItem = {
  id: number
  producto_id: number
  almacen_id: number
  cantidad: number
  cantidad_reservada: number
  costo_promedio: number
  stock_minimo?: number | null
  stock_maximo?: number | null
}

export const availableStock = ({ cantidad, cantidad_reservada }: StockItem) =>
  Number(cantidad) - Number(cantidad_reservada)

export const stockStates = defineVocabulary({
  sin_stock: { label: 'Sin Stock', tone: 'error' },
  bajo: { label: 'Stock Bajo', tone: 'warning' },
  sobre_stock: { label: 'Sobre Stock', tone: 'warning' },
  normal: { label: 'Normal', tone: 'success' },
})

export type StockState = 'sin_stock' | 'bajo' | 'sobre_stock' | 'normal'

type Limits = {
  cantidad: number | string
  stock_minimo?: number | string | null
  stock_maximo?: number | string | null
}

/** A limit that is missing or 0 is none. */
export function stockState({ cantidad, stock_minimo, stock_maximo }: Limits): StockState {
  const [quantity, least, most] = [Number(cantidad), Number(stock_minimo), Number(stock_maximo)]
  if (!(quantity > 0)) return 'sin_stock'
  if (least > 0 && quantity <= least) return 'bajo'
  return most > 0 && quantity >= most ? 'sobre_stock' : 'normal'
}

/** Goods that come in, go out or change their warehouse. */
export type MovimientoInventario = {
  id: number
  numero: string
  tipo:
    | 'entrada'
    | 'salida'
    | 'transferencia'
    | 'ajuste_positivo'
    | 'ajuste_negativo'
    | 'devolucion'
    | (string & {})
  estado: 'borrador' | 'confirmado' | 'completado' | 'cancelado' | (string & {})
  fecha: string
  almacen_origen_id?: number | null
  almacen_destino_id?: number | null
  motivo?: Text
  items: MovementLine[]
  creador_id?: number | null
  /** Of the count that it comes from. */
  ajuste_id?: number | null
  /** Of the purchase order that it brought. */
  orden_id?: number | null
  /** Who put it right last, and why it was taken back. */
  corrector_id?: number | null
  motivo_anulacion?: Text
}

export type MovementLine = {
  producto_id: number
  cantidad: number
  costo_unitario?: number | null
  /** Nobody typed its cost: it is what the goods cost that lay there. */
  es_del_stock?: boolean
}

export const movementKinds = defineVocabulary({
  entrada: { label: 'Entrada', tone: 'success' },
  salida: { label: 'Salida', tone: 'error' },
  transferencia: { label: 'Transferencia', tone: 'info' },
  ajuste_positivo: { label: 'Ajuste +', tone: 'success' },
  ajuste_negativo: { label: 'Ajuste -', tone: 'warning' },
  devolucion: { label: 'Devolución', tone: 'primary' },
})

/** What was counted in a warehouse, and what becomes of the difference. */
export type AjusteInventario = {
  id: number
  numero: string
  tipo:
    | 'conteo_fisico'
    | 'merma'
    | 'vencimiento'
    | 'robo'
    | 'donacion'
    | 'correccion'
    | 'otro'
    | (string & {})
  fecha: string
  almacen_id: number
  estado: 'borrador' | 'en_revision' | 'aprobado' | 'aplicado' | 'rechazado' | (string & {})
  descripcion?: Text
  motivo_rechazo?: Text
  items: CountLine[]
  creador_id?: number | null
  /** When the counts were compared with the stock, and when they changed it. */
  contado_el?: Text
  aplicado_el?: Text
  /** Who applied or rejected it. */
  revisor_id?: number | null
}

export type CountLine = {
  producto_id: number
  cantidad_sistema: number
  cantidad_contada: number
  costo_unitario?: number | null
  /** By how much it changed the stock in the end. */
  aplicado?: number
}

export const adjustmentReasons = defineVocabulary({
  conteo_fisico: { label: 'Conteo Físico', tone: 'neutral' },
  merma: { label: 'Merma', tone: 'neutral' },
  vencimiento: { label: 'Vencimiento', tone: 'neutral' },
  robo: { label: 'Robo', tone: 'neutral' },
  donacion: { label: 'Donación', tone: 'neutral' },
  correccion: { label: 'Corrección', tone: 'neutral' },
  otro: { label: 'Otro', tone: 'neutral' },
})

export const adjustmentStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  en_revision: { label: 'En Revisión', tone: 'info' },
  aprobado: { label: 'Aprobado', tone: 'success' },
  aplicado: { label: 'Aplicado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
})

/** What everybody counts in, in short. Other units stand as the company writes them. */
const SHORT_UNITS = new Map([
  ['unidad', 'u.'],
  ['metro', 'm'],
])

/** "12 cajas": whole words take their plural, abbreviations such as "kg" have none. */
const unitOf = (amount: number, unit: string) =>
  SHORT_UNITS.get(unit) ?? (amount !== 1 && /^\p{L}{3,}[aeo]$/u.test(unit) ? `${unit}s` : unit)

/** "56 u.", with the space that no line breaks at. */
export const inUnits = (amount: Amount, unit: string | null | undefined, mostDecimals = 3) =>
  `${formatNumber(amount, '0', [0, mostDecimals])}\u00a0${unitOf(Number(amount), unit ?? '')}`.trim()
