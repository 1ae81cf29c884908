/*
 * Turns the phone shell's SQLite plugin into plain functions that take a database name, so callers
 * hold no connection object. loadNativeSqlite gets one bridge and returns closures over it; they
 * build the options that the native side expects and unpack its nested answers. Open connections
 * live on the native side, so a database has to be created and opened there before a statement can
 * run under its name.
 */
import type { SqlValue } from '../values'

/** What the store needs of the phone shell's SQLite plugin. */
export type NativeSqlite = {
  /** Whether the plugin's list of open connections agrees with the native side for these databases. */
  checkConnectionsConsistency(names: string[], openModes: string[]): Promise<boolean>
  isConnection(name: string): Promise<boolean>
  retrieveConnection(name: string): Promise<void>
  createConnection(options: ConnectionOptions): Promise<void>
  open(name: string): Promise<void>
  execute(name: string, sql: string): Promise<void>
  query(name: string, sql: string, params: SqlValue[]): Promise<Record<string, unknown>[] | undefined>
  run(
    name: string,
    sql: string,
    params: SqlValue[],
  ): Promise<{ changes?: number; lastId?: number } | undefined>
  executeSet(name: string, statements: { statement: string; values: SqlValue[] }[]): Promise<void>
  closeConnection(name: string): Promise<void>
  exportToJson(name: string): Promise<unknown>
  importFromJson(json: string): Promise<void>
  deleteDatabase(name: string): Promise<void>
}

export type ConnectionOptions = {
  name: string
  version: number
  encrypted: boolean
  mode: string
  readonly: boolean
}

/**
 * The native side may answer with nothing at all, which is why the answers are read with optional
 * chaining and, for yes-or-no questions, fall back to false.
 */
type Answer<Fields> = Promise<Fields | undefined>
type On = { database: string; readonly?: boolean }

/** The plugin's native calls, as the shell's bridge offers them. */
type Bridge = {
  checkConnectionsConsistency(options: {
    dbNames: string[]
    openModes: string[]
  }): Answer<{ result?: boolean }>
  isDBOpen(options: On): Answer<{ result?: boolean }>
  createConnection(options: On & { version: number; encrypted: boolean; mode: string }): Promise<void>
  open(options: On): Promise<void>
  execute(options: On & { statements: string; transaction: boolean }): Promise<unknown>
  query(
    options: On & { statement: string; values: SqlValue[] },
  ): Answer<{ values?: Record<string, unknown>[] }>
  run(
    options: On & { statement: string; values: SqlValue[]; transaction: boolean },
  ): Answer<{ changes?: { changes?: number; lastId?: number } }>
  executeSet(
    options: On & { set: { statement: string; values: SqlValue[] }[]; transaction: boolean },
  ): Promise<unknown>
  closeConnection(options: On): Promise<void>
  exportToJson(options: On & { jsonexportmode: 'full' }): Answer<{ export?: unknown }>
  importFromJson(options: { jsonstring: string }): Promise<unknown>
  deleteDatabase(options: On): Promise<void>
}

export async function loadNativeSqlite(): Promise<NativeSqlite> {
  const { registerPlugin } = await import('@capacitor/core')
  const bridge = registerPlugin<Bridge>('CapacitorSQLite')
  // Names the database in a call and asks for the writable connection; createConnection is the
  // exception and passes on the caller's own readonly flag.
  const on = (database: string) => ({ database, readonly: false })
  return {
    checkConnectionsConsistency: async (dbNames, openModes) =>
      (await bridge.checkConnectionsConsistency({ dbNames, openModes }))?.result ?? false,
    // The native side outlives the page: after a reload the connection may still be open there.
    isConnection: async name =>
      bridge.isDBOpen(on(name)).then(
        answer => answer?.result ?? false,
        () => false,
      ),
    // There is nothing to fetch, because later calls find the open connection by its name.
    retrieveConnection: async () => undefined,
    createConnection: ({ name, ...options }) => bridge.createConnection({ database: name, ...options }),
    open: name => bridge.open(on(name)),
    execute: async (name, sql) => {
      await bridge.execute({ ...on(name), statements: sql, transaction: false })
    },
    query: async (name, sql, params) => {
      // With a leading row that has ios_columns, three rows from the bridge become two; without
      // one the rows pass unchanged, and a missing answer stays undefined.
      const rows = (await bridge.query({ ...on(name), statement: sql, values: params }))?.values
      // On iOS the first row only names the columns.
      return rows?.[0] && 'ios_columns' in rows[0] ? rows.slice(1) : rows
    },
    // The bridge nests its counts: { changes: { changes: 1, lastId: 7 } } comes out as { changes:
    // 1, lastId: 7 }.
    run: async (name, sql, params) =>
      (await bridge.run({ ...on(name), statement: sql, values: params, transaction: false }))?.changes,
    // The whole set shares one transaction, so a failing statement doesn't leave half of the set
    // behind.
    executeSet: async (name, set) => {
      await bridge.executeSet({ ...on(name), set, transaction: true })
    },
    closeConnection: name => bridge.closeConnection(on(name)),
    exportToJson: async name => (await bridge.exportToJson({ ...on(name), jsonexportmode: 'full' }))?.export,
    importFromJson: async jsonstring => {
      await bridge.importFromJson({ jsonstring })
    },
    deleteDatabase: name => bridge.deleteDatabase(on(name)),
  }
}
