/*
 * Works out what a project costs from lines whose numbers may still be text or missing. Small
 * readers such as `amountOf` and `countOf` make them usable, the cost functions price one line,
 * and `totalsOf` adds up each group. Infrastructure is seen in two ways: totals spread a payment
 * evenly over its period, while `projectionOf` books it whole in the month it falls due. The two
 * agree only where the months complete every period.
 */
import { product, round, sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'

type Typed = number | string | null | undefined

export type StaffLine = { cargo: string; sueldo_liquido: Typed; costo_empresa: Typed; cantidad: Typed }
export type InfrastructureLine = {
  item: string
  cantidad: Typed
  precio_unitario: Typed
  frecuencia_pago: string
}
export type ImplementationLine = {
  item: string
  descripcion: string
  cantidad: Typed
  precio_unitario: Typed
}

/** What a project will cost, before it begins. */
export type CostEstimate = {
  id: number
  nombre: string
  descripcion?: string | null
  moneda: string
  meses_proyeccion?: number | null
  recursos_humanos: StaffLine[]
  infraestructura: InfrastructureLine[]
  implementacion: ImplementationLine[]
  proyecto_id?: number | null
}

/** As pages get it, with the server's totals. */
export type CostEstimateRecord = CostEstimate & {
  total_rrhh: number
  total_infra: number
  total_impl: number
  updated_at: string
}

/**
 * `months` is the length of one period. It divides the monthly cost and decides in which months a
 * payment falls.
 */
export const PAYMENT_FREQUENCIES = [
  { value: 'mensual', label: 'Mensual', months: 1 },
  { value: 'bimestral', label: 'Bimestral', months: 2 },
  { value: 'trimestral', label: 'Trimestral', months: 3 },
  { value: 'semestral', label: 'Semestral', months: 6 },
  { value: 'anual', label: 'Anual', months: 12 },
]

export const ESTIMATE_CURRENCIES = [
  { value: 'CLP', label: 'CLP ($)', symbol: '$' },
  { value: 'USD', label: 'USD (US$)', symbol: 'US$' },
  { value: 'UF', label: 'UF', symbol: 'UF' },
]

export const USUAL_MONTHS = 12
export const MOST_MONTHS = 120

/** Whole months between 1 and 120; nothing typed counts as a year. */
export const monthsOf = (typed: Typed): number => {
  // Both an unreadable number and 0 fall back to 12, and so does 0.5, which is cut to 0 first. A
  // negative number passes this line and is raised to 1 by the next.
  const months = Math.trunc(Number(typed)) || USUAL_MONTHS
  return Math.min(MOST_MONTHS, Math.max(1, months))
}

/** How many: whole, and one at least. */
export const countOf = (typed: Typed): number => Math.max(1, Math.trunc(Number(typed)) || 1)

/**
 * An unreadable amount costs nothing, whereas a missing factor is 1, so that the salary itself
 * still counts.
 */
const amountOf = (typed: Typed): number => Number(typed) || 0
const factorOf = (typed: Typed): number => Number(typed) || 1
/**
 * An unknown frequency is taken as monthly, which also keeps `monthlyCost` from dividing by
 * nothing.
 */
const periodOf = (frequency: string): number =>
  PAYMENT_FREQUENCIES.find(({ value }) => value === frequency)?.months ?? 1

export const staffCost = ({ sueldo_liquido, costo_empresa, cantidad }: StaffLine): number =>
  product(product(amountOf(sueldo_liquido), factorOf(costo_empresa)), countOf(cantidad))
/** Of one payment. */
export const lineCost = ({
  precio_unitario,
  cantidad,
}: Pick<ImplementationLine, 'precio_unitario' | 'cantidad'>) =>
  product(amountOf(precio_unitario), countOf(cantidad))
/**
 * The even share of one month, left unrounded: 1,200,000 a year gives 100,000.
 */
export const monthlyCost = (line: InfrastructureLine): number =>
  lineCost(line) / periodOf(line.frecuencia_pago)

export type EstimateTotals = { rrhh: number; infra: number; impl: number; mensual: number }
type Lines = Pick<CostEstimate, 'recursos_humanos' | 'infraestructura' | 'implementacion'>

/**
 * Missing lines or groups count as empty, so the totals are then 0.
 */
export function totalsOf(lines: Lines | null | undefined): EstimateTotals {
  const rrhh = sum((lines?.recursos_humanos ?? []).map(staffCost))
  const infra = sum((lines?.infraestructura ?? []).map(monthlyCost))
  const impl = sum((lines?.implementacion ?? []).map(lineCost))
  // `mensual` leaves `impl` out, since that is paid once and not every month.
  return { rrhh, infra, impl, mensual: sum([rrhh, infra]) }
}

/**
 * Only staff and infrastructure are multiplied: 3,600,000 a month for 2 months plus 500,000 once
 * makes 7,700,000.
 */
export const grandTotal = ({ rrhh, infra, impl }: Omit<EstimateTotals, 'mensual'>, months: Typed): number =>
  sum([product(sum([rrhh, infra]), monthsOf(months)), impl])

/**
 * Values are rounded before the filter, so a slice that rounds to 0 is dropped as well.
 */
export function slicesOf({ rrhh, infra, impl }: EstimateTotals, months: Typed) {
  const count = monthsOf(months)
  return [
    { name: 'RRHH', value: Math.round(product(rrhh, count)), color: '#3B82F6' },
    { name: 'Infraestructura', value: Math.round(product(infra, count)), color: '#8B5CF6' },
    { name: 'Implementación', value: Math.round(impl), color: '#F59E0B' },
  ].filter(({ value }) => value > 0)
}

export type ProjectionRow = {
  mes: string
  mesNum: number
  rrhh: number
  infraestructura: number
  implementacion: number
  total: number
  acumulado: number
}

/** Month by month. What is paid less often falls at the end of its period. */
export function projectionOf(lines: Lines, months: Typed): ProjectionRow[] {
  // The infrastructure total is not taken along: it is an average, and the projection needs the
  // actual payments.
  const { rrhh, impl } = totalsOf(lines)
  // The one-time costs are in the running sum from the start, so the loop must not add `once` to
  // it again.
  let running = impl
  return Array.from({ length: monthsOf(months) }, (_, index) => {
    const month = index + 1
    // A quarterly line is due in months 3, 6 and 9; a monthly one is always due, as any month % 1
    // is 0.
    const due = lines.infraestructura.filter(line => month % periodOf(line.frecuencia_pago) === 0)
    const infrastructure = sum(due.map(lineCost))
    const once = month === 1 ? impl : 0
    // The running sum carries on unrounded values and only the row's copy is rounded, so rounding
    // errors do not pile up from month to month.
    running = sum([running, rrhh, infrastructure])
    return {
      mes: `Mes ${month}`,
      mesNum: month,
      rrhh: Math.round(rrhh),
      infraestructura: Math.round(infrastructure),
      implementacion: Math.round(once),
      total: Math.round(sum([rrhh, infrastructure, once])),
      acumulado: Math.round(running),
    }
  })
}

/** "$ 1.500.000", "UF 12,5": two decimals at most. */
export function formatEstimateAmount(value: Typed, currency = 'CLP'): string {
  // Null has to be caught before the conversion: Number(null) is 0 and would be written as a real
  // amount. Text such as 'x' becomes NaN and fails the last check.
  if (value === null || value === undefined || value === '' || !Number.isFinite(Number(value))) return '—'
  const symbol = ESTIMATE_CURRENCIES.find(one => one.value === currency)?.symbol ?? '$'
  return `${symbol} ${formatNumber(round(Number(value), 2), '', [0, 2])}`
}
