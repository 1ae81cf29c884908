import { dateAs } from '@/lib/dates'

type Value = string | null | undefined

export const dayAndMonth = (value: Value, empty?: string) => dateAs('05-may', value?.slice(0, 10), { empty })
export const longDay = (value: Value, empty?: string) => dateAs('05 may 2025', value?.slice(0, 10), { empty })
/** The same of a moment, such as an upload: in the evening London's date is tomorrow's. */
export const dayOfMoment = (moment: Value, empty?: string) => dateAs('05 may 2025', moment, { empty })
