/*
 * Turns the fields of a dashboard's request into a period of whole days, or into a Spanish
 * sentence that says what to choose instead. Days are texts like 2024-03-09 throughout, so
 * comparing them as text compares them in time. readPeriod decides between week, range and month,
 * and the other functions list, test or shorten the period that comes out.
 */
import { dayIn, shownDay, today } from '../../core/days'
import type { Fields } from '../../core/fields'

/** Both days count. */
export type Period = { first: string; last: string; descripcion: string }

const isDay = (text: string) => /^[12]\d{3}-\d\d-\d\d$/.test(text) && !Number.isNaN(Date.parse(text))
const MOST_DAYS = 366

/**
 * The date formatted is midnight UTC on the first; in a zone behind UTC it would still be the
 * former month.
 */
const monthName = new Intl.DateTimeFormat('es-CL', { month: 'long', year: 'numeric', timeZone: 'UTC' })

export function monthOf(month: string): Period {
  const first = `${month}-01`
  // 32 days on is in the next month, however long this one is: 2023-02-01 leads to 2023-03-05, cut
  // to 2023-03-01, and the day before that is 2023-02-28.
  const last = dayIn(-1, `${dayIn(32, first).slice(0, 7)}-01`)
  const name = monthName.format(new Date(`${first}T00:00:00Z`))
  return { first, last, descripcion: name.charAt(0).toUpperCase() + name.slice(1) }
}

/** The week that holds the year's first Thursday is its first one. */
function weekOf(year: number, week: number): Period | undefined {
  const january4 = `${year}-01-04`
  const weekday = (new Date(`${january4}T00:00:00Z`).getUTCDay() + 6) % 7
  const first = dayIn((week - 1) * 7 - weekday, january4)
  // The Thursday decides whether the year has this week: week 53 of 2024 would start on
  // 2024-12-30, with its Thursday in 2025, so it is refused.
  if (week < 1 || week > 53 || dayIn(3, first).slice(0, 4) !== String(year)) return undefined
  const last = dayIn(6, first)
  return { first, last, descripcion: `Semana ${week}: ${shownDay(first)} al ${shownDay(last)}` }
}

/** The days that a dashboard asks for, or what is wrong with them. */
export function readPeriod({ filtro, fecha, fecha_inicio, fecha_fin }: Fields): Period | string {
  const text = String(fecha ?? '')
  if (filtro === 'semana') {
    const [, year, week] = /^([12]\d{3})-W(\d\d)$/.exec(text) ?? []
    return (year && weekOf(Number(year), Number(week))) || 'Elige una semana'
  }
  if (filtro === 'rango') {
    const [first, last] = [String(fecha_inicio ?? ''), String(fecha_fin ?? '')]
    if (!isDay(first) || !isDay(last)) return 'Elige el comienzo y el fin del rango'
    if (first > last) return 'El rango termina antes de comenzar'
    if (dayIn(MOST_DAYS, first) < last) return 'Elige un rango de un año a lo más'
    return { first, last, descripcion: `${shownDay(first)} al ${shownDay(last)}` }
  }
  if (text && !/^[12]\d{3}-(0[1-9]|1[0-2])$/.test(text)) return 'Elige un mes'
  return monthOf(text || today().slice(0, 7))
}

export function daysOf({ first, last }: Period): string[] {
  const days: string[] = []
  // Empty where the last day comes before the first, as untilToday leaves a period that hasn't
  // begun.
  for (let day = first; day <= last; day = dayIn(1, day)) days.push(day)
  return days
}

export const isWithin = ({ first, last }: Period, day: string): boolean => day >= first && day <= last

/** What hasn't come yet has no figures. */
export const untilToday = (period: Period): Period =>
  period.last > today() ? { ...period, last: today() } : period
