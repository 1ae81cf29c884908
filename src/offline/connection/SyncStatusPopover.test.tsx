/*
 * Checks the popover from outside, by the name of its button and the text in its panel. The
 * request queue is a plain object that the tests fill, and the database is a small fake handed in
 * through the context. `show` joins the two by rendering with a given snapshot, so a test must
 * fill the queue before calling it. The last test opens the panel and follows a click through to
 * the database's `sync`.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { SyncStatusPopover } from '@/offline/connection/SyncStatusPopover'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import type { SyncStatusSnapshot } from '@/offline/store/syncEngine'

// `usePage` wouldn't work without an Inertia app around it; the rest of the module stays real.
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => ({}) }))
/**
 * Hoisted because `vi.mock` factories move above the imports. The fake hook reads `queue.requests`
 * at call time, so a test can replace the list.
 */
const queue = vi.hoisted(() => ({ requests: [] as Partial<QueuedRequest>[] }))
vi.mock('@/offline/queue/useQueuedRequests', () => ({ useQueuedRequests: () => queue.requests }))

/**
 * "Flota" is the first value with three letters in a row, which is why the panel describes this
 * request as "Areas · Flota".
 */
const request = (more: Partial<QueuedRequest> = {}): Partial<QueuedRequest> => ({
  id: 'req_1',
  url: 'http://localhost/areas',
  data: { nombre_area: 'Flota' },
  timestamp: Date.now(),
  ...more,
})

beforeEach(() => {
  queue.requests = []
  // Puts the connection back after the case that runs without one.
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(true)
})

/**
 * Status and panel arrive asynchronously, the panel through a dynamic import, which may outlast
 * the one second that `findBy` waits by default.
 */
const SLOW = { timeout: 10_000 }
const sync = vi.fn(async () => ({ skipped: true }))

/**
 * Starts from a device where nothing waits and lays the case's figures over it.
 */
function show(snapshot: Partial<SyncStatusSnapshot>) {
  const manager = {
    isReady: async () => true,
    getSyncStatus: async () => ({
      totalPending: 0,
      totalConflicts: 0,
      lastSync: null,
      isSyncing: false,
      ...snapshot,
    }),
    // Subscribing gives back a function to unsubscribe; this one never reports a change, so the
    // figures stay as first read.
    onChange: () => () => undefined,
    sync,
  }
  render(
    <OfflineDatabaseContext value={manager as unknown as DatabaseManager}>
      <SyncStatusPopover />
    </OfflineDatabaseContext>,
  )
}

// Columns: case, connection, database snapshot, number of queued requests, name of the button. In
// the third case one record and one request add up to "2 pendientes"; in the fourth the two
// pending records give way to the conflict.
test.each<[string, boolean, Partial<SyncStatusSnapshot>, number, string]>([
  ['all sent', true, {}, 0, 'Sincronizado'],
  ['nothing comes from the server', true, { isFailing: true }, 0, 'Sin sincronizar'],
  ['a record and a request wait', true, { totalPending: 1 }, 1, '2 pendientes'],
  ['conflicts come first', true, { totalPending: 2, totalConflicts: 1 }, 0, '1 conflicto'],
  ['under way', true, { isSyncing: true, totalPending: 1 }, 0, 'Sincronizando..., 1 por enviar'],
  ['without a connection', false, { totalPending: 1 }, 0, 'Sin conexión, 1 por enviar'],
])('the button tells what matters most: %s', async (_case, online, snapshot, requests, name) => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(online)
  queue.requests = Array.from({ length: requests }, () => request())
  show(snapshot)
  // A string must match the whole name, so an unexpected count at its end would fail the case.
  expect(await screen.findByRole('button', { name }, SLOW)).toBeVisible()
})

// Rendered without a provider, so the queue alone decides. The fake hook announces no change,
// hence the `rerender` after filling it.
test('without a database there is a button as long as requests wait', () => {
  const { rerender } = render(<SyncStatusPopover />)
  expect(screen.queryByRole('button')).toBeNull()
  queue.requests = [request()]
  rerender(<SyncStatusPopover />)
  expect(screen.getByRole('button', { name: '1 pendiente' })).toBeVisible()
})

test('the popover shows what waits, why it was refused, and sends it', async () => {
  const errors = { nombre_area: 'El campo nombre ya existe.' }
  // Refused, so the row shows the messages from `errors` where it would otherwise show the time.
  queue.requests = [request({ failure: { refused: true, errors } })]
  show({ totalConflicts: 1 })
  await userEvent.click(await screen.findByRole('button', { name: '1 conflicto' }, SLOW))
  // Stands for `lastSync: null`. Waiting for it lets the panel load, after which the checks below
  // can look at once.
  expect(await screen.findByText('Nunca', undefined, SLOW)).toBeVisible()
  expect(screen.getByText('Areas · Flota')).toBeVisible()
  expect(screen.getByText('El campo nombre ya existe.')).toBeVisible()
  expect(screen.getByRole('button', { name: 'Ver conflictos' })).toBeVisible()
  await userEvent.click(screen.getByRole('button', { name: 'Sincronizar ahora' }))
  // The handler sends the queue before it calls `sync`, so the call comes some time after the
  // click.
  await vi.waitFor(() => expect(sync).toHaveBeenCalledOnce())
})
