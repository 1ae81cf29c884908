import { type Amount, formatFileSize, formatNumber } from '@/lib/format'

type Text = string | null

export type FeeReceiptRecord = {
  id: number
  mes: number
  anio: number
  archivo_nombre?: Text
  archivo_size?: number | null
  archivo_url?: Text
  numero_boleta?: Text
  monto_boleta?: number | null
  estado: 'pendiente' | 'aprobada' | 'rechazada' | (string & {})
  observaciones?: Text
  revisado_por_nombre?: Text
  revisado_at?: Text
  created_at: string
  /** Files that it took the place of, the latest first. */
  anteriores?: { archivo_nombre?: Text; archivo_url: string; estado: string; created_at: string }[]
}

export type BillingVisitRecord = {
  fecha_cierre?: Text
  incidente_numero?: Text
  nombre_fantasia?: Text
  codigo_comercio?: Text
  numero_visita?: number | null
  resultado?: 'exitoso' | (string & {}) | null
  series?: string[]
  /** Missing where its place has no price. */
  monto_visita?: number | null
}

export type TechnicianBonusRecord = { id: number; mes: number; anio: number; monto: number; motivo: string }

export type TechnicianPaymentRecord = {
  pagado: true
  monto: number
  /** `2025-03-07` */
  fecha_pago: string
  marcado_por_nombre?: Text
}

/** What one technician earned in a month, and what became of it. */
export type TechnicianBillingRecord = {
  tecnico_id: number
  nombre: string
  email?: Text
  email_personal?: Text
  exitosas: number
  sin_exito: number
  /** What the visits pay together. They themselves come when somebody looks at them. */
  monto_visitas: number
  bonos: TechnicianBonusRecord[]
  boleta?: FeeReceiptRecord | null
  pago?: TechnicianPaymentRecord | null
}

export type BillingPeriod = { mes: number; anio: number; fecha_desde: string; fecha_hasta: string }

export const MONTHS = [
  'Enero',
  'Febrero',
  'Marzo',
  'Abril',
  'Mayo',
  'Junio',
  'Julio',
  'Agosto',
  'Septiembre',
  'Octubre',
  'Noviembre',
  'Diciembre',
].map((label, index) => ({ value: String(index + 1), label }))

/** "Marzo 2025" */
export const periodName = ({ mes, anio }: { mes: number; anio: number }) =>
  `${MONTHS[mes - 1]?.label ?? mes} ${anio}`

/** A visit that ended without success is worth nothing; one without a price, what all such visits are. */
export const visitWorth = ({ resultado, monto_visita }: BillingVisitRecord, flat: number): number =>
  resultado === 'exitoso' ? monto_visita || flat : 0

export const worthOf = (visits: readonly BillingVisitRecord[], flat: number): number =>
  visits.reduce((total, visit) => total + visitWorth(visit, flat), 0)

export const totalToPay = ({
  monto_visitas,
  bonos,
}: Pick<TechnicianBillingRecord, 'monto_visitas' | 'bonos'>): number =>
  bonos.reduce((total, { monto }) => total + monto, monto_visitas)

/**
 * What a month pays beyond its receipt, below zero where it pays less: bonuses and corrections may come after the receipt.
 * A rejected one is replaced anyway.
 */
export const beyondReceipt = (
  { boleta, pago }: Pick<TechnicianBillingRecord, 'boleta' | 'pago'>,
  total: number,
): number =>
  boleta && boleta.estado !== 'rechazada' ? (pago?.monto ?? total) - (boleta.monto_boleta ?? 0) : 0

/** What a month earned after it was paid, such as visits that had waited on a phone: no other month pays it. */
export const unpaidSince = ({ pago }: Pick<TechnicianBillingRecord, 'pago'>, total: number): number =>
  pago ? Math.max(0, total - pago.monto) : 0

export const pesos = (amount: Amount) => `$${formatNumber(amount, '0')}`

/** "1.5 MB", and "-" for nothing. */
export const receiptSize = (bytes: number | null | undefined) =>
  formatFileSize(bytes || null, { exact: true, empty: '-' })
