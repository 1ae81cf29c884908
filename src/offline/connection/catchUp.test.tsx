/*
 * Checks what the user is told after a reconnection, and when the work starts at all. Replay,
 * queue and page are faked, while `catchUp` and `ReconnectSync` run for real, and the toasts are
 * caught in `shown` in the order they appear. The first tests call `catchUp` directly; the later
 * ones render the component and drive it with browser events and fake timers. Both modules keep
 * flags outside React that last from one test to the next, so a test has to let its work finish.
 */
import { act, render } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { catchUp } from '@/offline/connection/catchUp'
import { ReconnectSync } from '@/offline/connection/ReconnectSync'
import { processRequestQueue, type ReplayResult } from '@/offline/queue/replay'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import type { SyncOutcome } from '@/offline/store/syncEngine'
import { toast } from '@/ui/toast'

// `isReplayDue` says no, so the queue gives no reason to start at mounting and the tests decide
// when it happens.
vi.mock('@/offline/queue/replay', () => ({ processRequestQueue: vi.fn(), isReplayDue: async () => false }))
const queue = vi.hoisted(() => ({ requests: [] as object[] }))
vi.mock('@/offline/queue/useQueuedRequests', () => ({ useQueuedRequests: () => queue.requests }))
vi.mock('@/offline/queue/currentUser', () => ({ currentPage: () => ({}) }))

/**
 * One entry per toast, as "kind: text", so a single comparison covers kind, wording and order.
 */
let shown: string[]
beforeEach(() => {
  shown = []
  for (const kind of ['info', 'success', 'warning', 'error'] as const) {
    vi.spyOn(toast, kind).mockImplementation(text => {
      shown.push(`${kind}: ${text}`)
      return 0
    })
  }
  vi.mocked(processRequestQueue).mockResolvedValue({ processed: 0, failed: 0 })
})
afterEach(() => vi.restoreAllMocks())

/**
 * `catchUp` opens with this toast and `retry` doesn't, which lets the tests tell the two apart.
 */
const START = 'info: Sincronizando datos pendientes...'
/**
 * The pairs are sent and failed for `pushed`, inserted and updated for `pulled`.
 */
const outcome = (pushed = [0, 0], pulled = [0, 0], conflicts = 0): SyncOutcome => ({
  pushed: { success: pushed[0]!, failed: pushed[1]!, details: [] },
  pulled: { inserted: pulled[0]!, updated: pulled[1]!, details: [] },
  conflicts,
  errors: [],
})

// Columns: case, answer of the queue, result of the database, toasts after the first. Null means
// no database, an `Error` one that fails. Toasts of the database come before the totals: in the
// conflict case 1 inserted and 2 updated make "3 registros", then the conflict, then the sums. An
// ended session keeps its 2 pending writes out of the toasts.
test.each<[string, ReplayResult, SyncOutcome | Error | null, string[]]>([
  ['nothing waits', { processed: 0, failed: 0 }, outcome(), []],
  [
    'failed writes stay in the queue',
    { processed: 0, failed: 2, pending: 2 },
    null,
    ['error: ⚠️ 2 acciónes fallaron', 'warning: 📝 2 acciónes pendientes'],
  ],
  ['the session ended overnight', { processed: 0, failed: 0, pending: 2, signedOut: true }, null, []],
  [
    'queue and database count together',
    { processed: 1, failed: 0, pending: 0 },
    outcome([1, 0], [1, 0]),
    ['info: 📥 1 registro actualizado', 'success: ✅ 2 acciónes sincronizadas'],
  ],
  [
    'conflicts, one of each',
    { processed: 1, failed: 1, pending: 1 },
    outcome([0, 0], [1, 2], 1),
    [
      'info: 📥 3 registros actualizados',
      'warning: ⚠️ 1 conflicto detectado',
      'success: ✅ 1 acción sincronizada',
      'error: ⚠️ 1 acción fallaron',
      'warning: 📝 1 acción pendiente',
    ],
  ],
  [
    'the database is busy',
    { processed: 1, failed: 0 },
    { skipped: true },
    ['success: ✅ 1 acción sincronizada'],
  ],
  ['the database fails', { processed: 0, failed: 0 }, new Error('closed'), []],
])('after a reconnection: %s', async (_case, queue, result, toasts) => {
  vi.mocked(processRequestQueue).mockResolvedValue(queue)
  const sync = async () => {
    // Thrown in an async function, so `catchUp` sees a rejected promise. It counts that as nothing
    // done and shows no error.
    if (result instanceof Error) throw result
    return result
  }
  // A null `result` is passed on as the missing database.
  await catchUp(result && ({ sync } as unknown as DatabaseManager))
  expect(shown).toEqual([START, ...toasts])
})

test('only a connection that is back and stands starts it, and never twice at a time', async () => {
  // Only these two are faked; promises and the clock stay real.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The replay hangs until `finish` is called, which keeps `catchUp` marked as running through the
  // remount below.
  let finish: (result: ReplayResult) => void = () => undefined
  vi.mocked(processRequestQueue).mockReturnValue(new Promise(resolve => (finish = resolve)))
  const go = (state: 'online' | 'offline') => act(async () => window.dispatchEvent(new Event(state)))
  const stand = (milliseconds = 5000) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  const { unmount } = render(<ReconnectSync />)
  // Going online without a loss before it must start nothing.
  await go('online')
  await stand()
  // Five seconds online in all, but just one at a stretch: going offline clears the timer, so the
  // wait begins anew.
  for (let blink = 0; blink < 5; blink++) {
    await go('offline')
    await go('online')
    await stand(1000)
  }
  expect(shown).toEqual([])
  // Now the connection holds on after its last second, and the wait runs out.
  await stand()
  expect(shown).toEqual([START])
  // The answer to a replayed write may mount the frame anew.
  unmount()
  // The new instance has fresh React state, but the flag in `catchUp` lives in the module. The
  // second call therefore returns early and only notes that the connection came back.
  render(<ReconnectSync />)
  await go('offline')
  await go('online')
  await stand()
  expect(shown).toEqual([START])

  // Ends the first run. The noted return then causes a quiet `retry`, which has nothing to tell,
  // and the next loss can start a full run again.
  await act(async () => finish({ processed: 0, failed: 0 }))
  await go('offline')
  await go('online')
  await stand()
  expect(shown).toEqual([START, START])
  vi.useRealTimers()
})

test('what somebody wrote meanwhile goes out at once', async () => {
  // Without a `failure` the request counts as undecided, which cuts the wait after a reconnection
  // to 0.
  queue.requests = [{ id: 'req_1' }]
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const { unmount } = render(<ReconnectSync />)
  await act(async () => window.dispatchEvent(new Event('offline')))
  await act(async () => window.dispatchEvent(new Event('online')))
  // Advancing by 0 fires a timer that is due at once. The growing retries begin at 5000, so the
  // toast can't come from them.
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(shown).toEqual([START])
  unmount()
  // The queue object is shared by the tests, so it is emptied for the next one.
  queue.requests = []
  vi.useRealTimers()
})

test('what got no answer is tried again at growing intervals, and only its success is told', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  queue.requests = [{ id: 'req_1' }]
  // Clears the calls counted in earlier tests, as the numbers below are totals.
  vi.mocked(processRequestQueue).mockClear().mockResolvedValue({ processed: 0, failed: 1, pending: 1 })
  const { unmount } = render(<ReconnectSync />)
  // Gives the calls since the clearing, not those within this step.
  const tries = async (after: number) => {
    await act(() => vi.advanceTimersByTimeAsync(after))
    return vi.mocked(processRequestQueue).mock.calls.length
  }
  // The clock stands at 4, 6, 14 and 16 seconds. The first try comes at 5 and the next 10 later,
  // at 15, which gives 0, 1, 1, 2.
  expect([await tries(4000), await tries(2000), await tries(8000), await tries(2000)]).toEqual([0, 1, 1, 2])
  expect(shown).toEqual([])
  vi.mocked(processRequestQueue).mockResolvedValue({ processed: 1, failed: 0, pending: 0 })
  // The third try is due 20 seconds after the second, at 35; this step reaches 36.
  await tries(20_000)
  expect(shown).toEqual(['success: ✅ 1 acción sincronizada'])
  unmount()
  queue.requests = []
  vi.useRealTimers()
})
