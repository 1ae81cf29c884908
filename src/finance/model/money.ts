import { round } from '@/lib/amounts'
import { type Amount, formatMoney, formatNumber } from '@/lib/format'

const SYMBOLS: Record<string, string> = {
  CLP: '$',
  USD: 'US$',
  ARS: 'AR$',
  PEN: 'S/',
  COP: 'COL$',
  EUR: '€',
  BRL: 'R$',
  MXN: 'MX$',
}

const HOME: Record<string, string> = { CL: 'CLP', AR: 'ARS', PE: 'PEN', CO: 'COP', MX: 'MXN', BR: 'BRL' }

/** What a company of this country counts in. */
export const currencyOf = (country: string | null | undefined) => HOME[country?.toUpperCase() ?? ''] ?? 'CLP'

/** What a new record begins with: the usual currency, unless the company has switched it off. */
export function firstCurrency(
  offered: readonly { codigo: string; es_default?: boolean }[] | undefined,
  usual: string,
): string {
  if (!offered?.length || offered.some(({ codigo }) => codigo === usual)) return usual
  return (offered.find(({ es_default }) => es_default) ?? offered[0]!).codigo
}

/** What can be paid: whole pesos, or cents. Everything that is owed, offered or collected goes by it. */
export const roundMoney = (amount: Amount, currency?: string | null) =>
  round(amount, (currency || 'CLP') === 'CLP' ? 0 : 2)

/** Of invoices: "$12.500,00" and "UF 1,50", with two decimals in every currency. What is no number counts as 0. */
export function formatMonto(amount: Amount, currency?: string | null): string {
  const code = currency || 'CLP'
  return `${SYMBOLS[code] ?? `${code} `}${formatNumber(amount, '0,00', 2)}`
}

/** Of budgets, orders, expenses and cost centres: "$12.500", "US$12,50", "UF 12.345,50". */
export function formatMontoDocumento(amount: Amount, currency?: string | null, empty = '-'): string {
  const code = currency || 'CLP'
  return formatMoney(amount, code, { decimals: code === 'CLP' ? 0 : [2, 3], empty })
}
