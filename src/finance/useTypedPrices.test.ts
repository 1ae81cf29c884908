/*
 * Takes useTypedPrices through a series of currencies and prices within one mounted hook.
 */
import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useTypedPrices } from '@/finance/useTypedPrices'

it('names the currency in which the prices were typed, until one of them is looked after', () => {
  const { result, rerender } = renderHook(([currency, price]) => useTypedPrices(currency!, [price!]), {
    initialProps: ['CLP', '0'],
  })
  // Reduces the hint to the currency it names, or to undefined when there is no hint.
  const says = (currency: string, price: string) => {
    rerender([currency, price])
    return result.current?.match(/en (\w+):/)?.[1]
  }
  // The order counts, since each call starts from the state the last one left. 150000 typed in CLP
  // is pointed out under UF and USD, but not back in CLP; changing it to 4 under UF makes UF the
  // currency named next.
  expect([
    says('UF', '0'),
    says('CLP', '0'),
    says('CLP', '150000'),
    says('UF', '150000'),
    says('USD', '150000'),
    says('CLP', '150000'),
    says('UF', '150000'),
    says('UF', '4'),
    says('CLP', '4'),
  ]).toEqual([undefined, undefined, undefined, 'CLP', 'CLP', undefined, 'CLP', undefined, 'UF'])
})
