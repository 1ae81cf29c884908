/*
 * Takes an amount of 1000 through discount, net, VAT and total, then tries the edges.
 */
import { expect, test } from 'vitest'
import {
  discountOf,
  netOf,
  payable,
  percentageOf,
  VAT_RATES,
  vatOn,
  voucherTotal,
} from '@/finance/model/voucher'

test('one net carries discount, VAT and total', () => {
  const discount = discountOf(1000, 10)
  expect([discount, netOf(1000, discount), vatOn(netOf(1000, discount), VAT_RATES[0])]).toEqual([
    100, 900, 189,
  ])
  expect([percentageOf(1000, 333.33), netOf(1000, 333.33)]).toEqual([33.33, 666.67])
  // 1000 − 1200 would be −200, but a net stops at 0.
  expect(netOf(1000, 1200)).toBe(0)
  expect(voucherTotal(900, { iva_21: 189, imp_internos: '10.5', percepciones_iibb: null })).toBe(1099.5)
  // A `subtotal_gravado` above 0 takes the place of `monto`: 900 + 189.
  expect(payable({ monto: 1000, subtotal_gravado: 900, iva_21: 189 })).toBe(1089)
  expect(payable({ monto: 1000 })).toBe(1000)
})
