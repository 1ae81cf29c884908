/*
 * Describes the two kinds of commercial document as plain data, so shared screens can take a
 * `DocumentKind` instead of branching on which one they show. `BUDGET` and `PROFORMA` fill in that
 * description, and `CommercialDocument` is the one shape for records of both. State names differ
 * between them ('aceptado' against 'aprobada'), so a state has to be read with its own kind.
 */
import { CircleCheck, CircleX, Clock, FileText, type LucideIcon, Send } from 'lucide-react'
import { budgetStates, quoteStates } from '@/finance/model/budgets'

/** Budgets and proformas are written, shown and listed alike; here is what differs. */
export type DocumentKind = {
  /** The family of its routes. */
  routes: string
  /** "presupuesto" */
  name: string
  title: string
  states: typeof budgetStates | typeof quoteStates
  /**
   * Keyed by `estado`. The keys are plain strings, so the type checker won't notice a state left
   * without an icon.
   */
  icons: Record<string, LucideIcon>
  /** Chosen by hand; the others follow from what happens. */
  choices: readonly string[]
  /** Where it knows no others than these. */
  currencies?: { value: string; label: string }[]
}

/**
 * 'vencido' has an icon but is no choice: it can be shown, not picked.
 */
export const BUDGET: DocumentKind = {
  routes: 'finanzas.presupuestos',
  name: 'presupuesto',
  title: 'Presupuesto',
  states: budgetStates,
  icons: { borrador: Clock, enviado: Send, aceptado: CircleCheck, rechazado: CircleX, vencido: Clock },
  choices: ['borrador', 'enviado', 'aceptado', 'rechazado'],
}

/**
 * 'convertida' is likewise shown without being offered as a choice.
 */
export const PROFORMA: DocumentKind = {
  routes: 'finanzas.proformas',
  name: 'proforma',
  title: 'Proforma',
  states: quoteStates,
  icons: { borrador: Clock, enviada: Send, aprobada: CircleCheck, rechazada: CircleX, convertida: FileText },
  choices: ['borrador', 'enviada', 'aprobada', 'rechazada'],
  currencies: [
    { value: 'CLP', label: 'CLP - Peso Chileno' },
    { value: 'USD', label: 'USD - Dólar Americano' },
    { value: 'EUR', label: 'EUR - Euro' },
    { value: 'UF', label: 'UF - Unidad de Fomento' },
  ],
}

/** As both kinds come to their screens. */
export type CommercialDocument = {
  id: number
  numero: string
  titulo: string
  crm_deal_id?: number | null
  crm_empresa_id?: number | null
  /**
   * Comes beside the bare id and may be absent; `NextStep` and `fieldsFrom` read the company from
   * here.
   */
  crm_empresa?: { id: number; nombre_empresa: string } | null
  deal?: { id: number; titulo: string } | null
  moneda?: string | null
  fecha_emision?: string | null
  dias_validez?: number | null
  fecha_vencimiento?: string | null
  items: {
    id?: number | null
    producto_id?: number | null
    codigo?: string | null
    descripcion: string
    cantidad: number
    unidad_medida?: string | null
    precio_unitario: number
    descuento_porcentaje?: number | null
    impuesto_adicional_porcentaje?: number | null
    notas?: string | null
  }[]
  subtotal?: number | null
  descuento_global_porcentaje?: number | null
  descuento_global_monto?: number | null
  impuesto_porcentaje?: number | null
  impuesto_monto?: number | null
  total?: number | null
  descripcion?: string | null
  condiciones_comerciales?: string | null
  observaciones?: string | null
  estado: string
  /**
   * Separate from `estado`: a budget can be approved and still be a 'borrador'.
   */
  estado_aprobacion: string
  convertido?: boolean
  factura_id?: number | null
  /** Of a proforma: the accepted budget from which it was written. */
  presupuesto_id?: number | null
  created_at?: string | null
}

/**
 * Either sign is enough: with `convertido` absent, 'convertida' still gives true. If the flag is
 * absent and the state is another, the answer is false.
 */
export const isConverted = ({ convertido, estado }: Pick<CommercialDocument, 'convertido' | 'estado'>) =>
  Boolean(convertido) || estado === 'convertida'
