/** A record as screens and the server know it; lists and objects are kept as JSON texts in the database. */
export type Row = Record<string, unknown>

export type SqlValue = null | number | string | Uint8Array

export type Statement = { sql: string; params?: SqlValue[] }

export function encodeValue(value: unknown): SqlValue {
  if (value === null || value === undefined) return null
  if (typeof value === 'boolean') return value ? 1 : 0
  if (typeof value === 'number' || typeof value === 'string' || value instanceof Uint8Array) return value
  if (value instanceof Date) return value.toISOString()
  return JSON.stringify(value) ?? null
}

export function decodeRow(row: Row): Row {
  const decoded: Row = {}
  for (const [name, value] of Object.entries(row)) decoded[name] = decodeValue(value)
  return decoded
}

function decodeValue(value: unknown): unknown {
  if (typeof value !== 'string' || !/^[{[]/.test(value)) return value
  try {
    return JSON.parse(value)
  } catch {
    return value
  }
}

/** The record without what this device notes about it. */
export const recordOnly = (row: Row): Row =>
  Object.fromEntries(Object.entries(row).filter(([name]) => !name.startsWith('_')))

export const quoteName = (name: string) => (name === '*' ? name : `"${name.replaceAll('"', '""')}"`)

export const nameList = (names: string[]) => names.map(quoteName).join(', ')

export const placeholders = (values: unknown[]) => values.map(() => '?').join(', ')
