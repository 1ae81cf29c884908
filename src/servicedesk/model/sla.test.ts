/*
 * Pins the wording of durations and deadlines, with the edges at zero and just past the limit.
 */
import { expect, it } from 'vitest'
import { inHours, slaWords } from './sla'

it.each([
  [0, '—'],
  [45, '45m'],
  [120, '2h'],
  [135, '2h 15m'],
])('writes %i minutes as %s', (minutes, words) => {
  expect(inHours(minutes)).toBe(words)
})

// With the limit at 60, 90 minutes are 30 late, and 0 minutes are raised to 1m.
it.each([
  [{ minutos: 0, terminado: true, vence: null }, 'En plazo: 1m'],
  [{ minutos: 61, terminado: true, vence: null }, 'Fuera de plazo: 1h 1m'],
  [{ minutos: 90, terminado: false, vence: '2025-03-07T12:00:00Z' }, 'Vencido hace 30m'],
  [{ minutos: 15, terminado: false, vence: null }, 'En pausa, quedan 45m'],
  [{ minutos: 60, terminado: false, vence: '2025-03-07T12:00:00Z' }, 'Vence el 07-03-2025'],
])('says of an hour: %o', (time, words) => {
  expect(slaWords({ limite: 60, ...time }).text).toMatch(words)
})
