import { defineVocabulary } from '@/ui/vocabulary'

/** A priced offer for a deal of the CRM. */
export type Budget = {
  id: number
  numero: string
  titulo: string
  crm_deal_id?: number | null
  /** Of a budget: where its deal went to another company since. */
  crm_empresa_id?: number | null
  /** The code of a currency of the CRM. */
  moneda: string
  fecha_emision: string
  /** Without any, the offer stands until it's answered. */
  dias_validez?: number | null
  /** The day of issue and the days of validity. */
  fecha_vencimiento: string
  items: BudgetLine[]
  subtotal?: number | null
  /** Off all lines together. */
  descuento_global_porcentaje?: number | null
  descuento_global_monto?: number | null
  impuesto_porcentaje?: number | null
  impuesto_monto?: number | null
  total: number
  creador_id?: number | null
  descripcion?: string | null
  condiciones_comerciales?: string | null
  observaciones?: string | null
  estado: 'borrador' | 'enviado' | 'aceptado' | 'rechazado' | 'vencido' | (string & {})
  estado_aprobacion: 'pendiente' | 'aprobado' | 'rechazado' | (string & {})
  /** It became an invoice and is no longer edited. */
  convertido: boolean
  created_at: string
  updated_at?: string
}

type BudgetLine = {
  id?: number | null
  /** Null for a line of free text. */
  producto_id?: number | null
  codigo: string
  descripcion: string
  cantidad: number
  unidad_medida: string
  precio_unitario: number
  descuento_porcentaje: number
  impuesto_adicional_porcentaje: number
  notas: string
}

export const budgetStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  enviado: { label: 'Enviado', tone: 'info' },
  aceptado: { label: 'Aceptado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
  vencido: { label: 'Vencido', tone: 'warning' },
})

export const budgetApprovals = defineVocabulary({
  pendiente: { label: 'Pendiente', tone: 'warning' },
  aprobado: { label: 'Aprobado', tone: 'success' },
  rechazado: { label: 'Rechazado', tone: 'error' },
})

/** The proforma: a budget's sibling that can be turned into an invoice. */
export type QuoteLikeDocument = Omit<Budget, 'estado' | 'convertido'> & {
  estado: 'borrador' | 'enviada' | 'aprobada' | 'rechazada' | 'convertida' | (string & {})
  /** The invoice that it became. */
  factura_id?: number | null
  /** The accepted budget from which it was written. */
  presupuesto_id?: number | null
}

export const quoteStates = defineVocabulary({
  borrador: { label: 'Borrador', tone: 'neutral' },
  enviada: { label: 'Enviada', tone: 'info' },
  aprobada: { label: 'Aprobada', tone: 'success' },
  rechazada: { label: 'Rechazada', tone: 'error' },
  convertida: { label: 'Convertida', tone: 'neutral' },
})
