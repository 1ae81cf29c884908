/** A place as the server names it: its name, or its record. */
export type NamedPlace = string | { nombre?: string | null } | null | undefined

export function nameOf(place: NamedPlace): string {
  return (typeof place === 'object' ? place?.nombre : place) ?? ''
}

/**
 * The parts that are there, one after the other. Which ones, and in which order, differs by what reads the text. An address
 * in one line often ends with its commune already: that isn't said twice.
 */
export const joined = (parts: (string | null | undefined)[], separator = ', ') =>
  parts.reduce<string>((text, part) => {
    if (!part || `, ${text}`.endsWith(`, ${part}`)) return text
    return text ? text + separator + part : part
  }, '')
