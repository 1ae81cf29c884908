import { useState } from 'react'

/**
 * For the hint of a document's currency: what somebody has typed stays the same number in another one, and nobody means
 * 150.000 UF. Silent again once one of the prices was looked after.
 */
export function useTypedPrices(currency: string, prices: readonly string[]): string | undefined {
  const present = prices.filter(price => Number(price) !== 0).join(' ')
  const [typed, setTyped] = useState({ currency, prices: present })
  if (typed.prices !== present) setTyped({ currency, prices: present })
  return present && typed.currency !== currency
    ? `Los montos que escribiste eran en ${typed.currency}: revísalos.`
    : undefined
}
