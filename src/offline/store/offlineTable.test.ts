/*
 * Exercises the record tables of the store against a database that the rig opens anew before each
 * test. Records enter by three ways, made here, synced from the server or cached from a page, and
 * the tests follow how their state, id and local key change as these ways meet. What runs through
 * them is that changes not yet sent survive whatever else arrives, and that one record stays one
 * row.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import type { DatabaseManager } from './databaseManager'
import { setUpRig } from './test/rig'

const rig = setUpRig()
let db: DatabaseManager

beforeEach(async () => {
  db = await rig.device.open()
})

test('a record made here is pending under a key of its own, one that names its state keeps it', async () => {
  const tickets = db.table('fs_tickets')
  const made = await tickets.create({ titulo: 'POS sin señal' })
  expect(made).toMatchObject({
    _sync_status: 'pending',
    _offline_id: expect.stringMatching(/^offline_\d+_\w+$/),
  })
  await tickets.create({ id: 42, titulo: 'Del servidor', _offline_id: 'mine', _sync_status: 'synced' })

  // A number is looked up as the server's id and a string as the local key, so 42 finds the row
  // while '42' finds nothing.
  expect(await tickets.findById(42)).toMatchObject({ _offline_id: 'mine', _sync_status: 'synced' })
  expect(await tickets.findById('42')).toBeNull()
  await expect(tickets.update('nobody', {})).rejects.toThrow('Registro no encontrado: nobody')
})

test('changes of one moment share a write, build on each other, and fail each for itself', async () => {
  const tickets = db.table('fs_tickets')
  await tickets.syncFromServer([1, 2].map(id => ({ id, titulo: 'A', descripcion: 'A' })))
  const write = vi.spyOn(db.adapter!, 'executeTransaction')
  // The first two updates reach the same row, once by id and once by the key server_1, so the
  // second must build on the first instead of writing back the old title. The third brings a field
  // that the synced rows didn't have, and the fourth names a row that doesn't exist.
  const outcomes = await Promise.allSettled([
    tickets.update(1, { titulo: 'B' }),
    tickets.update('server_1', { descripcion: 'B' }),
    tickets.update(2, { titulo: 'C', nuevo_campo: 1 }),
    tickets.update(3, { titulo: 'D' }),
  ])
  expect(outcomes.map(({ status }) => status)).toEqual(['fulfilled', 'fulfilled', 'fulfilled', 'rejected'])
  // Three changes succeed with a single transaction, and the rejected one neither adds a write nor
  // spoils the shared one.
  expect(write).toHaveBeenCalledOnce()
  const expected = [
    { id: 1, titulo: 'B', descripcion: 'B' },
    { id: 2, titulo: 'C', descripcion: 'A', nuevo_campo: 1 },
  ]
  expect(await tickets.find({ orderBy: { id: 'ASC' } })).toMatchObject(expected)
  // Reading again through the database that comes back from kill shows that the changes were
  // stored and not just held in memory.
  db = await rig.device.kill()
  expect(await db.table('fs_tickets').find({ orderBy: { id: 'ASC' } })).toMatchObject(expected)
})

test('an edit makes a row pending, and leaves one in conflict to the person', async () => {
  const tickets = db.table('fs_tickets')
  await tickets.syncFromServer([{ id: 7, titulo: 'A', updated_at: '2024-01-01T00:00:00.000Z' }])
  expect((await tickets.update(7, { titulo: 'B' }))._sync_status).toBe('pending')
  await tickets.markConflict(7, { id: 7, titulo: 'C' })
  // Going back to pending here would send the edit over the server's version before anybody has
  // chosen between the two.
  expect((await tickets.update(7, { titulo: 'D' }))._sync_status).toBe('conflict')
  // The edit changes only the local side; the server's version stays as it was when the conflict
  // was marked, and comes back as an object.
  expect((await tickets.getConflicts())[0]).toMatchObject({ titulo: 'D', _server_version: { titulo: 'C' } })
})

test('a deleted row leaves lists and counts, and waits to be sent', async () => {
  const tickets = db.table('fs_tickets')
  await tickets.syncFromServer([{ id: 1 }, { id: 2 }])
  expect(await tickets.delete(1)).toBe(true)
  expect(await tickets.delete(99)).toBe(false)

  expect((await tickets.find()).map(row => row.id)).toEqual([2])
  expect(await tickets.count()).toBe(1)
  expect((await tickets.find({ includeDeleted: true })).length).toBe(2)
  // The deletion is itself an unsent change, so the row must remain stored until the server has
  // been told.
  expect((await tickets.getPending()).map(row => row.id)).toEqual([1])
})

test("a record made here never takes the number of somebody else's", async () => {
  const companies = db.table('crm_empresas')
  await companies.syncFromServer([{ id: 500, nombre: 'Ajena' }])
  const [one, two] = [await companies.create({ nombre: 'Una' }), await companies.create({ nombre: 'Dos' })]

  // Counting on from 500 would give 501, a number that the server may hand to another record. The
  // id stays null until the server names one, and the local key identifies the row meanwhile.
  expect([one.id, two.id]).toEqual([null, null])
  const { _offline_id } = one
  expect(await companies.findById(_offline_id!)).toMatchObject({
    id: null,
    nombre: 'Una',
    _created_offline: 1,
  })
  await companies.markSynced(_offline_id!, 501)
  expect(await companies.findById(501)).toMatchObject({ nombre: 'Una', _created_offline: 0 })
})

test('a server version of a record made here replaces it instead of standing beside it', async () => {
  const tickets = db.table('fs_tickets')
  const { _offline_id } = await tickets.create({ titulo: 'Aquí' })
  // The server's copy of row 9 arrives before the creation is marked as synced, so markSynced is
  // given an id that has already been delivered.
  await tickets.syncFromServer([{ id: 9, titulo: 'Aquí' }])
  await tickets.markSynced(_offline_id!, 9)
  await tickets.syncFromServer([{ id: 9, titulo: 'Allá' }])
  // The array must match in length too, so a second row for id 9 would fail. The surviving row
  // keeps the key made here, and with it any reference that uses that key.
  expect(await tickets.find()).toMatchObject([{ id: 9, titulo: 'Allá', _offline_id }])
})

describe('rows that a page brings', () => {
  const OLD = '2024-05-01T10:00:00.000Z'
  const NEW = '2024-05-01T11:00:00.000Z'

  test('replace what is known, but neither unsent changes nor newer versions', async () => {
    const shops = db.table('qpl_comercios')
    // Row 2 gets the newer time, so that the page's older copy of it has to lose.
    await shops.syncFromServer(
      [1, 2, 3].map(id => ({ id, nombre: 'viejo', updated_at: id === 2 ? NEW : OLD })),
    )
    await shops.update(3, { nombre: 'mío' })
    const page = [1, 2, 3, 4].map(id => ({ id, nombre_comercio: 'página', updated_at: OLD }))
    await shops.cachePageRows(page)
    // Caching the same page again must change nothing and add no second row 4.
    await shops.cachePageRows(page)

    const rows = await shops.find({ orderBy: { id: 'ASC' } })
    // Row 1 is as old as the page and takes its value, row 2 is newer, row 3 has an unsent edit,
    // and row 4 was unknown and is added. The page's nombre_comercio ends up in nombre.
    expect(rows.map(row => row.nombre)).toEqual(['página', 'viejo', 'mío', 'página'])
  })

  test('only vouch for the fields that the page showed', async () => {
    const shops = db.table('qpl_comercios')
    await shops.cachePageRows([{ id: 1, nombre_comercio: 'Café', direccion: 'Lira 3', updated_at: OLD }])
    const row = await shops.update(1, { telefono: '+56 2 2345 6789' })
    // What goes out is the edited telefono, the two fields that the page showed, and the id and
    // deletion mark. Sending the table's other columns would present values that this device never
    // saw as if they were known.
    expect(Object.keys(shops.outgoing(row)).sort()).toEqual([
      '_deleted',
      'direccion',
      'id',
      'nombre',
      'telefono',
    ])
  })

  test('that have no id of their own are found by the key of their list', async () => {
    const items = db.table('fs_jornada_items')
    // Both calls carry jornada_id 31, so the second replaces the first and one row with orden 2
    // remains.
    for (const orden of [1, 2]) await items.cachePageRows([{ jornada_id: 31, orden }], 'jornada_id')
    expect(await items.find()).toMatchObject([{ jornada_id: 31, orden: 2 }])
  })
})

test('old rows go, unless they still wait to be sent', async () => {
  // Only Date is faked; real timers keep running, so asynchronous work that waits on them can't
  // hang.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-01-01') })
  const tickets = db.table('fs_tickets')
  await tickets.syncFromServer([{ id: 1 }])
  await tickets.create({ titulo: 'Sin enviar' })
  vi.setSystemTime(new Date('2024-04-02'))
  // From 1 January to 2 April 2024 is 92 days, past the limit of 90. Both rows are that old, but
  // only the synced one may go, since the other exists nowhere else yet.
  expect(await tickets.cleanOldSynced(90)).toBe(1)
  expect(await tickets.find()).toMatchObject([{ titulo: 'Sin enviar' }])
  vi.useRealTimers()
})
