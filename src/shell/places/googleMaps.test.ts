/*
 * Checks how the maps script is loaded and how an address becomes coordinates, on a page whose
 * library is faked by hand. A test sets `page.google` to what the library has delivered so far and
 * sends `load` or `error` to the script tag itself. Fake timers let the loader's checks every 50
 * ms, and its limit of ten seconds, pass at once. The key lives in the module and the shared
 * promise on the global object, so both have to be renewed between tests.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'

const page = globalThis as { google?: unknown; googleMapsPromise?: unknown }
const scripts = () => [...document.head.querySelectorAll('script')]
const places = {}

/** The module as a page that was just loaded finds it. */
async function freshModule(key = 'clave') {
  // Without the reset the import would give the module of the test before, with its key still set.
  // An empty key could not clear it, since `setGoogleMapsApiKey` ignores empty values.
  vi.resetModules()
  const module = await import('@/shell/places/googleMaps')
  module.setGoogleMapsApiKey(key)
  return module
}

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  // A script, library or promise left behind would change the next test: the loader looks for all
  // three before it adds a script.
  for (const script of scripts()) script.remove()
  page.google = undefined
  page.googleMapsPromise = undefined
})

it('asks for nothing without a key', async () => {
  const { loadGoogleMaps } = await freshModule('')
  await expect(loadGoogleMaps()).rejects.toThrow('No se ha configurado la API Key de Google Maps')
  expect(scripts()).toHaveLength(0)
})

it('brings one script for all, and waits for its libraries', async () => {
  const { loadGoogleMaps } = await freshModule()
  const first = loadGoogleMaps()
  const second = loadGoogleMaps()
  // The loader runs up to its first wait within the call, so the tag is already there and the
  // second call shares the first one's promise.
  expect(scripts()).toHaveLength(1)
  expect(Object.fromEntries(new URL(scripts()[0]!.src).searchParams)).toEqual({
    key: 'clave',
    libraries: 'places,marker,geometry',
    loading: 'async',
  })

  // The core has come but not the places, so the loader keeps checking: 200 ms bring no result,
  // and the check 50 ms after the places arrive does.
  page.google = { maps: { Map: class {} } }
  scripts()[0]!.dispatchEvent(new Event('load'))
  const done = vi.fn()
  first.then(done)
  await vi.advanceTimersByTimeAsync(200)
  expect(done).not.toHaveBeenCalled()
  page.google = { maps: { Map: class {}, places } }
  await vi.advanceTimersByTimeAsync(50)
  expect(await first).toBe(page.google)
  expect(await second).toBe(page.google)
})

it('tries again after a script that could not be loaded', async () => {
  const { loadGoogleMaps } = await freshModule()
  const first = loadGoogleMaps()
  scripts()[0]!.dispatchEvent(new Event('error'))
  await expect(first).rejects.toThrow('Failed to load Google Maps script')

  const second = loadGoogleMaps()
  // The failed tag was removed, so the one counted here belongs to the second try.
  expect(scripts()).toHaveLength(1)
  page.google = { maps: { Map: class {}, places } }
  scripts()[0]!.dispatchEvent(new Event('load'))
  expect(await second).toBe(page.google)
})

it('uses the script that other code put on the page, and gives up after ten seconds', async () => {
  const script = document.createElement('script')
  script.src = 'https://maps.googleapis.com/maps/api/js?key=otra'
  document.head.append(script)
  const { loadGoogleMaps } = await freshModule()
  // The failure is caught at once, because it happens while the clock is moved on, before anything
  // awaits the result.
  const result = loadGoogleMaps().catch((error: Error) => error.message)
  expect(scripts()).toHaveLength(1)
  // The wait ends at the first check after 10,000 ms; the extra 100 ms leave room for it.
  await vi.advanceTimersByTimeAsync(10_100)
  expect(await result).toBe('Google Maps libraries timeout')
})

it('makes do with the core library when the places never arrive', async () => {
  page.google = { maps: { Map: class {} } }
  const { loadGoogleMaps } = await freshModule()
  const result = loadGoogleMaps()
  await vi.advanceTimersByTimeAsync(10_100)
  expect(await result).toBe(page.google)
})

/** A geocoder that answers as the library does. */
const geocoder = (status: string, ...places: object[]) =>
  ({
    Geocoder: class {
      async geocode(_question: object, answer: (results: object[], status: string) => void) {
        // The callback settles the question first, so the error thrown after it changes nothing:
        // `askLibrary` has already given `undefined`.
        answer(places, status)
        if (status !== 'OK') throw new Error(status)
      }
    },
  }) as unknown as typeof google.maps

it('reads the library’s coordinates, however they come', async () => {
  const { geocodeAddress } = await freshModule()
  const functions = { geometry: { location: { lat: () => -33.4, lng: () => -70.6 } } }
  const numbers = { geometry: { location: { lat: -33.4, lng: -70.6 } } }
  for (const place of [functions, numbers])
    expect(await geocodeAddress('Prat 1', geocoder('OK', place))).toEqual({ lat: -33.4, lng: -70.6 })
})

it.each([
  { reply: { status: 'ZERO_RESULTS', results: [] }, failure: 'Geocoding REST failed: ZERO_RESULTS' },
  { reply: null, failure: 'Geocoding REST request failed' },
])('falls back to the web service, which may end in "$failure"', async ({ reply, failure }) => {
  const { geocodeAddress } = await freshModule()
  // The empty reply comes with status 500 and fails before its body is read; the other one arrives
  // well and fails by the status inside it.
  const fetch = vi.fn(async () => new Response(JSON.stringify(reply), { status: reply ? 200 : 500 }))
  vi.stubGlobal('fetch', fetch)
  await expect(geocodeAddress('Prat 1', geocoder('ZERO_RESULTS'))).rejects.toThrow(failure)

  const location = { lat: 1, lng: 2 }
  fetch.mockResolvedValue(Response.json({ status: 'OK', results: [{ geometry: { location } }] }))
  expect(await geocodeAddress('Prat 1', geocoder('OVER_QUERY_LIMIT'))).toEqual(location)
})
