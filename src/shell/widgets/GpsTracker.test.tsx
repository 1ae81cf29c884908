/*
 * Runs the tracker against a pretended device, a mocked `request` and fake timers, and reads what
 * was reported from the calls to that mock. The permission answers are set before rendering,
 * because the component asks for them as soon as it mounts. After each step `settle` lets promises
 * and timers run before anything is checked.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { fakeShell } from '@/lib/device/fakeShell'
import { pretendShell } from '@/lib/device/shell'
import { request } from '@/lib/http'
import { GpsTracker } from '@/shell/widgets/GpsTracker'

// Vitest hoists this above the imports, so the tracker and this test get the same mocked
// `request`.
vi.mock('@/lib/http')

const TEN_MINUTES = 600_000
const user = (id: number) => ({ id, name: 'Matías', email: 'tecnico@velora.test' })
/**
 * Even 0 ms is useful: it lets pending promises finish, and `act` applies the state changes they
 * cause.
 */
const settle = (ms = 0) => act(() => vi.advanceTimersByTimeAsync(ms))
const sent = () =>
  vi.mocked(request).mock.calls.map(([, , options]) => options?.body as { tracking_session_id: string })

let shell = fakeShell()
let takenAt = 0

beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(request)
    .mockReset()
    .mockResolvedValue({} as never)
  localStorage.clear()
  shell = fakeShell()
  // The device gives its last fix again until that is older than allowed.
  takenAt = Number.NEGATIVE_INFINITY
  // A new fix is stamped two seconds ahead of the clock. Taken at 0 it carries 2000, so at 600,000
  // it looks only 598,000 ms old, and a caller that allows ten minutes would get the same fix
  // again. The infinite start makes the first call take a new one.
  shell.position.current = async ({ maximumAge = 0 }) => {
    if (Date.now() - takenAt >= maximumAge) takenAt = Date.now() + 2000
    return {
      timestamp: takenAt,
      coords: { latitude: -33.4, longitude: -70.6, accuracy: 8, altitude: null, heading: null, speed: null },
    }
  }
  pretendShell(shell)
})
afterEach(() => {
  pretendShell()
  vi.useRealTimers()
})

describe('GpsTracker', () => {
  it('reports a position every ten minutes, also when the device offers its last one again', async () => {
    render(<GpsTracker user={user(5)} trackingEnabled />)
    await settle()
    await settle(3 * TEN_MINUTES)
    // One report at the start and one after each of three intervals.
    expect(sent()).toHaveLength(4)
    expect(new Set(sent().map(point => point.tracking_session_id)).size).toBe(1)
  })

  it('gives each user a session, and ends with the flag', async () => {
    const { rerender } = render(<GpsTracker user={user(5)} trackingEnabled />)
    await settle()
    rerender(<GpsTracker user={user(6)} trackingEnabled />)
    await settle()
    // The session id ends in the user's id after the last underscore, so the order shows that the
    // second user got an own session.
    expect(sent().map(point => point.tracking_session_id.split('_').at(-1))).toEqual(['5', '6'])
    rerender(<GpsTracker user={user(6)} trackingEnabled={false} />)
    // Two more intervals pass with the flag off, and the count must stay at two.
    await settle(2 * TEN_MINUTES)
    expect(sent()).toHaveLength(2)
  })

  it('asks for the missing permission, and tracks once it is given', async () => {
    shell.position.permission = async () => 'denied'
    shell.position.requestPermission = async () => 'denied'
    render(<GpsTracker user={user(5)} trackingEnabled />)
    await settle()
    screen.getByText(/La app necesita acceso a tu ubicación/)
    expect(sent()).toHaveLength(0)

    // The button asks through `requestPermission`, so that answer has to change before the click.
    shell.position.permission = async () => 'granted'
    shell.position.requestPermission = async () => 'granted'
    screen.getByRole('button', { name: 'Permitir' }).click()
    await settle()
    expect(screen.queryByText('Permisos de ubicación')).toBeNull()
    expect(sent()).toHaveLength(1)
  })

  it('hides the question when it is closed', async () => {
    shell.position.permission = async () => 'denied'
    render(<GpsTracker user={user(5)} trackingEnabled />)
    await settle()
    // A plain DOM click needs `act` here, so that the banner is gone before the next line looks
    // for it.
    act(() => screen.getByRole('button', { name: 'Cerrar' }).click())
    expect(screen.queryByText('Permisos de ubicación')).toBeNull()
  })
})
