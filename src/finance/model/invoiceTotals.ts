import { instalmentDay } from '@/finance/model/dueDay'
import type { Invoice, Tributo } from '@/finance/model/invoices'
import { roundMoney } from '@/finance/model/money'
import { product, round, sum } from '@/lib/amounts'

type Figure = number | null | undefined

export type PricedLine = {
  cantidad: Figure
  precio_unitario: Figure
  /** A percentage above 0 wins over an amount. */
  descuento_porcentaje?: Figure
  descuento_monto?: Figure
  /** On this line alone, beside the tax on sales. */
  impuesto_adicional_porcentaje?: Figure
}

const off = (amount: number, share: Figure, fixed: Figure) =>
  Number(share) > 0 ? product(amount, share, 0.01) : Number(fixed || 0)

/** What is left of a line after its own discount; a discount may make it negative. */
export function lineNet({
  cantidad,
  precio_unitario,
  descuento_porcentaje,
  descuento_monto,
}: PricedLine): number {
  const gross = product(cantidad, precio_unitario)
  return sum([gross, -off(gross, descuento_porcentaje, descuento_monto)])
}

type Terms = {
  items: readonly PricedLine[]
  descuento_global_porcentaje?: Figure
  descuento_global_monto?: Figure
  /** Missing it is 19; 0 is a rate of its own. */
  impuesto_porcentaje?: Figure
}

/** Unrounded, as the form shows it while it is written. */
export function invoiceTotals({
  items,
  descuento_global_porcentaje,
  descuento_global_monto,
  impuesto_porcentaje,
}: Terms) {
  const subtotal = sum(items.map(lineNet))
  const discount = off(subtotal, descuento_global_porcentaje, descuento_global_monto)
  const net = sum([subtotal, -discount])
  const impuesto_monto = product(net, impuesto_porcentaje ?? 19, 0.01)
  const additional = sum(items.map(line => product(lineNet(line), line.impuesto_adicional_porcentaje, 0.01)))
  return {
    subtotal,
    descuento_global_monto: discount,
    impuesto_monto,
    impuesto_adicional_monto: additional,
    total: sum([net, impuesto_monto, additional]),
  }
}

/** An invoice as it is stored, shown to its customer and paid: what it says adds up in whole pesos, or in cents. */
export function billedTotals({ moneda, ...terms }: Terms & { moneda: string }) {
  const totals = invoiceTotals(terms)
  const subtotal = roundMoney(totals.subtotal, moneda)
  const descuento_global_monto = roundMoney(totals.descuento_global_monto, moneda)
  const impuesto_monto = roundMoney(totals.impuesto_monto, moneda)
  // Rounded together, as an offer rounds them.
  const taxes = roundMoney(sum([totals.impuesto_monto, totals.impuesto_adicional_monto]), moneda)
  return {
    subtotal,
    descuento_global_monto,
    impuesto_monto,
    impuesto_adicional_monto: sum([taxes, -impuesto_monto]),
    total: sum([subtotal, -descuento_global_monto, taxes]),
  }
}

const FEW_PESOS = 5

/** What two totals of the same lines may be apart by: other systems round line by line. */
export const isRounding = (apart: number, moneda: string) =>
  Math.abs(apart) <= (moneda === 'CLP' ? FEW_PESOS : FEW_PESOS / 100)

/** Base × rate, to the nearest hundredth with halves going up. */
export const taxTotal = (base: number, rate: number) => round(product(base, rate, 0.01), 2)

type Charged = Pick<Invoice, 'subtotal' | 'descuento_global_monto' | 'tributos'>

const netOf = ({ subtotal, descuento_global_monto }: Charged) => sum([subtotal, -descuento_global_monto])

/** The further taxes of a corrected invoice: one on all that it sold is now one on all that it sells. */
export function followingTaxes(before: Charged | undefined, now: Charged): Tributo[] {
  const [former, base_imponible] = [before && netOf(before), netOf(now)]
  return (before?.tributos ?? []).map(tax =>
    tax.base_imponible === former && tax.total === taxTotal(former, tax.alicuota)
      ? { ...tax, base_imponible, total: taxTotal(base_imponible, tax.alicuota) }
      : tax,
  )
}

/** What stands beside the tax on sales, line by line: without it the sum wouldn't be the total. */
export const otherTaxes = ({
  impuesto_adicional_monto,
  tributos,
}: Pick<Invoice, 'impuesto_adicional_monto' | 'tributos'>) => [
  ...(impuesto_adicional_monto ? [{ nombre: 'Impuesto adicional', monto: impuesto_adicional_monto }] : []),
  ...(tributos ?? []).map(({ descripcion, total }) => ({
    nombre: descripcion || 'Percepción',
    monto: total,
  })),
]

type Instalment = { numero: number; fecha: string; monto: number }

/** More rows than these say nothing more. */
const SHOWN = 60

type Plan = {
  tipo_compra: string
  numero_cuotas?: Figure
  fecha_vencimiento?: string | null
  total: number
}

/** When what is due. A day that a month lacks rolls over into the next one. `left` counts those that aren't listed. */
export function instalments({ tipo_compra, numero_cuotas, fecha_vencimiento, total }: Plan): {
  rows: Instalment[]
  left: number
} {
  const [year, month, day] = (fecha_vencimiento ?? '').split('-').map(Number)
  if (!year || !month || !day || !total) return { rows: [], left: 0 }
  const on = (index: number) => instalmentDay(fecha_vencimiento!, index)
  if (tipo_compra === 'credito') return { rows: [{ numero: 1, fecha: on(0), monto: total }], left: 0 }
  const count = Math.trunc(Number(numero_cuotas) || 0)
  if (tipo_compra !== 'cuotas' || count < 1) return { rows: [], left: 0 }
  return {
    rows: Array.from({ length: Math.min(count, SHOWN) }, (_, index) => ({
      numero: index + 1,
      fecha: on(index),
      monto: total / count,
    })),
    left: Math.max(0, count - SHOWN),
  }
}
