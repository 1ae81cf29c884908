import { type Row, recordOnly } from '@/offline/store/values'

/** Enough to know the record again. */
const SHOWN = 5

/** Keys and times that the two sides set for themselves. */
const NOBODYS_WORDS = ['id', 'empresa_id', 'created_at', 'updated_at', 'deleted_at']

type ComparedField = { name: string; local: unknown; server: unknown; isDifferent: boolean }

/**
 * What the two versions say, field by field: everything on which they disagree, also what only one of them knows,
 * then enough of the rest. Nobody should decide over a text that isn't in sight.
 */
export function comparedFields(local: Row, server: Row | undefined): ComparedField[] {
  const names = new Set([...ownNames(local), ...ownNames(server ?? {})])
  const fields = [...names].map(name => {
    const sides = { local: local[name], server: server?.[name] }
    return { name, ...sides, isDifferent: server !== undefined && differ(sides.local, sides.server) }
  })
  const different = fields.filter(({ isDifferent }) => isDifferent)
  const alike = fields.filter(({ isDifferent, local }) => !isDifferent && showValue(local) !== '-')
  return [...different, ...alike.slice(0, Math.max(0, SHOWN - different.length))]
}

/** Screens keep rows of which they show a part; nothing else of such a row is real. */
export function ownNames(record: Row): string[] {
  const known = record._known_fields as string[] | null | undefined
  return Object.keys(recordOnly(record)).filter(
    name => !NOBODYS_WORDS.includes(name) && (known?.includes(name) ?? true),
  )
}

/** The words by which its person knows a record. */
export function recordName(record: Row): string | undefined {
  const names = ['titulo', 'nombre', 'numero_ticket', 'codigo', 'numero', 'descripcion']
  const name = names.map(field => record[field]).find(Boolean)
  return name === undefined ? undefined : String(name)
}

/** The device keeps yes and no as numbers, and nothing as null. */
const differ = (one: unknown, other: unknown) => comparable(one) !== comparable(other)

const comparable = (value: unknown) => (typeof value === 'boolean' ? String(Number(value)) : showValue(value))

export function showValue(value: unknown): string {
  if (value === null || value === undefined || value === '') return '-'
  return typeof value === 'object' ? JSON.stringify(value, null, 2) : String(value)
}
