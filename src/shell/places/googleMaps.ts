/// <reference types="google.maps" />

export type Coordinates = { lat: number; lng: number }
export type GoogleRoot = typeof google
type Maps = GoogleRoot['maps']

const SCRIPT_URL = 'https://maps.googleapis.com/maps/api/js'
const GEOCODING_URL = 'https://maps.googleapis.com/maps/api/geocode/json'
const LIBRARY_CHECK_MS = 50
const LIBRARY_PATIENCE_MS = 10_000

export const DEFAULT_MAP_OPTIONS = {
  zoom: 15,
  center: { lat: -33.4489, lng: -70.6693 },
  mapTypeControl: true,
  streetViewControl: true,
  fullscreenControl: true,
}

/** What the page's global object may hold, ours or of other code. */
type PageGlobals = {
  google?: { maps?: Partial<Maps> }
  googleMapsPromise?: Promise<GoogleRoot>
  __page?: { props?: { googleMapsApiKey?: string | null } }
}
const page = globalThis as PageGlobals

let apiKey = ''

export function getGoogleMapsApiKey(): string | undefined {
  return apiKey || page.__page?.props?.googleMapsApiKey || undefined
}

export function setGoogleMapsApiKey(key: string | null | undefined): void {
  if (key) apiKey = key
}

/** Brings the maps library into the page, once for all that ask, and gives its root namespace. */
export async function loadGoogleMaps(): Promise<GoogleRoot> {
  const key = getGoogleMapsApiKey()
  if (!key) throw new Error('No se ha configurado la API Key de Google Maps')
  if (page.google?.maps) return librariesLoaded()
  page.googleMapsPromise ??= isScriptInPage() ? librariesLoaded() : addScript(key)
  return page.googleMapsPromise
}

const isScriptInPage = () => document.querySelector(`script[src^="${SCRIPT_URL}"]`) !== null

function addScript(key: string): Promise<GoogleRoot> {
  const query = new URLSearchParams({ key, libraries: 'places,marker,geometry', loading: 'async' })
  const script = document.createElement('script')
  script.src = `${SCRIPT_URL}?${query}`
  script.async = true
  script.defer = false
  const loaded = new Promise<void>((resolve, reject) => {
    script.onload = () => resolve()
    script.onerror = () => {
      // The next call finds neither promise nor script, and starts afresh.
      page.googleMapsPromise = undefined
      script.remove()
      reject(new Error('Failed to load Google Maps script'))
    }
  })
  document.head.append(script)
  return loaded.then(librariesLoaded)
}

async function librariesLoaded(): Promise<GoogleRoot> {
  const deadline = Date.now() + LIBRARY_PATIENCE_MS
  while (!page.google?.maps?.places && Date.now() < deadline) {
    await new Promise(resolve => setTimeout(resolve, LIBRARY_CHECK_MS))
  }
  if (!page.google?.maps) throw new Error('Google Maps libraries timeout')
  // The map class may arrive after the places.
  if (!page.google.maps.Map) await page.google.maps.importLibrary?.('maps')
  return page.google as GoogleRoot
}

/** The place of an address: the library's geocoder is asked first, then the web service. */
export async function geocodeAddress(address: string, maps?: Partial<Maps>): Promise<Coordinates> {
  const library = maps ?? (await loadGoogleMaps()).maps
  return (await askLibrary(library, address)) ?? askWebService(address)
}

function askLibrary({ Geocoder }: Partial<Maps>, address: string): Promise<Coordinates | undefined> {
  if (!Geocoder) return Promise.resolve(undefined)
  return new Promise<Coordinates | undefined>((resolve, reject) => {
    const answer: unknown = new Geocoder().geocode({ address }, (results, status) => {
      const location = results?.[0]?.geometry.location
      resolve(status === 'OK' && location ? plainCoordinates(location) : undefined)
    })
    // A refused question may also come back as a failed promise.
    Promise.resolve(answer).catch(reject)
  }).catch(() => undefined)
}

type GeocodingReply = { status: string; results?: { geometry: { location: Coordinates } }[] }

async function askWebService(address: string): Promise<Coordinates> {
  const key = getGoogleMapsApiKey()
  if (!key) throw new Error('No GOOGLE_MAPS_API_KEY configured for REST geocoding fallback')
  const response = await fetch(`${GEOCODING_URL}?${new URLSearchParams({ address, key })}`)
  if (!response.ok) throw new Error('Geocoding REST request failed')
  const { status, results }: GeocodingReply = await response.json()
  const first = results?.[0]
  if (status !== 'OK' || !first) throw new Error(`Geocoding REST failed: ${status}`)
  return first.geometry.location
}

/** The library gives coordinates as functions, other sources as numbers. */
function plainCoordinates({ lat, lng }: google.maps.LatLng | Coordinates): Coordinates {
  return {
    lat: typeof lat === 'function' ? lat() : lat,
    lng: typeof lng === 'function' ? lng() : lng,
  }
}
