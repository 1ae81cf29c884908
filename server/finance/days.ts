import { nowIso } from '../core/clock'
import { dayIn, today } from '../core/days'
import type { Rule } from '../core/validation'

const FIRST = '2000-01-01'
const YEARS_AHEAD = 10

const dayRule = (complaint: (day: string) => string | false): Rule => ({
  check: value => complaint(String(value).slice(0, 10)),
})

/** "0206" and "2072" are slips of the hand. */
export const wrongYear = (day: string): string | false =>
  (day < FIRST || day > dayIn(YEARS_AHEAD * 365)) && `Revisa el año: ${day.slice(0, 4)}.`

/** Stock and money have moved already. East of the company's calendar somebody's evening is the next day, as in UTC. */
export const notYet = (day: string): string | false =>
  day > today() && day > nowIso().slice(0, 10) && 'Ese día todavía no llega.'

/** When something happened. */
export const pastDay = dayRule(day => notYet(day) || wrongYear(day))

/** Of a document, which may be for a day to come. */
export const nearDay = dayRule(wrongYear)
