import type { Database, Statement as Prepared, SqlJsStatic } from 'sql.js'
import { type MergeStep, mergePull, type Pull } from '../merge'
import type { Row, SqlValue, Statement } from '../values'
import { isTaken } from './databaseTaken'
import { ImageStore } from './imageStore'

const SAVE_AFTER = 2000
const SAVE_EVERY = 30_000
const HEAVY_IMAGE = 50 * 1024 * 1024

export type ImageEvent =
  /** The stored image lacks changes, or has all of them again. */
  | { type: 'dirty'; dirty: boolean }
  | { type: 'saveFailed'; message: string }
  /** The stored image couldn't be read; the database started anew. */
  | { type: 'damaged' }

/**
 * SQLite in memory, its image kept in the browser's database. Runs in a worker, where neither
 * long statements nor storing the image hold up the page, or in the page where workers are missing.
 * Statements run in the order of the calls: each is done before its call first waits.
 */
export class ImageDatabase {
  private db: Database | undefined
  private store: ImageStore | undefined
  private arriving: AsyncGenerator<MergeStep> | undefined
  /** Recent writes that the image couldn't take yet, for want of their tables. */
  private unapplied: Statement[][] = []
  private changes = 0
  private savedChanges = 0
  private saving: Promise<void> = Promise.resolve()
  private soon: ReturnType<typeof setTimeout> | undefined
  private regularly: ReturnType<typeof setInterval> | undefined

  constructor(
    private readonly loadSqlite: () => Promise<SqlJsStatic>,
    private readonly report: (event: ImageEvent) => void,
  ) {}

  async open(): Promise<void> {
    const [sqlite, store] = await Promise.all([this.loadSqlite(), ImageStore.open()])
    this.store = store
    const { image, recent } = await store.take()
    this.savedChanges = this.changes
    this.db = image ? await this.readImage(sqlite, image) : new sqlite.Database()
    this.unapplied = recent
    this.applyRecent()
    this.regularly = setInterval(() => this.save(), SAVE_EVERY)
  }

  async execute(sql: string, params: SqlValue[] = []): Promise<Row[]> {
    const rows = this.query(sql, params)
    if (isWrite(sql)) await this.keep([{ sql, params }])
    return rows
  }

  async executeTransaction(statements: Statement[]): Promise<void> {
    this.runTogether(statements)
    await this.keep(statements)
  }

  async executeSchema(sql: string): Promise<void> {
    this.opened.run(sql)
    this.changed()
    this.applyRecent()
    await this.save(true)
  }

  /** Fetches rows; each `writeSomeRows` then takes in some of them, and others get their turn in between. */
  async fetchRows(pull: Pull): Promise<void> {
    this.arriving = mergePull(pull, {
      execute: (sql, params) => this.execute(sql, params),
      // Not kept as recent writes: the stored image is older as a whole, pull times included, and asks for them again.
      executeTransaction: async statements => {
        this.runTogether(statements)
        this.changed()
      },
    })
    await this.arriving.next()
  }

  async writeSomeRows(): Promise<MergeStep | undefined> {
    return (await this.arriving?.next())?.value ?? undefined
  }

  async exportImage(): Promise<Uint8Array> {
    return this.opened.export()
  }

  async importImage(image: Uint8Array): Promise<void> {
    const sqlite = await this.loadSqlite()
    const imported = new sqlite.Database(image)
    this.opened.close()
    this.db = imported
    this.changed()
    await this.save(true)
  }

  async clear(): Promise<void> {
    const sqlite = await this.loadSqlite()
    clearTimeout(this.soon)
    await this.saving
    this.db?.close()
    this.db = new sqlite.Database()
    await this.store?.clear()
    this.savedChanges = this.changes
    this.report({ type: 'dirty', dirty: false })
  }

  /** One save at a time. A forced save also puts back an image that has gone missing. */
  save(forced = false): Promise<void> {
    this.saving = this.saving.then(() => this.saveImage(forced))
    return this.saving
  }

  async close(): Promise<void> {
    await this.save(true)
    await this.store?.settled()
    await this.discard()
  }

  /** Closes at once, without storing anything. Either way it can be opened again. */
  async discard(): Promise<void> {
    clearTimeout(this.soon)
    clearInterval(this.regularly)
    this.db?.close()
    this.db = undefined
    this.store?.close()
    this.store = undefined
  }

  private get opened(): Database {
    if (!this.db) throw new Error('La base de datos local está cerrada')
    return this.db
  }

  private query(sql: string, params: SqlValue[]): Row[] {
    const statement = this.opened.prepare(sql)
    try {
      if (params.length) statement.bind(params)
      const rows: Row[] = []
      while (statement.step()) rows.push(statement.getAsObject())
      return rows
    } finally {
      statement.free()
    }
  }

  /** All or none. Neighbours with the same text share one prepared statement. */
  private runTogether(statements: Statement[]): void {
    const db = this.opened
    let prepared: Prepared | undefined
    let text = ''
    db.run('BEGIN TRANSACTION')
    try {
      for (const { sql, params = [] } of statements) {
        if (sql !== text) {
          prepared?.free()
          prepared = db.prepare(sql)
          text = sql
        }
        prepared?.run(params)
      }
      prepared?.free()
      db.run('COMMIT')
    } catch (error) {
      prepared?.free()
      db.run('ROLLBACK')
      throw error
    }
  }

  private async keep(statements: Statement[]): Promise<void> {
    this.changed()
    try {
      await this.store?.append(statements)
    } catch (error) {
      if (isTaken(error)) throw error
      this.report({ type: 'saveFailed', message: String(error) })
    }
  }

  private changed(): void {
    this.changes++
    if (this.changes === this.savedChanges + 1) this.report({ type: 'dirty', dirty: true })
    clearTimeout(this.soon)
    this.soon = setTimeout(() => this.save(), SAVE_AFTER)
  }

  private async saveImage(forced: boolean): Promise<void> {
    const { db, store } = this
    if (!db || !store) return
    try {
      if (this.changes === this.savedChanges && (!forced || (await store.hasImage()))) return
      const saved = this.changes
      const image = db.export()
      if (image.length > HEAVY_IMAGE)
        console.warn(`Base de datos local: ${Math.round(image.length / 1e6)} MB`)
      await store.save(image)
      this.savedChanges = saved
      if (saved === this.changes) this.report({ type: 'dirty', dirty: false })
    } catch (error) {
      this.report({ type: 'saveFailed', message: String(error) })
    }
  }

  private async readImage(sqlite: SqlJsStatic, image: Uint8Array): Promise<Database> {
    const db = new sqlite.Database(image)
    try {
      // A damaged image opens without complaint and fails at its first statement.
      db.exec('SELECT COUNT(*) FROM sqlite_master')
      return db
    } catch {
      db.close()
      await this.store?.setAside(image)
      this.report({ type: 'damaged' })
      return new sqlite.Database()
    }
  }

  private applyRecent(): void {
    if (!this.unapplied.length) return
    this.unapplied = this.unapplied.filter(statements => {
      try {
        this.runTogether(statements)
        return false
      } catch {
        return true
      }
    })
    this.changed()
  }
}

const isWrite = (sql: string) => /^\s*(INSERT|UPDATE|DELETE|CREATE|DROP|ALTER)/i.test(sql)
