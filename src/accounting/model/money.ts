import { type Amount, formatNumber } from '@/lib/format'

/** Up to here hundredths stay exact, in every sum that a company can reach. */
export const MOST = 999_999_999_999.99

/** The books add up whole hundredths: 0.1 and 0.2 make 0.3, however many lines there are. */
export const hundredths = (amount: Amount): number => Math.round(Number(amount ?? 0) * 100)

export const fromHundredths = (value: number): number => value / 100

/** "1.234.567,50", with the hundredths that every entry has. */
export const formatAmount = (amount: Amount, empty = '—') => formatNumber(amount, empty, 2)

/** Exact to the last hundredth; what is missing counts as 0. */
export function sumOf(amounts: readonly Amount[]): number {
  let total = 0
  for (const amount of amounts) total += hundredths(amount)
  return fromHundredths(total)
}
