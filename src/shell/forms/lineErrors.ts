/** The errors of one line of a list, by the line's own fields: `items.2.cantidad` is `cantidad` of the third. */
export function lineErrors(
  errors: Record<string, string | undefined>,
  list: string,
  index: number,
): Record<string, string | undefined> | undefined {
  const start = `${list}.${index}.`
  const own = Object.entries(errors).filter(([name]) => name.startsWith(start))
  return own.length > 0
    ? Object.fromEntries(own.map(([name, text]) => [name.slice(start.length), text]))
    : undefined
}

/** What is wrong with a list as a whole, such as that somebody else has changed it: none of its lines says so. */
export const listError = (errors: Record<string, string | undefined>, list: string): string | undefined =>
  Object.keys(errors).some(name => name.startsWith(`${list}.`)) ? undefined : errors[list]
