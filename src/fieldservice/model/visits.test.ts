/*
 * Checks how stored visits are read, numbered and compared before and after a closing.
 */
import { expect, test } from 'vitest'
import { lacksVisit, visitNumber, visitsOf } from '@/fieldservice/model/visits'

// The last column is the expected count. The text "null" parses without error, yet holds no list.
test.each([
  ['a list', [{ resultado: 'exitoso' }], 1],
  ['the stored form', { visitas: [{}, {}] }, 2],
  ['its text', '{"visitas":[{},{},{}]}', 3],
  ['the text "null"', 'null', 0],
  ['no JSON', 'visita 1', 0],
  ['nothing', undefined, 0],
  ['entries that are no visits', [null, 7, {}], 1],
])('reads visits from %s', (_, stored, count) => {
  expect(visitsOf(stored)).toHaveLength(count)
})

// `map` passes the index as the place, so the second visit gets 1 + 1 = 2.
test('visits without a number count by their place', () => {
  expect([{ numero_visita: 5 }, {}].map(visitNumber)).toEqual([5, 2])
})

// A missing history or ticket proves nothing, hence false.
test('an answer without the visit that has just ended says that it was refused', () => {
  const before = { id: 7, historial_visitas: [{}] }
  expect(lacksVisit(before, { id: 7, historial_visitas: { visitas: [{}] } })).toBe(true)
  expect(lacksVisit(before, { id: 7, historial_visitas: [{}, {}] })).toBe(false)
  expect(lacksVisit(before, { id: 7 })).toBe(false)
  expect(lacksVisit(before, undefined)).toBe(false)
})
