/*
 * Runs the geolocation hook against a faked browser and a faked phone shell, and checks what it
 * returns, shows and remembers. `geolocate` mounts the hook and hands back its live result, so
 * mounting twice in one test stands for two visits that share localStorage. Stubs must be in place
 * before mounting, because the hook looks for a shell while it renders and asks for the permission
 * right after.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { fakeShell } from '@/lib/device/fakeShell'
import { pretendShell } from '@/lib/device/shell'
import { useGeolocation } from '@/lib/device/useGeolocation'

/**
 * Longitude stays non-zero, so latitude alone decides whether a fix counts as a place worth
 * remembering.
 */
const fix = (latitude: number, timestamp = 1) => ({
  timestamp,
  coords: {
    latitude,
    longitude: -70.6,
    accuracy: 8,
    altitude: null,
    altitudeAccuracy: null,
    heading: null,
    speed: null,
  },
})

// The hook reads its starting location from storage, so a place left by one test would show up in
// the next.
beforeEach(() => localStorage.clear())
afterEach(() => {
  pretendShell()
  vi.unstubAllGlobals()
})

const geolocate = async () => {
  const { result } = renderHook(() => useGeolocation())
  // The empty act lets the permission question asked on mounting settle, so its state update
  // doesn't land in the middle of a test.
  await act(async () => {})
  return result
}

describe('useGeolocation', () => {
  it('remembers the last place across visits, but none on the equator', async () => {
    const getCurrentPosition = vi.fn(done => done(fix(-33.4, 7)))
    vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
    const result = await geolocate()
    await act(async () => void (await result.current.getCurrentPosition()))
    expect((await geolocate()).current.location).toMatchObject({ latitude: -33.4, timestamp: 7 })

    // Latitude 0 is falsy and isn't written to storage, so a third mount still finds the fix with
    // timestamp 7, not 8.
    getCurrentPosition.mockImplementation(done => done(fix(0, 8)))
    await act(async () => void (await result.current.getCurrentPosition()))
    expect((await geolocate()).current.location.timestamp).toBe(7)
  })

  it.each([
    ['the browser has no geolocation', {}, { code: 0, message: 'Geolocalización no soportada' }],
    [
      'the browser refuses',
      {
        geolocation: {
          getCurrentPosition: (_: unknown, fail: PositionErrorCallback) =>
            fail({ code: 3, message: 'Timeout' } as GeolocationPositionError),
        },
      },
      { code: 3, message: 'Timeout' },
    ],
  ])('says why there is no position when %s', async (_case, navigator, error) => {
    vi.stubGlobal('navigator', navigator)
    const result = await geolocate()
    await act(async () => expect(await result.current.getCurrentPosition()).toBeNull())
    expect(result.current).toMatchObject({ error, loading: false })
  })

  it('asks again for a watch, but not for a single position', async () => {
    const shell = fakeShell()
    // The shell reports a refusal but would grant a new request, so whether the hook asked again
    // shows in the outcome: null for the single position, an id for the watch.
    shell.position.permission = async () => 'denied'
    const ask = vi.spyOn(shell.position, 'requestPermission').mockResolvedValue('granted')
    pretendShell(shell)
    const result = await geolocate()
    await act(async () => expect(await result.current.getCurrentPosition()).toBeNull())
    expect(result.current.error).toEqual({ code: 1, message: 'Permisos de ubicación denegados' })
    expect(ask).not.toHaveBeenCalled()
    await act(async () => expect(await result.current.watchPosition()).toBe('watch-1'))
    expect(ask).toHaveBeenCalledOnce()
  })

  it('takes any other failure than a refusal for an undecided permission', async () => {
    const getCurrentPosition = vi.fn((_: unknown, fail: (error: unknown) => void) =>
      fail({ code: 2, message: '' }),
    )
    // Code 2 is a failure but no refusal, and must not end as `denied`; code 1 further down must.
    vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
    const result = await geolocate()
    await act(async () => expect(await result.current.requestPermissions()).toBe('prompt'))
    getCurrentPosition.mockImplementation((_, fail) => fail({ code: 1, message: '' }))
    await act(async () => expect(await result.current.requestPermissions()).toBe('denied'))
    expect(result.current.permissionStatus).toBe('denied')
  })
})

it('waits for no answer to the question about the permission', async () => {
  vi.useFakeTimers()
  // This browser never calls back, so only the clock can end the request. The hook's default
  // timeout is 10,000 ms, and 12,000 ms of fake time goes past it.
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition: () => undefined } })
  const result = await geolocate()
  await act(async () => {
    const asked = result.current.getCurrentPosition()
    await vi.advanceTimersByTimeAsync(12_000)
    expect(await asked).toBeNull()
  })
  expect(result.current).toMatchObject({ loading: false, error: { code: 3 } })
  vi.useRealTimers()
})
