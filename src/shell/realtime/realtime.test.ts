/*
 * Tests the realtime hooks with the channels and the router mocked. The mocked `useChannel` keeps
 * each channel's handlers by name, so a test plays the server by calling one of them and then
 * looks at what reached `router.reload`. Fake timers decide when a delayed reload comes due.
 */
import { router } from '@inertiajs/react'
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { usePermissionLiveReload } from '@/shell/realtime/usePermissionLiveReload'
import { useRealtimeReload, useTenantEntityRealtime } from '@/shell/realtime/useRealtime'

type Handlers = Record<string, (data?: unknown) => void>

/**
 * Vitest lifts the mock factories above the imports, so what they share with the tests has to be
 * hoisted along with them.
 */
const { channels, connection } = vi.hoisted(() => ({
  channels: new Map<string, Handlers>(),
  connection: { report: (_state: string) => {} },
}))

vi.mock('@/lib/useChannel', () => ({
  useRealtime: () => connection,
  // Each render stores its handlers anew, so an event sent after `rerender` meets the newest
  // options. A null name leaves no entry.
  useChannel: (_kind: string, name: string | null, handlers: Handlers) => {
    if (name) channels.set(name, handlers)
  },
}))
vi.mock('@inertiajs/react', () => ({
  usePage: () => ({ props: { auth: { user: { id: 4 } } } }),
  router: {
    reload: vi.fn(),
    visit: vi.fn(),
  },
}))

Object.assign(connection, {
  onState: (listener: (state: string) => void) => {
    connection.report = listener
    return () => {}
  },
})

beforeEach(() => {
  // The fake clock also drives `Date`, which lets a test compare `lastUpdate` to the millisecond.
  vi.useFakeTimers()
  channels.clear()
})
afterEach(() => {
  vi.useRealTimers()
  vi.clearAllMocks()
})

it('asks for the new permissions once, when the changes have come to rest', () => {
  const { result } = renderHook(usePermissionLiveReload)
  const say = (event: string) => act(() => channels.get('permissions.4')?.[event]?.())
  say('PermissionChanged')
  act(() => vi.advanceTimersByTime(1000))
  say('ModuleChanged')
  // The event at 1000 ms started the wait of 1500 ms again: nothing yet at 2499, one reload at
  // 2500.
  act(() => vi.advanceTimersByTime(1499))
  expect(router.reload).not.toHaveBeenCalled()
  act(() => vi.advanceTimersByTime(1))
  expect(router.reload).toHaveBeenCalledTimes(1)
  expect(vi.mocked(router.reload).mock.calls[0]?.[0]?.only).toEqual(['auth', 'permissionRouteMap'])
  expect(result.current.lastUpdate).toBe(new Date(Date.now() - 1500).toISOString())
})

it('counts as disconnected only while the connection says so', () => {
  const { result } = renderHook(usePermissionLiveReload)
  // The states follow one another on the same hook: `connecting` leaves the initial true,
  // `unavailable` keeps the false that `disconnected` set, and `failed` turns it back to true.
  const seen = ['connecting', 'disconnected', 'unavailable', 'failed'].map(state => {
    act(() => connection.report(state))
    return result.current.isConnected
  })
  expect(seen).toEqual([true, false, false, true])
})

it('tells the caller of an event and reloads what he asked for, unless he wants neither', () => {
  const heard = vi.fn()
  const { rerender } = renderHook(
    ({ autoRefresh }) => useRealtimeReload('a.1', '.b', heard, { autoRefresh, only: ['roles'] }),
    {
      initialProps: { autoRefresh: true },
    },
  )
  channels.get('a.1')?.['.b']?.({ id: 1 })
  expect(heard).toHaveBeenCalledWith({ id: 1 })
  expect(vi.mocked(router.reload).mock.calls[0]?.[0]?.only).toEqual(['roles'])
  rerender({ autoRefresh: false })
  channels.get('a.1')?.['.b']?.({ id: 2 })
  expect(heard).toHaveBeenCalledTimes(2)
  expect(router.reload).toHaveBeenCalledTimes(1)
})

it('follows a kind of record with one reload a second', () => {
  renderHook(() => useTenantEntityRealtime('CrmContacto', ''))
  expect(channels.size).toBe(0)
  renderHook(() => useTenantEntityRealtime('CrmContacto', 2))
  const change = () => channels.get('empresa.2')?.['.CrmContactoEvent']?.()
  const reloads = () => vi.mocked(router.reload).mock.calls.length
  // The second call finds the timer of the first still running and adds none.
  change()
  change()
  expect(reloads()).toBe(0)
  vi.advanceTimersByTime(1000)
  expect(reloads()).toBe(1)
})
