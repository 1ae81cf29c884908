/*
 * Checks how typed amounts are read, covering accepted forms and refusals.
 */
import { expect, it } from 'vitest'
import { readTransferAmount } from '@/accounting/transfers/transferAmount'

// Most refusals ask only for some message; the decimals case also checks its wording, to prove
// which rule refused it.
it.each([
  ['1.500.000', 'CLP', { amount: 1_500_000, shown: '$1.500.000 CLP' }],
  ['150.000', 'CLP', { amount: 150_000, shown: '$150.000 CLP' }],
  ['12,5', 'USD', { amount: 12.5, shown: '$12,5 USD' }],
  ['1.50.000', 'CLP', { error: expect.any(String) }],
  ['15000.50', 'CLP', { error: expect.stringContaining('decimales') }],
  ['0', 'CLP', { error: expect.any(String) }],
  ['-5', 'CLP', { error: expect.any(String) }],
])('reads %s %s', (text, currency, result) => {
  expect(readTransferAmount(text, currency)).toEqual(result)
})
