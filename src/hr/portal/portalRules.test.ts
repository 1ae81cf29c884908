/*
 * Checks the portal helpers and the card excerpt with fixed inputs, mostly on both sides of the
 * values where an answer changes.
 */
import { expect, it } from 'vitest'
import { plainExcerpt } from '@/hr/model/excerpt'
import { birthdayGroups, formatCountdown, greetingByHour, withScheme } from '@/hr/portal/portalRules'

it.each([
  [4, 'Buenas noches'],
  [5, 'Buenos días'],
  [11, 'Buenos días'],
  [12, 'Buenas tardes'],
  [18, 'Buenas tardes'],
  [19, 'Buenas noches'],
])('at %i it says %s', (hour, greeting) => expect(greetingByHour(hour)[0]).toBe(greeting))

/**
 * A fixed instant handed in as the present, so the countdowns come out the same whenever the tests
 * run.
 */
const NOW = Date.parse('2025-03-07T12:00:00Z')

// Thirty seconds are still more than zero and round down to "0h 0m", while no time left gives
// null. A text that is no date ends in the same null.
it.each([
  ['2025-03-08T14:30:00Z', '1d 2h'],
  ['2025-03-07T15:05:00Z', '3h 5m'],
  ['2025-03-07T12:00:30Z', '0h 0m'],
  ['2025-03-07T12:00:00Z', null],
  ['mañana', null],
])('until %s there are %s', (start, left) => expect(formatCountdown(start, NOW)).toBe(left))

it('parts the birthdays of the month as seen from the 20th', () => {
  // Seen from the 20th, the 27th is 7 days ahead and still in the week, the 28th is 8 ahead, and
  // the 3rd, at -17, has gone by.
  const entries = [20, 21, 27, 28, 3].map(dia => ({ id: dia, nombre: '', dia, cumple_hoy: dia === 20 }))
  const { today, week, rest } = birthdayGroups(entries, 20)
  expect([today, week, rest].map(group => group.map(({ dia }) => dia))).toEqual([[20], [21, 27], [28, 3]])
})

it.each([
  ['intranet.cl', 'https://intranet.cl'],
  ['httpbin.org', 'https://httpbin.org'],
  ['Https://intranet.cl', 'Https://intranet.cl'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
])('%s becomes %s', (typed, stored) => expect(withScheme(typed)).toBe(stored))

it('a card says what the item says, without its tags', () => {
  expect(plainExcerpt({ contenido: '<p>Ventas &amp; <b>Bodega</b> &#225;gil</p>' })).toBe(
    'Ventas & Bodega ágil',
  )
  expect(plainExcerpt({ contenido: 'x'.repeat(140) })).toHaveLength(100)
})
