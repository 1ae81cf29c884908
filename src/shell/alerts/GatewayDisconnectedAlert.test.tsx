/*
 * Runs the alert against a stubbed `fetch` and fake timers, moving the clock to reach each check.
 * The user's roles and the server's answer are shared variables that a test changes midway, and
 * the next render or request picks them up.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import GatewayDisconnectedAlert from '@/shell/alerts/GatewayDisconnectedAlert.companion'
import { Dialog } from '@/ui/Dialog'

/**
 * Hoisted because `vi.mock` moves above the imports and its factory needs this object.
 */
const { page } = vi.hoisted(() => ({ page: { roles: ['Admin'] } }))
vi.mock('@inertiajs/react', async original => ({
  ...(await original<object>()),
  usePage: () => ({
    props: { auth: { user: { id: 2, roles: page.roles } }, textmebotUrl: 'https://bot.test' },
  }),
}))

const MINUTES = 60_000
/**
 * Read at each request, and the answer to every address: the status check and the confirmation
 * alike.
 */
let status: object
const asked = vi.fn()

// Loads the dialog beforehand, while the timers are still real.
beforeAll(Dialog.fetch)
beforeEach(() => {
  vi.useFakeTimers()
  page.roles = ['Admin']
  status = { desconectado: true, autorizado: true }
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.stubGlobal('fetch', async (url: string) => {
    asked(url)
    return Response.json(status)
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  asked.mockClear()
})

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))
const dialog = () => screen.queryByRole('dialog')

it('reminds an administrator every five minutes until the number is back', async () => {
  render(<GatewayDisconnectedAlert />)
  await wait(200)
  expect(dialog()).toHaveTextContent('Ir a bot.test')
  expect(dialog()).not.toHaveTextContent('Detectado:')

  fireEvent.click(screen.getByRole('button', { name: 'Cerrar (recordar en 5 min)' }))
  // The clock stands at 240.2 s here, before the second check at 300 s; one more minute passes it.
  await wait(4 * MINUTES)
  expect(dialog()).toBeNull()
  await wait(1 * MINUTES)
  expect(dialog()).not.toBeNull()

  status = { desconectado: false, autorizado: true }
  await wait(5 * MINUTES)
  expect(dialog()).toBeNull()
})

it('stays open while the server doesn’t confirm the reconnection', async () => {
  render(<GatewayDisconnectedAlert />)
  await wait(200)
  // Arrives with status 200, so it is the body that keeps the dialog open.
  status = { success: false }
  fireEvent.click(screen.getByRole('button', { name: 'Ya reconecté' }))
  await wait(200)
  expect(dialog()).not.toBeNull()
  status = { success: true }
  fireEvent.click(screen.getByRole('button', { name: 'Ya reconecté' }))
  await wait(200)
  expect(dialog()).toBeNull()
})

it('asks nothing for others, and tells nobody without leave', async () => {
  status = { desconectado: true, autorizado: false }
  const { unmount } = render(<GatewayDisconnectedAlert />)
  await wait(200)
  expect(dialog()).toBeNull()
  unmount()
  // Forgets the administrator's requests, so that the last expectation counts only those made for
  // the other role.
  asked.mockClear()
  page.roles = ['Agente']
  render(<GatewayDisconnectedAlert />)
  // Long enough for the check on mounting and two more after it.
  await wait(10 * MINUTES)
  expect(asked).not.toHaveBeenCalled()
})
