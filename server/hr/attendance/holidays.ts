import { dayIn } from '../../core/days'
import { hrEvents } from '../records'

const EVERY_YEAR = ['01-01', '05-01', '05-21', '07-16', '08-15', '09-18', '09-19', '11-01', '12-08', '12-25']

const FRIDAY = 5
const weekdayOf = (day: string) => new Date(`${day}T12:00:00Z`).getUTCDay()

/** From the middle of a week to its Monday, from a Friday to the next one. */
function toMonday(day: string): string {
  const weekday = weekdayOf(day)
  if (weekday === FRIDAY) return dayIn(3, day)
  return weekday > 1 && weekday < FRIDAY ? dayIn(1 - weekday, day) : day
}

function easterSunday(year: number): string {
  const century = Math.floor(year / 100)
  const golden = year % 19
  const correction = century - Math.floor(century / 4) - Math.floor((8 * century + 13) / 25)
  const epact = (correction + 19 * golden + 15) % 30
  const moon =
    epact - Math.floor(epact / 28) * (1 - Math.floor(29 / (epact + 1)) * Math.floor((21 - golden) / 11))
  const weekday = (year + Math.floor(year / 4) + moon + 2 - century + Math.floor(century / 4)) % 7
  return dayIn(moon - weekday + 27, `${year}-03-01`)
}

/** The days on which Chile rests by law. */
export function nationalHolidays(year: number): string[] {
  const on = (day: string) => `${year}-${day}`
  const easter = easterSunday(year)
  const reformation = on('10-31')
  const moved: Record<number, number> = { 2: -4, 3: 2 }
  // Long weekends come with the feasts of September and with the new year.
  const bridges = [
    [on('01-02'), 1],
    [on('09-17'), 1],
    [on('09-17'), FRIDAY],
    [on('09-20'), FRIDAY],
  ] as const
  return [
    ...EVERY_YEAR.map(on),
    dayIn(-2, easter),
    dayIn(-1, easter),
    // The solstice, as the sun stands over Chile.
    on(year % 4 < 2 ? '06-20' : '06-21'),
    toMonday(on('06-29')),
    toMonday(on('10-12')),
    dayIn(moved[weekdayOf(reformation)] ?? 0, reformation),
    ...bridges.flatMap(([day, weekday]) => (weekdayOf(day) === weekday ? day : [])),
  ]
}

/** A day that is free by law, or because the company has announced it. */
export const isHoliday = (day: string): boolean =>
  nationalHolidays(Number(day.slice(0, 4))).includes(day) ||
  hrEvents.first(
    ({ tipo, todo_el_dia, fecha_inicio, fecha_fin }) =>
      tipo === 'feriado' &&
      todo_el_dia &&
      fecha_inicio.slice(0, 10) <= day &&
      day <= (fecha_fin ?? fecha_inicio).slice(0, 10),
  ) !== undefined
