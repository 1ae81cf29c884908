import { useState } from 'react'

/**
 * For the hint of a document's currency: what somebody has typed stays the same number in another one, and nobody means
 * 150.000 UF. Silent again once one of the prices was looked after.
 */
export function useTypedPrices(currency: string, prices: readonly string[]): string | undefined {
  const present = prices.filter(price => Number(price) !== 0).join(' ')
  // Noted when the currency changes, and not with each letter: a long form would be drawn twice for it.
  const [last, setLast] = useState({ currency, typedIn: currency, prices: present })
  const isUntouched = last.prices === present
  if (last.currency !== currency)
    setLast({ currency, typedIn: isUntouched ? last.typedIn : last.currency, prices: present })
  return present && isUntouched && last.typedIn !== currency
    ? `Los montos que escribiste eran en ${last.typedIn}: revísalos.`
    : undefined
}
