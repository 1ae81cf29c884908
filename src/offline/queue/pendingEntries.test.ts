/*
 * Takes entries from local storage through the queue to a `FakeServer` and back. A test notes them
 * under one key, settles, replays, and compares the paths that were sent with what the key still
 * holds. The steps depend on each other: only a settling after the replay can find that a request
 * has left the queue, and drop its entry.
 */
import { router } from '@inertiajs/react'
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { appendStored, readStored, writeStored } from '@/lib/storage'
import { FakeServer, openPage, setOnline } from '@/offline/queue/fakeServer'
import { clearRequestQueue, getRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import { settlePending } from '@/offline/queue/pendingEntries'
import { isQueued } from '@/offline/queue/queuedPage'
import { processRequestQueue } from '@/offline/queue/replay'

const server = new FakeServer()
const KEY = 'deletions'
const settle = () =>
  settlePending(KEY, ({ id }: { id: number }) => ({ method: 'DELETE', url: `/areas/${id}`, data: {} }))
const sent = () => server.writes.map(({ url }) => new URL(url).pathname)

beforeAll(() => {
  installOfflineRouter()
  openPage()
})

beforeEach(async () => {
  localStorage.clear()
  server.requests.length = 0
  await clearRequestQueue()
})

test('what a screen noted goes out once, with or without a request of its own, and then leaves the list', async () => {
  setOnline(false)
  await new Promise<void>(resolve => {
    router.delete('/areas/3', {
      onSuccess: page => {
        if (isQueued(page)) appendStored(KEY, { id: 3, requestId: page.requestId })
      },
      onFinish: () => resolve(),
    })
  })
  appendStored(KEY, { id: 4, timestamp: 1 })
  // `settlePending` runs these one after the other. The first gives entry 4 a request and writes
  // its id down; the second finds that id and appends nothing, so 2 requests wait and not 3.
  await Promise.all([settle(), settle()])
  expect(await getRequestQueue()).toHaveLength(2)

  setOnline(true)
  await processRequestQueue()
  expect(sent()).toEqual(['/areas/3', '/areas/4'])
  expect(await settle()).toEqual([])
  expect(readStored(KEY)).toBeUndefined()
})

test('a single entry is kept as such, and goes out too', async () => {
  setOnline(true)
  writeStored(KEY, { id: 5 })
  expect(await settle()).toMatchObject([{ id: 5, requestId: expect.any(String) }])
  // `keep` writes a bare object back where it found one, not a list of one.
  expect(readStored(KEY)).toMatchObject({ id: 5, requestId: expect.any(String) })
  await processRequestQueue()
  expect(sent()).toEqual(['/areas/5'])
})
