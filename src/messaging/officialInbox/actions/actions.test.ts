/*
 * Checks the edges of two calculations, the level of a writing window and the moment a snooze
 * preset ends; both take the present as an argument, so no clock is faked.
 */
import { expect, it } from 'vitest'
import { SNOOZE_PRESETS } from '@/messaging/inbox/snoozeTimes'
import { windowLevel } from '@/messaging/officialInbox/actions/ventana'

const NOW = Date.parse('2025-03-05T12:00:00Z')
const HOUR = 3600

// The cases sit on the boundaries: exactly six hours is still `verde`, one second less is
// `amarillo`, and zero is already past.
it.each([
  [6 * HOUR, 'verde', '6h 0m'],
  [6 * HOUR - 1, 'amarillo', '5h 59m'],
  [2 * HOUR - 1, 'rojo', '1h 59m'],
  [90, 'rojo', '1m 30s'],
  [59, 'rojo', '59s'],
  [0, 'expirada', undefined],
  [-HOUR, 'expirada', undefined],
])('says what %i seconds mean', (seconds, level, left) => {
  const ventana_expira = new Date(NOW + seconds * 1000).toISOString()
  expect(windowLevel({ ventana_activa: true, ventana_expira }, NOW)).toEqual({ level, left })
  // The flag outweighs the date: even with six hours left, an inactive window is expired.
  expect(windowLevel({ ventana_activa: false, ventana_expira }, NOW).level).toBe('expirada')
})

it('takes an expiry that nobody can read for past', () => {
  expect(windowLevel({ ventana_activa: true, ventana_expira: 'mañana' }, NOW).level).toBe('expirada')
})

// Times without a zone are read as local on both sides. From Monday the 3rd at 8:00 the next
// Monday is the 10th, not an hour later; from Sunday the 9th it is the following day.
it.each([
  ['Mañana 9:00', '2025-03-05T23:59:00', '2025-03-06T09:00:00'],
  ['Próximo lunes', '2025-03-03T08:00:00', '2025-03-10T09:00:00'],
  ['Próximo lunes', '2025-03-09T20:00:00', '2025-03-10T09:00:00'],
  ['3 horas', '2025-03-05T23:10:20', '2025-03-06T02:10:20'],
])('puts aside until “%s” from %s', (label, now, until) => {
  const preset = SNOOZE_PRESETS.find(one => one.label === label)!
  expect(preset.at(new Date(now))).toEqual(new Date(until))
})
