import { type DateInput, toDate } from '@/lib/format'

const formatter = (locale: string, month: 'short' | 'long') => {
  const format = new Intl.DateTimeFormat(locale, {
    day: '2-digit',
    month,
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
    hourCycle: 'h23',
  })
  return (value: DateInput) => {
    const date = toDate(value)
    return date ? format.format(date) : '-'
  }
}

/** "07 mar 2025, 14:20" */
export const formatImportTime = formatter('es-ES', 'short')
export const formatChileanTime = formatter('es-CL', 'short')
export const formatFullTime = formatter('es-CL', 'long')
