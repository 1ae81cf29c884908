import { openDB } from 'idb'
import type { Database } from 'sql.js'
import { readKnown } from '../../src/offline/hooks/localRows'
import { addToRequestQueue, clearRequestQueue } from '../../src/offline/queue/offlineStorage'
import { DatabaseManager } from '../../src/offline/store/databaseManager'
import { buildModuleSchema } from '../../src/offline/store/schema'
import { loadSqlite } from '../../src/offline/store/web/sqlite'
import type { WebSqliteAdapter } from '../../src/offline/store/web/webSqliteAdapter'

type Row = Record<string, string | number | null>

/** Each against the least that the browser has to do for it. All times in milliseconds. */
const measurements = {
  /**
   * From the question to the end of the synchronisation, against fetching the same rows, taking the text apart
   * and one plain insert a row.
   */
  async pull() {
    const manager = await openStore()
    const sqlite = await loadSqlite()
    const longest = watchLongTasks()
    let blocked = 0
    const times = await race(5, {
      own: async () => {
        const outcome = await manager.sync({ modules: ['fieldservice'] })
        return async () => {
          await store(manager).persist()
          blocked = Math.max(blocked, longest())
          const rows = await manager.table('fs_tickets').count()
          if (!('pulled' in outcome) || outcome.pulled.inserted !== rows) throw new Error('Rows are missing')
          await manager.clearAll()
        }
      },
      plain: async () => {
        const response = await fetch('/api/offline-sync/fieldservice/changes')
        const { fs_tickets: rows } = (await response.json()) as { fs_tickets: Row[] }
        insertAll(new sqlite.Database(), rows)
        // Its work in the page is none of ours.
        return async () => void longest()
      },
    })
    await manager.sync({ modules: ['fieldservice'] })
    const { own: status } = await race(9, { own: () => manager.getSyncStatus() })
    await manager.close()
    return { ...times, blocked, status }
  },

  /** One row has changed and the whole image is stored, against copying and storing the same bytes. */
  async save() {
    const manager = await openStore()
    const image = await store(manager).exportDatabase()
    const db = await openDB('plain', 1, { upgrade: db => db.createObjectStore('images') })
    const change = () =>
      manager.execute('UPDATE fs_tickets SET titulo = ? WHERE id = 1', [String(Math.random())])
    await change()
    const times = await race(9, {
      own: async () => {
        await store(manager).persist()
        return change
      },
      plain: async () => {
        const tx = db.transaction('images', 'readwrite', { durability: 'strict' })
        await Promise.all([tx.store.put(image.slice(), 'image'), tx.done])
      },
    })
    db.close()
    await manager.close()
    return times
  },

  /** What a list shows first without a connection, out of all that is known here. */
  async list() {
    const manager = await openStore()
    const tickets = manager.table('fs_tickets')
    const query = { where: {}, orderBy: { fecha_programada: 'ASC' }, limit: 200 } as const
    const times = await race(9, { page: () => readKnown(tickets, query) })
    await manager.close()
    return times
  },

  /** Twenty changes of one moment, against as many in an index database that are as safe. */
  async changes() {
    const manager = await openStore()
    const tickets = manager.table('fs_tickets')
    const ids = Array.from({ length: 20 }, (_, index) => index + 1)
    const db = await openDB('rows', 1, { upgrade: db => db.createObjectStore('tickets') })
    for (const id of ids) await db.put('tickets', await tickets.findById(id), id)
    const times = await race(9, {
      own: () => Promise.all(ids.map(id => tickets.update(id, { titulo: String(Math.random()) }))),
      plain: () =>
        Promise.all(
          ids.map(async id => {
            const tx = db.transaction('tickets', 'readwrite', { durability: 'strict' })
            const ticket = await tx.store.get(id)
            await Promise.all([tx.store.put({ ...ticket, titulo: String(Math.random()) }, id), tx.done])
          }),
        ),
    })
    db.close()
    await manager.close()
    return times
  },

  /** The twentieth closing that waits for a connection, against the first. */
  async queue() {
    const photo = new File([new Uint8Array(1_000_000).fill(7)], 'foto.jpg', { type: 'image/jpeg' })
    const closing = { observaciones: 'Terminal cambiado', fotos: [photo, photo, photo, photo] }
    const append = async () => {
      const isKept = await addToRequestQueue({ url: '/cerrar', method: 'POST', data: closing })
      if (!isKept) throw new Error('The closing was not kept')
    }
    await clearRequestQueue()
    return race(5, {
      first: async () => {
        await append()
        return async () => {
          for (let closing = 2; closing < 20; closing++) await append()
        }
      },
      twentieth: async () => {
        await append()
        return clearRequestQueue
      },
    })
  },

  /** From a standing start to a store that answers, against SQLite and the stored bytes alone. */
  open: () =>
    race(9, {
      own: async () => {
        const manager = await openStore()
        return () => manager.close()
      },
      plain: async () => {
        const worker = new Worker(new URL('./plainOpen.worker.ts', import.meta.url), { type: 'module' })
        await new Promise(resolve => worker.addEventListener('message', resolve))
        return async () => worker.terminate()
      },
    }),
}

const store = (manager: DatabaseManager) => manager.adapter as WebSqliteAdapter

const openStore = () => new DatabaseManager().initialize({ userId: 1, empresaId: 1 })

function insertAll(db: Database, rows: Row[]): void {
  db.run(buildModuleSchema(['fieldservice']))
  const names = Object.keys(rows[0]!)
  db.run('BEGIN')
  const insert = db.prepare(
    `INSERT INTO fs_tickets (_offline_id, ${names.join(', ')}) VALUES (?, ${names.map(() => '?').join(', ')})`,
  )
  for (const row of rows) insert.run([`server_${row.id}`, ...names.map(name => row[name]!)])
  insert.free()
  db.run('COMMIT')
}

/**
 * The shortest time of each, run in turns so that other programs disturb them alike.
 * What a round gives back is run after it, outside of the measured time.
 */
async function race<Name extends string>(
  rounds: number,
  works: Record<Name, () => Promise<unknown>>,
): Promise<Record<Name, number>> {
  const shortest = {} as Record<Name, number>
  for (let round = 0; round < rounds; round++) {
    for (const name in works) {
      const start = performance.now()
      const tidyUp = await works[name]()
      shortest[name] = Math.min(shortest[name] ?? Number.POSITIVE_INFINITY, performance.now() - start)
      if (typeof tidyUp === 'function') await tidyUp()
    }
  }
  return shortest
}

/**
 * Gives the longest time for which the page could not answer a finger since it was last asked;
 * anything below 50 ms counts as none.
 */
function watchLongTasks(): () => number {
  const observer = new PerformanceObserver(() => undefined)
  observer.observe({ type: 'longtask' })
  return () => Math.max(0, ...observer.takeRecords().map(({ duration }) => duration))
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
