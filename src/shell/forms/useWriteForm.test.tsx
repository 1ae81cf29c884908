/*
 * Drives `useWriteForm` with a mocked router, whose callbacks play the server's answer and whose
 * last call shows what would have gone out. Rerendering with another record plays a colleague's
 * change that reaches the open form. The tests check how typed values, the record and error
 * messages are merged, and which headers and data an edit carries. One test leaves the hook aside
 * and compares the keys of repeated tries.
 */
import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useWriteForm } from '@/shell/forms/useWriteForm'

/**
 * Mock factories are lifted above the imports, so what they use has to be hoisted as well.
 */
const visit = vi.hoisted(() => vi.fn())
vi.mock('@inertiajs/react', () => ({ router: { visit } }))

const company = { telefono: '1', direccion: 'Lira 1', lat: 1, campos: { 3: 'a', 4: 'b' }, alergias: ['Maní'] }

test('a form follows its record where nothing was typed, and an edit says which fields those are', () => {
  const { result, rerender } = renderHook(
    record => useWriteForm(record, { together: [['direccion', 'lat']] }),
    {
      initialProps: company,
    },
  )
  act(() =>
    result.current.change({
      telefono: '2',
      direccion: 'Lira 2',
      campos: { 3: 'x', 4: 'b' },
      alergias: ['Polen'],
    }),
  )
  rerender({
    telefono: '3',
    direccion: 'Lira 1',
    lat: 9,
    campos: { 3: 'a', 4: 'c' },
    alergias: ['Maní', 'Látex'],
  })

  // Merging goes below the field: in `campos` the typed 3 stays while 4 follows the record to c,
  // and in `alergias` the colleague's Látex joins the typed Polen.
  expect(result.current.fields).toEqual({
    telefono: '2',
    direccion: 'Lira 2',
    // The colleague's place has another address.
    lat: 1,
    campos: { 3: 'x', 4: 'c' },
    alergias: ['Polen', 'Látex'],
  })
  expect(result.current.errors).toEqual({ telefono: expect.stringContaining('a «3»') })

  // The mocked visit calls no callback yet, so this send isn't awaited; the headers are there as
  // soon as the visit was called.
  void act(() => void result.current.send('PUT', '/empresas/1'))
  // `lat` wasn't typed either, but it belongs with the edited `direccion` and so isn't named as
  // untouched.
  expect(visit.mock.lastCall?.[1].headers['X-Untouched-Fields']).toBe('campos.4')
})

const page = vi.hoisted(() => ({ url: '/', props: { madeAt: '' } }))
vi.mock('@/offline/queue/currentUser', async original => ({
  ...(await original<object>()),
  currentPage: () => page,
}))

test('an edit names the page from which its form began, whatever has renewed the page since', async () => {
  const headers = () => visit.mock.lastCall?.[1].headers
  page.props = { madeAt: '9:00' }
  const { result, rerender } = renderHook(record => useWriteForm(record, { isEdit: true }), {
    initialProps: { titulo: 'Armar', estado: 'abierta' },
  })
  act(() => result.current.change({ titulo: 'Armar la sala' }))
  page.props = { madeAt: '9:05' }
  // A new object with equal values is no news for the form, so it keeps 9:00 although the page now
  // says 9:05.
  rerender({ titulo: 'Armar', estado: 'abierta' })
  visit.mockImplementation((_url, options) => {
    options.onStart()
    options.onError({ titulo: 'Alguien lo cambió.' })
    options.onFinish({ method: 'post', completed: true })
  })
  await act(() => result.current.send('POST', '/tareas/1'))
  expect(headers()).toMatchObject({ 'X-Page-Made-At': '9:00', 'X-Untouched-Fields': 'estado' })
  await act(() => result.current.send('POST', '/tareas/1'))
  // The refusal has told of the other change, so the form takes the page's time from then on and
  // the second try carries 9:05.
  expect(headers()).toMatchObject({ 'X-Page-Made-At': '9:05' })
})

test('a button sends its own card: what was typed in another one stays typed', async () => {
  const { result } = renderHook(() => useWriteForm({ prefijo: 'ST', remitente: '' }))
  act(() => result.current.change({ prefijo: 'HD', remitente: 'Soporte' }))
  visit.mockImplementation((_url, options) => {
    options.onStart()
    options.onSuccess({ component: 'Ajustes', url: '/ajustes', props: {} })
    options.onFinish({ method: 'put', completed: true })
  })
  await act(() => result.current.send('PUT', '/ajustes', { part: ['remitente'] }))
  // `prefijo` goes out as ST, its stored value, because only the fields of `part` are taken from
  // what was typed.
  expect(visit.mock.lastCall?.[1].data).toEqual({ prefijo: 'ST', remitente: 'Soporte' })
  // After success only `remitente` moves into the base. `prefijo` still differs from it, so the
  // form stays changed.
  expect(result.current).toMatchObject({ changed: true, edited: { prefijo: 'HD' } })
})

test('a try after a reload is known as one by what outlives the page', async () => {
  const keys = async (fields: object, filling?: string) => {
    // Loading the module anew for each key leaves nothing in memory that could link two tries.
    vi.resetModules()
    const { keyOfTries, newFilling } = await import('@/shell/forms/keyOfTries')
    const known = { filling: filling ?? newFilling() }
    return keyOfTries({ method: 'POST', url: '/areas', data: fields }, known).key
  }
  const first = await keys({ nombre: 'Flota' }, 'a1')
  expect(await keys({ nombre: 'Flota' }, 'a1')).toBe(first)
  expect(await keys({ nombre: 'Flotas' }, 'a1')).not.toBe(first)
  expect(await keys({ nombre: 'Flota' }, 'a2')).not.toBe(first)
  expect(await keys({ nombre: 'Flota' })).toBe(await keys({ nombre: 'Flota' }))
})

const line = (id: number, precio: number) => ({ id, precio, impuestos: [{ tasa: 19 }] })

test('an error of a line stays with it when others come and go, until the line is corrected', async () => {
  const lineas = [line(1, 10), line(2, 0), line(3, 0)]
  const { result } = renderHook(() => useWriteForm({ lineas, notas: ['a', 'a', 'b'] }))
  visit.mockImplementation((_url, options) => {
    options.onStart()
    options.onError({ 'lineas.1.precio': 'Uno.', 'lineas.2.impuestos.0.tasa': 'Dos.', 'notas.2': 'Tres.' })
    options.onFinish({ method: 'post', completed: true })
  })
  await act(() => result.current.send('POST', '/facturas'))
  act(() =>
    result.current.change(({ lineas, notas }) => ({ lineas: lineas.slice(1), notas: notas.slice(1) })),
  )
  // The bare `lineas` is added for the whole field and shows the first message found among its
  // lines.
  expect(result.current.errors).toMatchObject({
    lineas: 'Uno.',
    'lineas.0.precio': 'Uno.',
    'lineas.1.impuestos.0.tasa': 'Dos.',
    'notas.1': 'Tres.',
  })
  // Leaving `precio` out and adding it again puts it last in the object, so the corrected line has
  // another order of keys as well as a new price.
  const { precio: _, ...rest } = result.current.fields.lineas[0]!
  act(() =>
    result.current.change(({ lineas }) => ({
      lineas: [{ ...rest, precio: 5 }, ...lineas.slice(1)],
      notas: [],
    })),
  )
  // The new price clears only its own line's error. `lineas` now shows the next one, and the
  // emptied `notas` has none left.
  expect(result.current.errors).toEqual({ lineas: 'Dos.', 'lineas.1.impuestos.0.tasa': 'Dos.' })
})

const [A, B, C] = [line(1, 10), line(2, 20), line(3, 30)]
test.each([
  ['different lines are changed', [{ ...A, precio: 11 }, B], [A, { ...B, precio: 21 }], [11, 21], false],
  ['both add one', [A, B, C], [A, B, line(4, 40)], [10, 20, 40, 30], false],
  ['one changes a line and the other adds one', [{ ...A, precio: 11 }, B], [A, B, C], [11, 20, 30], false],
  ['one adds and one takes out', [A, B, C], [B], [20, 30], false],
  ['both change the same line', [{ ...A, precio: 11 }, B], [{ ...A, precio: 12 }, B], [11, 20], true],
  [
    'both change one, and one takes out another',
    [{ ...A, precio: 11 }],
    [{ ...A, precio: 12 }, B],
    [11],
    true,
  ],
])('of a list that two people changed no line stands there twice: %s', (_, mine, theirs, prices, isTold) => {
  const { result, rerender } = renderHook(lineas => useWriteForm({ lineas }), { initialProps: [A, B] })
  act(() => result.current.change({ lineas: mine }))
  // My change has to come first: a record that arrives before it would simply replace the
  // untouched list, with nothing to merge.
  rerender(theirs)
  expect(result.current.fields.lineas.map(({ precio }) => precio)).toEqual(prices)
  expect(result.current.errors.lineas !== undefined).toBe(isTold)
})
