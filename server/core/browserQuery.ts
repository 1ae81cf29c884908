/** The part of a query library that `ziggy-js` needs: the whole one weighs more than the rest of the routes' script. */
export function stringify(values: object): string {
  const parts = Object.entries(values).flatMap(([name, value]) => pairs(name, value))
  return parts.length ? `?${parts.join('&')}` : ''
}

function pairs(name: string, value: unknown): string[] {
  if (value === null || value === undefined) return []
  if (value instanceof Date) return pairs(name, value.toISOString())
  if (typeof value === 'object')
    return Object.entries(value).flatMap(([key, inner]) => pairs(`${name}[${key}]`, inner))
  return [`${name}=${encodeURIComponent(typeof value === 'boolean' ? Number(value) : String(value))}`]
}

export const parse = (query: string) => Object.fromEntries(new URLSearchParams(query))
