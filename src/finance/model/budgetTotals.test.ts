/*
 * Checks the sums of budgets and proformas, the tax rate worked out from a stored total, and the
 * day on which an offer lapses.
 */
import { expect, test } from 'vitest'
import { budgetTotals, expiryDate, storedTerms } from '@/finance/model/budgetTotals'

test('the discount comes before the tax, and a line has its own tax beside it', () => {
  // The nets are 1800 and 200, so 10% off leaves 1800: the tax at 19% is 342, and 5% of the second
  // line's full 200 adds 10.
  const items = [
    { cantidad: 2, precio_unitario: 1000, descuento_porcentaje: 10 },
    { cantidad: '1', precio_unitario: '200', impuesto_adicional_porcentaje: 5 },
  ]
  expect(
    budgetTotals({ moneda: 'CLP', items, descuento_global_porcentaje: 10, impuesto_porcentaje: 19 }),
  ).toEqual({
    subtotal: 2000,
    descuento_global_monto: 200,
    impuesto_monto: 352,
    total: 2152,
  })
})

test('what came with nothing but its total keeps it when it is edited', () => {
  const items = [{ cantidad: 1, precio_unitario: 253_000 }]
  expect(storedTerms({ moneda: 'CLP', items, total: 301_070 })).toEqual({
    impuesto_porcentaje: 19,
    subtotal: 253_000,
    descuento_global_monto: 0,
    impuesto_monto: 48_070,
  })
  // A total equal to the untaxed sum means a rate of 0, not a fallback to 19.
  expect(storedTerms({ moneda: 'CLP', items, total: 253_000 }).impuesto_porcentaje).toBe(0)
})

test('an expiry counts whole days and needs both of its parts', () => {
  expect(expiryDate('2027-01-31', 30)).toBe('2027-03-02')
  expect(expiryDate('2027-01-31', '30.5')).toBe('2027-03-02')
  expect([expiryDate('', 30), expiryDate('2027-01-31', '')]).toEqual(['', ''])
})
