/*
 * Pins down that lengths are cut to whole seconds and stop at "0:00", and that unreadable figures
 * count as 0.
 */
import { expect, it } from 'vitest'
import { callLength, countOf } from './figures'

it.each([
  [65, '1:05'],
  [3725, '62:05'],
  [125.7, '2:05'],
  ['59', '0:59'],
  [-4, '0:00'],
  [null, '0:00'],
  ['pronto', '0:00'],
])('%s seconds read %s', (seconds, text) => expect(callLength(seconds)).toBe(text))

it('counts what can be read', () => {
  expect([countOf('12'), countOf(3), countOf(undefined), countOf({}), countOf('x')]).toEqual([12, 3, 0, 0, 0])
})
