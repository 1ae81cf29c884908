/** What follows an address: lists and records in the way that servers read them. */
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
