import type { Fields } from '../core/fields'
import { image, matches, max, type Rule } from '../core/validation'

/** An address that a link may open: nothing that would run in the page. */
export const webLink = [max(2000), matches(/^https?:\/\/[^\s/]+\S*$/i)] as const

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
