/*
 * Works out what a budget or proforma adds up to, fills the gaps in a stored one and finds the day
 * it expires. Line nets go into the totals unrounded. `storedTerms` runs those totals twice:
 * untaxed to find a missing rate, then with the rate it settled on.
 */
import { lineNet, type PricedLine } from '@/finance/model/invoiceTotals'
import { roundMoney } from '@/finance/model/money'
import { product, round, sum } from '@/lib/amounts'

type Figure = number | string | null | undefined
type Line = {
  cantidad: Figure
  precio_unitario: Figure
  descuento_porcentaje?: Figure
  impuesto_adicional_porcentaje?: Figure
}
type Terms = {
  moneda?: string | null
  items: readonly Line[]
  descuento_global_porcentaje?: Figure
  impuesto_porcentaje?: Figure
}

/**
 * An empty or unreadable figure counts as 0. No fixed discount is passed on, so only a percentage
 * above 0 takes anything off.
 */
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
  // Both taxes are rounded once, as a sum: in whole pesos 0.4 and 0.4 make 1, where each alone
  // would vanish.
  const impuesto_monto = roundMoney(sum([product(net, impuesto_porcentaje, 0.01), additional]), moneda)
  // Added from the rounded parts, so that the figures shown add up to it.
  const total = sum([subtotal, -descuento_global_monto, impuesto_monto])
  return { subtotal, descuento_global_monto, impuesto_monto, total }
}

type Stored = Terms & {
  subtotal?: number | null
  descuento_global_monto?: number | null
  impuesto_monto?: number | null
  total?: number | null
}

/** What stands above the total of a stored document. Where only the total came with it, that says the tax. */
export function storedTerms({ impuesto_porcentaje, total, ...document }: Stored) {
  const untaxed = budgetTotals({ ...document, impuesto_porcentaje: 0 }).total
  // A stored rate wins, 0 included. Otherwise 301070 / 253000 - 1 gives 19; without a total or a
  // positive base the rate is 0, which also avoids dividing by 0.
  const rate = impuesto_porcentaje ?? (untaxed > 0 && total ? round((total / untaxed - 1) * 100, 1) : 0)
  const { subtotal, descuento_global_monto, impuesto_monto } = budgetTotals({
    ...document,
    impuesto_porcentaje: rate,
  })
  return {
    impuesto_porcentaje: rate,
    subtotal: document.subtotal ?? subtotal,
    descuento_global_monto: document.descuento_global_monto ?? descuento_global_monto,
    impuesto_monto: document.impuesto_monto ?? impuesto_monto,
  }
}

/** The day of issue and so many whole days; empty while either is. */
export function expiryDate(fecha_emision: string, dias_validez: Figure): string {
  const days = Math.trunc(Number(dias_validez))
  // Counted in UTC, where no clock change can make a day longer or shorter than 86,400,000 ms.
  const start = Date.parse(`${fecha_emision.slice(0, 10)}T00:00:00Z`)
  // `Number` turns '' and null into 0, which would pass for an expiry on the day of issue, so both
  // are caught here.
  if (Number.isNaN(start) || dias_validez === '' || dias_validez === null || !Number.isFinite(days)) return ''
  return new Date(start + days * 86_400_000).toISOString().slice(0, 10)
}
