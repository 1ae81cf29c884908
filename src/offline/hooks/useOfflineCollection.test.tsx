/*
 * Runs the list hooks against a local database and a fake server, with and without a connection.
 * Tests fill the local table or the server's answer first, render a hook through `open`, and then
 * compare what it shows with what the table and the request queue hold. Database, queue, server
 * and online state are shared by the tests, so each is reset before every test.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { useFsJornadaItemsOffline, useFsTicketsOffline } from '@/offline/hooks/collections'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import { WriteRefused } from '@/offline/hooks/sendWrite'
import { FakeServer, openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { clearRequestQueue, getRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import { Device } from '@/offline/store/test/device'
import type { Row } from '@/offline/store/values'

const shown = { url: '/tickets', props: { auth: { user: technician } } }
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => shown }))

const server = new FakeServer()
let db: DatabaseManager

beforeAll(() => {
  installOfflineRouter()
  openPage()
})
beforeEach(async () => {
  await clearRequestQueue()
  db = await new Device().open({ userId: 7, empresaId: 2 })
  server.requests.length = 0
  server.handle = () => ({})
  setOnline(true)
})
afterEach(() => vi.restoreAllMocks())

const [A, B, C] = ['A', 'B', 'C'].map((titulo, index) => ({
  id: index + 1,
  titulo,
  cliente: { id: 9, nombre: 'Café' },
  updated_at: '2024-05-01T10:00:00.000Z',
})) as unknown as [Row, Row, Row]

/**
 * The default is read at each call, so it is the database that `beforeEach` has just opened. A
 * null is passed on as it is, since defaults replace only undefined.
 */
function open<Result>(useList: () => Result, database: DatabaseManager | null = db) {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <OfflineDatabaseContext value={database}>{children}</OfflineDatabaseContext>
  )
  return renderHook(useList, { wrapper })
}

const titles = (rows: Row[]) => rows.map(row => row.titulo)

test('a page of the server shows with what waits here, and without what was deleted here', async () => {
  const tickets = db.table('fs_tickets')
  await tickets.syncFromServer([A, B, C, { id: 4, titulo: 'Of another page' }])
  await tickets.update(1, { titulo: 'A, changed here' })
  await tickets.delete(2)
  await tickets.create({ titulo: 'Made here' })

  const { result } = open(() => useFsTicketsOffline([A, B, C]))
  // The first render has the server's rows alone; the local table is read in an effect after it.
  expect(titles(result.current.data)).toEqual(['A', 'B', 'C'])
  // Row 1 is pending, so its local copy wins. Row 2 is marked as deleted and drops out. The new
  // record is unsent and joins at the end, whereas row 4 is already synchronised and stays away
  // while online.
  await waitFor(() => expect(titles(result.current.data)).toEqual(['A, changed here', 'C', 'Made here']))
  expect(result.current.hasLocalChanges).toBe(true)
})

test('without a connection the list is what this device knows, and a new record stands first', async () => {
  const first = open(() => useFsTicketsOffline([A, B]))
  // Showing a page online also stores its rows. The test waits for both, because the list read
  // offline below has no other source.
  await waitFor(async () => expect(await db.table('fs_tickets').count()).toBe(2))
  first.unmount()

  setOnline(false)
  const { result } = open(() => useFsTicketsOffline())
  await waitFor(() => expect(titles(result.current.data).sort()).toEqual(['A', 'B']))
  // The table keeps `cliente` as `cliente_json` and `cliente_id`; reading puts the record back in
  // its place and leaves the id beside it.
  expect(result.current.data[0]).toMatchObject({ cliente: A.cliente, cliente_id: 9 })

  await act(() => result.current.create({ titulo: 'Nuevo' }, '/tickets'))
  await act(() => result.current.update(1, { titulo: 'A2' }, '/tickets/1'))
  await act(() => result.current.remove(2, '/tickets/2'))
  // The hook edits its shown rows itself after each write: a new record goes to the front, a
  // removed one is filtered out.
  expect(titles(result.current.data)).toEqual(['Nuevo', 'A2'])
  // One creation, one change and one deletion wait in the table. As the table kept them, their
  // addresses went unused and the queue stays empty.
  expect(await db.table('fs_tickets').getPending()).toHaveLength(3)
  expect(await getRequestQueue()).toEqual([])
})

test('without a connection a list holds what fits it, a page at a time, and what waits in any case', async () => {
  const tickets = db.table('fs_tickets')
  // The rows differ in what keeps them out: T6 has another priority, T7 another company.
  const rows = Array.from({ length: 7 }, (_, index) => ({
    id: index + 1,
    titulo: `T${index + 1}`,
    empresa_id: index === 6 ? 3 : 2,
    prioridad: index === 5 ? 'baja' : 'alta',
  }))
  await tickets.syncFromServer(rows)
  await tickets.update(5, { titulo: 'T5, changed' })
  // T1 is unsent but no longer fits `where`, so `readUnsent` marks it as deleted and the list
  // leaves it out.
  await tickets.update(1, { prioridad: 'baja' })
  setOnline(false)
  const options = { where: { prioridad: 'alta' }, pageSize: 2, sortField: 'id' } as const
  const { result } = open(() => useFsTicketsOffline(undefined, options))
  // The limit is 2 and the query asks for one row more: it finds T2, T3 and T4, shows two and
  // knows that there are more. T5 lies beyond the limit but is unsent, so it joins.
  await waitFor(() => expect(titles(result.current.data)).toEqual(['T2', 'T3', 'T5, changed']))
  expect(result.current.hasMore).toBe(true)
  act(() => result.current.showMore())
  // Now the limit is 4 and the query finds just T2 to T5, so nothing further is left. T5 came with
  // the page and isn't added a second time.
  await waitFor(() => expect(titles(result.current.data)).toEqual(['T2', 'T3', 'T4', 'T5, changed']))
  expect(result.current.hasMore).toBe(false)
})

test('nothing joins a list that the server sent as a whole', async () => {
  await db.table('fs_tickets').syncFromServer([A, B, C])
  await db.table('fs_tickets').update(1, { titulo: 'A2' })
  setOnline(false)
  const served = [A, B]
  const { result } = open(() => useFsTicketsOffline(served, { isWhole: true }))
  // Row 1 shows its pending copy because the server's list has it. C is known here, and offline it
  // would otherwise join.
  await waitFor(() => expect(titles(result.current.data)).toEqual(['A2', 'B']))
})

test('the server’s word counts: what it takes is kept as its own, what it refuses leaves nothing behind', async () => {
  const { result } = open(() => useFsTicketsOffline([A]))
  await waitFor(() => expect(result.current.isDbReady).toBe(true))
  // Only the creation is answered with a record. Its id 55 is joined with the fields that were
  // sent, and the result is stored as a synchronised row.
  server.handle = ({ method }) => (method === 'post' ? { props: { created: { id: 55 } } } : {})
  await act(() => result.current.create({ titulo: 'Bueno' }, '/tickets'))
  expect(await db.table('fs_tickets').findById(55)).toMatchObject({ titulo: 'Bueno', _sync_status: 'synced' })

  server.handle = () => ({ props: { errors: { titulo: 'Falta el título' } } })
  await expect(result.current.create({ titulo: '' }, '/tickets')).rejects.toBeInstanceOf(WriteRefused)
  await expect(result.current.update(1, { titulo: '' }, '/tickets/1')).rejects.toMatchObject({
    errors: { titulo: 'Falta el título' },
  })
  // Online, the table is written only after the server has accepted, so both refusals end before
  // anything local changes.
  expect(await db.table('fs_tickets').getPending()).toEqual([])
  expect(await db.table('fs_tickets').findById(1)).toMatchObject({ titulo: 'A' })
})

test('a creation whose answer got lost waits in the queue under the key that it had', async () => {
  const { result } = open(() => useFsTicketsOffline([A]))
  server.handle = () => 'lost'
  await act(() => result.current.create({ titulo: 'Quizás' }, '/tickets'))
  const [sent] = server.writes
  // The key in the queue must equal the one first sent: by it the server can tell that a later
  // sending is the same creation.
  expect(await getRequestQueue()).toMatchObject([
    {
      url: expect.stringMatching(/\/tickets$/),
      headers: { 'Idempotency-Key': sent?.headers?.['Idempotency-Key'] },
    },
  ])
  // A pending copy in the table would be sent by the synchronisation as well, besides the one in
  // the queue.
  expect(await db.table('fs_tickets').getPending()).toEqual([])
})

test('an online edit does not pass off an earlier one as sent', async () => {
  await db.table('fs_tickets').syncFromServer([A])
  await db.table('fs_tickets').update(1, { descripcion: 'Sin enviar' })
  const { result } = open(() => useFsTicketsOffline([A]))
  await waitFor(() => expect(result.current.hasLocalChanges).toBe(true))
  // Without an address the hook sends nothing and only notes the change in the table. The row must
  // stay pending, or the earlier `descripcion` would never go out.
  await act(() => result.current.update(1, { titulo: 'A2' }))
  expect(await db.table('fs_tickets').getPending()).toMatchObject([
    { titulo: 'A2', descripcion: 'Sin enviar' },
  ])
})

// The databases are given as functions because this table is built before `beforeEach` has opened
// one.
test.each<[string, () => DatabaseManager | null]>([
  ['a list that only caches', () => db],
  ['a database that did not open', () => null],
])('with %s an offline write waits in the request queue, or fails', async (_what, database) => {
  setOnline(false)
  const { result } = open(() => useFsJornadaItemsOffline([]), database())
  await waitFor(() => expect(result.current.loading).toBe(false))
  await act(() => result.current.create({ orden: 1 }, '/jornada'))
  expect(await getRequestQueue()).toHaveLength(1)
  // Without an address the queue has nowhere to send the write, so it fails instead of getting
  // lost unnoticed.
  await expect(result.current.create({ orden: 1 })).rejects.toBeInstanceOf(WriteRefused)
})
