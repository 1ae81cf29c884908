import { parseISO } from 'date-fns/parseISO'

const LOCALE = 'es-CL'
export type DateInput = string | number | Date | null | undefined

/**
 * A moment as servers write it, on a day that every month has. The browser reads it ten times faster than a library,
 * but makes 2 March of 30 February.
 */
const PLAIN_MOMENT = /^\d{4}-\d\d-([01]\d|2[0-8])T\d\d:\d\d:\d\d(\.\d+)?Z$/

/** A date without a time is a local day; everything else is a moment. */
export function toDate(value: DateInput): Date | null {
  if (value === null || value === undefined || value === '') return null
  const isForLibrary = typeof value === 'string' && !PLAIN_MOMENT.test(value)
  const date = isForLibrary ? parseISO(value.replace(' ', 'T')) : new Date(value)
  return Number.isNaN(date.getTime()) ? null : date
}

const formatter = (options: Intl.DateTimeFormatOptions) => {
  const format = new Intl.DateTimeFormat(LOCALE, options)
  return (value: DateInput, empty = '—') => {
    const date = toDate(value)
    return date ? format.format(date) : empty
  }
}

const DAY = { day: '2-digit', month: '2-digit', year: 'numeric' } as const
/** Asked for 24 hours by `hour12`, some engines write midnight as 24:00. */
const TIME = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const

export const formatDate = formatter(DAY)
export const formatShortDate = formatter({ day: 'numeric', month: 'short' })
export const formatTime = formatter(TIME)
export const formatDateTime = formatter({ ...DAY, ...TIME })

/**
 * A calendar date (birthday, due date, holiday) as "05-03-2025". Servers send such dates as midnight in London too,
 * which is the evening before in Chile: here only the written day counts.
 */
export const formatDay = (value: string | null | undefined, empty = '—') =>
  formatDate(value?.slice(0, 10), empty)

/** The local day of a moment as date fields and the server write it: "2025-03-05". */
export function dayOf(moment: Date): string {
  const [year, month, day] = [moment.getFullYear(), moment.getMonth() + 1, moment.getDate()]
  return [String(year).padStart(4, '0'), ...[month, day].map(part => String(part).padStart(2, '0'))].join('-')
}

/** `today(-7)` is a week ago. */
export function today(shift = 0): string {
  const now = new Date()
  return dayOf(new Date(now.getFullYear(), now.getMonth(), now.getDate() + shift))
}

/** As servers send it: a number, or decimal digits with a point. What people type goes through `readNumber` first. */
export type Amount = number | string | null | undefined
/** How many decimals: exactly so many, or at least and at most. */
type Decimals = number | readonly [least: number, most: number]

/** Whole Chilean pesos: "$12.500" */
export const formatPesos = (amount: Amount, empty = '—') => formatMoney(amount, 'CLP', { empty })

type MoneyOptions = {
  decimals?: Decimals
  empty?: string
  /** "$ 12.500" */
  spaced?: boolean
}

/** "$12.500", "US$12,50", "UF 1,50": pesos whole and the others in cents, unless `decimals` says otherwise. */
export function formatMoney(
  amount: Amount,
  currency: string | null = 'CLP',
  { decimals, empty = '—', spaced = false }: MoneyOptions = {},
): string {
  const value = toDecimal(amount)
  if (value === null) return empty
  const code = currency?.trim().toUpperCase() || 'CLP'
  // Only codes of three letters are currencies to the browser; UF is money here all the same.
  if (/^[A-Z]{3}$/.test(code) && code !== 'CLF') {
    const text = formatOf(decimals, { style: 'currency', currency: code }).format(value)
    return spaced ? text.replace(/([^\s\d-])(-?\d)/, '$1 $2') : text
  }
  return `${code === 'CLF' ? 'UF' : code} ${formatOf(decimals ?? 2).format(value)}`
}

/** "1.234,5": the decimals that are there, three at most, or as many as asked for. */
export function formatNumber(amount: Amount, empty = '—', decimals?: Decimals): string {
  const value = toDecimal(amount)
  return value === null ? empty : formatOf(decimals).format(value)
}

/** "12,5%", with the decimals of `formatNumber`. */
export const formatPercent = (percent: Amount, decimals?: Decimals): string =>
  `${formatNumber(percent, '0', decimals)}%`

/** "1 rol", "2 roles", "1.200 mensajes". */
export const counted = (count: number, one: string, many = `${one}s`): string =>
  `${formatNumber(count)} ${count === 1 ? one : many}`

/** As text, so that 1.005 is rounded by the digits that are read, not by the binary number behind them. */
function toDecimal(amount: Amount): `${number}` | null {
  if (amount === null || amount === undefined || amount === '') return null
  return Number.isFinite(Number(amount)) ? (String(amount).trim() as `${number}`) : null
}

const formats = new Map<string, Intl.NumberFormat>()

/** A formatter costs far more than its use, and a list asks for the same one in every cell. */
function formatOf(decimals?: Decimals, currency: Intl.NumberFormatOptions = {}): Intl.NumberFormat {
  const key = `${currency.currency}${decimals}`
  const known = formats.get(key)
  if (known) return known
  const [least, most] = typeof decimals === 'number' ? [decimals, decimals] : (decimals ?? [])
  const format = new Intl.NumberFormat(LOCALE, {
    ...currency,
    minimumFractionDigits: least,
    maximumFractionDigits: most,
    // A debt of 0,4 pesos isn't "$-0".
    signDisplay: 'negative',
  })
  formats.set(key, format)
  return format
}

const UNITS = ['B', 'KB', 'MB', 'GB']

type FileSizeOptions = {
  /** "1.0 KB" in place of "1 KB": always one decimal, after a point. Bytes stay whole. */
  exact?: boolean
  /** "1.54 KB" and "500 Bytes": up to two decimals, after a point. */
  long?: boolean
  /** "0.5 KB" in place of "512 B". */
  smallest?: 'B' | 'KB'
  empty?: string
}

export function formatFileSize(
  bytes: number | null | undefined,
  { exact = false, long = false, smallest = 'B', empty = '—' }: FileSizeOptions = {},
): string {
  if (bytes === null || bytes === undefined) return empty
  const power = bytes < 1 ? 0 : Math.min(Math.floor(Math.log(bytes) / Math.log(1024)), UNITS.length - 1)
  const unit = Math.max(power, UNITS.indexOf(smallest))
  const amount = bytes / 1024 ** unit
  if (long) return `${Number(amount.toFixed(2))} ${unit ? UNITS[unit] : 'Bytes'}`
  const text = exact ? amount.toFixed(unit ? 1 : 0) : formatNumber(amount, '', [0, unit ? 1 : 0])
  return `${text} ${UNITS[unit]}`
}
