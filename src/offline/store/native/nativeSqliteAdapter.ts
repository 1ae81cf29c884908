/*
 * Runs the store's SQL on a phone through the Capacitor SQLite plugin. initialize loads the
 * plugin, takes over or creates the connection and only then marks the adapter ready; the methods
 * that run SQL reach the connection through one guarded getter, which throws before that point.
 * Values are encoded on their way in, and the plugin's answers are reduced to plain rows or
 * counts.
 */
import type { SQLiteConnection, SQLiteDBConnection } from '@capacitor-community/sqlite'
import { BaseAdapter } from '../baseAdapter'
import { OFFLINE_DB_VERSION } from '../constants'
import { splitStatements } from '../prepareTables'
import { encodeValue, type Row, type Statement } from '../values'

const NOT_OPEN = 'Base de datos SQLite no inicializada. Llama a initialize() primero.'

/** What the store needs of the phone shell's plugin. */
export type NativeSqlite = Pick<
  SQLiteConnection,
  | 'checkConnectionsConsistency'
  | 'isConnection'
  | 'retrieveConnection'
  | 'createConnection'
  | 'closeConnection'
  | 'importFromJson'
>

/** The phone shell's database: a file that the plugin keeps, so nothing has to be stored by us. */
export class NativeSqliteAdapter extends BaseAdapter {
  /**
   * Only narrows the type for the compiler. A real field here could be initialised after super()
   * and overwrite what the base class had set.
   */
  declare db: SQLiteDBConnection | null
  private sqlite: NativeSqlite | undefined

  /**
   * Takes a function and not the plugin itself, so nothing is loaded before initialize, and a test
   * can hand in its own plugin.
   */
  constructor(private readonly load: () => Promise<NativeSqlite> = loadPlugin) {
    super()
  }

  override async initialize(): Promise<void> {
    if (this.isReady) return
    this.sqlite = await this.load()
    const { result: isConsistent } = await this.sqlite.checkConnectionsConsistency()
    const { result: isConnected } = await this.sqlite.isConnection(this.dbName, false)
    // A connection is reused only if the plugin's list agrees with the native side and also
    // contains this database; in the other cases a new one is created.
    const db =
      isConsistent && isConnected
        ? await this.sqlite.retrieveConnection(this.dbName, false)
        : await this.sqlite.createConnection(this.dbName, false, 'no-encryption', OFFLINE_DB_VERSION, false)
    await db.open()
    await db.execute('PRAGMA foreign_keys = ON;')
    // Set last: if opening fails, the adapter stays unready and initialize can be called again.
    this.db = db
    this.isReady = true
  }

  override async close(): Promise<void> {
    if (!this.db || !this.isReady) return
    try {
      await this.sqlite?.closeConnection(this.dbName, false)
    } catch {
      return
    }
    this.isReady = false
    this.db = null
  }

  override async execute(sql: string, params: unknown[] = []): Promise<Row[]> {
    const values = params.map(encodeValue)
    // The first word decides. A SELECT gives its rows; everything else gives a single row of
    // counts, such as [{ lastId: 5, changes: 1 }] for an INSERT or [{ changes: 2 }] for an UPDATE
    // of two rows. A query that starts with another word would therefore lose its rows.
    if (/^\s*SELECT/i.test(sql)) return (await this.opened.query(sql, values)).values ?? []
    const { changes } = await this.opened.run(sql, values)
    const count = changes?.changes ?? 0
    return [/^\s*INSERT/i.test(sql) ? { lastId: changes?.lastId, changes: count } : { changes: count }]
  }

  override async executeTransaction(statements: Statement[]): Promise<void> {
    // The final true makes the plugin wrap the set in one transaction, so the statements take
    // effect together or not at all.
    await this.opened.executeSet(
      statements.map(({ sql, params = [] }) => ({ statement: sql, values: params.map(encodeValue) })),
      true,
    )
  }

  override async executeSchema(sql: string): Promise<void> {
    for (const statement of splitStatements(sql)) await this.opened.execute(`${statement};`)
  }

  async exportDatabase(): Promise<unknown> {
    return (await this.opened.exportToJson('full')).export
  }

  async importDatabase(data: unknown): Promise<void> {
    if (!this.isReady || !this.sqlite) throw new Error(NOT_OPEN)
    // Text is taken to be JSON already; serialising it again would turn the whole export into one
    // quoted string.
    await this.sqlite.importFromJson(typeof data === 'string' ? data : JSON.stringify(data))
  }

  async clearDatabase(): Promise<void> {
    await this.db?.delete()
    // close has to clear the ready flag first, because initialize returns at once while it is set.
    await this.close()
    await this.initialize()
  }

  async getStorageInfo(): Promise<{ database: string; note: string }> {
    return {
      database: this.dbName,
      note: 'Información detallada disponible a través del sistema de archivos nativo',
    }
  }

  async checkIntegrity(): Promise<boolean> {
    // Read outside the try, so an unopened database throws, while a check that fails to run counts
    // as false.
    const db = this.opened
    try {
      const [first] = (await db.query('PRAGMA integrity_check;')).values ?? []
      // Takes the first column of the first row, whatever its name; SQLite reports a sound
      // database as the single value ok.
      return Object.values(first ?? {})[0] === 'ok'
    } catch {
      return false
    }
  }

  async vacuum(): Promise<void> {
    // The false keeps the plugin from opening a transaction, inside which SQLite refuses to
    // VACUUM.
    await this.opened.execute('VACUUM;', false)
  }

  /**
   * The getter throws inside async methods, so callers see a rejected promise and not a
   * synchronous error.
   */
  private get opened(): SQLiteDBConnection {
    if (!this.db || !this.isReady) throw new Error(NOT_OPEN)
    return this.db
  }
}

async function loadPlugin(): Promise<NativeSqlite> {
  const { CapacitorSQLite, SQLiteConnection } = await import('@capacitor-community/sqlite')
  return new SQLiteConnection(CapacitorSQLite)
}
