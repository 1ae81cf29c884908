import { type ArrivedRows, BaseAdapter } from '../baseAdapter'
import type { Pull } from '../merge'
import type { Row, SqlValue, Statement } from '../values'
import { isTaken } from './databaseTaken'
import type { DatabaseHost } from './host'
import type { ImageEvent } from './imageDatabase'
import { TabTurn } from './tabTurn'

const ATTEMPTS = 3
const NOT_OPEN = 'Base de datos offline no inicializada. Llama a initialize() primero.'

type WebSqliteOptions = {
  /** Where the database runs; by default in a worker, or in the page where workers are missing. */
  startHost?: (report: (event: ImageEvent) => void) => DatabaseHost | Promise<DatabaseHost>
  onEvent?: (event: ImageEvent) => void
  /** Another tab wants the database: the time to end what is under way. */
  beforeHandover?: () => Promise<void>
  /** This tab has the database again, and other tabs may have changed it. */
  afterReturn?: () => void
}

/**
 * The browser's database. All tabs share one stored image, so only one of them has it open: the tab that
 * the user enters gets it from the former one. Calls made in a tab without it wait until that tab is entered.
 */
export class WebSqliteAdapter extends BaseAdapter {
  isDirty = false
  declare db: DatabaseHost | null
  /** Started once: SQLite itself could not be loaded again without a connection. */
  private host: DatabaseHost | undefined
  private opening: Promise<DatabaseHost> | undefined
  /** Pending while the browser keeps this page for the way back. */
  private isBack: Promise<void> | undefined
  private readonly turn = new TabTurn(this.dbName, {
    letGo: () => this.lend(),
    lost: () => this.drop(),
  })

  constructor(private readonly options: WebSqliteOptions = {}) {
    super()
  }

  override get isLent(): boolean {
    return this.isReady && !this.db && !this.opening
  }

  override async initialize(): Promise<void> {
    if (this.isReady) return
    // Its person may leave before it is open.
    addEventListener('pagehide', this.leave)
    for (let attempt = 1; ; attempt++) {
      try {
        await this.open()
        break
      } catch (error) {
        if (attempt === ATTEMPTS) {
          removeEventListener('pagehide', this.leave)
          throw error
        }
        await new Promise(resolve => setTimeout(resolve, 500 * attempt))
      }
    }
    this.isReady = true
    addEventListener('focus', this.enter)
    addEventListener('pointerdown', this.enter, { capture: true, passive: true })
    document.addEventListener('visibilitychange', this.followVisibility)
  }

  override async close(): Promise<void> {
    if (!this.isReady) return
    removeEventListener('pagehide', this.leave)
    removeEventListener('focus', this.enter)
    removeEventListener('pointerdown', this.enter, { capture: true })
    document.removeEventListener('visibilitychange', this.followVisibility)
    await this.opening
    await this.db?.close()
    this.host?.terminate?.()
    this.db = null
    this.isReady = false
    this.turn.give()
  }

  override execute(sql: string, params: SqlValue[] = []): Promise<Row[]> {
    return this.use(host => host.execute(sql, params))
  }

  override executeTransaction(statements: Statement[]): Promise<void> {
    return this.use(host => host.executeTransaction(statements))
  }

  override executeSchema(sql: string): Promise<void> {
    return this.use(host => host.executeSchema(sql))
  }

  override fetchRows(pull: Pull): Promise<ArrivedRows> {
    return this.use(async host => {
      await host.fetchRows(pull)
      return { next: () => (this.db === host ? host.writeSomeRows() : Promise.reject(new Error(NOT_OPEN))) }
    })
  }

  exportDatabase(): Promise<Uint8Array> {
    return this.use(host => host.exportImage())
  }

  importDatabase(image: Uint8Array): Promise<void> {
    return this.use(host => host.importImage(image))
  }

  async clearDatabase(): Promise<void> {
    await this.use(host => host.clear())
  }

  /** Stores the image now instead of at the next quiet moment. */
  async persist(): Promise<void> {
    await this.use(host => host.save())
  }

  async getStorageInfo(): Promise<{ usage: number; quota: number; percentUsed: string } | undefined> {
    try {
      const { usage = 0, quota = 0 } = await navigator.storage.estimate()
      return { usage, quota, percentUsed: ((usage / quota) * 100).toFixed(2) }
    } catch {
      return undefined
    }
  }

  private async use<Result>(work: (host: DatabaseHost) => Promise<Result>, attempt = 1): Promise<Result> {
    if (!this.isReady) throw new Error(NOT_OPEN)
    let host: DatabaseHost | undefined
    try {
      host = this.db ?? (await this.open())
      return await work(host)
    } catch (error) {
      if (!isTaken(error) || attempt === ATTEMPTS) throw error
      // What this tab holds is out of date: the same again, on what is stored now.
      if (this.db === host) this.drop()
      return this.use(work, attempt + 1)
    }
  }

  private open(): Promise<DatabaseHost> {
    this.opening ??= this.openHost().finally(() => {
      this.opening = undefined
    })
    return this.opening
  }

  private async openHost(): Promise<DatabaseHost> {
    await this.isBack
    await entered()
    await this.turn.take()
    this.host ??= await (this.options.startHost ?? startHost)(event => this.hear(event))
    const { host } = this
    try {
      await host.open()
    } catch (error) {
      this.turn.give()
      throw error
    }
    this.db = host
    if (this.isReady) this.options.afterReturn?.()
    return host
  }

  private async lend(): Promise<void> {
    await this.options.beforeHandover?.()
    await this.exclusive(async () => {
      await this.db?.close()
      this.db = null
    })
  }

  private drop(): void {
    void this.db?.discard()
    this.db = null
  }

  private hear(event: ImageEvent): void {
    if (event.type === 'dirty') this.isDirty = event.dirty
    this.options.onEvent?.(event)
  }

  private readonly saveNow = () => {
    this.db?.save(true).catch(() => undefined)
  }

  /**
   * A page that the browser keeps for the way back is frozen as it is: a save that it had begun would stand in every
   * other page's way. Each write is on the disk already; once the page is in sight again, it opens what is stored then.
   */
  private readonly leave = ({ persisted }: PageTransitionEvent) => {
    if (!persisted) return this.saveNow()
    if (this.opening) {
      // Half open it can't be told to let go, and nothing was written there yet.
      this.host?.terminate?.()
      this.host = undefined
    } else void this.db?.discard()
    this.db = null
    this.turn.give()
    // It is in sight a moment earlier, and what it asks of the browser then is lost.
    this.isBack = new Promise(resolve => addEventListener('pageshow', () => resolve(), { once: true }))
  }

  private readonly enter = () => {
    if (this.isLent) this.open().catch(() => undefined)
  }

  private readonly followVisibility = () => {
    if (document.visibilityState === 'hidden') this.saveNow()
    else this.enter()
  }
}

/** A tab in the background doesn't take the database from the one in use. */
function entered(): Promise<void> {
  if (document.visibilityState !== 'hidden') return Promise.resolve()
  return new Promise(resolve => {
    const look = () => {
      if (document.visibilityState === 'hidden') return
      document.removeEventListener('visibilitychange', look)
      resolve()
    }
    document.addEventListener('visibilitychange', look)
  })
}

async function startHost(report: (event: ImageEvent) => void): Promise<DatabaseHost> {
  if (typeof Worker !== 'undefined') {
    const { startWorkerHost } = await import('./workerHost')
    return startWorkerHost(report)
  }
  const [{ ImageDatabase }, { loadSqlite }] = await Promise.all([
    import('./imageDatabase'),
    import('./sqlite'),
  ])
  return new ImageDatabase(loadSqlite, report)
}
