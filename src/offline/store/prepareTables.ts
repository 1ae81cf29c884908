/*
 * Brings the database to the shape that the definitions describe, unless the text stored in
 * `_settings` shows that this was done. System tables come first, then the module tables, then the
 * upkeep, which reads the columns that are really there, and last the new text.
 */
import type { BaseAdapter } from './baseAdapter'
import { UNSENT } from './conditions'
import {
  buildModuleSchema,
  createTable,
  isKeyedById,
  isModuleTable,
  LATER_COLUMNS,
  SCREEN_CACHES,
  SYSTEM_SCHEMA,
} from './schema'
import { quoteName } from './values'

const VERSION = 'schema'

/** Creates what is missing. A database made by the same definitions is left as it is. */
export async function prepareTables(adapter: BaseAdapter, modules: string[]): Promise<void> {
  const schema = buildModuleSchema(modules) + SCREEN_CACHES.map(createCache).join('')
  // The whole text serves as the version, so another list of modules also leads to a new run.
  const version = [...SYSTEM_SCHEMA, schema].join('\n')
  // A failed lookup, as in a new database without `_settings`, counts as no version.
  const made = await adapter.findOne('_settings', { key: VERSION }).catch(() => null)
  if (made?.value === version) return

  for (const statement of SYSTEM_SCHEMA) await adapter.execute(statement)
  await runAll(adapter, schema)
  await runAll(adapter, await upkeep(adapter))
  // Stored last: if a step above throws, the next start goes through all of it again.
  await adapter.upsert('_settings', { key: VERSION, value: version }, ['key'])
}

const createCache = (name: string) =>
  `\n${createTable({ name, columns: 'id INTEGER, _offline_id TEXT PRIMARY KEY' })}`

/** Columns that tables of an earlier client lack, and the indexes by which synchronisation finds its rows. */
async function upkeep(adapter: BaseAdapter): Promise<string> {
  const tables = (await adapter.execute(
    `SELECT m.name AS "table", group_concat(c.name) AS columns
     FROM sqlite_master m JOIN pragma_table_info(m.name) c WHERE m.type = 'table' GROUP BY m.name`,
  )) as { table: string; columns: string }[]
  const statements = tables.flatMap(({ table, columns }) => {
    if (!isModuleTable(table)) return []
    const present = columns.split(',')
    const missing = LATER_COLUMNS.filter(([name]) => !present.includes(name))
    // Columns go before indexes, since an index may name one just added. SQLite has no IF NOT
    // EXISTS for ADD COLUMN, hence the comparison with the present ones.
    return [
      ...missing.map(([name, type]) => `ALTER TABLE ${table} ADD COLUMN ${name} ${type}`),
      ...indexes(table),
    ]
  })
  return statements.map(statement => `${statement};\n`).join('')
}

function indexes(table: string): string[] {
  // The primary key has its index already, so the other key gets one. Server ids aren't unique
  // here: a pull may bring a record before its own creation is confirmed.
  const key = isKeyedById(table)
    ? `CREATE UNIQUE INDEX IF NOT EXISTS idx_${table}_local_key ON ${table} (_offline_id)`
    : `CREATE INDEX IF NOT EXISTS idx_${table}_server_id ON ${table} (id)`
  return [
    key,
    `CREATE INDEX IF NOT EXISTS idx_${table}_unsent ON ${quoteName(table)} ("_sync_status") WHERE ${UNSENT}`,
  ]
}

/** All at once; where a statement fails, the others still count. */
async function runAll(adapter: BaseAdapter, schema: string): Promise<void> {
  try {
    await adapter.executeSchema(schema)
  } catch {
    for (const statement of splitStatements(schema)) await adapter.execute(statement).catch(() => undefined)
  }
}

/**
 * Comments go first, as a semicolon in one would split a statement: 'A; -- x; y', then 'B' on the
 * next line, gives A and B. Text values in the schema must hold neither ';' nor '--'.
 */
export function splitStatements(schema: string): string[] {
  return schema
    .replace(/--.*$/gm, '')
    .split(';')
    .map(statement => statement.trim())
    .filter(Boolean)
}
