/*
 * Runs the replay through the router and the stored queue against a `FakeServer`, and judges it
 * mainly by the counts it returns, the paths that reached the server and the entries left waiting.
 * A test queues writes, lets `server.handle` decide their answers, and starts the replay. The page
 * on screen matters as much as the queue, because the present user is taken from it and an awaited
 * answer replaces it. Queue, page and server are shared by the tests, so they are put back before
 * each one.
 */
import type { RequestPayload } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { readOwn } from '@/lib/storage'
import { currentPage } from '@/offline/queue/currentUser'
import { type Answer, FakeServer, openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import {
  addToRequestQueue,
  clearRequestQueue,
  getRequestQueue,
  installOfflineRouter,
  processRequestQueue,
} from '@/offline/queue/offlineStorage'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { isReplayDue, sendAgain } from '@/offline/queue/replay'
import { amend } from '@/offline/queue/requestQueue'
import { whenSentBeside } from '@/offline/queue/sentBeside'
import { markUnsavedInput } from '@/offline/queue/unsavedInput'

const server = new FakeServer()
const accepted: Answer = {}

beforeAll(() => {
  installOfflineRouter()
  openPage()
})

beforeEach(async () => {
  setOnline(true)
  await showPageOf(technician)
  // Only after `showPageOf`, whose visit is a request too: the test of the empty queue would count
  // it.
  server.requests.length = 0
  await clearRequestQueue()
})

/** The session is this user's, and so is the page on screen. */
async function showPageOf(user: object | null, further = {}) {
  // Session and page are set apart: `server.user` stays after this call, while the handler names
  // the user for this one visit. Setting the first alone gives a tab whose page still shows
  // somebody who is no longer signed in.
  server.user = user
  server.handle = () => ({ props: { auth: { user }, ...further } })
  await new Promise<void>(resolve => router.get('/areas', {}, { onFinish: () => resolve() }))
  server.handle = () => accepted
}

/**
 * The address is absolute because `recordOf` and `queued` parse it with `new URL` and no base,
 * which throws on a bare path.
 */
const queue = (path: string, method: WriteMethod = 'POST', data: RequestPayload = {}) =>
  addToRequestQueue({ url: `http://localhost:3000${path}`, method, data })

const queued = async () => (await getRequestQueue()).map(({ url }) => new URL(url).pathname)
const sent = () => server.writes.map(({ url }) => new URL(url).pathname)

/** Answers by path; everything else is accepted. */
function answer(answers: Record<string, Answer>) {
  // Replaces the whole handler, so a second call drops the answers of the first, and `answer({})`
  // accepts everything.
  server.handle = ({ url }) => answers[new URL(url).pathname] ?? accepted
}

test('an empty queue visits nothing', async () => {
  // No `pending` here: `replay` returns before it takes the lock or asks about the session.
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 0 })
  expect(server.requests).toHaveLength(0)
})

test('requests go in order, each gone from the queue before the next starts', async () => {
  await queue('/a', 'POST', { nombre: 'Bodega' })
  await queue('/b', 'DELETE', { delete_type: 'soft' })
  await queue('/c', 'PATCH')
  // Read before the replay, since id and timestamp are gone from the queue with the entry, and the
  // headers are compared with them below.
  const [first] = await getRequestQueue()
  const left: string[][] = []
  server.handle = async () => {
    // Runs while the request is on its way. `/a` must still be listed during its own request, or a
    // page closed at that moment would lose it.
    left.push(await queued())
    return accepted
  }
  expect(await processRequestQueue()).toEqual({ processed: 3, failed: 0, pending: 0 })
  expect(left).toEqual([['/a', '/b', '/c'], ['/b', '/c'], ['/c']])
  expect(server.writes).toMatchObject([
    {
      method: 'post',
      data: { nombre: 'Bodega' },
      headers: { 'Idempotency-Key': first!.id, 'X-Queued-At': new Date(first!.timestamp).toISOString() },
    },
    { method: 'delete', data: { delete_type: 'soft' } },
    { method: 'patch' },
  ])
})

test.each<[string, Answer]>([
  ['validation errors', { props: { errors: { nombre: 'Ya existe.' } } }],
  ['a refusal in the flash message', { props: { flash: { error: 'La visita ya está cerrada.' } } }],
  ['an expired token', { status: 419 }],
  ['a missing permission', { status: 403 }],
  ['a broken server', { status: 500 }],
  ['no answer', 'lost'],
])('%s: the request stays at its place and the others go on', async (_, outcome) => {
  // These paths have no number, so `recordOf` lets each post stand for itself, and even a lost
  // `/b` doesn't hold back `/c`. `/a` and `/c` make `processed` 2; `/b` makes `failed` 1 and is
  // the 1 still pending.
  for (const path of ['/a', '/b', '/c']) await queue(path)
  answer({ '/b': outcome })
  expect(await processRequestQueue()).toEqual({ processed: 2, failed: 1, pending: 1 })
  expect(await queued()).toEqual(['/b'])
})

// A 403 brings no errors by field, so its message is kept under the key `error`.
test.each<[object, Answer]>([
  [{ nombre: 'Ya existe.' }, { props: { errors: { nombre: 'Ya existe.' } } }],
  [{ error: 'Es de otro técnico.' }, { status: 403, data: { message: 'Es de otro técnico.' } }],
])('what the server said about a refused request stays with it: %o', async (errors, refusal) => {
  await queue('/a')
  answer({ '/a': refusal })
  await processRequestQueue()
  expect(await getRequestQueue()).toMatchObject([{ failure: { refused: true, errors } }])
})

test('a refused request goes again only when its person sends it', async () => {
  await queue('/visitas/101/cerrar')
  answer({ '/visitas/101/cerrar': { props: { errors: { estado: 'La visita no ha comenzado.' } } } })
  await processRequestQueue()
  server.handle = () => accepted
  await queue('/b')
  // `pending` counts the refused request too, though `isSendable` keeps it out of the loop. The
  // second call finds nothing sendable and returns early with the same 1.
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 1 })
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 0, pending: 1 })
  expect(await isReplayDue()).toBe(false)
  const [refused] = await getRequestQueue()
  // `sendAgain` takes the `failure` off first; with it, `isSendable` would pass over the entry
  // once more.
  expect(await sendAgain(refused!.id)).toEqual({ processed: 1, failed: 0, pending: 0 })
  expect(sent()).toEqual(['/visitas/101/cerrar', '/b', '/visitas/101/cerrar'])
})

test('where the server knows no keys, what may have arrived goes again only when its person sends it', async () => {
  const foreign = { knowsRepeatedWrites: false }
  await showPageOf(technician, foreign)
  for (const path of ['/lost', '/busy', '/closed']) await queue(path)
  const [, , closed] = await getRequestQueue()
  // Its page was closed while it was on its way.
  await amend(closed!.id, { hasLeft: true })
  answer({ '/lost': 'lost', '/busy': { status: 503 } })
  // `/closed` counts as failed without being sent: `hasLeft` says that it may have arrived
  // already, and this server can't tell a repeat from a new write.
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 3, pending: 3 })
  expect(sent()).toEqual(['/lost', '/busy'])

  server.handle = () => ({ props: foreign })
  // A 503 leaves `/busy` free to go again by itself, whereas the lost answer makes `/lost` wait
  // for its person, as `/closed` does. So 1 is processed and 2 remain.
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 2 })
  expect(await queued()).toEqual(['/lost', '/closed'])
  const [lost] = await getRequestQueue()
  expect(lost).toMatchObject({ failure: { errors: { error: expect.stringContaining('Revisa si quedó') } } })
  expect(await sendAgain(lost!.id)).toEqual({ processed: 1, failed: 0, pending: 1 })
  expect(sent()).toEqual(['/lost', '/busy', '/busy', '/lost'])
})

test('what was refused goes with a later request that takes its place, and with no other', async () => {
  const refusal = { props: { errors: { estado: 'La visita no ha comenzado.' } } }
  for (const path of ['/visitas/1/cerrar', '/visitas/2/cerrar']) await queue(path)
  answer({ '/visitas/1/cerrar': refusal, '/visitas/2/cerrar': refusal })
  await processRequestQueue()
  await queue('/visitas/1/tomar')
  const last = (await getRequestQueue()).at(-1)!
  // The full address, in the form that the `url` of the refused entry has.
  await amend(last.id, { replaces: ['http://localhost:3000/visitas/1/cerrar'] })
  answer({ '/visitas/1/tomar': 'lost' })
  await processRequestQueue()
  // A replacement without an answer removes nothing yet: two refused requests and the lost one
  // make 3.
  expect(await queued()).toHaveLength(3)
  answer({})
  await processRequestQueue()
  expect(await queued()).toEqual(['/visitas/2/cerrar'])
})

test('a clock that was set back between two tries keeps nothing from going out', async () => {
  await queue('/a')
  server.handle = () => 'lost'
  await processRequestQueue()
  server.handle = () => accepted
  // One day back, in milliseconds. A rule that compared stored times would see the last try in the
  // future and wait; the replay compares the number of `attempts` instead.
  vi.spyOn(Date, 'now').mockReturnValue(Date.now() - 86_400_000)
  expect(await processRequestQueue()).toMatchObject({ processed: 1 })
  // Otherwise the tests that follow would run with the clock set back.
  vi.mocked(Date.now).mockRestore()
})

test.each<[Answer, string[]]>([
  [{ status: 503 }, ['/visitas/101/tomar', '/visitas/102/tomar']],
  [
    { props: { errors: { estado: 'No.' } } },
    ['/visitas/101/tomar', '/visitas/102/tomar', '/visitas/101/cerrar'],
  ],
])(
  'after %o the later writes of the same record wait only for an undecided one',
  async (outcome, expected) => {
    // `recordOf` makes `visitas/101` of the first and the third, `visitas/102` of the second.
    // After a 503 the first is unanswered and its record is held back, so `cerrar` isn't sent; a
    // refusal is decided, and holds nothing back.
    for (const path of ['/visitas/101/tomar', '/visitas/102/tomar', '/visitas/101/cerrar']) await queue(path)
    answer({ '/visitas/101/tomar': outcome })
    await processRequestQueue()
    expect(sent()).toEqual(expected)
  },
)

test('when the connection is lost the rest keep their places and ids', async () => {
  for (const path of ['/a', '/b', '/c']) await queue(path)
  const ids = (await getRequestQueue()).map(({ id }) => id)
  server.handle = ({ url }) => {
    if (url.endsWith('/a')) return accepted
    // Going offline within the answer makes `maySend` say no before `/c`, which ends the loop.
    // `/c` is therefore not tried, and `failed` is 1 and not 2.
    setOnline(false)
    return 'lost'
  }
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 1, pending: 2 })
  expect((await getRequestQueue()).map(({ id }) => id)).toEqual(ids.slice(1))
})

test('the sign-in page is neither success nor failure, and ends the replay', async () => {
  for (const path of ['/a', '/b']) await queue(path)
  answer({ '/a': { component: 'accounts/guest/Login', props: { auth: { user: null } } } })
  // The loop ends at `/a` without counting it either way, so both are pending.
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 0, pending: 2, signedOut: true })
  expect(sent()).toEqual(['/a'])
})

test('what a server has filed under the name of somebody else goes again only when its person sends it', async () => {
  for (const path of ['/a', '/b']) await queue(path)
  answer({ '/a': { props: { auth: { user: { ...technician, id: 8 } } } } })
  expect(await processRequestQueue()).toMatchObject({ processed: 0, pending: 2, signedOut: true })
  expect(sent()).toEqual(['/a'])
  await showPageOf(technician)
  answer({})
  // `/b` was never sent, so it goes out as soon as the technician is back. `/a` may already stand
  // under the other name, and a repeat could record it twice.
  expect(await processRequestQueue()).toMatchObject({ processed: 1, pending: 1 })
  expect(await queued()).toEqual(['/a'])
})

test('work goes out under the name and company of whoever did it, or not at all', async () => {
  await queue('/a')
  const colleague = { ...technician, id: 8 }
  server.user = colleague // signed in at another tab, while this one still shows the technician's page
  // The page still names the technician, so `/a` is found and counted, but `sessionCanCarry` stops
  // the replay before anything is sent.
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 0, pending: 1 })
  await showPageOf(colleague)
  // Now the page names the colleague, for whom `waitingRequests` finds nothing: hence no
  // `pending`, although `/a` is still stored.
  expect(await processRequestQueue()).toEqual({ processed: 0, failed: 0 })
  expect(sent()).toEqual([])
  await showPageOf(technician)
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 0 })
})

test('what the server turns away for its writer waits for that person, sent from a form or from the queue', async () => {
  const writers = () => server.writes.map(({ headers }) => headers?.['X-Writer'])
  server.handle = () => ({ status: 412 })
  await new Promise<void>(resolve =>
    router.post('/areas', { nombre: 'Bodega' }, { onFinish: () => resolve() }),
  )
  expect(await getRequestQueue()).toMatchObject([
    {
      url: 'http://localhost:3000/areas',
      method: 'POST',
      data: { nombre: 'Bodega' },
      user: 'staff/7',
      tenant: 2,
    },
  ])
  await queue('/b')
  await processRequestQueue()
  expect(await queued()).toEqual(['/areas', '/b'])
  // One header is from the form's own post, the other from its repeat out of the queue. The 412
  // ends that replay, so `/b` has not been sent.
  expect(writers()).toEqual(['staff/7@2', 'staff/7@2'])

  server.handle = () => accepted
  expect(await processRequestQueue()).toMatchObject({ processed: 2, pending: 0 })
})

test('a write whose answer asks for a newer client has taken effect', async () => {
  for (const path of ['/a', '/b']) await queue(path)
  answer({ '/a': { status: 409, headers: { 'x-inertia-location': 'http://localhost:3000/#nueva' } } })
  // `processed` is counted before the page is left for the new address, and then the loop ends:
  // `/b` keeps its place for the page that loads next.
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 1 })
  expect(await queued()).toEqual(['/b'])
})

test('a redirect that the router follows itself belongs to the write', async () => {
  await queue('/a')
  answer({ '/a': { status: 409, headers: { 'x-inertia-redirect': '/areas#fin' } } })
  // The visit that follows the redirect is no result of its own: `processed` stays at 1.
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 0 })
})

test("the user's own visit goes first, and is not cut off by the next request", async () => {
  for (const path of ['/a', '/b']) await queue(path)
  const order: string[] = []
  server.handle = async ({ url, signal }) => {
    const { pathname } = new URL(url)
    if (pathname === '/a') {
      // Starts while the replay waits for the answer to `/a`. `maySend` waits for `visitsAtRest`
      // before `/b`, which is why `/areas/5` comes first in `order`.
      router.get('/areas/5')
      return 'lost'
    }
    // Gives a visit that starts too early the time to abort this one; without the pause `signal`
    // would be read before that could show.
    await new Promise(resolve => setTimeout(resolve, 20))
    order.push(signal?.aborted ? `${pathname} cut off` : pathname)
    return accepted
  }
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 1, pending: 1 })
  expect(order).toEqual(['/areas/5', '/b'])
})

test('an accepted request leaves the queue even when the user went elsewhere before its page was there', async () => {
  await queue('/a')
  // Puts the user's visit between the arrival of the answer and the change of page, where the
  // router may drop the page though the server has the write.
  router.once('beforeUpdate', () => router.get('/areas/5'))
  await processRequestQueue()
  expect(await queued()).toEqual([])
})

test.each<[string, Answer, object]>([
  ['recorded', { props: { flash: { success: 'Área creada.' } } }, { processed: 1, pending: 0 }],
  ['refused', { props: { errors: { nombre: 'Ya existe.' } } }, { failed: 1, pending: 1 }],
  ['refused', { status: 403, data: { message: 'Es de otro técnico.' } }, { failed: 1, pending: 1 }],
  [
    'signedOut',
    { component: 'accounts/guest/Login', props: { auth: { user: null } } },
    { signedOut: true, pending: 1 },
  ],
  [
    'recorded',
    { status: 409, headers: { 'x-inertia-location': 'http://localhost:3000/' } },
    { processed: 1 },
  ],
])('whoever has gone on to something else stays there, and hears: %s %o', async (kind, outcome, result) => {
  const told = vi.fn()
  whenSentBeside(told)
  await queue('/a')
  server.handle = () => ({ component: 'notes/Show', url: '/notes/3' })
  // `/a` was made on the page before this one, so `isAwaited` is false from here on: its answer
  // must go to `whenSentBeside` and leave the page alone.
  await new Promise<void>(resolve => router.get('/notes/3', {}, { onFinish: () => resolve() }))
  // Not even what is typed there has to wait.
  const settle = markUnsavedInput()
  answer({ '/a': outcome })
  expect(await processRequestQueue()).toMatchObject(result)
  settle()
  expect(currentPage()).toMatchObject({ component: 'notes/Show', url: '/notes/3' })
  expect(told.mock.lastCall).toMatchObject([
    { request: { url: 'http://localhost:3000/a' }, outcome: { kind } },
  ])
})

test('copies in local storage go once the server has the original', async () => {
  localStorage.setItem('draft', '{}')
  setOnline(false)
  router.post('/areas', {}, { onSuccess: page => forgetWhenSent(page, 'draft') })
  // The key is added to the entry only after the write was queued, so the test waits for it. Going
  // online earlier could send the request without it, and the draft would stay.
  await vi.waitFor(async () => expect(await getRequestQueue()).toMatchObject([{ forgets: ['draft'] }]))
  expect(localStorage.getItem('draft')).toBe('{}')
  setOnline(true)
  await processRequestQueue()
  expect(localStorage.getItem('draft')).toBeNull()
})

test('what the server leaves out of a bulk action waits for its list', async () => {
  await queue('/areas/archivar')
  const [waiting] = await getRequestQueue()
  // Only the key under which the list is kept; the list itself comes from `flash.sin_cambios` in
  // the answer.
  await amend(waiting!.id, { leftOut: 'sin_cambios áreas' })
  const sin_cambios = [{ id: 3, nombre: 'Bodega', motivo: 'Está en uso.' }]
  server.handle = () => ({ props: { flash: { success: '2 áreas archivadas', sin_cambios } } })
  await processRequestQueue()
  expect(readOwn('sin_cambios áreas')).toEqual(sin_cambios)
})

test('unsaved input on the screen holds the replay until it is accepted or left, but not what stands beside it', async () => {
  // `isAside` makes `isAwaited` false, so `/tipos` passes `maySend` in spite of the input. It has
  // to be queued first: behind `/a` it would stay too, because the replay stops at the first entry
  // that may not go.
  const queuedAs = { title: 'Tipo Bodega', isAside: true }
  await addToRequestQueue({ url: 'http://localhost:3000/tipos', method: 'POST', data: {}, queuedAs })
  await queue('/a')
  const settle = markUnsavedInput()
  expect(await processRequestQueue()).toEqual({ processed: 1, failed: 0, pending: 1 })
  expect(sent()).toEqual(['/tipos'])
  settle()
  // Nobody calls the replay here: `maySend` has left one behind that starts when the input is
  // settled.
  await vi.waitFor(async () => expect(await queued()).toEqual([]))
})

test('a second call joins the replay that is under way', async () => {
  await queue('/a')
  // Both calls come before the first replay can end, so `running` hands them the same promise.
  await Promise.all([processRequestQueue(), processRequestQueue()])
  expect(sent()).toEqual(['/a'])
})

test('a frame that appears with a connection starts one replay, and no second one right after', async () => {
  // With nothing to send, the answer is no and `nextStart` stays as it is, so this call doesn't
  // use up the one that follows.
  expect(await isReplayDue()).toBe(false)
  await queue('/a')
  expect(await isReplayDue()).toBe(true)
  // `/a` still waits, but the yes before has moved `nextStart` 30 seconds ahead.
  expect(await isReplayDue()).toBe(false)
})
