import { lineNet, type PricedLine } from '@/finance/model/invoiceTotals'
import { product, round, sum } from '@/lib/amounts'

type Figure = number | string | null | undefined
type Line = {
  cantidad: Figure
  precio_unitario: Figure
  descuento_porcentaje?: Figure
  impuesto_adicional_porcentaje?: Figure
}
type Terms = {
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
export function budgetTotals({ items, descuento_global_porcentaje, impuesto_porcentaje }: Terms) {
  const subtotal = sum(items.map(budgetLineNet))
  const descuento_global_monto = product(subtotal, descuento_global_porcentaje, 0.01)
  const net = sum([subtotal, -descuento_global_monto])
  const additional = sum(
    items.map(line => product(budgetLineNet(line), line.impuesto_adicional_porcentaje, 0.01)),
  )
  const impuesto_monto = sum([product(net, impuesto_porcentaje, 0.01), additional])
  return {
    subtotal: round(subtotal, 2),
    descuento_global_monto: round(descuento_global_monto, 2),
    impuesto_monto: round(impuesto_monto, 2),
    total: round(sum([net, impuesto_monto]), 2),
  }
}

/** The day of issue and so many whole days; empty while either is. */
export function expiryDate(fecha_emision: string, dias_validez: Figure): string {
  const days = Math.trunc(Number(dias_validez))
  const start = Date.parse(`${fecha_emision.slice(0, 10)}T00:00:00Z`)
  if (Number.isNaN(start) || dias_validez === '' || dias_validez === null || !Number.isFinite(days)) return ''
  return new Date(start + days * 86_400_000).toISOString().slice(0, 10)
}
