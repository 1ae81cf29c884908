import { lineNet, type PricedLine } from '@/finance/model/invoiceTotals'
import { roundMoney } from '@/finance/model/money'
import { product, sum } from '@/lib/amounts'

type Figure = number | string | null | undefined
type Line = {
  cantidad: Figure
  precio_unitario: Figure
  descuento_porcentaje?: Figure
  impuesto_adicional_porcentaje?: Figure
}
type Terms = {
  moneda: string
  items: readonly Line[]
  descuento_global_porcentaje?: Figure
  impuesto_porcentaje?: Figure
}

export const budgetLineNet = (line: Line) =>
  lineNet({
    cantidad: Number(line.cantidad) || 0,
    precio_unitario: Number(line.precio_unitario) || 0,
    descuento_porcentaje: Number(line.descuento_porcentaje) || 0,
  } satisfies PricedLine)

/** Budgets and proformas: the tax on what the discount leaves, and each line's own tax on its net. */
export function budgetTotals({ moneda, items, descuento_global_porcentaje, impuesto_porcentaje }: Terms) {
  const exact = sum(items.map(budgetLineNet))
  const discount = product(exact, descuento_global_porcentaje, 0.01)
  const net = sum([exact, -discount])
  const additional = sum(
    items.map(line => product(budgetLineNet(line), line.impuesto_adicional_porcentaje, 0.01)),
  )
  const subtotal = roundMoney(exact, moneda)
  const descuento_global_monto = roundMoney(discount, moneda)
  const impuesto_monto = roundMoney(sum([product(net, impuesto_porcentaje, 0.01), additional]), moneda)
  const total = sum([subtotal, -descuento_global_monto, impuesto_monto])
  return { subtotal, descuento_global_monto, impuesto_monto, total }
}

/** The day of issue and so many whole days; empty while either is. */
export function expiryDate(fecha_emision: string, dias_validez: Figure): string {
  const days = Math.trunc(Number(dias_validez))
  const start = Date.parse(`${fecha_emision.slice(0, 10)}T00:00:00Z`)
  if (Number.isNaN(start) || dias_validez === '' || dias_validez === null || !Number.isFinite(days)) return ''
  return new Date(start + days * 86_400_000).toISOString().slice(0, 10)
}
