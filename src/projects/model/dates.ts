import { toDate } from '@/lib/format'

type Value = string | null | undefined

const written = (
  options: Intl.DateTimeFormatOptions,
  read = (value: Value): Value => value?.slice(0, 10),
) => {
  const format = new Intl.DateTimeFormat('es-CL', { day: '2-digit', month: 'short', ...options })
  return (value: Value, empty = '—') => {
    const date = toDate(read(value))
    return date ? format.format(date) : empty
  }
}

/** "04 mar" */
export const shortDay = written({})
/** "04 mar 2026" */
export const longDay = written({ year: 'numeric' })
/** The same of a moment, such as an upload: in the evening London's date is tomorrow's. */
export const dayOfMoment = written({ year: 'numeric' }, moment => moment)
