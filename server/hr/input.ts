import type { Fields } from '../core/fields'
import { image, max, type Rule } from '../core/validation'

const isWebAddress: Rule<string> = {
  check: value =>
    !(/^https?:\/\/[^\s/]+\S*$/i.test(String(value)) && URL.canParse(String(value))) &&
    'Escribe una dirección web, como https://www.ejemplo.cl',
}
/** An address that a link may open: nothing that would run in the page, nor what no browser could read. */
export const webLink = [max(2000), isWebAddress] as const

/** An edit without a new file leaves the one that the record has. */
export function keepingFiles<Values extends object>(
  values: Values,
  record: object | undefined,
  ...names: string[]
): Values {
  if (!record) return values
  const kept = Object.entries(values).filter(([name, value]) => value !== null || !names.includes(name))
  return Object.fromEntries(kept) as Fields as Values
}

/** A photo or a logo. Drawings that may hold scripts are none. */
export const picture: Rule<File> = {
  ...image,
  check: file => (file as File).type.includes('svg') && 'La imagen debe ser JPG, PNG o WebP.',
}
