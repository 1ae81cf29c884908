/*
 * Pins down how figures are shortened and derived, above all at the edges: thresholds, empty
 * values, ties and rounding.
 */
import { expect, it } from 'vitest'
import { fmt, frtTrend, kindsOf, peakHour } from '@/messaging/metrics/figures'

it.each([
  [999, '999'],
  [1000, '1.0K'],
  [12_345, '12.3K'],
  [2_500_000, '2.5M'],
  [0, '0'],
  [null, '0'],
  ['', '0'],
  [Number.NaN, '0'],
])('writes %s as %s', (value, text) => expect(fmt(value)).toBe(text))

it('derives the peak hour, the order of kinds and the trend in minutes', () => {
  // Hours 1 and 2 tie at 9, and the earlier one is expected.
  expect(peakHour({ actividad_por_hora: [1, 9, 9] })).toEqual({ hour: 1, count: 9 })
  expect(peakHour({})).toBeUndefined()
  // Audio and image tie at 2 and must keep their order, which the stable sort ensures.
  const kinds = kindsOf({ mensajes_por_tipo: { audio: 2, text: 9, image: 2 } })
  expect(kinds.map(({ name }) => name)).toEqual(['text', 'audio', 'image'])
  // Seconds go in: 95 / 60 rounds to 2 minutes, 20 / 60 to 0.
  const tendencia_diaria = [{ fecha: '2025-03-07', promedio: 95, mediana: 20, muestras: 3 }]
  expect(frtTrend({ tiempos_respuesta: { tendencia_diaria } })).toEqual([
    { fecha: '03-07', promedio: 2, mediana: 0, muestras: 3 },
  ])
})
