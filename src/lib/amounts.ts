import Big from 'big.js'

/** What stands around an amount in a document: "$ 25.000.-", "US$ 12,50", "25.000 pesos". */
const AROUND = /CLP|USD|ARS|EUR|UF|pesos|(US|AR|CL)?\$|€|\s|[.,]-$/gi

/**
 * Reads a number as Chileans type it: `25.000`, `1.500.000,50`, `10,5`, `$ 1.990`, and `10.5` from keyboards without
 * a comma. Null is no number. What a server sends needs no reading: there "25.000" is twenty-five.
 */
export function readNumber(typed: string): number | null {
  const text = typed
    .trim()
    .replace(AROUND, '')
    .replace(/[−–]/, '-')
    // Typed behind the 0 of an empty field.
    .replace(/^(-?)0+(?=\d)/, '$1')
  if (!/\d/.test(text)) return null
  if (CHILEAN.test(text)) return Number(text.replaceAll('.', '').replace(',', '.'))
  if (POINT.test(text)) return Number(text)
  return ENGLISH.test(text) ? Number(text.replaceAll(',', '')) : null
}

/** What an `AmountInput` holds, as a number. Nothing gives null, and so does what is no number. */
export const enteredAmount = (amount: string): number | null =>
  amount.trim() !== '' && Number.isFinite(Number(amount)) ? Number(amount) : null

const CHILEAN = /^-?([1-9]\d{0,2}(\.\d{3})+|\d*)(,\d*)?$/
const POINT = /^-?\d*\.\d*$/
/** 1,500,000 and 1,234.50 can't mean anything else. */
const ENGLISH = /^-?[1-9]\d{0,2}((,\d{3}){2,}|(,\d{3})+\.\d*)$/

type Figure = number | string | null | undefined

const exact = (value: Figure) => new Big(Number.isFinite(Number(value)) ? value || 0 : 0)

/** Halves go up (away from zero), judged by decimal digits: 1.005 in cents is 1.01. */
export const round = (value: Figure, decimals = 0) => exact(value).round(decimals, Big.roundHalfUp).toNumber()

/** Adds money without the crumbs of binary fractions: 0.1 + 0.2 is 0.3. What is missing counts as 0. */
export const sum = (values: readonly Figure[]) =>
  values.reduce<Big>((total, value) => total.plus(exact(value)), new Big(0)).toNumber()

/** Quantity × price × rate, exact, so that `round` meets a true half. */
export const product = (...factors: Figure[]) =>
  factors.reduce<Big>((total, factor) => total.times(exact(factor)), new Big(1)).toNumber()
