/*
 * Drives the patched Inertia router through writes with and without a connection, and checks what
 * reaches the queue, what reaches the fake server and which callbacks run. Every test starts
 * offline with an empty queue; those that need a connection switch it on themselves. The router,
 * the page on screen and the database are shared by the whole file, so a test that changes one of
 * them has to undo it or leave nothing that later tests depend on.
 */
import { Link, router, useForm } from '@inertiajs/react'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { sendThrough } from '@/lib/requestSteps'
import { currentPage } from '@/offline/queue/currentUser'
import { FakeServer, openPage, setOnline } from '@/offline/queue/fakeServer'
import {
  addToRequestQueue,
  clearRequestQueue,
  getRequestQueue,
  installOfflineRouter,
} from '@/offline/queue/offlineStorage'
import { isQueued } from '@/offline/queue/queuedPage'
import { readBody } from '@/offline/queue/requestQueue'
import { toKnownRoutes } from '@/offline/queue/unknownRoutes'
import { writeVisit } from '@/offline/queue/writeVisit'
import { toast } from '@/ui/toast'

/**
 * Built while the module loads, so that its HTTP client and its stubbed `fetch` are in place
 * before the router is installed and the first page opens.
 */
const server = new FakeServer()

beforeAll(() => {
  // Once for the file: a second call would wrap the router's write methods again and add another
  // `online` listener, which would show its toast twice.
  installOfflineRouter()
  openPage()
})

beforeEach(async () => {
  setOnline(false)
  // Emptied in place, because `requests` is a readonly field and the client keeps pushing to the
  // same array.
  server.requests.length = 0
  await clearRequestQueue()
})

/** Notes which callbacks ran, and whether the success was one of a queued write. */
function spies() {
  const calls: string[] = []
  return {
    calls,
    onStart: () => calls.push('start'),
    // Both endings reach `onSuccess`; only the page handed over tells a stored write from an
    // answered one.
    onSuccess: (page: object) => calls.push(isQueued(page) ? 'queued' : 'sent'),
    onError: () => calls.push('error'),
    onFinish: () => calls.push('finish'),
  }
}

// The DELETE row puts its body inside the options, as `delete` takes no separate one. The last row
// enters by `visit`, which has a wrapper of its own.
test.each([
  ['POST', (options: object) => router.post('/areas', { nombre: 'Bodega' }, options)],
  ['PUT', (options: object) => router.put('/areas', { nombre: 'Bodega' }, options)],
  ['PATCH', (options: object) => router.patch('/areas', { nombre: 'Bodega' }, options)],
  ['DELETE', (options: object) => router.delete('/areas', { ...options, data: { nombre: 'Bodega' } })],
  [
    'POST',
    (options: object) => router.visit('/areas', { ...options, method: 'post', data: { nombre: 'Bodega' } }),
  ],
])('a %s without a connection waits on the device and ends like a success', async (method, write) => {
  const { calls, ...callbacks } = spies()
  const queuedAs = { title: 'Bodega · nueva área', href: '/areas' }
  write({ ...callbacks, headers: { 'X-Origin': 'form' }, queuedAs })
  // Polled rather than awaited, since the offline `visit` returns nothing to wait for.
  await waitFor(() => expect(calls).toEqual(['start', 'queued', 'finish']))
  // The address is absolute because the entry is made from the visit that the router prepared, not
  // from the caller's arguments. `staff/7` is the technician's id 7 with the prefix that
  // `identityOf` gives to `auth.user`.
  expect(await getRequestQueue()).toMatchObject([
    {
      id: expect.stringMatching(/^req_\d{13}_[0-9a-z]{1,9}$/),
      method,
      url: 'http://localhost:3000/areas',
      data: { nombre: 'Bodega' },
      headers: { 'X-Origin': 'form' },
      queuedAs,
      user: 'staff/7',
      tenant: 2,
    },
  ])
  expect(server.requests).toHaveLength(0)
})

test('with a connection writes go out as ever', async () => {
  setOnline(true)
  const { calls, ...callbacks } = spies()
  router.delete('/areas/3', { ...callbacks, data: { delete_type: 'soft' } })
  await waitFor(() => expect(calls).toEqual(['start', 'sent', 'finish']))
  expect(server.writes).toMatchObject([{ method: 'delete', data: { delete_type: 'soft' } }])
})

test('a connection that is back speaks of waiting operations only where some wait', async () => {
  const tell = vi.spyOn(toast, 'success')
  // Clears the spy first, so that each call counts just its own toast. The listener asks the queue
  // before it speaks, hence the wait.
  const back = async () => {
    tell.mockClear()
    setOnline(true)
    window.dispatchEvent(new Event('online'))
    await waitFor(() => expect(tell).toHaveBeenCalledOnce())
    return tell.mock.calls[0]![1]?.description
  }
  // Has to come before the write is added: only an empty queue leaves the description out.
  expect(await back()).toBeUndefined()
  await addToRequestQueue({ url: '/areas', method: 'POST', data: { nombre: 'Bodega' } })
  expect(await back()).toBe('Sincronizando operaciones pendientes...')
  tell.mockRestore()
})

test('a write that its caller calls off is not queued', async () => {
  // The `false` of `onBefore` settles the promise before `queueVisit` runs, so nothing is stored
  // and `onStart` isn't called either.
  expect(await router.post('/areas', {}, { onBefore: () => false })).toEqual({ offline: true, queued: false })
  expect(await getRequestQueue()).toEqual([])
})

function AreaForm() {
  const { post, processing, hasErrors, wasSuccessful } = useForm({ nombre: 'Bodega' })
  // The order matters to the test below: `done` shows only if the form is neither processing nor
  // in error.
  const state = processing ? 'busy' : hasErrors ? 'error' : wasSuccessful ? 'done' : 'new'
  return (
    <button type="button" onClick={() => post('/areas')}>
      {state}
    </button>
  )
}

test('a form that was queued is neither busy nor in error, and knows that it succeeded', async () => {
  render(<AreaForm />)
  await userEvent.click(screen.getByRole('button'))
  await waitFor(() => expect(screen.getByRole('button')).toHaveTextContent('done'))
})

test('links that write are queued too', async () => {
  render(
    <Link href="/areas/3/archivar" method="post" data={{ motivo: 'duplicada' }}>
      Archivar
    </Link>,
  )
  await userEvent.click(screen.getByRole('button'))
  await waitFor(async () =>
    expect(await getRequestQueue()).toMatchObject([{ data: { motivo: 'duplicada' } }]),
  )
})

// Texts and files alternate on purpose: a store that grouped values by field name would return
// both `series[]` before the first photo.
test('a form with photos keeps its fields in order and the files with name, type and bytes', async () => {
  const photo = (text: string) => new File([text], `${text}.jpg`, { type: 'image/jpeg' })
  const form = new FormData()
  form.append('series[]', 'PX1002')
  form.append('fotos[]', photo('antes'))
  form.append('series[]', 'PX1001')
  form.append('fotos[]', photo('después'))
  await router.post('/cierre', form)

  const [entry] = await getRequestQueue()
  // The body is read by the entry's id, files included, and compared field by field.
  const kept = (await readBody(entry!.id)) as FormData
  const fields = Array.from(kept, async ([name, value]) =>
    typeof value === 'string' ? [name, value] : [name, value.name, value.type, await value.text()],
  )
  expect(await Promise.all(fields)).toEqual([
    ['series[]', 'PX1002'],
    ['fotos[]', 'antes.jpg', 'image/jpeg', 'antes'],
    ['series[]', 'PX1001'],
    ['fotos[]', 'después.jpg', 'image/jpeg', 'después'],
  ])
})

// Secrets count at any depth shown here, within an object or a list. The last two rows carry no
// fields, so their address alone has to be enough.
test.each([
  ['/usuarios', { name: 'Ana', password: 'x' }],
  ['/usuarios', { cuenta: { sipPassword: 'x' } }],
  ['/ajustes', { settings: [{ api_key: 'x' }] }],
  ['/ajustes', { recaptcha_token: '' }],
  ['/logout', {}],
  ['/portal-soporte/two-factor-challenge', {}],
])('%s with %o never lies on the device', async (url, data) => {
  const { calls, ...callbacks } = spies()
  await router.post(url, data, callbacks)
  expect(calls).toEqual(['start', 'error', 'finish'])
  // `addToRequestQueue` doesn't pass through `mayWait`, so its own check needs a test too.
  expect(await addToRequestQueue({ url, method: 'POST', data })).toBe(false)
  expect(await getRequestQueue()).toEqual([])
})

test('a write of a confidential page does not wait on the device', async () => {
  const { calls, ...callbacks } = spies()
  // Changes the very page object that `mayWait` looks at. The flag is reset before the
  // expectations, so that a failing one can't leave the page confidential for later tests.
  currentPage().encryptHistory = true
  await router.post('/fichas/3', { nota: 'x' }, callbacks)
  currentPage().encryptHistory = false
  expect(calls).toEqual(['start', 'error', 'finish'])
  expect(await getRequestQueue()).toEqual([])
})

// `monkey` ends in "key" and `ia_max_tokens` contains "token": a plain search for such words would
// wrongly turn this write away.
test('words that only look like secrets are no obstacle', async () => {
  await router.post('/flujos', { palabra_clave: 'hola', ia_max_tokens: 500, monkey: true })
  expect(await getRequestQueue()).toHaveLength(1)
})

test('a write that the device can not store ends as an error', async () => {
  const { calls, ...callbacks } = spies()
  // Fails a single `put`; later ones work again. The error has to arrive as `onError`, not as a
  // rejected promise.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementationOnce(() => {
    throw new DOMException('The disk is full', 'QuotaExceededError')
  })
  await router.post('/areas', { nombre: 'Bodega' }, callbacks)
  expect(calls).toEqual(['start', 'error', 'finish'])
})

test("writes of one moment are all kept, each tab's in the order of its calls", async () => {
  // A fresh copy of the queue module shares no variables with the first, yet writes to the same
  // database, much as a second tab would.
  vi.resetModules()
  const otherTab = await import('@/offline/queue/requestQueue')
  const numbers = Array.from({ length: 10 }, (_, number) => number)
  // Odd numbers go through the other tab and even ones through this one, all started without
  // waiting for each other.
  const add = (number: number) =>
    (number % 2 ? otherTab.append : addToRequestQueue)({ url: `/areas/${number}`, method: 'PUT', data: {} })
  await Promise.all(numbers.map(add))
  const kept = (await getRequestQueue()).map(({ url }) => Number(url.split('/').at(-1)))
  // Only the order within each tab is checked; how the two interleave is left open.
  expect(kept.filter(number => number % 2)).toEqual([1, 3, 5, 7, 9])
  expect(kept.filter(number => number % 2 === 0)).toEqual([0, 2, 4, 6, 8])
})

test('nothing waits for a route that the page doesn’t know, and nothing is sent there', async () => {
  const { calls, ...callbacks } = spies()
  router.post('/ruta-desconocida/areas.archive', {}, callbacks)
  await waitFor(() => expect(calls).toEqual(['start', 'error', 'finish']))
  expect(await getRequestQueue()).toEqual([])
  setOnline(true)
  // Needed just for the online half: offline, the visit is stopped before any request step runs,
  // and the refusal comes from storing it.
  sendThrough(toKnownRoutes)
  const url = '/ruta-desconocida/areas.archive'
  const outcome = await writeVisit(url, { method: 'post' }, { writer: { user: 'staff/7' } })
  expect(outcome).toMatchObject({ kind: 'refused', errors: { error: expect.stringContaining('Recarga') } })
  expect(server.requests).toHaveLength(0)
})
