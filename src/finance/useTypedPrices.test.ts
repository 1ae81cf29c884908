import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { useTypedPrices } from '@/finance/useTypedPrices'

it('reminds of prices that were typed in another currency until one of them is looked after', () => {
  const { result, rerender } = renderHook(({ currency, prices }) => useTypedPrices(currency, prices), {
    initialProps: { currency: 'CLP', prices: ['0'] },
  })
  const hint = (currency: string, prices: string[]) => {
    rerender({ currency, prices })
    return result.current
  }
  expect(hint('USD', ['0'])).toBeUndefined()
  expect(hint('CLP', ['0', '150000'])).toBeUndefined()
  expect(hint('UF', ['0', '150000'])).toContain('CLP')
  expect(hint('CLP', ['0', '150000'])).toBeUndefined()
  expect(hint('UF', ['0', '150000'])).toContain('CLP')
  expect(hint('UF', ['0', '3.75'])).toBeUndefined()
})
