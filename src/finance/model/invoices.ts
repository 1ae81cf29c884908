import { CalendarX } from 'lucide-react'
import { createElement } from 'react'
import { dueDay, type Owed } from '@/finance/model/dueDay'
import { today } from '@/lib/format'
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
  /** What single lines are taxed with besides. */
  impuesto_adicional_monto?: number
  total: number
  items: InvoiceLine[]
  link_documento?: Text
  observaciones?: Text
  archivo_pdf?: Text
  /** What its country asks for besides, by field name. */
  fiscales?: Record<string, string>
  estado_aprobacion: 'borrador' | 'pendiente' | 'en_aprobacion' | 'aprobado' | 'rechazado' | (string & {})
  /** "Vencida" follows from the due date and isn't stored: read it with `collectionState`. */
  estado_cobro: 'pendiente' | 'en_curso' | 'parcial' | 'cobrado' | 'rechazado' | 'vencida' | (string & {})
  /** When the last of it came in. */
  fecha_cobro?: Text
  pagos?: Payment[]
  retenciones?: Retention[]
  /** What issued notes have taken off it. */
  acreditado?: number
  tributos?: Tributo[]
  fe_estado?: 'pendiente' | 'emitida' | 'aceptada' | 'rechazada' | (string & {}) | null
  /** The number that the tax service gave it. */
  fe_folio?: number | null
  creador_id?: number | null
  created_at: string
  updated_at?: string
}

export type PagoFactura = {
  comentario: string
  fecha_pago: string
  tipo_pago: 'total' | 'parcial'
  metodo_pago: string
  /** Of a partial payment, in local currency. */
  monto_pagado: number | null
  moneda_pago: string
  monto_pago: number | null
  retenciones: Retention[]
}
export type Payment = Omit<PagoFactura, 'retenciones'> & { id: number; user_id?: number | null }

/** What the customer kept back for the state. */
export type Retention = { nombre: string; monto: number; fecha_pago: string }

/** A further tax of an Argentine invoice. */
export type Tributo = {
  tipo: number
  regimen: number
  base_imponible: number
  alicuota: number
  total: number
  descripcion?: Text
}

/** How one country is invoiced. */
export type PaisFiscalConfig = {
  id: number
  pais_id: number
  pais_codigo: string
  pais_nombre: string
  /** Missing it is true. */
  visible_en_facturacion?: boolean | null
  impuesto_porcentaje?: number | null
  /** The company's own rate, which wins over the country's; 0 is a rate too. */
  iva_personalizado?: number | null
  moneda_predeterminada?: Text
  campos_adicionales: FiscalFieldDefinition[]
}

export type FiscalFieldDefinition = {
  nombre: string
  etiqueta: string
  tipo: 'text' | (string & {})
  requerido: boolean
  placeholder: string
  ayuda: string
  opciones: string[]
  full_width: boolean
  orden: number
}

/** Takes something off an invoice, or adds to it. */
export type NotaCreditoDebito = {
  id: number
  factura_id: number
  tipo: 'credito' | 'debito'
  numero_documento: string
  motivo: string
  moneda: string
  subtotal: number
  impuesto_monto: number
  total: number
  fecha_emision: string
  fe_estado?: Text
  fe_folio?: number | null
  creador_id?: number | null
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
  impuesto_adicional_porcentaje?: number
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
  // The icon tells it from "En Curso".
  vencida: { label: 'Vencida', tone: 'warning', icon: createElement(CalendarX) },
})

/** Of the electronic document. */
export const taxDocumentStates = defineVocabulary({
  pendiente: { label: 'Sin emitir', tone: 'neutral' },
  emitida: { label: 'Emitida', tone: 'info' },
  aceptada: { label: 'Aceptada', tone: 'success' },
  rechazada: { label: 'Rechazada', tone: 'error' },
})

const MAY_FALL_DUE = ['pendiente', 'en_curso', 'parcial']

/** An approved invoice is overdue when something of it should have come in by now. */
export function collectionState(
  { estado_cobro, estado_aprobacion, ...owed }: Pick<Invoice, 'estado_cobro' | 'estado_aprobacion'> & Owed,
  day = today(),
): Invoice['estado_cobro'] {
  const isOpen = estado_aprobacion === 'aprobado' && MAY_FALL_DUE.includes(estado_cobro)
  return isOpen && (dueDay(owed) ?? day) < day ? 'vencida' : estado_cobro
}

export const paymentMethods = defineVocabulary({
  transferencia: { label: 'Transferencia Bancaria', tone: 'neutral' },
  cheque: { label: 'Cheque', tone: 'neutral' },
  efectivo: { label: 'Efectivo', tone: 'neutral' },
  tarjeta_credito: { label: 'Tarjeta de Crédito', tone: 'neutral' },
  tarjeta_debito: { label: 'Tarjeta de Débito', tone: 'neutral' },
  paypal: { label: 'PayPal', tone: 'neutral' },
  mercadopago: { label: 'MercadoPago', tone: 'neutral' },
  otro: { label: 'Otro', tone: 'neutral' },
})
