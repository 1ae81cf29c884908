export type Fields = Record<string, unknown>

/** Channels send objects, lists, or either of them as JSON. What isn't readable counts as empty: it may cost a bubble its extras, never the chat. */
function read(value: unknown): unknown {
  if (typeof value !== 'string') return value
  try {
    return JSON.parse(value)
  } catch {
    return undefined
  }
}

export function fieldsOf(value: unknown): Fields {
  const found = read(value)
  return typeof found === 'object' && found !== null && !Array.isArray(found) ? (found as Fields) : {}
}

export function listOf(value: unknown): Fields[] {
  const found = read(value)
  return Array.isArray(found) ? found.map(fieldsOf) : []
}

export const textOf = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''

export const textsOf = (value: unknown): string[] => {
  const found = read(value)
  return Array.isArray(found) ? found.map(textOf) : []
}

/** The first of them that says something. */
export const firstText = (...values: unknown[]): string => values.map(textOf).find(text => text.trim()) ?? ''

export const shortened = (text: string, length: number) =>
  text.length > length ? `${text.slice(0, length)}...` : text
