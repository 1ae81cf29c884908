/*
 * Runs the push hook against a pretended phone shell, with fetch, visits and error toasts watched.
 * phone() installs a shell with a chosen permission and catches the listeners that the hook hands
 * over, so that a test can play the device: deliver a token or tap a notification. A null shell
 * stands for a browser.
 */
import { router } from '@inertiajs/react'
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeShell } from '@/lib/device/fakeShell'
import { type PushListeners, pretendShell } from '@/lib/device/shell'
import { useNativePush } from '@/shell/push/useNativePush'
import { toast } from '@/ui/toast'

/**
 * Filled when the hook calls listen, so a test has to render the hook before it uses them.
 */
let listeners: PushListeners
const stop = vi.fn()
const posted = vi.fn()

/**
 * Gives the same answer whether the permission is read or asked for. register does nothing, so no
 * token arrives until the test calls onToken.
 */
function phone(permission: 'granted' | 'denied' | 'prompt') {
  const shell = fakeShell()
  shell.push = {
    permission: async () => permission,
    requestPermission: async () => permission,
    register: vi.fn(async () => {}),
    listen: async added => {
      listeners = added
      return stop
    },
  }
  pretendShell(shell)
  return shell
}

beforeEach(() => {
  vi.spyOn(router, 'visit').mockImplementation(() => undefined)
  vi.spyOn(toast, 'error')
  // Notes the address and the parsed body of each request, then answers 500 without a body.
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    posted(url, JSON.parse(String(init.body)))
    return new Response(null, { status: 500 })
  })
})
afterEach(() => {
  pretendShell()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
  // posted is shared by the whole file; clearing it keeps one test's requests out of the next
  // one's checks.
  posted.mockClear()
})

it('registers the phone at the start and tells the server its token', async () => {
  const shell = phone('granted')
  const { result, unmount } = renderHook(useNativePush)
  await waitFor(() => expect(result.current.isRegistered).toBe(true))
  await act(async () => listeners.onToken('abc'))
  expect(posted).toHaveBeenCalledWith('/push/register-device', {
    token: 'abc',
    platform: 'android',
    device_info: { model: 'mobile', platform: 'android' },
  })
  expect(result.current.pushToken).toBe('abc')
  // Granted permission registers the phone at the start, and the token's arrival must not register
  // it again.
  expect(shell.push.register).toHaveBeenCalledTimes(1)

  await act(() => result.current.unregister())
  expect(posted).toHaveBeenLastCalledWith('/push/unregister-device', { token: 'abc' })
  expect(result.current).toMatchObject({ isRegistered: false, pushToken: null })
  unmount()
  // The hook stops listening through a promise, so the call comes only after unmount has returned.
  await waitFor(() => expect(stop).toHaveBeenCalled())
})

it.each([
  [{ url: '/tickets/1' }, '/tickets/1'],
  [{ conversacion_id: 42 }, '/whatsapp/chat-oficial?chat=42'],
])('opens what a tapped notification %o is about', async (data, target) => {
  phone('prompt')
  renderHook(useNativePush)
  await waitFor(() => expect(listeners).toBeDefined())
  listeners.onTapped({ data })
  expect(router.visit).toHaveBeenCalledWith(target, expect.anything())
})

it('says why it can’t ring', async () => {
  // The browser case must render before phone() replaces the shell, since the hook reads the shell
  // as it renders.
  pretendShell(null)
  const browser = renderHook(useNativePush)
  expect(await act(() => browser.result.current.requestPermission())).toBe(false)
  expect(toast.error).toHaveBeenLastCalledWith('Esta función solo está disponible en la app móvil')

  phone('denied')
  const { result } = renderHook(useNativePush)
  expect(await act(() => result.current.requestPermission())).toBe(false)
  expect(toast.error).toHaveBeenLastCalledWith(
    'Debes permitir las notificaciones en la configuración del dispositivo',
  )
})
