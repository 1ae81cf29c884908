import { toDate } from '@/lib/format'

const written = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat('es-CL', { day: '2-digit', month: 'short', ...options })
  return (value: string | null | undefined, empty = '—') => {
    const date = toDate(value?.slice(0, 10))
    return date ? format.format(date) : empty
  }
}

/** "04 mar" */
export const shortDay = written({})
/** "04 mar 2026" */
export const longDay = written({ year: 'numeric' })
