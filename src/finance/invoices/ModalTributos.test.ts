/*
 * Expects a tax as a percentage of its base, rounded to cents.
 */
import { expect, it } from 'vitest'
import { taxTotal } from '@/finance/invoices/ModalTributos'

it.each([
  [1000, 3.5, 35],
  [1234.56, 2.5, 30.86],
  [0.1, 15, 0.02],
])('%d at %d%% is %d', (base, rate, total) => expect(taxTotal(base, rate)).toBe(total))
