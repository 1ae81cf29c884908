import { number, type Rule } from '../core/validation'

/** Beyond twelve digits amounts lose their hundredths. */
export const MOST = 999_999_999_999

/** A sum of money or a quantity; notes and corrections take it off again. */
export const amount: Rule<number> = {
  read: number.read,
  check: (value, { label }) => Math.abs(value as number) > MOST && `El campo ${label} es demasiado grande.`,
}
