import { type IDBPDatabase, type IDBPObjectStore, openDB } from 'idb'

const NAME = 'velora-app'

/** The stores and what each is for. */
const STORES = {
  offline_data: 'Datos offline de la aplicación',
  request_queue: 'Cola de peticiones pendientes para enviar cuando haya conexión',
  media_cache: 'Cache de imágenes y archivos multimedia',
  locations: 'Ubicaciones guardadas del usuario',
}

type Mode = 'readonly' | 'readwrite'
export type Store<Access extends Mode> = IDBPObjectStore<unknown, [string], string, Access>

let connection: Promise<IDBPDatabase> | undefined

type UnderWay = { name: string; access: Mode; abort: () => void; isPutOff?: boolean }

/** A write has to wait for those that began before it. */
const underWay = new Set<UnderWay>()

/** For a page that is being closed: its last write would be lost behind them. */
export function endReads(name: keyof typeof STORES): void {
  for (const one of underWay) if (one.name === name && one.access === 'readonly') one.abort()
}

// A page that the browser keeps for the way back is frozen as it is: what it had open would hold up all other pages.
globalThis.addEventListener?.('pagehide', ({ persisted }) => {
  if (!persisted) return
  for (const one of underWay) {
    one.isPutOff = true
    one.abort()
  }
})

const backInSight = () =>
  new Promise(resolve => globalThis.addEventListener('pageshow', resolve, { once: true }))

/** Runs `work` in one transaction: other tabs see all of it or nothing, and wait for their turn. */
export async function inStore<Result, Access extends Mode>(
  name: keyof typeof STORES,
  access: Access,
  work: (store: Store<Access>) => Promise<Result>,
): Promise<Result> {
  const transaction = await begin(name, access)
  // A failure shows up in `work` as well; what counts is that nobody else has to look at it.
  transaction.done.catch(() => undefined)
  const one: UnderWay = { name, access, abort: () => abort(transaction) }
  underWay.add(one)
  try {
    const result = await work(transaction.store)
    await transaction.done
    return result
  } catch (error) {
    abort(transaction)
    if (!one.isPutOff) throw error
  } finally {
    underWay.delete(one)
  }
  // Nothing of it was done: all of it again.
  await backInSight()
  return inStore(name, access, work)
}

async function begin<Access extends Mode>(name: string, access: Access) {
  // A battery may die right after the promise to keep something: wait until it is on the disk.
  const start = async () => (await open()).transaction(name, access, { durability: 'strict' })
  try {
    return await start()
  } catch {
    // Phones close the databases of pages in the background without a word.
    connection = undefined
    return start()
  }
}

/** For the start of a page: once it is drawn, what is typed need not wait until the device has found the database. */
export const openAhead = (): void => void open().catch(() => undefined)

function open(): Promise<IDBPDatabase> {
  connection ??= openWhole()
  return connection
}

/**
 * What counts are the stores, not the number: a version of the client that is gone again may have raised it, and what waits
 * goes out all the same.
 */
async function openWhole(number?: number): Promise<IDBPDatabase> {
  const missingIn = ({ objectStoreNames }: IDBPDatabase) =>
    Object.keys(STORES).filter(store => !objectStoreNames.contains(store))
  const database = await openDB(NAME, number, {
    upgrade: database => {
      for (const store of missingIn(database)) database.createObjectStore(store)
    },
    blocking: (_current, _next, event) => {
      connection = undefined
      ;(event.target as IDBDatabase).close()
    },
    terminated: () => {
      connection = undefined
    },
  })
  if (missingIn(database).length === 0) return database
  database.close()
  return openWhole(database.version + 1)
}

function abort(transaction: { abort(): void }): void {
  try {
    transaction.abort()
  } catch {
    // It ended by itself.
  }
}
