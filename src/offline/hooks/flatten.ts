import type { Row } from '@/offline/store/values'

/** A page's row as the local table keeps it: a record inside it becomes its text and its id. */
export function flattenRow(row: Row): Row {
  return Object.fromEntries(Object.entries(row).flatMap(([name, value]) => flattenField(name, value)))
}

function flattenField(name: string, value: unknown): [string, unknown][] {
  if (value === null || value === undefined) return [[name, null]]
  if (value instanceof Date) return [[name, value.toISOString()]]
  if (Array.isArray(value)) return [[name, JSON.stringify(value)]]
  if (typeof value !== 'object') return [[name, value]]
  const text: [string, unknown] = [`${name}_json`, JSON.stringify(value)]
  return 'id' in value && value.id ? [text, [`${name}_id`, value.id]] : [text]
}

/** The row as a page would bring it: the records inside it back in their places. */
export function unflattenRow<Fields extends Row>(row: Fields): Fields {
  const whole: Row = { ...row }
  for (const [name, value] of Object.entries(row)) {
    if (name.endsWith('_json') && value) whole[name.slice(0, -'_json'.length)] = value
  }
  return whole as Fields
}
