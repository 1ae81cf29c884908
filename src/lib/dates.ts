import { type DateInput, toDate } from '@/lib/format'

const CLOCK = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const
/** Chileans part the figures of a date by lines. */
const SLASHES = 'es-ES'

/** By what they look like. "05" in place of "5" where a screen has it so. */
const FORMS = {
  'lunes, 5 de mayo de 2025': { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' },
  'lunes, 05 de mayo de 2025': { weekday: 'long', day: '2-digit', month: 'long', year: 'numeric' },
  'lunes, 5 de mayo': { weekday: 'long', day: 'numeric', month: 'long' },
  'lunes, 05 de mayo': { weekday: 'long', day: '2-digit', month: 'long' },
  'lunes, 05 de mayo, 14:30': { weekday: 'long', day: '2-digit', month: 'long', ...CLOCK },
  'lunes, 5 may': { weekday: 'long', day: 'numeric', month: 'short' },
  'lun, 5 may': { weekday: 'short', day: 'numeric', month: 'short' },
  lunes: { weekday: 'long' },
  lun: { weekday: 'short' },
  '5 de mayo de 2025': { day: 'numeric', month: 'long', year: 'numeric' },
  '05 de mayo de 2025': { day: '2-digit', month: 'long', year: 'numeric' },
  '5 de mayo de 2025 a las 14:30': { day: 'numeric', month: 'long', year: 'numeric', ...CLOCK },
  '05 de mayo de 2025 a las 14:30': { day: '2-digit', month: 'long', year: 'numeric', ...CLOCK },
  'mayo de 2025': { month: 'long', year: 'numeric' },
  mayo: { month: 'long' },
  '5 may 2025': { day: 'numeric', month: 'short', year: 'numeric' },
  '05 may 2025': { day: '2-digit', month: 'short', year: 'numeric' },
  '5 may 2025, 14:30': { day: 'numeric', month: 'short', year: 'numeric', ...CLOCK },
  '05 may 2025, 14:30': { day: '2-digit', month: 'short', year: 'numeric', ...CLOCK },
  '05-may': { day: '2-digit', month: 'short' },
  '5 may, 14:30': { day: 'numeric', month: 'short', ...CLOCK },
  '05-may, 14:30': { day: '2-digit', month: 'short', ...CLOCK },
  '05-05-2025, 14:30': { day: '2-digit', month: '2-digit', year: 'numeric', ...CLOCK },
  '05-05-2025, 14:30:59': { day: '2-digit', month: '2-digit', year: 'numeric', ...CLOCK, second: '2-digit' },
  '05-05-2025, 2:30:59 p. m.': {
    day: 'numeric',
    month: 'numeric',
    year: 'numeric',
    hour: 'numeric',
    minute: 'numeric',
    second: 'numeric',
  },
  '05-05-25, 14:30': { day: '2-digit', month: '2-digit', year: '2-digit', ...CLOCK },
  '05/05/2025': { day: '2-digit', month: '2-digit', year: 'numeric', locale: SLASHES },
  '05/05/25': { day: '2-digit', month: '2-digit', year: '2-digit', locale: SLASHES },
  '5/5/2025': { locale: SLASHES },
  '14:30': CLOCK,
  '14:30:59': { ...CLOCK, second: '2-digit' },
} satisfies Record<string, Intl.DateTimeFormatOptions & { locale?: string }>

export type DateForm = keyof typeof FORMS

const formats = new Map<string, Intl.DateTimeFormat>()

type Options = {
  /** Of the company, where that isn't the reader's. */
  timeZone?: string
  /** For what comes in other languages too. */
  locale?: string
  /** Where there is no date. */
  empty?: string
}

/**
 * A day or a moment, written as the first argument shows: `dateAs('5 may 2025, 14:30', visit.inicio)`. The commonest forms
 * have names of their own in `lib/format`.
 */
export function dateAs(form: DateForm, value: DateInput, options: Options = {}): string {
  const date = toDate(value)
  if (!date) return options.empty ?? '—'
  const parts: Intl.DateTimeFormatOptions & { locale?: string } = FORMS[form]
  const { timeZone, locale = parts.locale ?? 'es-CL' } = options
  const key = [form, timeZone, locale].join()
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, { ...parts, timeZone })
  formats.set(key, format)
  return format.format(date)
}
