import { BaseAdapter } from '../baseAdapter'
import { OFFLINE_DB_VERSION } from '../constants'
import { splitStatements } from '../prepareTables'
import { encodeValue, type Row, type Statement } from '../values'
import { loadNativeSqlite, type NativeSqlite } from './nativeSqlite'

const NOT_OPEN = 'Base de datos SQLite no inicializada. Llama a initialize() primero.'

/** The phone shell's database: a file that the plugin keeps, so nothing has to be stored by us. */
export class NativeSqliteAdapter extends BaseAdapter {
  declare db: NativeSqlite | null

  constructor(private readonly load: () => Promise<NativeSqlite> = loadNativeSqlite) {
    super()
  }

  override async initialize(): Promise<void> {
    if (this.isReady) return
    const sqlite = await this.load()
    const name = this.dbName
    const consistent = await sqlite.checkConnectionsConsistency([name], ['RW'])
    const connected = await sqlite.isConnection(name)
    if (consistent && connected) await sqlite.retrieveConnection(name)
    else {
      await sqlite.createConnection({
        name,
        version: OFFLINE_DB_VERSION,
        encrypted: false,
        mode: 'no-encryption',
        readonly: false,
      })
    }
    await sqlite.open(name)
    await sqlite.execute(name, 'PRAGMA foreign_keys = ON;')
    this.db = sqlite
    this.isReady = true
  }

  override async close(): Promise<void> {
    if (!this.db || !this.isReady) return
    try {
      await this.db.closeConnection(this.dbName)
    } catch {
      return
    }
    this.isReady = false
    this.db = null
  }

  override async execute(sql: string, params: unknown[] = []): Promise<Row[]> {
    const values = params.map(encodeValue)
    if (/^\s*SELECT/i.test(sql)) return (await this.opened.query(this.dbName, sql, values)) ?? []
    const outcome = await this.opened.run(this.dbName, sql, values)
    const changes = outcome?.changes ?? 0
    return [/^\s*INSERT/i.test(sql) ? { lastId: outcome?.lastId, changes } : { changes }]
  }

  override async executeTransaction(statements: Statement[]): Promise<void> {
    await this.opened.executeSet(
      this.dbName,
      statements.map(({ sql, params = [] }) => ({ statement: sql, values: params.map(encodeValue) })),
    )
  }

  override async executeSchema(sql: string): Promise<void> {
    for (const statement of splitStatements(sql)) await this.opened.execute(this.dbName, `${statement};`)
  }

  async exportDatabase(): Promise<unknown> {
    return this.opened.exportToJson(this.dbName)
  }

  async importDatabase(data: unknown): Promise<void> {
    await this.opened.importFromJson(typeof data === 'string' ? data : JSON.stringify(data))
  }

  async clearDatabase(): Promise<void> {
    const sqlite = this.opened
    await this.close()
    await sqlite.deleteDatabase(this.dbName)
    await this.initialize()
  }

  async getStorageInfo(): Promise<{ database: string; note: string }> {
    return {
      database: this.dbName,
      note: 'Información detallada disponible a través del sistema de archivos nativo',
    }
  }

  async checkIntegrity(): Promise<boolean> {
    const sqlite = this.opened
    try {
      const [first] = (await sqlite.query(this.dbName, 'PRAGMA integrity_check;', [])) ?? []
      return Object.values(first ?? {})[0] === 'ok'
    } catch {
      return false
    }
  }

  async vacuum(): Promise<void> {
    await this.opened.execute(this.dbName, 'VACUUM;')
  }

  private get opened(): NativeSqlite {
    if (!this.db || !this.isReady) throw new Error(NOT_OPEN)
    return this.db
  }
}
