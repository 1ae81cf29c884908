/*
 * Leaves a database behind as another version of the client would, then checks that `inStore`
 * finds the waiting entry and can use `locations`.
 */
import 'fake-indexeddb/auto'
import { deleteDB, openDB } from 'idb'
import { beforeEach, expect, test, vi } from 'vitest'

beforeEach(() => vi.resetModules())

// Version 1 lacks three stores, so the module reopens it as 2 to add them; version 7 has all four
// and stays 7.
test.each([
  ['an earlier version, which lacked a store', 1, ['request_queue']],
  [
    'a later version that was taken back',
    7,
    ['request_queue', 'offline_data', 'media_cache', 'locations', 'x'],
  ],
])('what waits is still there after %s', async (_case, number, stores) => {
  await deleteDB('velora-app')
  const before = await openDB('velora-app', number, {
    upgrade: database => {
      for (const store of stores) database.createObjectStore(store)
    },
  })
  await before.put('request_queue', ['a closing'], 'queue')
  // A connection left open would block the upgrade.
  before.close()

  const { inStore } = await import('@/offline/queue/appDatabase')
  expect(await inStore('request_queue', 'readonly', store => store.get('queue'))).toEqual(['a closing'])
  await inStore('locations', 'readwrite', store => store.put('Providencia', 'last'))
  expect(await inStore('locations', 'readonly', store => store.get('last'))).toBe('Providencia')
})
