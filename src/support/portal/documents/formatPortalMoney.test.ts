/*
 * Pins the rounding of formatPortalMoney, its way with a code Intl refuses, and its dash for a
 * missing amount.
 */
import { expect, test } from 'vitest'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'

test.each([
  [1234567.6, 'CLP', '$1.234.568'],
  [1234567.6, 'USD', 'US$1.234.568'],
  ['38.5', 'UF', '38,5 UF'],
  [null, 'CLP', '-'],
  [0, null, '$0'],
])('%s in %s reads %s', (amount, currency, expected) => {
  // Drops the no-break space Intl may put beside a currency sign; the plain space before UF stays.
  expect(formatPortalMoney(amount, currency).replace(/\u00a0/g, '')).toBe(expected)
})
