/*
 * Checks how a row's cost is found from its fields, and how the lists of an expense add up.
 */
import { expect, it } from 'vitest'
import { listedTotal, rowTotal } from '@/finance/model/rowTotal'

// An empty quantity counts as missing, so the price stands alone: 700, not 0 × 700.
it.each([
  [{ cantidad: 3, precio_unitario: 1500 }, 4500],
  [{ cantidad: 2, valor_unitario: '800' }, 1600],
  [{ cantidad: 4, monto: 900 }, 900],
  [{ cantidad: '', precio: 700 }, 700],
  [{ detalle: 'Taxi', costo: 4500 }, 4500],
  [{ detalle: 'Sin monto' }, 0],
])('a row %j costs %d', (row, total) => expect(rowTotal(row)).toBe(total))

it('adds up all lists of an expense, and nothing else', () => {
  expect(listedTotal({ tramos: [{ monto: 1000 }, { monto: 500.5 }], km: 80, notas: 'monto 9' })).toBe(1500.5)
})
