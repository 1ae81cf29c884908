/*
 * Checks how `withAmount` carries a change of amount or discount over to the net and the VAT. Each
 * case gives the fields before, the change and the part of the result that matters.
 */
import { expect, it } from 'vitest'
import { withAmount } from '@/finance/expenses/ArgentineExpenseFields'
import { type ExpenseFields, fieldsOf } from '@/finance/expenses/expenseFields'
import { VAT_RATES } from '@/finance/model/voucher'

const [at21] = VAT_RATES
/**
 * Starts from a blank expense, so a case names only the fields it depends on.
 */
const fields = (more: Partial<ExpenseFields>) => ({ ...fieldsOf(), ...more })

// In the first case 10% of 1000 is 100, which leaves a net of 900 and 21% VAT of 189. When the
// amount doubles, the discount of 333.33 stays and its percentage drops to 16.67.
it.each([
  [
    'a percentage',
    { monto: '1000' },
    { descuento_porcentaje: '10' },
    { descuento_monto: '100', subtotal_gravado: '900', iva_21: '189' },
  ],
  [
    'an amount',
    { monto: '1000' },
    { descuento_monto: '333.33' },
    { descuento_porcentaje: '33.33', subtotal_gravado: '666.67' },
  ],
  [
    'more than there is',
    { monto: '1000', iva_21: '210' },
    { descuento_monto: '1200' },
    { subtotal_gravado: '', iva_21: '' },
  ],
  [
    'another amount, with a discount that stays',
    { monto: '1000', descuento_monto: '333.33', descuento_porcentaje: '33.33' },
    { monto: '2000' },
    { descuento_porcentaje: '16.67', subtotal_gravado: '1666.67' },
  ],
  ['no amount for a moment', { monto: '1000', iva_21: '210' }, { monto: '' }, { iva_21: '210' }],
  [
    'a discount beside a typed net',
    { monto: '', subtotal_gravado: '900', iva_21: '189' },
    { descuento_porcentaje: '10' },
    { descuento_monto: '100' },
  ],
] as const)('%s', (_name, before, changes, after) => {
  // With no amount before or in the change, the result must not mention the net at all, or it
  // would overwrite the typed 900.
  const result = withAmount(fields(before), changes, [at21])
  expect(result).toMatchObject(after)
  if (!('monto' in changes) && !before.monto) expect(result).not.toHaveProperty('subtotal_gravado')
})
