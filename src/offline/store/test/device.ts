import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import initSqlJs from 'sql.js'
import { DatabaseManager, type DatabaseOptions } from '../databaseManager'
import type { DatabaseHost } from '../web/host'
import { ImageDatabase, type ImageEvent } from '../web/imageDatabase'
import { WebSqliteAdapter } from '../web/webSqliteAdapter'

const PERSON = { userId: 7, empresaId: 1 }

/** A browser profile: what it has stored outlives its pages, and nothing else does. */
export class Device {
  private readonly storage = new IDBFactory()
  private host: DatabaseHost | undefined
  readonly events: ImageEvent[] = []
  manager = this.newPage()

  async open(options: DatabaseOptions = PERSON): Promise<DatabaseManager> {
    globalThis.indexedDB = this.storage
    return this.manager.initialize(options)
  }

  /** The tab ends between two instructions: no save, no farewell. */
  dies(): void {
    this.host?.discard()
  }

  async kill(options?: DatabaseOptions): Promise<DatabaseManager> {
    this.manager.stopAutoSync()
    this.dies()
    this.manager = this.newPage()
    return this.open(options)
  }

  /** The bare database, without tables. */
  async openAdapter(): Promise<WebSqliteAdapter> {
    globalThis.indexedDB = this.storage
    const adapter = this.newAdapter()
    await adapter.initialize()
    return adapter
  }

  /** A second page on the same storage, in a browser that has no locks. */
  newPage(): DatabaseManager {
    return new DatabaseManager(async () => this.newAdapter())
  }

  private newAdapter(): WebSqliteAdapter {
    return new WebSqliteAdapter({
      startHost: report => {
        this.host = new ImageDatabase(() => initSqlJs(), report)
        return this.host
      },
      onEvent: event => this.events.push(event),
    })
  }
}
