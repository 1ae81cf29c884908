/*
 * Checks that writes outlast whatever comes between the database in memory and the browser's
 * storage: a dying device, another tab, a page that is left, a full disk, a damaged image.
 * Adapters come from a `Device`, and page events are dispatched by hand. Where the stored form
 * itself matters, the tests read or write the IndexedDB stores directly.
 */
import { openDB } from 'idb'
import initSqlJs from 'sql.js'
import { afterEach, expect, test, vi } from 'vitest'
import { Device } from '../test/device'

// Some spies sit on shared prototypes and would reach into the next test if one failed halfway.
afterEach(() => vi.restoreAllMocks())

const storedImage = async () => (await openDB('velora-offline-db')).get('sqlite_database', 'database')

test('a write is safe as soon as it is done, long before the image is stored', async () => {
  const device = new Device()
  const db = await device.openAdapter()
  await db.executeSchema('CREATE TABLE visits (id INTEGER PRIMARY KEY, place TEXT)')
  await db.insert('visits', { place: 'Arica' })
  await db.executeTransaction([{ sql: 'INSERT INTO visits (place) VALUES (?)', params: ['Lota'] }])
  await db.update('visits', { place: 'Iquique' }, { id: 1 })

  // The stored image dates from `executeSchema` and has an empty table. The writes after it lie in
  // `recent_writes` and are replayed in their order, or the update would find no row 1.
  device.dies()
  const reopened = await device.openAdapter()
  expect((await reopened.find('visits')).map(row => row.place)).toEqual(['Iquique', 'Lota'])
})

test('the image follows two seconds after the last write, and again when the page is hidden', async () => {
  const device = new Device()
  const db = await device.openAdapter()
  await db.executeSchema('CREATE TABLE visits (place TEXT)')
  const first = await storedImage()
  for (const place of ['Arica', 'Lota']) await db.insert('visits', { place })
  expect(db.isDirty).toBe(true)
  expect(await storedImage()).toEqual(first)
  // The save comes 2000 ms after the last write, later than `waitFor` waits by default.
  await vi.waitFor(() => expect(db.isDirty).toBe(false), { timeout: 4000 })
  expect(await storedImage()).not.toEqual(first)

  // Nothing is unsaved by now, so an ordinary save would do nothing. Only the forced one on
  // `pagehide` looks whether the image is there and puts it back.
  await (await openDB('velora-offline-db')).delete('sqlite_database', 'database')
  dispatchEvent(new Event('pagehide'))
  await vi.waitFor(async () => expect(await storedImage()).toBeDefined())
})

test('a tab that lost the database writes to what is stored now, not over it', async () => {
  const device = new Device()
  const [old, other] = [await device.openAdapter(), await device.openAdapter()]
  await other.executeSchema('CREATE TABLE visits (place TEXT)')
  await other.insert('visits', { place: 'Lota' })
  dispatchEvent(new Event('pagehide'))

  // `old` may run this on its outdated database first, be refused as no longer the owner, and run
  // it again on what `other` stored. There the table exists already, hence `IF NOT EXISTS`.
  await old.execute('CREATE TABLE IF NOT EXISTS visits (place TEXT)')
  await old.insert('visits', { place: 'Arica' })
  expect((await old.find('visits')).map(row => row.place)).toEqual(['Lota', 'Arica'])
})

test('a page that is kept for the way back leaves nothing open, and goes on with what is stored by then', async () => {
  const device = new Device()
  const left = await device.openAdapter()
  await left.executeSchema('CREATE TABLE visits (place TEXT)')
  // Not awaited: the page is to be left with this insert under way. It can finish only after
  // `pageshow`, since reopening waits for that.
  const begun = left.insert('visits', { place: 'Arica' })
  const transactions = vi.spyOn(IDBDatabase.prototype, 'transaction')
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
  dispatchEvent(new PageTransitionEvent('pagehide', { persisted: true }))
  document.dispatchEvent(new Event('visibilitychange'))
  await new Promise(resolve => setTimeout(resolve, 50))
  // An attempt on the closed connection may throw; a transaction that was returned would have been
  // begun by a page about to freeze.
  expect(transactions.mock.results.filter(({ type }) => type === 'return')).toEqual([])
  vi.restoreAllMocks()

  const next = await device.openAdapter()
  await next.insert('visits', { place: 'Lota' })
  // Visibility returns before `pageshow`, and the adapter must not open the database in between.
  document.dispatchEvent(new Event('visibilitychange'))
  dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }))
  await begun
  expect((await left.find('visits')).map(row => row.place).toSorted()).toEqual(['Arica', 'Lota'])
})

test('a full device is reported until a save succeeds, and no write is lost meanwhile', async () => {
  const device = new Device()
  const db = await device.openAdapter()
  await db.executeSchema('CREATE TABLE visits (place TEXT)')
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError')
  })
  // Resolves all the same: a full disk is reported, not thrown, and the row stays in memory.
  await db.insert('visits', { place: 'Arica' })
  await db.persist()
  expect(device.events).toContainEqual({ type: 'saveFailed', message: expect.stringContaining('Full') })

  put.mockRestore()
  await db.persist()
  expect(device.events.at(-1)).toEqual({ type: 'dirty', dirty: false })
  // The insert never reached `recent_writes`, so the row can only come from the image that the
  // second `persist` stored.
  device.dies()
  expect(await (await device.openAdapter()).count('visits')).toBe(1)
})

test('what an earlier version stored is opened: its image, and the writes that the image lacks', async () => {
  const device = new Device()
  // Opening once creates the stores that are filled by hand below.
  await (await device.openAdapter()).close()
  const { Database } = await initSqlJs()
  const image = new Database()
  image.run("CREATE TABLE visits (id INTEGER, place TEXT); INSERT INTO visits VALUES (1, 'Arica')")
  // Written out as it lies on phones, not by what reads it.
  const stored = await openDB('velora-offline-db')
  await stored.put('sqlite_database', image.export(), 'database')
  // The image covers writes up to 4, so the `DELETE` under 4 must be passed over and only entry 5
  // replayed. Running both would leave Lota alone.
  await stored.put('image_state', { owner: 'somebody', covered: 4 }, 'present')
  await stored.put('recent_writes', [{ sql: 'DELETE FROM visits' }], 4)
  await stored.put('recent_writes', [{ sql: 'INSERT INTO visits VALUES (?, ?)', params: [2, 'Lota'] }], 5)
  stored.close()

  expect((await (await device.openAdapter()).find('visits')).map(row => row.place)).toEqual(['Arica', 'Lota'])
})

test('a damaged image is set aside instead of stopping every start', async () => {
  const device = new Device()
  const db = await device.openAdapter()
  await db.executeSchema('CREATE TABLE visits (place TEXT)')
  await db.close()
  // These bytes are no SQLite image: the opening fails at its first query, keeps them under
  // `damaged_image` and starts with an empty database.
  await (await openDB('velora-offline-db')).put('sqlite_database', new Uint8Array(8192).fill(7), 'database')

  const reopened = await device.openAdapter()
  expect(device.events).toContainEqual({ type: 'damaged' })
  expect(await reopened.execute('SELECT 1 AS one')).toEqual([{ one: 1 }])
  expect(await (await openDB('velora-offline-db')).get('damaged_image', 'database')).toHaveLength(8192)
})

test('a closed database says so', async () => {
  const db = await new Device().openAdapter()
  await db.close()
  // `toThrow` is content with part of the message, which goes on after this sentence.
  await expect(db.execute('SELECT 1')).rejects.toThrow('Base de datos offline no inicializada.')
})
