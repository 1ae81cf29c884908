/*
 * Opens the local database once per page and holds what belongs to it: the adapter, the sync
 * engine and the tables handed out. Starting picks the platform, opens the adapter, prepares the
 * tables and claims them for the user; only then do the fields that other methods look at get
 * filled. Tables and syncing throw before that, while status, export and the automatic sync settle
 * for an empty answer or do nothing. Closing runs the other way round, and also happens when
 * another user turns out to own the database.
 */
import { phoneShell } from '@/lib/device/shell'
import type { BaseAdapter } from './baseAdapter'
import { OfflineTable } from './offlineTable'
import { claimFor, currentOwner, type Owner, ownerName } from './ownership'
import { prepareTables } from './prepareTables'
import { MODULE_NAMES, SYNCED_TABLES, SYSTEM_TABLES } from './schema'
import { countUnsent, NOTHING_UNSENT } from './status'
import { noticeStorage } from './storageNotices'
import { SyncEngine, type SyncOutcome, type SyncStatusSnapshot } from './syncEngine'
import type { Row, SqlValue } from './values'

export type DatabaseOptions = Owner & {
  authToken?: string
  modules?: string[]
  baseUrl?: string
}

type ChangedBy = 'a screen' | 'another tab'
type ChangeListener = (by: ChangedBy) => void

/** The one owner of the local database in a running client. */
export class DatabaseManager {
  adapter: BaseAdapter | null = null
  syncEngine: SyncEngine | null = null
  isInitialized = false
  platform: string | null = null
  options: DatabaseOptions = {}
  /**
   * Each table keeps the adapter it was made with, so these must not outlive it: `close` empties
   * the map.
   */
  private readonly tables = new Map<string, OfflineTable>()
  private readonly changeListeners = new Set<ChangeListener>()
  private starting: Promise<this> | undefined

  constructor(private readonly createAdapter = createPlatformAdapter) {}

  /**
   * Callers that arrive during a start share its promise, and their own options go unused, as they
   * do once the database is open. A failed start clears `starting`, so the next call tries afresh.
   */
  initialize(options: DatabaseOptions = {}): Promise<this> {
    if (this.isInitialized) return Promise.resolve(this)
    this.starting ??= this.start(options).finally(() => {
      this.starting = undefined
    })
    return this.starting
  }

  table(name: string): OfflineTable {
    if (!this.isInitialized || !this.adapter) throw new Error('DatabaseManager no inicializado')
    const known = this.tables.get(name)
    if (known) return known
    const table = new OfflineTable(name, this.adapter)
    this.tables.set(name, table)
    return table
  }

  async isReady(): Promise<boolean> {
    return this.isInitialized && this.adapter !== null
  }

  async sync(options?: { modules?: string[] }): Promise<SyncOutcome> {
    return this.engine.sync(options)
  }

  async initialSync(modules?: string[]): Promise<void> {
    return this.engine.initialSync(modules)
  }

  async getSyncStatus(): Promise<SyncStatusSnapshot> {
    if (this.syncEngine) return this.syncEngine.getSyncStatus()
    return { ...NOTHING_UNSENT, lastSync: null, isSyncing: false, isOnline: navigator.onLine }
  }

  startAutoSync(interval?: number): void {
    this.syncEngine?.startAutoSync(interval)
  }

  stopAutoSync(): void {
    this.syncEngine?.stopAutoSync()
  }

  async execute(sql: string, params?: SqlValue[]): Promise<Row[]> {
    if (!this.adapter) throw new Error('Adapter no inicializado')
    return this.adapter.execute(sql, params)
  }

  /**
   * Returns the function that ends the subscription. A listener added twice is held once, and one
   * call of either function removes it.
   */
  onChange(listener: ChangeListener): () => void {
    this.changeListeners.add(listener)
    return () => this.changeListeners.delete(listener)
  }

  changed(by: ChangedBy = 'a screen'): void {
    for (const listener of this.changeListeners) listener(by)
  }

  async close(): Promise<void> {
    const { adapter, syncEngine } = this
    syncEngine?.stopAutoSync()
    // The engine may still be writing, so it settles while the adapter is open. The fields are
    // emptied before the adapter closes, so `table` refuses newcomers instead of giving them a
    // closing database.
    await syncEngine?.settle()
    this.isInitialized = false
    this.tables.clear()
    this.adapter = null
    this.syncEngine = null
    await adapter?.close()
  }

  async clearAll(): Promise<void> {
    if (!this.adapter) return
    // `{}` is the deliberate form for a whole table. A synced table that can't be emptied is
    // passed over, but a failure in a system table reaches the caller.
    for (const table of SYNCED_TABLES) await this.adapter.delete(table, {}).catch(() => undefined)
    for (const table of SYSTEM_TABLES) await this.adapter.delete(table, {})
  }

  async getInfo() {
    return {
      platform: this.platform,
      isInitialized: this.isInitialized,
      adapterType: this.adapter && (this.platform === 'web' ? 'WebSqliteAdapter' : 'NativeSqliteAdapter'),
      syncStatus: await this.getSyncStatus(),
    }
  }

  /**
   * Tables that are empty or can't be read are left out, so a missing name doesn't prove that the
   * table has no rows.
   */
  async exportData(): Promise<Record<string, Row[]>> {
    const data: Record<string, Row[]> = {}
    for (const table of this.adapter ? SYNCED_TABLES : []) {
      const rows = (await this.adapter?.find(table).catch(() => [])) ?? []
      if (rows.length) data[table] = rows
    }
    return data
  }

  private async start(options: DatabaseOptions): Promise<this> {
    this.options = options
    // Has to be set before the adapter is made, because `createPlatformAdapter` chooses by it.
    this.platform = phoneShell()?.platform ?? 'web'
    const adapter = await this.createAdapter(this)
    await adapter.initialize()
    try {
      await prepareTables(adapter, options.modules ?? MODULE_NAMES)
      if (options.userId) await claimFor(adapter, options)
    } catch (error) {
      // Nothing has been published yet, so no one else could close this adapter. The error still
      // goes to the caller.
      await adapter.close()
      throw error
    }
    this.adapter = adapter
    this.syncEngine = new SyncEngine(this, options)
    this.isInitialized = true
    return this
  }

  /** Somebody else may have signed in at another tab: then this page is out of date, and its database closed. */
  async returned(): Promise<void> {
    if (!this.adapter) return
    const owner = await currentOwner(this.adapter)
    // Without a `userId` there is no owner to compare, and the database stays open. Listeners are
    // told in either case, after the closing, so what they read then is the new state.
    if (this.options.userId && owner !== ownerName(this.options)) await this.close()
    this.changed('another tab')
  }

  private get engine(): SyncEngine {
    if (!this.syncEngine) throw new Error('SyncEngine no inicializado')
    return this.syncEngine
  }
}

/**
 * Imported on demand, so a client loads the adapter of its own platform alone.
 */
async function createPlatformAdapter(manager: DatabaseManager): Promise<BaseAdapter> {
  if (manager.platform !== 'web') {
    const { NativeSqliteAdapter } = await import('./native/nativeSqliteAdapter')
    return new NativeSqliteAdapter()
  }
  const { WebSqliteAdapter } = await import('./web/webSqliteAdapter')
  // Reads `manager.adapter` at the time of asking: while the start is under way it is still null
  // and the answer is no. Conflicts count as unsent too, so 0 pending and 1 in conflict give true.
  const hasUnsentRows = async () => {
    if (!manager.adapter) return false
    const { totalPending, totalConflicts } = await countUnsent(manager.adapter)
    return totalPending + totalConflicts > 0
  }
  return new WebSqliteAdapter({
    // A notice that fails is dropped here, since nobody waits for its promise.
    onEvent: event => void noticeStorage(event, hasUnsentRows).catch(() => undefined),
    // Lets running sync work finish before another tab gets the database; without an engine there
    // is nothing to wait for.
    beforeHandover: async () => manager.syncEngine?.settle(),
    afterReturn: () => manager.returned(),
  })
}

let manager: DatabaseManager | undefined

export function getDatabaseManager(): DatabaseManager {
  manager ??= new DatabaseManager()
  return manager
}

export const getOfflineDatabase = (options: DatabaseOptions) => getDatabaseManager().initialize(options)
