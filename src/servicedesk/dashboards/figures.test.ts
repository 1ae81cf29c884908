/*
 * Compares the figure formatters with the exact text they must give, including missing amounts, a
 * whole of zero and a blank name.
 */
import { expect, it } from 'vitest'
import {
  axisDay,
  firstWord,
  millions,
  money,
  percent,
  share,
  thousands,
} from '@/servicedesk/dashboards/figures'

// The formatters run while this table is built, so each row already holds finished text when its
// test starts.
it.each([
  [money(-1500), '$-1.500'],
  [money(null), '$0'],
  [money(12.5), '$12,5'],
  [percent(7), '7.0%'],
  [percent(undefined), '0.0%'],
  [share(250_000, 1_000_000), '25.0'],
  [share(5, 0), '0'],
  [share(5, 0, { none: '0.0' }), '0.0'],
  [share(40_000, 100_000, { decimals: 0 }), '40'],
  [millions(1_234_567, 2), '$1.23M'],
  [thousands(12_400), '$12K'],
  [axisDay('2025-01-15'), '15/1'],
  [firstWord('Sebastián Ñancupil Rayo'), 'Sebastián'],
  [firstWord(''), 'N/A'],
])('writes %s as people at the desk read it', (text, expected) => {
  expect(text).toBe(expected)
})
