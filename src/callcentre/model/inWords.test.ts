/*
 * Checks that parts left at `*` go unsaid, and that text without the four parts gives undefined
 * instead of a guess.
 */
import { expect, test } from 'vitest'
import { intervalInWords } from './inWords'

test.each([
  ['09:00-18:30,mon-fri,*,*', 'lunes a viernes, 09:00 a 18:30'],
  ['10:00-14:00,sat,*,*', 'sábado, 10:00 a 14:00'],
  ['*,*,18-19,sep', '18 a 19 de septiembre'],
  ['*,*,*,*', 'Siempre'],
  ['Horario propio', undefined],
  [null, undefined],
])('%s is said as %s', (interval, words) => {
  expect(intervalInWords(interval)).toBe(words)
})
