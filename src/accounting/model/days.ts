import { dateAs } from '@/lib/dates'
import { formatDay } from '@/lib/format'

/** "07/03/2025": only the written day counts, whatever time or zone follows it. */
export const shortDay = (value: string | null | undefined) => formatDay(value).replaceAll('-', '/')

export const shortMoment = (value: string | null | undefined): string => dateAs('05-05-25, 2:30 p. m.', value)
