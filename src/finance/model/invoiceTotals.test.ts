/*
 * Checks the sums of an invoice, its further taxes and the plan of its instalments.
 */
import { expect, it } from 'vitest'
import { followingTaxes, instalments, invoiceTotals, taxTotal } from '@/finance/model/invoiceTotals'

/**
 * The first line's 10% wins over its 50 and leaves 180; the second's 0% lets the 50 count and
 * leaves 150. Together they make the subtotal of 330.
 */
const lines = [
  { cantidad: 2, precio_unitario: 100, descuento_porcentaje: 10, descuento_monto: 50 },
  { cantidad: 2, precio_unitario: 100, descuento_porcentaje: 0, descuento_monto: 50 },
]

it.each([
  [{ descuento_global_monto: 30, impuesto_porcentaje: 19 }, [330, 30, 57, 357]],
  [
    { descuento_global_porcentaje: 10, descuento_global_monto: 30, impuesto_porcentaje: 0 },
    [330, 33, 0, 297],
  ],
  [{}, [330, 0, 62.7, 392.7]],
])('adds up with %j', (terms, [subtotal, discount, tax, total]) => {
  expect(invoiceTotals({ items: lines, ...terms })).toEqual({
    subtotal,
    descuento_global_monto: discount,
    impuesto_monto: tax,
    impuesto_adicional_monto: 0,
    total,
  })
})

// 15% of 0.1 is 0.015, a half that has to go up to 0.02.
it.each([
  [1000, 3.5, 35],
  [1234.56, 2.5, 30.86],
  [0.1, 15, 0.02],
])('%d at %d%% is %d', (base, rate, total) => expect(taxTotal(base, rate)).toBe(total))

it('a tax on all that was sold follows what is sold now, and one that was typed otherwise stays', () => {
  // 900 is 1000 less the discount of 100, and 3% of it is 27, so this tax moves to the new net of
  // 300. A total of 20 doesn't match and is left alone.
  const tax = { tipo: 6, regimen: 1, base_imponible: 900, alicuota: 3, total: 27 }
  const typed = { ...tax, total: 20 }
  const before = { subtotal: 1000, descuento_global_monto: 100, tributos: [tax, typed] }
  expect(followingTaxes(before, { subtotal: 300, descuento_global_monto: 0 })).toEqual([
    { ...tax, base_imponible: 300, total: 9 },
    typed,
  ])
})

it('spreads a total over months, and says how many more there are', () => {
  const plan = { tipo_compra: 'cuotas', numero_cuotas: 3, fecha_vencimiento: '2025-01-31', total: 300 }
  // 31 February rolls over to 3 March, yet the third day is counted from January again and falls
  // on the 31st.
  expect(instalments(plan).rows.map(({ fecha, monto }) => [fecha, monto])).toEqual([
    ['2025-01-31', 100],
    ['2025-03-03', 100],
    ['2025-03-31', 100],
  ])
  expect(instalments({ ...plan, numero_cuotas: 100 })).toMatchObject({ rows: { length: 60 }, left: 40 })
  expect(instalments({ ...plan, tipo_compra: 'contado' }).rows).toEqual([])
  // On credit there is one payment, whatever `numero_cuotas` says.
  expect(instalments({ ...plan, tipo_compra: 'credito' }).rows).toHaveLength(1)
})
