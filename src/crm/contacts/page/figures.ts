/*
 * Works out the figures of a contact: money totals of deals and purchases, kept apart by currency,
 * and the days since the last contact. Both totals turn their rows into amounts with a currency
 * and share one grouping step.
 */
import type { ContactPurchase, CrmContact } from '@/crm/model/contacts'
import type { Deal } from '@/crm/model/deals'
import { product, sum } from '@/lib/amounts'
import { formatMoney, toDate } from '@/lib/format'

type Priced = { amount: number; currency: string }

/** One total for each currency: pesos and dollars make no sum. */
function totals(amounts: readonly Priced[]): string {
  // Currencies keep the order in which they first appear: 1000 CLP, 50 USD and 500 CLP give 1500
  // in CLP, then 50 in USD, joined by a plus sign.
  const currencies = [...new Set(amounts.map(({ currency }) => currency))]
  if (!currencies.length) return formatMoney(0)
  const totalOf = (wanted: string) =>
    sum(amounts.flatMap(({ amount, currency }) => (currency === wanted ? amount : [])))
  return currencies.map(currency => formatMoney(totalOf(currency), currency)).join(' + ')
}

/**
 * Null, unreadable text and infinite values count as 0, so one bad row can't turn a total into
 * NaN.
 */
const asNumber = (value: unknown) => (Number.isFinite(Number(value)) ? Number(value) : 0)

export const dealsTotal = (deals: readonly Pick<Deal, 'valor_estimado' | 'moneda'>[]) =>
  totals(
    deals.map(({ valor_estimado, moneda }) => ({
      amount: asNumber(valor_estimado),
      currency: moneda || 'USD',
    })),
  )

type Line = Pick<ContactPurchase, 'precio_compra' | 'cantidad' | 'moneda'>

/** A line without a quantity is one of it. */
export const lineTotal = ({ precio_compra, cantidad }: Line) =>
  product(asNumber(precio_compra), asNumber(cantidad) || 1)

/**
 * A purchase without a currency counts as CLP, whereas a deal without one counts as USD.
 */
export const purchasesTotal = (lines: readonly Line[]) =>
  totals(lines.map(line => ({ amount: lineTotal(line), currency: line.moneda || 'CLP' })))

const DAY_MS = 86_400_000

/** Whole days since somebody last spoke with the contact. */
export function daysSinceContact(
  { ultimo_contacto_at }: Pick<CrmContact, 'ultimo_contacto_at'>,
  now = Date.now(),
): number | null {
  const last = toDate(ultimo_contacto_at)
  // Without a date the result stays null, which differs from 0 for today. Part days are dropped:
  // 36 hours give 1.
  return last && Math.floor((now - last.getTime()) / DAY_MS)
}
