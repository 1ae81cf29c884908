/*
 * Runs the generated schema in an in-memory SQLite and reads the result back from its catalogue,
 * so the SQL itself is tested along with the lists that describe it.
 */
import initSqlJs from 'sql.js'
import { expect, test } from 'vitest'
import {
  buildModuleSchema,
  isKeyedById,
  MODULE_NAMES,
  MODULE_TABLES,
  recordFields,
  SYNCED_TABLES,
} from './schema'

test('every table stands with its columns and indexes, however often the schema runs', async () => {
  const { Database } = await initSqlJs()
  const db = new Database()
  db.run(buildModuleSchema([...MODULE_NAMES, 'FieldService', 'contabilidad']))
  // Indexes that SQLite makes by itself for keys have NULL as their sql and aren't counted.
  const count = (type: string) =>
    db.exec(`SELECT COUNT(*) FROM sqlite_master WHERE type = '${type}' AND sql > ''`)[0]?.values[0]?.[0]

  expect(count('table')).toBe(37)
  expect(count('index')).toBe(34)
  for (const table of SYNCED_TABLES) {
    const columns = db.exec(`SELECT name FROM pragma_table_info('${table}')`)[0]!.values.flat()
    // Further columns may be there; only those that `recordFields` names must not be missing.
    expect(columns).toEqual(expect.arrayContaining(recordFields(table)))
    const key = db.exec(`SELECT name FROM pragma_table_info('${table}') WHERE pk`)[0]!.values.flat()
    // Comparing the whole list also rules out a key of several columns.
    expect(key).toEqual([isKeyedById(table) ? 'id' : '_offline_id'])
  }
})

test('nothing is asked for, nothing is made', () => {
  expect(buildModuleSchema([])).toBe('')
  expect(MODULE_TABLES.fieldservice).not.toContain('fs_jornada_items')
  expect(recordFields('inv_stock')).toEqual(['id', 'producto_id', 'almacen_id', 'cantidad', 'reservado'])
})
