import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** What a customer is charged. The totals are as its form worked them out. */
export type Invoice = {
  id: number
  numero_factura: string
  pais_id: number
  fecha_emision: string
  fecha_vencimiento?: Text
  crm_empresa_id?: number | null
  crm_deal_id?: number | null
  /** The customer's data on the day of the invoice: it doesn't follow later changes of the company. */
  rut?: Text
  giro?: Text
  direccion?: Text
  comuna?: Text
  ciudad?: Text
  email?: Text
  contacto?: Text
  /** Of Argentine customers. */
  condicion_iva?: Text
  tipo_comprobante?: Text
  tipo_compra: 'contado' | 'credito' | 'cuotas'
  numero_cuotas?: number | null
  moneda: string
  tipo_cambio?: number | null
  moneda_local?: Text
  descuento_global_porcentaje: number
  descuento_global_monto: number
  /** Missing it is 19; 0 is a rate of its own. */
  impuesto_porcentaje?: number | null
  subtotal: number
  impuesto_monto: number
  total: number
  items: InvoiceLine[]
  link_documento?: Text
  observaciones?: Text
  archivo_pdf?: Text
  estado_aprobacion: 'borrador' | 'pendiente' | 'en_aprobacion' | 'aprobado' | 'rechazado' | (string & {})
  estado_cobro: 'pendiente' | 'en_curso' | 'parcial' | 'cobrado' | 'rechazado' | 'vencida' | (string & {})
  created_at: string
}

export type InvoiceLine = {
  codigo: string
  descripcion: string
  unidad_medida: string
  cantidad: number
  precio_unitario: number
  /** One of the two. */
  descuento_porcentaje: number
  descuento_monto: number
  alicuota_iva: string
  codigo_operacion: string
}

/** Of invoices and expenses. */
export const approvalStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  pendiente: { label: 'Pendiente', tone: 'warning' },
  en_aprobacion: { label: 'En Aprobación', tone: 'info' },
  aprobado: { label: 'Aprobado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
})

export const collectionStates = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'neutral' },
  en_curso: { label: 'En Curso', tone: 'warning' },
  parcial: { label: 'Parcial', tone: 'info' },
  cobrado: { label: 'Cobrado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
  vencida: { label: 'Vencida', tone: 'warning' },
})
