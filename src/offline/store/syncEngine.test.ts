/*
 * Runs synchronisations of an opened database against a test server whose `fate` decides, request
 * by request, whether it arrives, gets lost, loses its answer or is met with a given status. A
 * typical test puts rows on one or both sides, sets a fate, synchronises once or more and compares
 * what the server and the device hold. A fate stays in force until the test sets another, so the
 * order of these assignments is part of each scenario.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { SYNC_INTERVALS } from './constants'
import type { DatabaseManager } from './databaseManager'
import type { SyncResult } from './syncEngine'
import { setUpRig } from './test/rig'
import type { Fate } from './test/syncServer'

const rig = setUpRig()
let db: DatabaseManager

beforeEach(async () => {
  db = await rig.device.open()
})

/**
 * `db.sync()` can also answer that it was skipped or is offline; the cast holds only where a run
 * really takes place.
 */
const sync = async () => (await db.sync()) as SyncResult
const writes = () => rig.server.requests.filter(({ method }) => method !== 'GET')

describe('sending', () => {
  test('a record whose answer is lost twice arrives once', async () => {
    await db.table('fs_tickets').create({ titulo: 'Cierre' })
    const fates: Fate[] = ['answerLost', 'answerLost']
    // Only a POST takes a fate from the list, so pulls don't use one up. Once both are gone,
    // `shift` gives undefined and everything arrives.
    rig.server.fate = ({ method }) => (method === 'POST' && fates.shift()) || 'arrives'
    expect((await sync()).pushed).toMatchObject({ success: 0, failed: 1 })
    expect((await sync()).pushed).toMatchObject({ success: 1, failed: 0 })

    // The server took the record each time although its answers were lost, so a repeat has to be
    // recognised as the same one.
    expect(rig.server.rows('fs_tickets')).toHaveLength(1)
    expect(await db.table('fs_tickets').find()).toMatchObject([{ id: 101, _sync_status: 'synced' }])
  })

  test('a record whose answers are all lost stands here once, and what is changed meanwhile is that one', async () => {
    const tickets = db.table('fs_tickets')
    await tickets.create({ titulo: 'Cierre', nuevo_campo: 1 })
    rig.server.fate = ({ method }) => (method === 'POST' ? 'answerLost' : 'arrives')
    await sync()
    // The POST took effect, so the pull brings row 101 back. It has to be joined to the local row,
    // which stays pending because no answer has confirmed it.
    expect(await tickets.find()).toMatchObject([{ id: 101, _sync_status: 'pending' }])
    // The id learnt from the pull already works as a key, though the creation is still
    // unconfirmed.
    await tickets.update(101, { titulo: 'Cierre corregido' })
    await sync()
    expect(await tickets.find()).toMatchObject([{ id: 101, titulo: 'Cierre corregido' }])

    rig.server.fate = () => 'arrives'
    await sync()
    expect(rig.server.rows('fs_tickets')).toMatchObject([{ id: 101, titulo: 'Cierre corregido' }])
    expect(await tickets.find()).toMatchObject([{ id: 101, _sync_status: 'synced' }])
  })

  test.each(['pulled', 'on a page'])(
    "somebody else's record that says the same, %s, takes the place of none",
    async way => {
      const tickets = db.table('fs_tickets')
      await tickets.create({ titulo: 'Cierre' })
      rig.server.fate = ({ method }) => (method === 'POST' ? 'neverArrives' : 'arrives')
      await sync()
      // Nothing of ours has arrived yet, so this row gets 101 and ours 102 later. Joining rows
      // because they read the same would leave only one of them.
      const other = rig.server.put('fs_tickets', { titulo: 'Cierre' })
      if (way === 'pulled') await sync()
      else await tickets.cachePageRows([other])
      rig.server.fate = () => 'arrives'
      await sync()
      await sync()
      expect((await tickets.find({ orderBy: { id: 'ASC' } })).map(({ id }) => id)).toEqual([101, 102])
    },
  )

  test('an edit made while the record is on its way is sent after it', async () => {
    const tickets = db.table('fs_tickets')
    const { _offline_id } = await tickets.create({ titulo: 'Primero' })
    rig.server.fate = async ({ method }) => {
      // The edit happens inside the request, after its body was made and before its answer is
      // taken in.
      if (method === 'POST') await tickets.update(_offline_id!, { titulo: 'Después' })
      return 'arrives' as const
    }
    await sync()
    // The answer to the POST must not mark the newer title as sent; the same run follows it with a
    // PUT.
    expect(writes().map(({ method, body }) => [method, body.titulo])).toEqual([
      ['POST', 'Primero'],
      ['PUT', 'Después'],
    ])
    expect((await db.getSyncStatus()).totalPending).toBe(0)
  })

  test('an edit whose answer got lost is no conflict with itself', async () => {
    const [row] = [rig.server.put('fs_tickets', { titulo: 'A' })]
    await sync()
    await db.table('fs_tickets').update(row.id, { titulo: 'B' })
    // The server takes B, but the device hears neither the answer nor a pull, so it still knows
    // only the version with A.
    rig.server.fate = ({ method }) => (method === 'PUT' ? 'answerLost' : 'neverArrives')
    await sync()
    await db.table('fs_tickets').update(row.id, { titulo: 'C' })
    rig.server.fate = () => 'arrives'
    // C rests on a version older than the server's, yet the newer one is the device's own B and
    // must not count as somebody else's change.
    expect(await sync()).toMatchObject({ conflicts: 0, pushed: { success: 1, failed: 0 } })
    expect(rig.server.rows('fs_tickets')).toMatchObject([{ titulo: 'C' }])
  })

  test.each<[string, Fate]>([
    ['a refusal', { status: 422, body: { message: 'Falta el comercio' } }],
    ['a broken server', { status: 500 }],
  ])('%s leaves the record here, to be sent again', async (_what, fate) => {
    await db.table('fs_tickets').create({ titulo: 'X' })
    rig.server.fate = ({ method }) => (method === 'POST' ? fate : 'arrives')
    expect((await sync()).pushed).toMatchObject({ success: 0, failed: 1 })
    // A refused row stays pending, so the next run sends it without another edit.
    expect((await db.getSyncStatus()).pending).toEqual({ fs_tickets: 1 })
    rig.server.fate = () => 'arrives'
    await sync()
    expect(rig.server.rows('fs_tickets')).toHaveLength(1)
  })

  test.each([401, 412])(
    'after a %s everything waits for its person, and nothing counts as failed',
    async status => {
      for (const titulo of ['A', 'B']) await db.table('fs_tickets').create({ titulo })
      rig.server.fate = ({ method }) => (method === 'POST' ? { status } : 'arrives')
      expect((await sync()).pushed).toMatchObject({ success: 0, failed: 0 })
      // The first such answer ends the sending: B isn't tried, and both rows stay pending.
      expect(writes()).toHaveLength(1)
      // User 7 of company 1.
      expect(writes()[0]!.headers.get('X-Writer')).toBe('staff/7@1')
      expect((await db.getSyncStatus()).totalPending).toBe(2)
    },
  )

  test('what was refused goes out as it reads after the correction', async () => {
    const { _offline_id } = await db.table('fs_tickets').create({ titulo: '' })
    // Repeating the first body would be refused again, so the row can only arrive if the corrected
    // one is sent.
    rig.server.fate = ({ body }) => (body.titulo === '' ? { status: 422 } : 'arrives')
    await sync()
    await db.table('fs_tickets').update(_offline_id!, { titulo: 'Corregido' })
    await sync()
    expect(rig.server.rows('fs_tickets')).toMatchObject([{ titulo: 'Corregido' }])
  })

  test('a record made and deleted here is none of the server’s business', async () => {
    const { _offline_id } = await db.table('fs_tickets').create({ titulo: 'Error' })
    await db.table('fs_tickets').delete(_offline_id!)
    await sync()
    expect(writes()).toEqual([])
    // With deleted rows included the list is still empty: the row is gone, not just marked.
    expect(await db.table('fs_tickets').find({ includeDeleted: true })).toEqual([])
  })

  test('the field service goes first, whatever the order asked for', async () => {
    await db.table('crm_tareas').create({ titulo: 'Llamar' })
    await db.table('fs_tickets').create({ titulo: 'Visita' })
    // `crm` is asked for before `fieldservice`, and `nobody` is no module and leads to no request.
    await db.sync({ modules: ['crm', 'nobody', 'fieldservice'] })
    // All writes precede the first pull, so that a pull already meets what was just sent.
    expect(rig.server.requests.map(({ method, path }) => `${method} ${path}`)).toEqual([
      'POST fieldservice/fs_tickets',
      'POST crm/crm_tareas',
      'GET crm/changes',
      'GET fieldservice/changes',
    ])
  })

  test('without any answer it stops trying row after row', async () => {
    for (let row = 0; row < 9; row++) await db.table('fs_tickets').create({ titulo: `T${row}` })
    rig.server.fate = () => 'neverArrives'
    // Rows that were never tried count as failed too, which is why the figure is nine with fewer
    // than nine requests.
    expect((await sync()).pushed.failed).toBe(9)
    expect(writes().length).toBeLessThan(9)
  })
})

describe('taking in', () => {
  test('a version that changed on both sides is left to the person, and the choice holds', async () => {
    const { id } = rig.server.put('fs_tickets', { titulo: 'A' })
    await sync()
    await db.table('fs_tickets').update(id, { titulo: 'Mío' })
    rig.server.put('fs_tickets', { id, titulo: 'Oficina' })
    const result = await sync()
    expect(result.pushed.details).toMatchObject([{ error: 'Conflicto de sincronización' }])
    const [conflict] = await db.table('fs_tickets').getConflicts()
    // Nothing is overwritten: the row keeps the local values and carries the server's version
    // beside them until the person chooses.
    expect(conflict).toMatchObject({ titulo: 'Mío', _server_version: { titulo: 'Oficina' } })

    // The server moves on while the person thinks about it.
    rig.server.now += 60_000
    rig.server.put('fs_tickets', { id, titulo: 'Oficina, más tarde' })
    rig.server.now += 60_000
    await sync()
    // The person chose from `Oficina`, read before the server moved on. Accepting that older
    // version must not keep the later one from coming in with the next run.
    await db.table('fs_tickets').resolveConflictUseServer(conflict!._offline_id!, conflict!._server_version)
    await sync()
    expect(await db.table('fs_tickets').find()).toMatchObject([{ titulo: 'Oficina, más tarde' }])
  })

  test('a version that the device knows is no news, and no conflict with an edit that could not be sent', async () => {
    const row = rig.server.put('fs_tickets', { titulo: 'A' })
    await db.table('fs_tickets').cachePageRows([row])
    await db.table('fs_tickets').update(row.id, { titulo: 'Mío' })
    // The edit can't be sent, but the pull succeeds and returns the version that was cached from
    // the page. Since the edit was based on it, it is no change by somebody else.
    rig.server.fate = ({ method }) => (method === 'PUT' ? { status: 503 } : 'arrives')
    expect(await sync()).toMatchObject({ conflicts: 0, pushed: { failed: 1 } })
    expect(await db.table('fs_tickets').getPending()).toMatchObject([{ titulo: 'Mío' }])
  })

  test('what the person keeps replaces the version seen', async () => {
    const { id } = rig.server.put('fs_tickets', { titulo: 'A' })
    await sync()
    await db.table('fs_tickets').update(id, { titulo: 'Mío' })
    rig.server.put('fs_tickets', { id, titulo: 'Oficina' })
    await sync()
    // After this choice the edit counts as made on the version seen, so the next run sends it
    // without finding the same conflict again.
    await db.table('fs_tickets').resolveConflictKeepLocal(id)
    expect(await sync()).toMatchObject({ conflicts: 0 })
    expect(rig.server.rows('fs_tickets')).toMatchObject([{ titulo: 'Mío' }])
  })

  test('a deletion made here outlives a change made there', async () => {
    const { id } = rig.server.put('fs_tickets', { titulo: 'A' })
    await sync()
    await db.table('fs_tickets').delete(id)
    rig.server.put('fs_tickets', { id, titulo: 'B' })
    // The deletion fails while the pull brings the row back with title B. That must neither revive
    // the row nor drop the deletion, which the next run repeats.
    rig.server.fate = ({ method }) => (method === 'DELETE' ? { status: 500 } : 'arrives')
    await sync()
    rig.server.fate = () => 'arrives'
    await sync()
    expect(rig.server.rows('fs_tickets')).toEqual([])
  })

  test('a wrong clock on the device skips nothing', async () => {
    // The device is ten minutes ahead. Only `Date` is faked, since the synchronisation still needs
    // working timers.
    vi.useFakeTimers({ toFake: ['Date'], now: rig.server.now + 600_000 })
    await sync()
    rig.server.now += 60_000
    // Written one minute after the first run by the server's clock, which is nine minutes before
    // it by the device's. A pull time taken from the device would skip this row.
    rig.server.put('fs_tickets', { titulo: 'Entretanto' })
    await sync()
    expect(await db.table('fs_tickets').count()).toBe(1)
    vi.useRealTimers()
  })

  test('rows that could not be written are asked for again', async () => {
    rig.server.put('fs_tickets', { titulo: 'A' })
    rig.server.put('fs_jornadas', { estado: 'abierta' })
    // The rows are now a minute old, so a pull time moved on by the failed run would leave them
    // out of the next one.
    rig.server.now += 60_000
    await db.execute(
      `CREATE TRIGGER full BEFORE INSERT ON fs_tickets BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
    )
    // The failure is confined to its table: the row of `fs_jornadas` goes in.
    expect((await sync()).pulled.inserted).toBe(1)
    await db.execute('DROP TRIGGER full')
    await sync()
    expect(await db.table('fs_tickets').count()).toBe(1)
  })

  test.each<Fate>([{ status: 500, body: { fs_tickets: [{ id: 1 }] } }, { status: 401 }])(
    'an answer that is none (%j) moves no pull time',
    async fate => {
      rig.server.put('fs_tickets', { titulo: 'A' })
      // One of the two answers has rows in its body, so the status has to decide, not the shape.
      rig.server.fate = () => fate
      await sync()
      rig.server.fate = () => 'arrives'
      expect((await sync()).pulled.inserted).toBe(1)
    },
  )

  test('only module tables are written to', async () => {
    rig.server.fate = () => ({
      status: 200,
      body: { _settings: [{ id: 1, key: 'owner', value: 'x' }], fs_estados: [{ id: 3 }] },
    })
    await sync()
    // The owner stays user 7 of company 1, while the module table in the same answer is filled.
    expect(await db.execute(`SELECT value FROM _settings WHERE key = 'owner'`)).toEqual([{ value: '7/1' }])
    expect(await db.table('fs_estados').count()).toBe(1)
  })

  test('the initial load spares unsent changes', async () => {
    const { id } = rig.server.put('fs_tickets', { titulo: 'A' })
    await sync()
    await db.table('fs_tickets').update(id, { titulo: 'Mío' })
    rig.server.put('fs_tickets', { id, titulo: 'B' })
    // The load brings title B for a row with an unsent edit, which has to stay as it is and stay
    // pending.
    await db.initialSync(['fieldservice'])
    expect(await db.table('fs_tickets').getPending()).toMatchObject([{ titulo: 'Mío' }])
  })
})

describe('running', () => {
  test('one at a time, and not without a connection', async () => {
    // Not awaited, so that the second call meets a run in progress. That call returns at once and
    // isn't queued.
    const first = db.sync()
    expect(await db.sync()).toEqual({ skipped: true })
    // The run has to be over, so that the next result can only come from the missing connection.
    await first
    rig.connection.onLine = false
    expect(await db.sync()).toEqual({ offline: true })
  })

  test('whoever is told of the end finds a finished run', async () => {
    const seen: unknown[] = []
    db.syncEngine!.on('syncStart', () => seen.push(db.syncEngine!.isSyncing))
    // This listener comes first on purpose: its error must neither keep the next one from being
    // called nor make `sync` fail.
    db.syncEngine!.on('syncComplete', () => {
      throw new Error('A broken listener')
    })
    db.syncEngine!.on('syncComplete', () => seen.push(db.syncEngine!.isSyncing))
    await db.sync()
    // The engine is already idle when `syncComplete` goes out, so a listener may start another
    // run.
    expect(seen).toEqual([true, false])
  })

  test('closing ends a synchronisation between two rows and loses nothing', async () => {
    for (let row = 0; row < 5; row++) await db.table('fs_tickets').create({ titulo: `T${row}` })
    let closing: Promise<void> | undefined
    rig.server.fate = () => {
      // Closing begins during the first request, and `??=` keeps later requests from closing
      // again.
      closing ??= db.close()
      return 'arrives'
    }
    const result = await sync()
    await closing
    // The row on its way is finished, the stop is reported as one error, and the other four rows
    // wait.
    expect(result.errors).toHaveLength(1)
    expect(rig.server.rows('fs_tickets')).toHaveLength(1)

    db = await rig.device.kill()
    await sync()
    // After reopening, the four remaining rows follow, and T0 isn't sent a second time.
    expect(
      rig.server
        .rows('fs_tickets')
        .map(row => row.titulo)
        .sort(),
    ).toEqual(['T0', 'T1', 'T2', 'T3', 'T4'])
  })

  test('a connection that gets nothing through at first is tried again soon, not at the next interval', async () => {
    // Shortens the retry to 20 ms. The interval of ten minutes set below can't come round within
    // the five seconds of waiting, so a second run proves the retry.
    Object.assign(SYNC_INTERVALS, { FIRST_RETRY: 20 })
    const outcomes: unknown[] = []
    db.syncEngine!.on('syncComplete', ({ isCutOff }) => outcomes.push(Boolean(isCutOff)))
    // Nothing gets through until the first run has reported its end.
    rig.server.fate = () => (outcomes.length ? 'arrives' : 'neverArrives')
    db.startAutoSync(600_000)
    await vi.waitFor(() => expect(outcomes).toEqual([true, false]), { timeout: 5000 })
    db.stopAutoSync()
  })

  test('it starts at once when it never ran, and otherwise when it is due, not when a page opens', async () => {
    const ends: number[] = []
    db.syncEngine!.on('syncComplete', () => ends.push(Date.now()))
    db.startAutoSync(400)
    await vi.waitFor(() => expect(ends).toHaveLength(1), { timeout: 5000 })
    // Starts again every 150 ms, as opening pages would. If each start reset the 400 ms, no
    // further run would ever come due.
    const restart = setInterval(() => db.startAutoSync(400), 150)
    await vi.waitFor(() => expect(ends).toHaveLength(3), { timeout: 5000 })
    clearInterval(restart)
    db.stopAutoSync()
    // If each start ran at once, the runs would be about 150 ms apart; more than 250 shows that
    // they keep to the interval.
    expect(ends[1]! - ends[0]!).toBeGreaterThan(250)
  })
})
