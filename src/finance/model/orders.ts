import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type OrderedLine = {
  /** In the words of whoever asked for it. */
  producto: string
  producto_id: number | null
  cantidad: number
  precio_unitario: number
  /** In the company's own currency. */
  costo_unitario: number | null
}

/** What is ordered from a supplier. An expense has one at most. */
export type OrdenCompra = {
  id: number
  numero_oc: string
  estado: 'emitida' | 'enviada' | 'recibida' | 'cancelada' | (string & {})
  fecha_emision: string
  /** As they were on the day of the order. */
  proveedor_nombre?: Text
  proveedor_rut?: Text
  proveedor_id?: number | null
  gasto_id?: number | null
  subtotal: number
  impuesto: number
  total: number
  moneda?: Text
  /** What was approved: the expense may say something else since. */
  lineas?: OrderedLine[]
  fecha_entrega_esperada?: Text
  observaciones?: Text
  pdf_path?: Text
  creador_id?: number | null
  created_at: string
}

/** A state outside the table reads as "Emitida". */
export const orderStates = defineVocabulary(
  {
    emitida: { label: 'Emitida', tone: 'info' },
    enviada: { label: 'Enviada', tone: 'warning' },
    recibida: { label: 'Recibida', tone: 'success' },
    cancelada: { label: 'Cancelada', tone: 'error' },
  },
  { label: 'Emitida', tone: 'info' },
)
