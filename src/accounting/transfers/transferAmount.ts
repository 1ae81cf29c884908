/*
 * Turns typed text into a number and its written form, or into the first complaint that applies.
 */
import { readNumber } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'

/** What a typed amount sends, in words to check before it goes: "$1.500.000 CLP". */
export function readTransferAmount(
  text: string,
  currency: string,
): { amount: number; shown: string } | { error: string } {
  const amount = readNumber(text)
  if (amount === null) return { error: 'Escribe un monto, como 1.500.000' }
  if (amount <= 0) return { error: 'El monto tiene que ser mayor que 0' }
  const decimals = currency === 'CLP' ? 0 : 2
  // Compares the amount with itself rounded: 15000.5 in CLP is off by 0.5 and refused, 12.5 in USD
  // is unchanged. The tolerance absorbs floating-point noise.
  if (Math.abs(amount - Number(amount.toFixed(decimals))) > 1e-9)
    return { error: decimals ? 'El monto admite dos decimales' : 'Los pesos no llevan decimales' }
  // The amount goes back as read, not rounded.
  return { amount, shown: `$${formatNumber(amount)} ${currency}` }
}
