import { type Amount, formatMoney, formatNumber } from '@/lib/format'

/** "$1.234,5": as many decimals as there are, and nothing counts as zero. */
export const money = (amount: Amount): string => formatMoney(amount, 'CLP', { decimals: [0, 3], empty: '$0' })

export const count = (amount: Amount): string => formatNumber(amount, '0')

/** "12.5%" */
export const percent = (value: number | null | undefined): string => `${(value ?? 0).toFixed(1)}%`

/** "12.5" of a whole, or `none` where there is no whole. */
export const share = (part: number, whole: number, { decimals = 1, none = '0' } = {}): string =>
  whole > 0 ? ((part / whole) * 100).toFixed(decimals) : none

/** "$1.23M" */
export const millions = (amount: number | null | undefined, decimals = 1): string =>
  `$${((amount ?? 0) / 1_000_000).toFixed(decimals)}M`

/** "$12K" */
export const thousands = (amount: number): string => `$${(amount / 1000).toFixed(0)}K`

/** "15/1" of "2025-01-15", whatever the device's clock says. */
export function axisDay(fecha: string): string {
  const [, month, day] = fecha.split('-').map(Number)
  return month && day ? `${day}/${month}` : fecha
}

export const firstWord = (name: string | null | undefined): string => name?.trim().split(/\s/)[0] || 'N/A'

export const COLOURS = {
  primary: 'var(--color-primary)',
  green: '#059669',
  blue: '#2563eb',
  amber: '#d97706',
  red: '#e11d48',
  purple: '#7c3aed',
  indigo: '#4f46e5',
  slate: '#64748b',
  cyan: '#0891b2',
} as const
export type Colour = keyof typeof COLOURS
