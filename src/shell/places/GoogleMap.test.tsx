/*
 * Renders GoogleMap against fake Google Maps classes that are put on the global google object. The
 * fakes record markers and info windows in shared arrays and keep geocoding callbacks in a map
 * until a test answers them, so a test decides in which order answers arrive. The cases cover the
 * marker with its texts, a replaced address, the wording of failures and a call with no place at
 * all.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { GoogleMap } from '@/shell/places/GoogleMap'

// Vitest hoists this call above the imports, so GoogleMap already gets the replaced usePage when
// it loads.
vi.mock('@inertiajs/react', () => ({ usePage: () => ({ props: { googleMapsApiKey: 'clave' } }) }))

type Listener = () => void
const markers: FakeMarker[] = []
const windows: FakeInfoWindow[] = []
/** Addresses that wait for their coordinates. */
const questions = new Map<string, (lat: number) => void>()

class FakeMap {
  constructor(
    readonly container: HTMLElement,
    readonly options: { center: object; zoom: number },
  ) {}
}
class FakeMarker {
  onMap = true
  clicked: Listener = () => {}
  constructor(readonly options: { position: object; title: string; map: FakeMap }) {
    markers.push(this)
  }
  addListener = (_event: string, listener: Listener) => {
    // The listener is only kept; a test clicks the marker by calling clicked() itself.
    this.clicked = listener
  }
  setMap = () => {
    this.onMap = false
  }
}
class FakeInfoWindow {
  open = vi.fn()
  constructor(readonly options: { content: HTMLElement }) {
    windows.push(this)
  }
}
class FakeGeocoder {
  geocode({ address }: { address: string }, answer: (results: object[], status: string) => void) {
    // Nothing is answered yet: the callback waits under its address. The longitude is fixed at -70
    // and the test gives the latitude, which tells the answers apart.
    questions.set(address, lat => answer([{ geometry: { location: { lat, lng: -70 } } }], 'OK'))
  }
}

const show = async (map: React.ReactElement) => {
  const view = render(map)
  // An empty async act lets the pending promises settle and React apply the state they set, before
  // the test looks at the screen.
  await act(async () => {})
  return view
}

beforeEach(() => {
  // Emptied in place, since the fakes push into these same arrays.
  markers.length = 0
  windows.length = 0
  const maps = { Map: FakeMap, Marker: FakeMarker, InfoWindow: FakeInfoWindow, Geocoder: FakeGeocoder }
  vi.stubGlobal('google', { maps: { ...maps, places: {} } })
})
afterEach(() => vi.unstubAllGlobals())

it('marks the place, and shows its texts as plain text', async () => {
  const { unmount } = await show(
    <GoogleMap lat={-33.4} lng={-70.6} zoom={12} markerTitle="<b>Bodega</b>" address="Prat 1" />,
  )
  expect(screen.queryByText('Cargando mapa...')).toBeNull()
  const [marker] = markers
  expect(marker!.options).toMatchObject({ title: '<b>Bodega</b>', position: { lat: -33.4, lng: -70.6 } })
  expect(marker!.options.map.options).toMatchObject({ center: { lat: -33.4, lng: -70.6 }, zoom: 12 })

  marker!.clicked()
  expect(windows[0]!.open).toHaveBeenCalled()
  // The tags survive as characters, which they would not if the title had been parsed as HTML.
  // Title and address run together because textContent joins the two elements without a space.
  expect(windows[0]!.options.content.textContent).toBe('<b>Bodega</b>Prat 1')
  unmount()
  expect(marker!.onMap).toBe(false)
})

it('takes a zero for a missing coordinate, and drops the answer for a former address', async () => {
  const { rerender } = await show(<GoogleMap lat={0} lng={-70.6} address="Antigua 1" />)
  expect(screen.getByText('Cargando mapa...')).toBeVisible()
  rerender(<GoogleMap lat={0} lng={-70.6} address="Nueva 2" />)
  await act(async () => {})
  // The newer address is answered first and the former one last. The changed address gave PlaceMap
  // a new key, so the first instance is unmounted and its -10 is dropped; one marker at -20
  // remains.
  await act(async () => questions.get('Nueva 2')!(-20))
  await act(async () => questions.get('Antigua 1')!(-10))
  expect(markers.map(marker => marker.options.position)).toEqual([{ lat: -20, lng: -70 }])
})

// The first row also contains REQUEST_DENIED, yet expects the text about the address: MapError
// looks for a geocoding failure before it looks for billing.
it.each([
  ['Geocoding REST failed: REQUEST_DENIED', /^No se pudo ubicar la dirección en el mapa/],
  ['BillingNotEnabledMapError', /requiere facturación habilitada/],
  ['Otra cosa', 'Error al cargar el mapa: Otra cosa'],
])('explains the failure "%s"', async (failure, text) => {
  const maps = {
    places: {},
    Map: class {
      /**
       * Coordinates are given, so no geocoding comes before this. The error thrown here travels
       * through the catch of draw() into MapError.
       */
      constructor() {
        throw new Error(failure)
      }
    },
  }
  vi.stubGlobal('google', { maps })
  await show(<GoogleMap lat={-33.4} lng={-70.6} />)
  expect(screen.getByText(text)).toBeVisible()
})

it('needs an address or coordinates', async () => {
  await show(<GoogleMap />)
  expect(screen.getByText(/Se requiere una dirección o coordenadas/)).toBeVisible()
})
