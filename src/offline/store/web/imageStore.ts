import { type DBSchema, type IDBPDatabase, openDB, type StoreNames } from 'idb'
import type { Statement } from '../values'
import { DatabaseTaken } from './databaseTaken'

const DATABASE = 'velora-offline-db'
const IMAGE = 'database'
const PRESENT = 'present'
const OWNER = 0

interface Stores extends DBSchema {
  sqlite_database: { key: string; value: Uint8Array }
  /** Who may store an image, and the last recent write that the stored image holds. */
  image_state: { key: string; value: { owner: string; covered: number } }
  /** Writes made since the stored image, one transaction an entry, counted from 1. Under 0, who may add one. */
  recent_writes: { key: number; value: string | Statement[] }
  damaged_image: { key: string; value: Uint8Array }
}

const STORES = ['sqlite_database', 'image_state', 'recent_writes', 'damaged_image'] as const

type StoredDatabase = { image: Uint8Array | undefined; recent: Statement[][] }

/**
 * The SQLite image in the browser's key-value database, and beside it the writes that it lacks:
 * storing an image has to wait for a quiet moment, and batteries don't.
 * Images and recent writes are kept in separate transactions, so that a write never waits for an image.
 */
export class ImageStore {
  private readonly owner = crypto.randomUUID()
  private lastWrite = 0
  private waiting = new Map<number, Statement[]>()
  private nextFlush: Promise<void> | undefined
  private lastFlush: Promise<void> = Promise.resolve()
  private readonly underWay = new Set<{ abort(): void }>()

  private constructor(private readonly db: IDBPDatabase<Stores>) {}

  static async open(): Promise<ImageStore> {
    return new ImageStore(await openStores())
  }

  /** Reads everything and becomes the one that may write; whoever did before is refused from here on. */
  async take(): Promise<StoredDatabase> {
    const tx = this.begin(STORES)
    const state = await tx.objectStore('image_state').get(PRESENT)
    const covered = state?.covered ?? 0
    const writes = tx.objectStore('recent_writes')
    const missing = IDBKeyRange.lowerBound(Math.max(covered, OWNER), true)
    const [image, recent, keys] = await Promise.all([
      tx.objectStore('sqlite_database').get(IMAGE),
      writes.getAll(missing),
      writes.getAllKeys(missing),
      writes.put(this.owner, OWNER),
      tx.objectStore('image_state').put({ owner: this.owner, covered }, PRESENT),
      tx.done,
    ])
    this.lastWrite = keys.at(-1) ?? covered
    return { image: image && asBytes(image), recent: recent.filter(entry => typeof entry !== 'string') }
  }

  /** Resolves once the write is on the disk. What arrives while the disk is busy goes there together. */
  append(statements: Statement[]): Promise<void> {
    this.waiting.set(++this.lastWrite, statements)
    if (!this.nextFlush) {
      this.nextFlush = this.lastFlush.catch(() => undefined).then(() => this.flush())
      this.lastFlush = this.nextFlush
    }
    return this.nextFlush
  }

  private async flush(): Promise<void> {
    const entries = this.waiting
    this.waiting = new Map()
    this.nextFlush = undefined
    const tx = this.begin(['recent_writes'])
    const store = tx.objectStore('recent_writes')
    if ((await store.get(OWNER)) !== this.owner) throw new DatabaseTaken()
    const writes = Array.from(entries, ([entry, statements]) => store.put(statements, entry))
    await Promise.all([...writes, tx.done])
  }

  /** What was appended before this call is on the disk, or has failed. */
  async settled(): Promise<void> {
    await this.lastFlush.catch(() => undefined)
  }

  /** The image has to hold every write appended before this call. */
  async save(image: Uint8Array): Promise<void> {
    const covered = this.lastWrite
    const tx = this.begin(['sqlite_database', 'image_state'])
    const state = tx.objectStore('image_state')
    if ((await state.get(PRESENT))?.owner !== this.owner) throw new DatabaseTaken()
    await Promise.all([
      tx.objectStore('sqlite_database').put(image, IMAGE),
      state.put({ owner: this.owner, covered }, PRESENT),
      tx.done,
    ])
    // What stays by accident is passed over at the next opening.
    if (covered) this.forgetWrites(IDBKeyRange.bound(1, covered)).catch(() => undefined)
  }

  async hasImage(): Promise<boolean> {
    return (await this.begin(['sqlite_database']).objectStore('sqlite_database').count(IMAGE)) > 0
  }

  async clear(): Promise<void> {
    const tx = this.begin(['sqlite_database'])
    await Promise.all([
      tx.objectStore('sqlite_database').delete(IMAGE),
      tx.done,
      this.forgetWrites(IDBKeyRange.lowerBound(OWNER, true)),
    ])
  }

  /** Keeps an image that SQLite can't read where support can still get at it. */
  async setAside(image: Uint8Array): Promise<void> {
    const tx = this.begin(['sqlite_database', 'damaged_image'])
    await Promise.all([
      tx.objectStore('damaged_image').put(image, IMAGE),
      tx.objectStore('sqlite_database').delete(IMAGE),
      tx.done,
    ])
  }

  /** What is under way is taken back: left open, it would hold up every other page while this one is frozen. */
  close(): void {
    for (const tx of this.underWay) {
      try {
        tx.abort()
      } catch {
        // It is done, and only its answer on the way.
      }
    }
    this.db.close()
  }

  private begin<Names extends StoreNames<Stores>[]>(names: Names | readonly [...Names]) {
    const tx = this.db.transaction([...names] as Names, 'readwrite', SAFE)
    this.underWay.add(tx)
    const end = () => this.underWay.delete(tx)
    tx.done.then(end, end)
    return tx
  }

  private async forgetWrites(range: IDBKeyRange): Promise<void> {
    const tx = this.begin(['recent_writes'])
    await Promise.all([tx.objectStore('recent_writes').delete(range), tx.done])
  }
}

/** By default a finished transaction may still sit in the system's buffers when the phone dies. */
const SAFE = { durability: 'strict' } as const

/** Opens whatever version is there, and adds the stores that it lacks. */
async function openStores(version?: number): Promise<IDBPDatabase<Stores>> {
  const db = await openDB<Stores>(DATABASE, version, {
    upgrade(db) {
      for (const name of STORES) if (!db.objectStoreNames.contains(name)) db.createObjectStore(name)
    },
    // Keeps another tab's upgrade or deletion from waiting for this one.
    blocking: (_current, _blocked, event) => (event.target as IDBDatabase).close(),
  })
  if (STORES.every(name => db.objectStoreNames.contains(name))) return db
  const next = db.version + 1
  db.close()
  return openStores(next)
}

/** Images of earlier versions of the client may be plain buffers. */
const asBytes = (stored: Uint8Array | ArrayBuffer) =>
  stored instanceof Uint8Array ? stored : new Uint8Array(stored)
