import { openDB } from 'idb'
import initSqlJs, { type Database } from 'sql.js'
import { DatabaseManager } from '../../src/offline/store/databaseManager'
import { buildModuleSchema } from '../../src/offline/store/schema'
import { loadSqlite } from '../../src/offline/store/web/sqlite'
import type { WebSqliteAdapter } from '../../src/offline/store/web/webSqliteAdapter'

type Row = Record<string, string | number | null>

/** In the order in which they run on a fresh device. All times in milliseconds. */
const measurements = {
  /** From the server's answer to the end of the synchronisation, and how long the page was held up meanwhile. */
  async firstPull() {
    const longest = watchLongTasks()
    const manager = await openStore()
    const { result, duration } = await timed(() => manager.sync({ modules: ['fieldservice'] }))
    if (!('pulled' in result)) throw new Error('The synchronisation did not run')
    await store(manager).persist()
    const blocked = await longest()
    const status = await median(9, () => manager.getSyncStatus())
    await manager.close()
    return { duration, inserted: result.pulled.inserted, blocked, status }
  },

  /** Fetching the same rows, taking the text apart, and one plain insert a row. */
  async plainInsert() {
    const sqlite = await loadSqlite()
    const { duration } = await timed(async () => {
      const response = await fetch('/api/offline-sync/fieldservice/changes')
      const { fs_tickets: rows } = (await response.json()) as { fs_tickets: Row[] }
      insertAll(new sqlite.Database(), rows)
    })
    return duration
  },

  /** One changed row, and the whole image goes into the browser's database; beside it the same bytes alone. */
  async save() {
    const manager = await openStore()
    const adapter = store(manager)
    const image = await adapter.exportDatabase()
    const save = await median(7, async () => {
      await manager.execute('UPDATE fs_tickets SET titulo = ? WHERE id = 1', [String(Math.random())])
      await adapter.persist()
    })
    await manager.close()
    const db = await openDB('plain', 1, { upgrade: db => db.createObjectStore('images') })
    const plain = await median(7, async () => {
      const tx = db.transaction('images', 'readwrite', { durability: 'strict' })
      await Promise.all([tx.store.put(image, 'image'), tx.done])
    })
    db.close()
    return { store: save, plain }
  },

  /** From a standing start to a store that answers; beside it SQLite and the bytes alone. */
  async open() {
    const open = await median(7, async () => {
      const manager = await openStore()
      return () => manager.close()
    })
    const db = await openDB('velora-offline-db')
    const plain = await median(7, async () => {
      const [sqlite, image] = await Promise.all([
        initSqlJs({ locateFile: () => '/sql-wasm.wasm' }),
        db.get('sqlite_database', 'database'),
      ])
      new sqlite.Database(image).exec('SELECT COUNT(*) FROM sqlite_master')
    })
    db.close()
    return { store: open, plain }
  },
}

const store = (manager: DatabaseManager) => manager.adapter as WebSqliteAdapter

const openStore = () => new DatabaseManager().initialize({ userId: 1, empresaId: 1 })

function insertAll(db: Database, rows: Row[]): void {
  db.run(buildModuleSchema(['fieldservice']))
  for (const name of ['created_at', 'updated_at']) db.run(`ALTER TABLE fs_tickets ADD COLUMN ${name}`)
  const names = Object.keys(rows[0]!)
  db.run('BEGIN')
  const insert = db.prepare(
    `INSERT INTO fs_tickets (_offline_id, ${names.join(', ')}) VALUES (?, ${names.map(() => '?').join(', ')})`,
  )
  for (const row of rows) insert.run([`server_${row.id}`, ...names.map(name => row[name]!)])
  insert.free()
  db.run('COMMIT')
}

async function timed<Result>(work: () => Promise<Result>): Promise<{ result: Result; duration: number }> {
  const start = performance.now()
  const result = await work()
  return { result, duration: performance.now() - start }
}

/** What `work` gives is run after each round, outside of the measured time. */
async function median(rounds: number, work: () => Promise<unknown>): Promise<number> {
  const durations: number[] = []
  for (let round = 0; round < rounds; round++) {
    const { result, duration } = await timed(work)
    durations.push(duration)
    if (typeof result === 'function') await result()
  }
  return durations.sort((a, b) => a - b)[Math.floor(rounds / 2)]!
}

/** The longest time for which the page could not answer a finger; anything below 50 ms counts as none. */
function watchLongTasks(): () => Promise<number> {
  let longest = 0
  const observer = new PerformanceObserver(list => {
    for (const { duration } of list.getEntries()) longest = Math.max(longest, duration)
  })
  observer.observe({ type: 'longtask' })
  return async () => {
    await new Promise(resolve => setTimeout(resolve, 100))
    observer.disconnect()
    return longest
  }
}

type Measurements = typeof measurements
export type Report =
  { [Name in keyof Measurements]: Awaited<ReturnType<Measurements[Name]>> } | { failure: string }

async function report(): Promise<Report> {
  const results: Record<string, unknown> = {}
  try {
    for (const [name, measure] of Object.entries(measurements)) results[name] = await measure()
    return results as Report
  } catch (error) {
    return { failure: String(error) }
  }
}

void report().then(results => fetch('/report', { method: 'POST', body: JSON.stringify(results) }))
