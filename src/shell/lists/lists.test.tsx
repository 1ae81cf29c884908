/*
 * Runs the list hooks against a fake server and a simulated connection: deletions, questions with
 * their filters, and the way back to a list. The real Inertia router works underneath, with
 * `usePage` replaced and single methods spied on where a test counts calls. The tests share the
 * server, the page's person, the browser address and the maps in `listAsLeft`, so each sets the
 * connection or address it depends on.
 */
import { router } from '@inertiajs/react'
import { act, renderHook, waitFor } from '@testing-library/react'
import { type Action, type ToastT, toast } from 'sonner'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { FakeServer, openPage, setOnline } from '@/offline/queue/fakeServer'
import { clearRequestQueue, getRequestQueue, installOfflineRouter } from '@/offline/queue/offlineStorage'
import { useKeptLook, useKeptPlace, useWayBack } from '@/shell/lists/listAsLeft'
import { useDeletion } from '@/shell/lists/useDeletion'
import { followsQuestion, useServerList } from '@/shell/lists/useServerList'
import { useFreshProps } from '@/shell/useFreshProps'
import { ask } from '@/ui/ask'

/**
 * Shared and changeable: `usePage` hands out this same object at each call, so a test can move the
 * person to another company by writing into it.
 */
const shown = { props: { auth: { user: { id: 5, id_empresa_pertenece: 2 } } } }
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => shown }))
// Each question is answered with yes, so deletions go on and the tests only count how often
// somebody was asked.
vi.mock('@/ui/ask', () => ({ ask: vi.fn(async () => true) }))
const server = new FakeServer()

beforeAll(() => {
  installOfflineRouter()
  openPage()
})
beforeEach(async () => {
  // Forgets recorded calls but leaves spies in place, with their stubbed behaviour.
  vi.clearAllMocks()
  server.requests.length = 0
  server.handle = () => ({ props: { areas: [] } })
  await clearRequestQueue()
})

const areas = { data: [{ id: 3, nombre: 'Flota' }] }
const deletion = { address: (id: number) => `/areas/${id}`, question: () => '¿Eliminar el área Flota?' }

// The last value of each row is how many questions are expected: a deletion asks by default even
// offline, and `asksOffline: false` skips that only without a connection.
test.each([
  ['after asking', { description: () => 'Tiene 3 personas.' }, 1],
  ['at once, where it is to', { asksOffline: false }, 0],
])('without a connection a record leaves the list %s', async (_how, options, questions) => {
  setOnline(false)
  const { result } = renderHook(() => useDeletion(areas, { ...deletion, ...options }))
  await act(() => result.current.remove(areas.data[0]!))
  expect(ask).toHaveBeenCalledTimes(questions)
  expect(result.current.list.data).toEqual([])
  // The queued title is the question without its question marks: "¿Eliminar el área Flota?" waits
  // as "Eliminar el área Flota".
  expect(await getRequestQueue()).toMatchObject([
    { method: 'DELETE', queuedAs: { title: 'Eliminar el área Flota' } },
  ])
})

test('a record that the server keeps stays in the list', async () => {
  setOnline(true)
  server.handle = () => ({ props: { flash: { error: 'Tiene personas.' } } })
  const { result } = renderHook(() => useDeletion(areas, deletion))
  await act(() => result.current.remove(areas.data[0]!))
  expect(server.writes).toHaveLength(1)
  // Compares identity: a deletion that wasn't queued returns before the hook holds a shortened
  // copy, so the list is still the very object that was sent.
  expect(result.current.list).toBe(areas)
})

test('until the answer is there, links to its pages follow what a list was asked for', async () => {
  setOnline(true)
  const { result } = renderHook(() => useServerList('/areas', { estado: '1' }))
  // Builds a fresh URL each time, because `followsQuestion` writes the pending sort into the one
  // it is given.
  const second = () => new URL('/areas?estado=1&page=2', location.href)
  const link = second()
  act(() => result.current.sort.toggle('nombre'))
  expect(followsQuestion(link)).toBe(true)
  expect(link.search).toBe('?estado=1&sort=nombre&direction=asc&page=2')
  act(() => result.current.choose({ estado: '0' }))
  // The link was made for `estado=1` while `estado=0` is being asked for, so its page 2 belongs to
  // another list and the visit is refused. Once the answer has come, the same address passes
  // again.
  expect(followsQuestion(second())).toBe(false)

  await waitFor(() => expect(followsQuestion(second())).toBe(true))
})

test('a list that filters on the device asks nothing offline, and once when the connection is back', async () => {
  setOnline(false)
  const get = vi.spyOn(router, 'get')
  const { result } = renderHook(() => useServerList('/areas', {}, { silentOffline: true, only: ['area'] }))
  act(() => result.current.choose({ estado: '1' }))
  expect(result.current.value('estado')).toBe('1')
  // The chosen value shows at once although no request left; the single one follows when the
  // connection returns.
  expect(get).not.toHaveBeenCalled()

  const complain = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  setOnline(true)
  act(() => void window.dispatchEvent(new Event('online')))
  expect(get).toHaveBeenCalledExactlyOnceWith('/areas', { estado: '1' }, expect.anything())
  // The name of a prop that the server doesn't send.
  await waitFor(() => expect(complain).toHaveBeenCalledWith(expect.stringContaining('"area"')))
})

test('the page size that the pager chose stays with the next filter', () => {
  setOnline(true)
  const get = vi.spyOn(router, 'get').mockImplementation(() => undefined)
  const { result, rerender } = renderHook(({ filters }) => useServerList('/areas', filters), {
    initialProps: { filters: {} },
  })
  // Stands for the answer to the pager's own visit: the hook learns of the new size only through
  // the filters it is given, and has to carry it into the next question.
  rerender({ filters: { per_page: '50' } })
  act(() => result.current.choose({ estado: '1' }))
  expect(get).toHaveBeenLastCalledWith('/areas', { estado: '1', per_page: '50' }, expect.anything())
})

test('a filter whose answer got lost is asked for again when the connection is back', () => {
  // Each request fails at once as a lost connection would, which leaves the question unanswered.
  const get = vi
    .spyOn(router, 'get')
    .mockImplementation((_url, _query, options) => void options?.onNetworkError?.(new Error() as never))
  const { result } = renderHook(() => useServerList('/areas', {}))
  act(() => result.current.choose({ estado: '1' }))
  // Drops the failed call from the count, so that only what the `online` events cause is measured.
  // The second event must send nothing more.
  get.mockClear().mockImplementation(() => undefined)
  const online = () => act(() => void window.dispatchEvent(new Event('online')))
  online()
  online()
  expect(get).toHaveBeenCalledExactlyOnceWith('/areas', { estado: '1' }, expect.anything())
})

test('a list that the server can’t make says so, until the question is asked again', async () => {
  // Stubs that earlier tests put on `router.get` outlive `clearAllMocks`, and here the visit has
  // to reach the fake server.
  vi.restoreAllMocks()
  openPage()
  toast.dismiss()
  server.handle = () => ({ status: 500 })
  const { result } = renderHook(() => useServerList('/areas', {}))
  act(() => result.current.choose({ estado: '1' }))
  const messages = () => toast.getToasts() as ToastT[]
  await waitFor(() => expect(messages()[0]?.title).toBe('No se pudo cargar la lista'))
  server.requests.length = 0
  server.handle = () => ({})
  // The toast's own button repeats the question; a good answer takes the message away, after
  // exactly one request.
  act(() => (messages()[0]!.action as Action).onClick({} as never))
  await waitFor(() => expect(messages()).toEqual([]))
  expect(server.requests).toHaveLength(1)
})

test('the way back leads to the list as it was left, for the same person in the same company', async () => {
  setOnline(true)
  history.replaceState(history.state, '', '/areas?estado=1&page=3')
  const { unmount } = renderHook(useKeptPlace)
  // The visit's start event is what stores the address, at a moment when the location is still the
  // list's.
  await act(async () => router.visit('/areas/7'))
  unmount()
  const wayBack = (to: string) => renderHook(useWayBack).result.current(to)
  expect(wayBack('/areas')).toMatch(/\/areas\?estado=1&page=3$/)
  // An address that brings its own query is taken as it is; only a bare path is exchanged for the
  // one kept.
  expect(wayBack('/areas?estado=2')).toBe('/areas?estado=2')
  expect(wayBack('/cargos')).toBe('/cargos')
  shown.props.auth.user.id_empresa_pertenece = 3
  expect(wayBack('/areas')).toBe('/areas')
})

test('whoever opens a record from a board comes back to the board, and begins with the list after other pages', async () => {
  history.replaceState(history.state, '', '/areas')
  // Gives back the look found on arrival, then switches to the board and leaves. The address is
  // put back without a visit, so no start event disturbs what was kept.
  const leaveFor = async (page: string) => {
    const { result, unmount } = renderHook(() => useKeptLook('list'))
    const found = result.current[0]
    act(() => result.current[1]('board'))
    await act(async () => router.visit(page))
    unmount()
    history.replaceState(history.state, '', '/areas')
    return found
  }
  // Leaving for `/areas/7`, below the list's path, keeps the board for the second arrival. Leaving
  // for `/cargos` forgets it, so the third begins with the list.
  expect(await leaveFor('/areas/7')).toBe('list')
  expect(await leaveFor('/cargos')).toBe('board')
  expect(await leaveFor('/cargos')).toBe('list')
})

test('whoever comes back to a list by the browser’s own button gets it anew, in one question', async () => {
  setOnline(true)
  const reload = vi.spyOn(router, 'reload').mockReturnValue(undefined)
  const list = () => {
    useServerList('/areas', {}, { only: ['areas', 'filters'] })
    useFreshProps('cargosPorArea')
  }
  renderHook(list).unmount()
  // Gives a reload that was put off to a later task the time to show itself.
  await new Promise(resolve => setTimeout(resolve))
  expect(reload).not.toHaveBeenCalled()

  window.dispatchEvent(new PopStateEvent('popstate'))
  renderHook(list)
  await waitFor(() => expect(reload).toHaveBeenCalled())
  // Both hooks want fresh props after `popstate`, and their names are gathered into one reload.
  expect(reload).toHaveBeenCalledExactlyOnceWith({ only: ['areas', 'filters', 'cargosPorArea'] })
})
