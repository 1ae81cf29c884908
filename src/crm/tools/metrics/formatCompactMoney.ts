import { formatNumber } from '@/lib/format'

/** "$1.3M", "$2K", "$450": for figures that are read at a glance. */
export function formatCompactMoney(amount: number | null | undefined): string {
  if (!amount) return '$0'
  // In tenths of a million, so that a half goes up whatever its binary form is.
  if (amount >= 1_000_000) return `$${(Math.round(amount / 100_000) / 10).toFixed(1)}M`
  if (amount >= 1_000) return `$${Math.round(amount / 1_000)}K`
  return `$${formatNumber(Math.round(amount))}`
}
