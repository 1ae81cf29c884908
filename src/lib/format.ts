import { isValid, parseISO } from 'date-fns'

const LOCALE = 'es-CL'
export type DateInput = string | number | Date | null | undefined

/** A date without a time is a local day; everything else is a moment. */
export function toDate(value: DateInput): Date | null {
  if (value === null || value === undefined || value === '') return null
  const date = typeof value === 'string' ? parseISO(value.replace(' ', 'T')) : new Date(value)
  return isValid(date) ? date : null
}

const formatter = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat(LOCALE, options)
  return (value: DateInput, empty = '—') => {
    const date = toDate(value)
    return date ? format.format(date) : empty
  }
}

export const formatDate = formatter({ day: '2-digit', month: '2-digit', year: 'numeric' })
export const formatShortDate = formatter({ day: 'numeric', month: 'short' })
export const formatTime = formatter({ hour: '2-digit', minute: '2-digit', hour12: false })
export const formatDateTime = formatter({
  day: '2-digit',
  month: '2-digit',
  year: 'numeric',
  hour: '2-digit',
  minute: '2-digit',
  hour12: false,
})

const pesos = new Intl.NumberFormat(LOCALE, { style: 'currency', currency: 'CLP', maximumFractionDigits: 0 })
const plain = new Intl.NumberFormat(LOCALE)

/** Whole Chilean pesos: "$12.500" */
export function formatPesos(amount: number | string | null | undefined, empty = '—'): string {
  const value = toNumber(amount)
  return value === null ? empty : pesos.format(value)
}

export function formatNumber(amount: number | string | null | undefined, empty = '—'): string {
  const value = toNumber(amount)
  return value === null ? empty : plain.format(value)
}

function toNumber(amount: number | string | null | undefined): number | null {
  if (amount === null || amount === undefined || amount === '') return null
  const value = Number(amount)
  return Number.isFinite(value) ? value : null
}

const UNITS = ['B', 'KB', 'MB', 'GB']

export function formatFileSize(bytes: number): string {
  const power = bytes < 1 ? 0 : Math.min(Math.floor(Math.log(bytes) / Math.log(1024)), UNITS.length - 1)
  const amount = new Intl.NumberFormat(LOCALE, { maximumFractionDigits: power ? 1 : 0 }).format(
    bytes / 1024 ** power,
  )
  return `${amount} ${UNITS[power]}`
}

/** "Carla Rojas" → "CR" */
export function initials(name: string): string {
  const words = name.trim().split(/\s+/)
  const letters = words.length > 1 ? [words[0], words.at(-1)] : [words[0]]
  return letters.map(word => word?.[0]?.toUpperCase() ?? '').join('')
}
