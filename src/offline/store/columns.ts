import type { BaseAdapter } from './baseAdapter'
import { quoteName } from './values'

export type SqlRunner = Pick<BaseAdapter, 'execute' | 'executeTransaction'>

/**
 * Gives a table the columns that it lacks, and yields all of them in lower case. SQLite takes an unknown
 * name in a condition for a text, so names have to exist before they are asked for.
 */
export async function ensureColumns(
  db: SqlRunner,
  table: string,
  names: Iterable<string>,
  definition: (name: string) => string = () => '',
): Promise<Set<string>> {
  const rows = await db.execute('SELECT name FROM pragma_table_info(?)', [table])
  const known = new Set(rows.map(row => String(row.name).toLowerCase()))
  if (!known.size) throw new Error(`La tabla ${table} no existe`)
  for (const name of names) {
    if (known.has(name.toLowerCase())) continue
    await db.execute(`ALTER TABLE ${quoteName(table)} ADD COLUMN ${quoteName(name)} ${definition(name)}`)
    known.add(name.toLowerCase())
  }
  return known
}
