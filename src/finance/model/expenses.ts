import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null
type Reference = number | null

/** What the company spends, from the request to the payment. */
export type Gasto = {
  id: number
  updated_at?: string
  nombre_gasto_id?: Reference
  nombre_item?: Text
  categoria_id?: Reference
  centro_costo_id?: Reference
  monto: number
  moneda: string
  /** Pesos for one unit of `moneda`. */
  tipo_cambio?: number | null
  fecha: string
  tipo_gasto_id?: Reference
  cuenta_gasto_id?: Reference
  proveedor_id?: Reference
  recurrente: boolean
  frecuencia_recurrencia?: Text
  meses_recurrencia?: number | null
  observaciones?: Text
  /** Evidence: receipts and photos. */
  media: StoredDocument[]
  /** By the field names of the category. */
  datos_adicionales: Record<string, unknown>
  estado: 'borrador' | 'pendiente' | 'en_aprobacion' | 'aprobado' | 'rechazado' | (string & {})
  estado_pago: 'pendiente' | 'pagado' | 'parcial' | 'rechazado' | (string & {})
  /** The invoice with which it was paid, and its document. */
  numero_factura_pago?: Text
  facturas_pago: StoredDocument[]
  fecha_pago?: Text
  creador_id?: Reference
} & Partial<ArgentineVoucher>

/** A file behind the right to see its record. */
export type StoredDocument = {
  id: number
  name: string
  mime_type: string
  /** In bytes. */
  size: number
  original_url: string
  /** Where the server keeps it, which nobody else is told. */
  path?: string
}

/** What Argentine companies note down of a supplier's voucher. */
export type ArgentineVoucher = {
  condicion_iva_proveedor: Text
  tipo_comprobante_fiscal: Text
  punto_venta: Text
  numero_comprobante: Text
  subtotal_gravado: number | null
  subtotal_no_gravado: number | null
  subtotal_exento: number | null
  iva_21: number | null
  iva_10_5: number | null
  iva_27: number | null
  iva_5: number | null
  percepciones_iva: number | null
  percepciones_iibb: number | null
  percepciones_iibb_detalle: { provincia: string; jurisdiccion_codigo: string; monto: number }[]
  percepcion_ganancias: number | null
  percepcion_suss: number | null
  imp_internos: number | null
  descuento_porcentaje: number | null
  descuento_monto: number | null
}

export const paymentStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  pagado: { label: 'Pagado', tone: 'success' },
  parcial: { label: 'Parcial', tone: 'info' },
  rechazado: { label: 'Rechazado', tone: 'error' },
})
