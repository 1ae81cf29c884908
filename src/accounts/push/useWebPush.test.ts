/*
 * Runs the push hook against a faked browser and server. The fetch stub records each request in
 * sent and answers from a table that a test can change midway, so refusals and recoveries play out
 * within one mounted hook. The browser's subscription is a shared mock that is null unless a test
 * queues one. The last test goes past the hook to silencePush and restorePush, which work by who
 * is present.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { restorePush, silencePush } from '@/accounts/push/ownPush'
import { keyBytes } from '@/accounts/push/pushApi'
import { useWebPush } from '@/accounts/push/useWebPush'
import { storeInTheNameOf } from '@/lib/storage'
import { toast } from '@/ui/toast'

const subscription = {
  endpoint: 'https://push.test/1',
  // These bytes need both + and / in Base64: 251, 239, 255 give ++// and the lone 1 gives AQ==. A
  // base64url encoding would fail the comparison.
  getKey: () => new Uint8Array([251, 239, 255, 1]).buffer,
  unsubscribe: vi.fn(async () => true),
}
const manager = {
  getSubscription: vi.fn(async () => null as object | null),
  subscribe: vi.fn(async () => subscription),
}
const category = (id: number, push_activo: boolean) => ({ id, nombre: `C${id}`, push_activo })

/**
 * Functions rather than ready responses, because the body of a Response can be read only once.
 */
let answers: Record<string, () => Response>
const sent = vi.fn()

// All of this has to stand before the hook renders, since it decides on support and reads the
// permission at its first render.
beforeEach(() => {
  answers = {
    '/push/vapid-key': () => Response.json({ public_key: 'BA-_' }),
    '/push/status': () => Response.json({ categorias: [category(1, true), category(2, true)] }),
  }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit = {}) => {
    sent(url, init.body && JSON.parse(String(init.body)))
    // A path without an entry counts as accepted, so tests list just the answers that matter to
    // them.
    return answers[url]?.() ?? Response.json({ success: true })
  })
  vi.stubGlobal('PushManager', class {})
  vi.stubGlobal('Notification', { permission: 'default', requestPermission: vi.fn(async () => 'granted') })
  // Configurable, so that the next test can define it again; unstubAllGlobals doesn't remove it.
  Object.defineProperty(navigator, 'serviceWorker', {
    configurable: true,
    value: {
      ready: Promise.resolve({ pushManager: manager }),
      getRegistration: async () => ({ pushManager: manager }),
    },
  })
  vi.spyOn(toast, 'error')
})
afterEach(() => {
  vi.unstubAllGlobals()
  // Clears the recorded calls but leaves the implementations of the shared mocks, so counts start
  // at zero in each test.
  vi.clearAllMocks()
})

const asked = (url: string) => sent.mock.calls.filter(([called]) => called === url)

it('subscribes with the keys in plain Base64', async () => {
  const { result } = renderHook(useWebPush)
  expect(await act(() => result.current.subscribe())).toBe(true)
  expect(asked('/push/subscribe')[0]?.[1]).toEqual({
    endpoint: 'https://push.test/1',
    keys: { p256dh: '++//AQ==', auth: '++//AQ==' },
  })
  expect(manager.subscribe).toHaveBeenCalledWith({
    userVisibleOnly: true,
    applicationServerKey: keyBytes('BA-_'),
  })
  expect(result.current.isSubscribed).toBe(true)
})

it('takes back a subscription that the server refused, but not one that was there before', async () => {
  answers['/push/subscribe'] = () => new Response(null, { status: 500 })
  const { result } = renderHook(useWebPush)
  expect(await act(() => result.current.subscribe())).toBe(false)
  expect(toast.error).toHaveBeenCalledWith('Error activando notificaciones push')
  expect(result.current.isSubscribed).toBe(false)
  expect(subscription.unsubscribe).toHaveBeenCalledTimes(1)

  // Now the browser already has a subscription when the server refuses, so the count of
  // unsubscribe calls has to stay at one.
  manager.getSubscription.mockResolvedValueOnce(subscription)
  await act(() => result.current.subscribe())
  expect(subscription.unsubscribe).toHaveBeenCalledTimes(1)
})

it('asks again for a key that didn’t come, and only once for one that did', async () => {
  const { result } = renderHook(useWebPush)
  const key = answers['/push/vapid-key']!
  answers['/push/vapid-key'] = () => new Response(null, { status: 503 })
  await act(() => result.current.subscribe())
  expect(toast.error).toHaveBeenCalledWith('Error de configuración: VAPID key no disponible')
  answers['/push/vapid-key'] = key
  await act(() => result.current.subscribe())
  await act(() => result.current.subscribe())
  // The failed request and the first good one make two; the third subscribe uses the remembered
  // key.
  expect(asked('/push/vapid-key')).toHaveLength(2)
})

it('sends the chosen categories, none as an empty list and all as null, and keeps what the server refuses', async () => {
  const { result } = renderHook(useWebPush)
  await act(() => result.current.loadStatus())
  const choose = (id: number, active: boolean) => act(() => result.current.toggleCategoria(id, active))
  await choose(1, false)
  await choose(2, false)
  answers['/push/preferences'] = () => new Response(null, { status: 422 })
  await choose(2, true)
  expect(toast.error).toHaveBeenCalledWith('Error actualizando preferencia')
  expect(result.current.categorias.map(({ push_activo }) => push_activo)).toEqual([false, false])
  // Without its entry the path falls back to the success answer.
  delete answers['/push/preferences']
  await choose(1, true)
  await choose(2, true)
  const lists = asked('/push/preferences').map(([, body]) => body.categorias_push)
  // The third list is the refused one. As it left both categories off, switching on 1 sends [1]
  // rather than [1, 2], and switching on 2 then completes the set and sends null.
  expect(lists).toEqual([[2], [], [2], [1], null])
})

it('reports a browser without a subscription as unsubscribed and asks nobody', async () => {
  const { result } = renderHook(useWebPush)
  await waitFor(() => expect(manager.getSubscription).toHaveBeenCalled())
  expect(await act(() => result.current.unsubscribe())).toBe(true)
  expect(asked('/push/unsubscribe')).toEqual([])
})

it('a browser that is handed on tells the next person nothing, and the first one again once they are back', async () => {
  const present = (name: string | null) => storeInTheNameOf(() => ({ name, isConfidential: false }))
  vi.stubGlobal('Notification', { permission: 'granted', requestPermission: async () => 'granted' })
  present('staff/4@2')
  const { result } = renderHook(useWebPush)
  await act(() => result.current.subscribe())

  present(null)
  manager.getSubscription.mockResolvedValueOnce(subscription)
  await silencePush()
  expect(subscription.unsubscribe).toHaveBeenCalledTimes(1)

  const subscribed = async (name: string) => {
    // The subscribe above has already posted once, so only the difference counts.
    const before = asked('/push/subscribe').length
    present(name)
    await restorePush()
    return asked('/push/subscribe').length - before
  }
  // The elements are awaited from left to right: staff/7 comes first and posts nothing, then
  // staff/4 returns and posts once.
  expect([await subscribed('staff/7@2'), await subscribed('staff/4@2')]).toEqual([0, 1])
  present(null)
})
