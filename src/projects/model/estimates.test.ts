/*
 * Pins down the arithmetic of estimates with small, hand-checked amounts: totals, the
 * month-by-month projection, slices, written amounts and the bounds of typed numbers.
 */
import { expect, test } from 'vitest'
import {
  countOf,
  formatEstimateAmount,
  grandTotal,
  monthsOf,
  projectionOf,
  slicesOf,
  totalsOf,
} from '@/projects/model/estimates'

/**
 * The price is text, as a form field may leave it. Spread over twelve months, 1,200,000 makes
 * 100,000 a month.
 */
const yearly = {
  recursos_humanos: [],
  infraestructura: [{ item: 'Licencia', cantidad: 1, precio_unitario: '1200000', frecuencia_pago: 'anual' }],
  implementacion: [],
}

test('what is paid once a year counts each month, and falls into its last one', () => {
  const totals = totalsOf(yearly)
  const year = projectionOf(yearly, 12)
  expect(totals).toMatchObject({ infra: 100_000, mensual: 100_000 })
  expect(year.map(({ infraestructura }) => infraestructura)).toEqual([...Array(11).fill(0), 1_200_000])
  expect(year.at(-1)!.acumulado).toBe(grandTotal(totals, 12))
  // Ten months never reach the payment in month 12, so the projection stays at 0, while the grand
  // total still counts ten shares of 100,000.
  expect(projectionOf(yearly, 10).at(-1)!.acumulado).toBe(0)
  expect(grandTotal(totals, 10)).toBe(1_000_000)
})

test('people cost their salary by the factor of the company; installing is paid in the first month', () => {
  const lines = {
    recursos_humanos: [{ cargo: 'Jefa', sueldo_liquido: 1_000_000, costo_empresa: '1.8', cantidad: 2 }],
    infraestructura: [],
    implementacion: [{ item: 'Servidor', descripcion: '', cantidad: '', precio_unitario: 500_000 }],
  }
  // 1,000,000 × 1.8 × 2 people is 3,600,000. The server has no quantity typed and counts as one.
  expect(totalsOf(lines)).toMatchObject({ rrhh: 3_600_000, impl: 500_000 })
  // Without a factor the salary counts once, which leaves 1,000,000 × 2.
  expect(
    totalsOf({ ...lines, recursos_humanos: [{ ...lines.recursos_humanos[0]!, costo_empresa: '' }] }).rrhh,
  ).toBe(2_000_000)
  expect(projectionOf(lines, 2)).toMatchObject([
    { implementacion: 500_000, total: 4_100_000, acumulado: 4_100_000 },
    { implementacion: 0, total: 3_600_000, acumulado: 7_700_000 },
  ])
  // Only two slices come back, because infrastructure costs nothing here and is dropped.
  expect(slicesOf(totalsOf(lines), 2).map(({ value }) => value)).toEqual([7_200_000, 500_000])
})

// The last row shows that an unknown currency is written with the sign of the peso.
test.each([
  [1_500_000, 'CLP', '$ 1.500.000'],
  [12.5, 'UF', 'UF 12,5'],
  [1234.567, 'USD', 'US$ 1.234,57'],
  ['x', 'CLP', '—'],
  [3, 'EUR', '$ 3'],
])('%s in %s is written %s', (value, currency, text) => {
  expect(formatEstimateAmount(value, currency)).toBe(text)
})

test('what was typed becomes a whole number within its bounds', () => {
  expect([countOf(''), countOf('2.7'), countOf(-3)]).toEqual([1, 2, 1])
  // Zero months means the usual 12, not the minimum of 1; 999 is cut to 120.
  expect([monthsOf(''), monthsOf(0), monthsOf(999), monthsOf('3')]).toEqual([12, 12, 120, 3])
})
