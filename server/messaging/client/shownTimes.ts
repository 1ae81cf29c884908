import { dayOf, localTime } from '../../core/days'

/** A date as people in Chile read it: "12-03-2025". */
export const shownDay = (value: string | null | undefined): string | null =>
  value ? dayOf(value).split('-').reverse().join('-') : null

/** "12-03-2025 14:20" */
export const shownMoment = (moment: string): string =>
  `${shownDay(moment)} ${localTime(moment).slice(11, 16)}`
