/*
 * Checks how attendance, schedule and shift code handle the awkward cases of time: nights across
 * midnight, missing values, unknown words and marks that outlive their day. Times are fixed texts
 * and the current moment is passed in as an argument, so the results don't depend on when the
 * tests run.
 */
import { expect, it, test } from 'vitest'
import { attendanceLook, beginOfDay, nextMarks, sinceLastExit } from '@/hr/model/attendance'
import { computeScheduleHours, daysNamed } from '@/hr/model/schedules'
import { shiftForm, shiftValidity } from '@/hr/model/shifts'

// Net hours are rounded before they are multiplied. From 08:30 to 18:00 less 45 minutes is 8.75,
// shown as 8.8, and five days make 44.0; the unrounded figure would give 43.8.
test.each([
  ['08:00', '17:00', 60, 5, '9.0', '8.0', '40.0'],
  ['22:00', '06:00', 45, 5, '8.0', '7.3', '36.5'],
  ['08:30', '18:00', 45, 5, '9.5', '8.8', '44.0'],
  ['08:00:59', '12:15', '', 6, '4.3', '4.3', '25.8'],
  ['09:00', '09:00', 0, 5, '0.0', '0.0', '0.0'],
  ['08:00', '10:03', 0, 0, '2.0', '2.0', '0.0'],
  ['08:00', '', 0, 5, 0, 0, 0],
])('from %s to %s with %s minutes of lunch on %s days', (from, until, lunch, days, ...hours) => {
  const times = { hora_entrada: from, hora_salida: until, duracion_colacion_minutos: lunch }
  // Compares by position, so the order of the keys that computeScheduleHours returns matters:
  // daily, net, weekly.
  expect(Object.values(computeScheduleHours(times, days))).toEqual(hours)
})

// Without a space after the comma the text stays one entry, and that entry begins like lunes only.
test.each([
  ['Lunes, Miércoles, Sábado', ['lunes', 'miercoles', 'sabado']],
  ['lunes,martes', ['lunes']],
  [null, []],
])('%s lights its days', (text, days) => expect(daysNamed(text)).toEqual(days))

test.each([
  [[], ['entrada']],
  [['entrada'], ['salida_colacion', 'salida']],
  [
    ['entrada', 'salida_colacion'],
    ['entrada_colacion', 'salida'],
  ],
  [['entrada', 'salida_colacion', 'entrada_colacion'], ['salida']],
  [['entrada', 'salida'], []],
])('after %s comes %s', (done, next) => expect(nextMarks(done)).toEqual(next))

// The word constructor exists on every ordinary object, so its row fails if a lookup takes
// inherited keys for known words.
test.each([
  ['justificado', 'day', { label: 'justificado' }],
  ['justificado', 'list', { label: 'Justificado' }],
  ['aprobado', 'history', { label: 'aprobado' }],
  ['pendiente', 'list', { label: 'Pendiente', tone: 'neutral' }],
  ['constructor', 'list', { label: 'constructor' }],
  ['', 'day', { label: 'N/A' }],
] as const)('%s reads on the %s screen', (value, screen, look) => {
  expect(attendanceLook(value, screen)).toEqual(look)
})

it('a shift holds to the end of its last day', () => {
  const shift = { activo: true, fecha_fin: '2025-03-07T00:00:00' }
  expect(shiftValidity(shift, '2025-03-07').label).toBe('Vigente')
  expect(shiftValidity(shift, '2025-03-08').label).toBe('Expirado')
  expect(shiftValidity({ ...shift, activo: false }, '2025-03-01').label).toBe('Inactivo')
  expect(shiftValidity({ activo: true }, '2025-03-01').label).toBe('Expirado')
  const stored = { id: 1, nombre: 'Norte', dias: [], hora_inicio: '08:00:00', ...shift }
  expect(shiftForm(stored)).toMatchObject({ color: '#3B82F6', hora_inicio: '08:00', fecha_fin: '2025-03-07' })
})

it('an exit that still waits ends its own day, and a long evening goes on', () => {
  const at = (tipo: string, momento: string) => ({ tipo, momento: `${momento}Z` })
  const evening = [at('entrada', '2025-03-06T11:30'), at('salida', '2025-03-06T21:30')]
  // One day that begins at 03:00Z; the later checks move the clock past its end while this value
  // stays the same.
  const jornada = { desde: '2025-03-06T03:00Z', hasta: '2025-03-07T03:00Z' }
  const left = (marks: typeof evening, now: string) =>
    sinceLastExit(marks, beginOfDay(jornada, Date.parse(`${now}Z`)))
  expect(left(evening, '2025-03-06T22:00')).toEqual(evening)
  expect(left(evening, '2025-03-07T11:30')).toEqual([])
  // Without an exit the entry is kept, although the day ended an hour before, at 03:00Z.
  expect(left(evening.slice(0, 1), '2025-03-07T04:00')).toEqual(evening.slice(0, 1))
  // The device has shown the same page for two days.
  const next = [at('entrada', '2025-03-07T11:30'), at('salida', '2025-03-07T21:30')]
  expect(left([...evening, ...next], '2025-03-07T22:00')).toEqual(next)
  expect(left([...evening, ...next], '2025-03-08T11:30')).toEqual([])
})
