import { expect, it } from 'vitest'
import { instalments, invoiceTotals } from '@/finance/model/invoiceTotals'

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
    total,
  })
})

it('spreads a total over months, and says how many more there are', () => {
  const plan = { tipo_compra: 'cuotas', numero_cuotas: 3, fecha_vencimiento: '2025-01-31', total: 300 }
  expect(instalments(plan).rows.map(({ fecha, monto }) => [fecha, monto])).toEqual([
    ['2025-01-31', 100],
    ['2025-03-03', 100],
    ['2025-03-31', 100],
  ])
  expect(instalments({ ...plan, numero_cuotas: 100 })).toMatchObject({ rows: { length: 60 }, left: 40 })
  expect(instalments({ ...plan, tipo_compra: 'contado' }).rows).toEqual([])
  expect(instalments({ ...plan, tipo_compra: 'credito' }).rows).toHaveLength(1)
})
