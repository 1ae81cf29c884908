/*
 * Runs NativeSqliteAdapter without a phone, against a plugin made of sql.js and mocks. The first
 * test goes through DatabaseManager and its tables, so the SQL they produce really runs; the
 * second drives the adapter alone to see which connection it picks and how its state changes. The
 * fake has to answer in the plugin's shapes, with values and changes nested as the adapter unpacks
 * them.
 */
import initSqlJs from 'sql.js'
import { expect, test, vi } from 'vitest'
import { DatabaseManager } from '../databaseManager'
import { type NativeSqlite, NativeSqliteAdapter } from './nativeSqliteAdapter'

/** The phone's plugin over a SQLite in memory. */
async function fakePlugin(isConnected = false) {
  const { Database } = await initSqlJs()
  const db = new Database()
  // Stepping to the end runs the statement as well as collecting its rows, so writes can go
  // through here too. The statement is freed afterwards because sql.js keeps it in WebAssembly
  // memory, which isn't garbage collected.
  const rows = (sql: string, values: never[] = []) => {
    const statement = db.prepare(sql)
    statement.bind(values)
    const found: object[] = []
    while (statement.step()) found.push(statement.getAsObject())
    statement.free()
    return found
  }
  const connection = {
    open: async () => undefined,
    execute: async (sql: string) => void db.run(sql),
    query: async (sql: string, values?: never[]) => ({ values: rows(sql, values) }),
    run: async (sql: string, values?: never[]) => {
      rows(sql, values)
      // Reading the last row id is a SELECT and leaves SQLite's count of changed rows alone, so
      // getRowsModified still reports the write before it.
      const lastId = db.exec('SELECT last_insert_rowid()')[0]?.values[0]?.[0]
      return { changes: { changes: db.getRowsModified(), lastId } }
    },
    executeSet: async (set: { statement: string; values: never[] }[]) => {
      db.run('BEGIN')
      for (const { statement, values } of set) db.run(statement, values)
      db.run('COMMIT')
    },
  }
  return {
    checkConnectionsConsistency: async () => ({ result: true }),
    isConnection: async () => ({ result: isConnected }),
    retrieveConnection: vi.fn(async () => connection),
    createConnection: vi.fn(async () => connection),
    closeConnection: vi.fn(async () => undefined),
    importFromJson: vi.fn(),
  } as unknown as NativeSqlite
}

test('the phone shell keeps the same tables, and its records behave the same', async () => {
  const plugin = await fakePlugin()
  const db = await new DatabaseManager(async () => new NativeSqliteAdapter(async () => plugin)).initialize({
    userId: 1,
  })
  // The fake reports no connection, so the adapter has to create one: unencrypted, version 1 and
  // writable.
  expect(plugin.createConnection).toHaveBeenCalledWith('velora_offline', false, 'no-encryption', 1, false)

  const { _offline_id } = await db.table('crm_empresas').create({ nombre: 'Una', activo: true })
  await db.table('crm_empresas').markSynced(_offline_id!, 5)
  // SQLite has no boolean type, so the true that went in comes back as 1.
  expect(await db.table('crm_empresas').findById(5)).toMatchObject({
    nombre: 'Una',
    activo: 1,
    _sync_status: 'synced',
  })
  expect(await db.table('crm_empresas').delete(5, true)).toBe(true)
})

test('a connection that is still open after a reload is used again', async () => {
  const plugin = await fakePlugin(true)
  const adapter = new NativeSqliteAdapter(async () => plugin)
  // Before initialize the check has to fail loudly; a plain false would read as a damaged
  // database.
  await expect(adapter.checkIntegrity()).rejects.toThrow('Base de datos SQLite no inicializada.')
  await adapter.initialize()
  // The plugin reports both a consistent list and an open connection, and only the two together
  // lead to retrieveConnection.
  expect(plugin.createConnection).not.toHaveBeenCalled()
  expect(await adapter.checkIntegrity()).toBe(true)
  await adapter.close()
  expect(adapter.isReady).toBe(false)
})
