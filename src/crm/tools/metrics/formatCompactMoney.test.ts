/*
 * Pins the thresholds and rounding of two money formats that differ on purpose-built cases such as
 * zero and 1,500.
 */
import { expect, it } from 'vitest'
import { formatRevenue } from '@/crm/prospecting/apollo'
import { formatCompactMoney } from '@/crm/tools/metrics/formatCompactMoney'

// The unit is picked before rounding, hence "$1000K" for 999,999. 1,150,000 is 11.5 tenths of a
// million, rounded to 12: "$1.2M".
it.each([
  [null, '$0'],
  [450.4, '$450'],
  [999, '$999'],
  [1_500, '$2K'],
  [999_999, '$1000K'],
  [1_000_000, '$1.0M'],
  [1_150_000, '$1.2M'],
  [12_340_000, '$12.3M'],
])('%s is %s', (amount, text) => expect(formatCompactMoney(amount)).toBe(text))

it.each([
  [0, '-'],
  [999, '$999'],
  [1_500, '$1.5K'],
  [2_500_000, '$2.5M'],
  [3_000_000_000, '$3.0B'],
])('a revenue of %s is %s', (amount, text) => expect(formatRevenue(amount)).toBe(text))
