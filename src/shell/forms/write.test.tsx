/*
 * Runs the write helpers and the form hook against a fake server, and compares the outcome they
 * return with the messages left on screen and, in some tests, the keys that were sent. The router
 * writes are answered by whatever function stands in `server.handle`, the JSON writes by a
 * replaced `fetch`. Server, toasts and request queue are shared by the whole file, so they are
 * emptied before each test. The handler is not reset: a test that sends sets its own first.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { toast } from 'sonner'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { isConfidential } from '@/offline/queue/confidential'
import { type Answer, FakeServer, openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { clearRequestQueue, getRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write, writeJson } from '@/shell/forms/write'

// False unless a test says otherwise, so writes count as ordinary ones that may be kept on the
// device.
vi.mock('@/offline/queue/confidential', () => ({ isConfidential: vi.fn(() => false) }))

const server = new FakeServer()
/**
 * Because a loading text is among them, an exact match of the messages also proves that
 * "Guardando..." was replaced or taken away.
 */
const words = { loading: 'Guardando...', success: 'Área creada', failed: 'No se pudo crear' }

/** What the user can still read, title and description. */
const messages = () =>
  toast
    .getToasts()
    .flatMap(shown =>
      'title' in shown ? [[shown.title, shown.description].filter(Boolean).join(' | ')] : [],
    )

beforeAll(() => {
  installOfflineRouter()
  openPage()
})

beforeEach(async () => {
  vi.restoreAllMocks()
  setOnline(true)
  // Empties the array in place, so indexes and counts in a test refer to its own requests.
  server.requests.length = 0
  toast.dismiss()
  // Awaited, because a request left by one test would otherwise spoil the queue lengths that the
  // next one expects.
  await clearRequestQueue()
})

/**
 * Another component and no user: the same answer gives `isKept: true` for an ordinary write and
 * false for a confidential one.
 */
const signIn = { component: 'accounts/guest/Login', props: { auth: { user: null } } }
const keys = () => server.writes.map(({ headers }) => headers?.['Idempotency-Key'])

// Each row holds a name, the answer, the outcome and the exact texts. `write` names no field as
// shown elsewhere, so a refusal about `nombre` is told with the failed text as title and "Ya
// existe." as description. The 503 row ends without advice on a retry: `complaintOf` falls back to
// that advice only when the outcome brings none of its own, and a blank one counts as its own.
test.each<[string, Answer, object, string[]]>([
  ['a page', {}, { kind: 'recorded' }, ['Área creada']],
  [
    'complaints about fields',
    { props: { errors: { nombre: 'Ya existe.' } } },
    { kind: 'refused', isTold: false, errors: { nombre: 'Ya existe.' } },
    ['No se pudo crear | Ya existe.'],
  ],
  [
    'a refusal that the page itself shows',
    { props: { flash: { error: 'Tiene personas.' } } },
    { kind: 'refused', isTold: true },
    [],
  ],
  [
    'the sign-in page',
    signIn,
    { kind: 'signedOut', isKept: true },
    ['Tu sesión terminó | Lo que enviaste quedó guardado y saldrá cuando vuelvas a entrar.'],
  ],
  [
    'a page of somebody else who signed in beside',
    { props: { auth: { user: { ...technician, id: 8 } } } },
    { kind: 'unanswered' },
    [
      'No se pudo crear | Otra persona inició sesión en este navegador. Vuelve a entrar con tu cuenta y revisa si quedó guardado.',
    ],
  ],
  [
    'an address that is gone',
    { status: 404 },
    { kind: 'refused', isTold: false },
    ['No se pudo crear | Este registro ya no existe: alguien lo eliminó.'],
  ],
  [
    'a broken server',
    { status: 500 },
    { kind: 'unanswered' },
    ['No se pudo crear | El servidor respondió con el error 500. Inténtalo de nuevo: no quedará duplicado.'],
  ],
  [
    'the reason of a broken server',
    { status: 503, data: { message: 'La bodega está en inventario.' } },
    { kind: 'unanswered' },
    ['No se pudo crear | La bodega está en inventario.'],
  ],
  [
    'nothing',
    'lost',
    { kind: 'unanswered' },
    ['No se pudo crear | No llegó la respuesta del servidor. Inténtalo de nuevo: no quedará duplicado.'],
  ],
])('a write that gets %s', async (_answer, answer, outcome, said) => {
  server.handle = () => answer
  expect(await write('POST', '/areas', { nombre: 'Bodega' }, words)).toMatchObject(outcome)
  expect(messages()).toEqual(said)
  // Two rows answer with a page that has no user or a different one; the next row needs the
  // technician's page again.
  openPage()
})

test('without a connection it waits under its name, and says so', async () => {
  setOnline(false)
  // Not one of the texts that `write` picks out, so it travels on with the options to the write
  // itself.
  const queuedAs = { title: 'Crear área Bodega' }
  expect(await write('POST', '/areas', { nombre: 'Bodega' }, { ...words, queuedAs })).toMatchObject({
    kind: 'queued',
  })
  // The waiting message does not take the place of the loading toast, which is dismissed
  // separately when the write ends. Only one text may remain.
  expect(messages()).toEqual([
    'Sin conexión | La operación se guardó y se enviará cuando vuelva la conexión.',
  ])
  expect(await getRequestQueue()).toHaveLength(1)
})

test('a write whose answer somebody must see, or of a confidential page, leaves nothing on the device', async () => {
  setOnline(false)
  expect(await write('POST', '/claves', { usuario: 3 }, { neverWaits: true })).toMatchObject({
    kind: 'refused',
  })
  setOnline(true)
  server.handle = () => 'lost'
  // Short, so that a wait for an answer cannot hold up the test.
  const patient = { patience: 20, neverWaits: true }
  expect(await write('POST', '/claves', { usuario: 3 }, patient)).toMatchObject({ kind: 'unanswered' })

  // Holds for one call only; after it the mock answers false again.
  vi.mocked(isConfidential).mockReturnValueOnce(true)
  server.handle = () => signIn
  expect(await write('POST', '/nota', { nota: 'Asma' })).toMatchObject({ kind: 'signedOut', isKept: false })
  // Covers the three writes so far: refused offline, lost on the way, and signed out.
  expect(await getRequestQueue()).toEqual([])
  openPage()
  // The connection goes while its person waits for the answer.
  server.handle = () => new Promise(() => undefined)
  // Not awaited yet: the connection has to go while this one is still pending.
  const cutOff = write('POST', '/claves', { usuario: 4 }, { neverWaits: true })
  // The event must come after the request has reached the server, or the test would show a write
  // that was never sent. The last entry is compared because earlier writes of this test are in the
  // list too.
  await vi.waitFor(() => expect(server.writes.at(-1)).toMatchObject({ data: { usuario: 4 } }))
  window.dispatchEvent(new Event('offline'))
  expect(await cutOff).toMatchObject({ kind: 'unanswered' })
  // The handler outlives the test, and one that never settles would leave a later write hanging.
  server.handle = () => ({})
})

// A lost answer and a 503 both leave the fate of the write open, so tries two and three repeat the
// first key. The third is recorded, which ends the series, and the fourth gets a new key though
// its content is the same.
test('tries of the same content share a key until the server has answered', async () => {
  const answers: Answer[] = ['lost', { status: 503 }, {}, {}]
  // One answer per request, in order; this works because the sends are awaited one by one.
  server.handle = () => answers.shift()!
  const send = (nombre: string) => write('POST', '/areas', { nombre })
  await send('Bodega')
  await send('Bodega')
  await send('Bodega')
  await send('Bodega')
  const [first, second, third, fourth] = keys()
  expect([second, third]).toEqual([first, first])
  expect(fourth).not.toBe(first)
})

// The first "alta" is lost, "media" is recorded, then "alta" is wanted again. Under the first key
// a server that remembers keys could take it for a repeat and leave "media" standing.
test('what is asked for once more after something else was set is no second try', async () => {
  const answers: Answer[] = ['lost', {}, {}]
  server.handle = () => answers.shift()!
  for (const prioridad of ['alta', 'media', 'alta']) await write('PUT', '/tareas/3', { prioridad })
  expect(new Set(keys()).size).toBe(3)
})

test('one that may wait goes to the queue under the same key when no answer comes', async () => {
  let isFirst = true
  // Only the first request hangs; the one that the queue sends later is answered.
  server.handle = () => {
    if (!isFirst) return {}
    isFirst = false
    return new Promise<Answer>(() => undefined)
  }
  expect(await write('POST', '/areas', { nombre: 'Bodega' }, { patience: 20 })).toMatchObject({
    kind: 'queued',
  })
  // The queue sends by itself after `write` has returned, so the second request has to be waited
  // for.
  await waitFor(() => expect(keys()).toHaveLength(2))
  expect(keys()[1]).toBe(keys()[0])
})

// A body with a file travels as form data, and the intended verb goes in `_method`, the field from
// which frameworks such as Laravel read it.
test('files in a change go out as a post that says what it means', async () => {
  server.handle = () => ({})
  await write('PUT', '/areas/3', { nombre: 'Bodega', foto: new File(['x'], 'foto.jpg') })
  const { method, data } = server.writes[0]!
  expect([method, (data as FormData).get('_method'), (data as FormData).get('nombre')]).toEqual([
    'post',
    'PUT',
    'Bodega',
  ])
})

/** Where a server sends whoever it doesn't let through: all is well there. */
function elsewhere(path: string): Response {
  const response = new Response('<html>', { headers: { 'Content-Type': 'text/html' } })
  // Both are read-only on a real response, so they are defined on the object itself, where they
  // hide the inherited ones.
  return Object.defineProperties(response, {
    redirected: { value: true },
    url: { value: `http://localhost${path}` },
  })
}

// Field errors arrive as a map of lists or as a list of objects, and both end as one text per
// field. A refusal inside a 200 has no field and is filed under `error`.
test.each<[string, () => Promise<Response>, object]>([
  ['its data', async () => Response.json({ id: 3 }), { kind: 'recorded', data: { id: 3 } }],
  [
    'a no in a success',
    async () => Response.json({ success: false, message: 'Ya existe.' }),
    { kind: 'refused', errors: { error: 'Ya existe.' } },
  ],
  [
    'complaints about fields',
    async () => Response.json({ message: 'Revisa.', errors: { nombre: ['Falta.'] } }, { status: 422 }),
    { kind: 'refused', errors: { nombre: 'Falta.' } },
  ],
  [
    'complaints in a list, and more to go by',
    async () =>
      Response.json({ errors: [{ field: 'nombre', message: 'Ya existe.' }], existente: 4 }, { status: 409 }),
    { kind: 'refused', errors: { nombre: 'Ya existe.' }, data: { existente: 4 } },
  ],
  [
    'words of a busy server',
    async () => Response.json({ message: 'Estamos en mantención.' }, { status: 503 }),
    { kind: 'unanswered', cause: 'Estamos en mantención.' },
  ],
  ['a page', async () => elsewhere('/areas'), { kind: 'unanswered' }],
  ['the way to the sign-in', async () => elsewhere('/login'), { kind: 'signedOut' }],
  ['nothing', () => Promise.reject(new TypeError('Failed to fetch')), { kind: 'unanswered' }],
])('a JSON write that gets %s', async (_answer, answer, outcome) => {
  vi.stubGlobal('fetch', answer)
  expect(await writeJson('POST', '/api/areas', { nombre: 'Bodega' })).toMatchObject(outcome)
})

test('a form keeps what was typed and what was refused, until it is corrected', async () => {
  server.handle = () => ({ props: { errors: { nombre: 'Ya existe.', 'series.1': 'Repetida.' } } })
  const { result } = renderHook(() => useWriteForm({ nombre: '', series: ['A', 'A'] }))
  // Taken from the first render and used after later ones, to show that an old `change` still
  // works on the current fields.
  const { change } = result.current
  act(() => change({ nombre: 'Bodega' }))
  // From before the name was typed, as a photo that took its time.
  act(() => change(({ series }) => ({ series: [...series, 'B'] })))
  expect(result.current.fields).toEqual({ nombre: 'Bodega', series: ['A', 'A', 'B'] })

  await act(async () => {
    const first = result.current.send('POST', '/areas')
    // A second send while the first is under way gets the same promise, so a double click makes
    // one request.
    expect(result.current.send('POST', '/areas')).toBe(first)
    await first
  })
  expect(server.writes).toHaveLength(1)
  // Both complaints belong to fields of the form, `series.1` to `series`, and no failed text was
  // given, so no toast is needed.
  expect(messages()).toEqual([])
  expect(result.current).toMatchObject({ busy: false, changed: true, fields: { nombre: 'Bodega' } })
  expect(result.current.errors).toMatchObject({ nombre: 'Ya existe.', series: 'Repetida.' })
  // Correcting one field clears its complaint alone.
  act(() => result.current.change({ nombre: 'Bodega 2' }))
  expect(result.current.errors.nombre).toBeUndefined()
  expect(result.current.errors.series).toBe('Repetida.')
  // Words for a failure stand beside the texts at the fields.
  await act(() => result.current.send('POST', '/areas', { failed: 'No se pudo crear' }))
  expect(messages()).toEqual(['No se pudo crear | Ya existe.'])
  // What has become of the next try stands alone.
  server.handle = () => ({})
  await act(() => result.current.send('POST', '/areas', { success: 'Área creada' }))
  // The complaint of the failed try is dismissed when the next one starts, so it does not stand
  // beside the success.
  expect(messages()).toEqual(['Área creada'])
})
