// @vitest-environment node
import { expect, test } from 'vitest'
import type { AttendanceMarkKind } from '@/hr/model/attendance'
import { momentOf } from '../../core/days'
import { nationalHolidays } from './holidays'
import { dayFigures, dutyUnder, hoursFrom, workdayOf } from './workday'

const WEEK = ['lunes', 'martes', 'miercoles', 'jueves', 'viernes']
/**
 * From 08:30 to 18:00 are 9.5 hours, less 60 minutes of lunch: 8.5 are due, beyond which overtime
 * begins.
 */
const day = {
  id: 1,
  nombre: 'Oficina',
  es_rotativo: false,
  es_nocturno: false,
  activo: true,
  hora_entrada: '08:30',
  hora_salida: '18:00',
  duracion_colacion_minutos: 60,
  dias_laborales: WEEK,
}
const night = { ...day, hora_entrada: '22:00', hora_salida: '06:00', duracion_colacion_minutos: 30 }
/**
 * Starts less than four hours after midnight, so its day already begins at 21:00 on the evening
 * before.
 */
const dawn = { ...day, hora_entrada: '01:00', hora_salida: '09:00' }

// Each row gives date, time, schedule, the days still open and the day expected. With 2025-03-06
// open, 01:30 is before 05:00 and belongs to it, while 08:20 doesn't. Between two nights in a row
// the border is 18:00, four hours before 22:00: 06:05 belongs to the night before, 21:50 to the
// next.
test.each([
  ['a morning', '2025-03-06', '08:20', day, [], '2025-03-06'],
  ['a long evening', '2025-03-07', '01:30', day, ['2025-03-06'], '2025-03-06'],
  ['a forgotten exit', '2025-03-07', '08:20', day, ['2025-03-06'], '2025-03-07'],
  ['the end of a night', '2025-03-07', '06:05', night, ['2025-03-06'], '2025-03-06'],
  ['a late beginning of a night', '2025-03-07', '00:10', night, [], '2025-03-06'],
  ['the next night', '2025-03-07', '21:50', night, ['2025-03-06'], '2025-03-07'],
  ['coming early before dawn', '2025-03-06', '23:50', dawn, [], '2025-03-07'],
  ['no schedule', '2025-03-07', '23:59', undefined, [], '2025-03-07'],
])('%s belongs to its day', (_, date, time, schedule, open, fecha) => {
  const moment = momentOf(date, time)
  const found = workdayOf(
    moment,
    other => schedule && dutyUnder(schedule, other),
    other => (open as string[]).includes(other),
  )
  expect(found.fecha).toBe(fecha)
  expect(found.hasta > moment).toBe(true)
})

// Only 2025-03-08 has the night schedule. Its day ends at 06:00 on the 9th, or at 08:00 while the
// exit is missing, which is why 06:10 still belongs to it and 14:00 doesn't.
test.each([
  ['the evening of one', '2025-03-08', '21:50', [], '2025-03-08'],
  ['a late beginning', '2025-03-09', '00:30', [], '2025-03-08'],
  ['the way home', '2025-03-09', '06:10', ['2025-03-08'], '2025-03-08'],
  ['the afternoon after it', '2025-03-09', '14:00', ['2025-03-08'], '2025-03-09'],
])('a single night among days keeps its marks: %s', (_, date, time, open, fecha) => {
  const dutyOn = (other: string) => dutyUnder(other === '2025-03-08' ? night : day, other)
  expect(workdayOf(momentOf(date, time), dutyOn, other => open.includes(other)).fecha).toBe(fecha)
})

test('Chile rests on these days', () => {
  // Sorted, since the order of the result doesn't matter. Easter Sunday is 28 March in 2027, hence
  // the 26th and 27th; 29 June and 12 October fall on Tuesdays and are kept on the Monday before.
  expect(nationalHolidays(2027).sort()).toEqual(
    [
      ...['01-01', '03-26', '03-27', '05-01', '05-21', '06-21', '06-28', '07-16', '08-15'],
      ...['09-17', '09-18', '09-19', '10-11', '10-31', '11-01', '12-08', '12-25'],
    ].map(date => `2027-${date}`),
  )
})

/** Times of one day, or of the night that follows it. */
const marks = (...times: [AttendanceMarkKind, string, string?][]) =>
  times.map(([tipo, time, date = '2025-03-06']) => ({ tipo, momento: momentOf(date, time) }))

// The figures after the marks are minutes late, hours worked and overtime. Without lunch, 08:41 to
// 18:11 is 570 minutes against 510 due: 9.5 hours, 1 of them extra. In the night with lunch,
// seconds are dropped before subtracting: 515 minutes less 45 leave 470, so 7.8 hours and 20
// minutes over the 450 due, rounded to 0.3.
test.each([
  ['no marks', day, marks(), 'ausente', 0, 0, 0],
  ['still there', day, marks(['entrada', '08:30']), 'presente', 0, 0, 0],
  ['without lunch', day, marks(['entrada', '08:41'], ['salida', '18:11']), 'atraso', 11, 9.5, 1],
  [
    'a long lunch',
    day,
    marks(
      ['entrada', '08:00'],
      ['salida_colacion', '13:00'],
      ['entrada_colacion', '15:00'],
      ['salida', '18:00'],
    ),
    'presente',
    0,
    8,
    0,
  ],
  [
    'a lunch that nobody ended',
    day,
    marks(['entrada', '08:30'], ['salida_colacion', '13:00'], ['salida', '18:00']),
    'presente',
    0,
    8.5,
    0,
  ],
  [
    'a night with lunch, by the times that are shown',
    night,
    [
      ['entrada', '2025-03-06T21:55:01'],
      ['salida_colacion', '2025-03-07T02:00:50'],
      ['entrada_colacion', '2025-03-07T02:45:10'],
      ['salida', '2025-03-07T06:30:00'],
    ].map(([tipo, time]) => ({ tipo: tipo as AttendanceMarkKind, momento: `${time}-03:00` })),
    'presente',
    0,
    7.8,
    0.3,
  ],
  [
    'a night',
    night,
    marks(['entrada', '00:10', '2025-03-07'], ['salida', '06:10', '2025-03-07']),
    'atraso',
    130,
    6,
    0,
  ],
  [
    'a free day',
    { ...day, dias_laborales: ['lunes'] },
    marks(['entrada', '10:00'], ['salida', '12:00']),
    'presente',
    0,
    2,
    2,
  ],
  ['no schedule', undefined, marks(['entrada', '10:00'], ['salida', '22:00']), 'presente', 0, 12, 0],
])('%s is worth so much', (_, schedule, given, estado, minutos_atraso, horas_trabajadas, horas_extra) => {
  // A Thursday, so a schedule with only 'lunes' makes it a free day, on which both hours worked
  // are extra.
  const duty = schedule && dutyUnder(schedule, '2025-03-06')
  expect(dayFigures('2025-03-06', given, duty)).toEqual({
    estado,
    minutos_atraso,
    horas_trabajadas,
    horas_extra,
  })
})

// In the night after 2027-04-03 the clocks go back, so four hours on the clock last five; after
// 2027-09-04 they go forward and leave three. The last row ends at a midnight that is skipped, and
// must still give 4.
test.each([
  ['an evening', '2027-05-03', '18:00', '20:30', 2.5],
  ['the longest night of the year', '2027-04-03', '22:00', '02:00', 5],
  ['the shortest one', '2027-09-04', '22:00', '02:00', 3],
  ['its evening', '2027-09-04', '20:00', '00:00', 4],
])('%s has its own hours', (_, day, from, until, hours) => {
  expect(hoursFrom(day, from, until)).toBe(hours)
})

test('nobody is late for a midnight that summer time leaves out', () => {
  // On 2027-09-05 the clock jumps from 00:00 to 01:00, so 01:00 is the very moment at which this
  // duty begins and 01:10 is ten minutes late, not seventy.
  const midnight = { ...day, hora_entrada: '00:00', hora_salida: '08:00', dias_laborales: ['domingo'] }
  const came = (time: string) => [{ tipo: 'entrada' as const, momento: momentOf('2027-09-05', time) }]
  const duty = dutyUnder(midnight, '2027-09-05')
  expect(dayFigures('2027-09-05', came('01:00'), duty)).toMatchObject({ minutos_atraso: 0 })
  expect(dayFigures('2027-09-05', came('01:10'), duty)).toMatchObject({ minutos_atraso: 10 })
})
