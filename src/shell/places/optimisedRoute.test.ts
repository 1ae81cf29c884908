/*
 * Checks the links that hand a route over to the maps service, the text for a leg, and the drawing
 * of a route on a map. Links are read back into their query values, so the tests compare what the
 * service would receive and not how it is encoded. For the drawing, `drawRoute` gets a fake maps
 * namespace that writes down its markers, its questions and the content of its info window in
 * variables of this module. The two lists are emptied before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { drawRoute } from '@/shell/places/drawRoute'
import { legText, type OptimisedRoute, routeParts } from '@/shell/places/optimisedRoute'

const origin = { lat: -33.4, lng: -70.6 }
/**
 * The address holds an ampersand, which would end a query value, and a bar, which would begin
 * another stop. With no coordinates given, the link has to use this text.
 */
const stop = (number: number) => ({ name: `Local ${number}`, direccion: `Prat ${number} & 5º|A, Talca` })
const way = (count: number): OptimisedRoute => ({
  stops: Array.from({ length: count }, (_, index) => stop(index + 1)),
  mode: 'walking',
})
const queryOf = (href: string) => Object.fromEntries(new URL(href).searchParams)

it('hands short routes over in one link', () => {
  const [only, ...more] = routeParts(origin, way(1))
  expect(more).toEqual([])
  expect(queryOf(only!.href)).toEqual({
    api: '1',
    origin: '-33.4,-70.6',
    destination: 'Prat 1 & 5º A, Talca',
    travelmode: 'walking',
  })
})

it('hands long routes over in parts, each from where the one before ends, and loses no stop', () => {
  const parts = routeParts(origin, way(21))
  // 21 stops at ten to a link make three parts, starting at 0, 10 and 20; the last holds a single
  // stop.
  expect(parts.map(({ first, last }) => [first, last])).toEqual([
    [1, 10],
    [11, 20],
    [21, 21],
  ])
  const queries = parts.map(({ href }) => queryOf(href))
  expect(queries.map(query => query.origin)).toEqual([
    '-33.4,-70.6',
    ...queries.slice(0, -1).map(q => q.destination),
  ])
  // A part with one stop has no waypoints. The others give nine and a destination, so 10 + 10 + 1
  // = 21; a bar left in an address would raise the count.
  const visited = queries.flatMap(({ waypoints, destination }) => [
    ...(waypoints?.split('|') ?? []),
    destination,
  ])
  expect(visited).toHaveLength(21)
  expect(new Set(visited).size).toBe(21)
})

it('tells a leg by its length, its time and where it starts', () => {
  // 12,345 m are cut to 12.3 km, and 1530 s are 25.5 minutes, rounded up to 26.
  const leg = { distancia_metros: 12_345, duracion_segundos: 1530 }
  expect(legText(leg, 0)).toBe('📍 12.3 km • ⏱️ 26 min desde inicio')
  expect(legText(leg, 2)).toBe('📍 12.3 km • ⏱️ 26 min desde punto 2')
})

type Options = Record<string, unknown>
const markers: FakeMarker[] = []
const questions: Options[] = []
let card: HTMLElement | undefined

class FakeMarker {
  clicked = () => {}
  setMap = vi.fn()
  constructor(readonly options: Options) {
    markers.push(this)
  }
  addListener = (_event: string, listener: () => void) => {
    // Keeps the listener whatever the event is, so a test can click by calling `clicked`.
    this.clicked = listener
  }
}
const maps = {
  Map: class {
    fitBounds = vi.fn()
  },
  LatLngBounds: class {
    extend = vi.fn()
  },
  Polyline: class {
    setMap = vi.fn()
  },
  DirectionsRenderer: class {
    setMap = vi.fn()
    setDirections = vi.fn()
  },
  DirectionsService: class {
    route = (question: Options) => {
      questions.push(question)
      // The service finds no way here; the tests only look at what it was asked.
      return Promise.reject(new Error('ZERO_RESULTS'))
    }
  },
  InfoWindow: class {
    open = vi.fn()
    setContent = (content: HTMLElement) => {
      card = content
    }
  },
  Marker: FakeMarker,
  SymbolPath: { CIRCLE: 0 },
  TravelMode: { DRIVING: 'DRIVING', WALKING: 'WALKING', BICYCLING: 'BICYCLING' },
  geometry: { encoding: { decodePath: () => [origin] } },
} as unknown as typeof google.maps

beforeEach(() => {
  markers.length = 0
  questions.length = 0
})
afterEach(() => vi.restoreAllMocks())

it('numbers the stops on the map, also behind one that has no place there', () => {
  const at = { latitud: '-33.45', longitud: '-70.65' }
  const stops = [{ ...stop(1), ...at }, stop(2), { ...stop(3), ...at, name: '<img src=x onerror=alert(1)>' }]
  const legs = [1, 2, 3].map(() => ({ distancia_metros: 1000, duracion_segundos: 60 }))
  const clear = drawRoute(maps, document.body, { stops, legs, polyline: 'x', mode: 'driving' }, origin)
  // The stop in the middle has no coordinates, so the second labelled marker is that of stop 3,
  // which keeps its number instead of moving up to 2.
  const [first, last] = markers.filter(({ options }) => options.label)
  expect(markers).toHaveLength(3)
  expect(first!.options).toMatchObject({ title: '1. Local 1', icon: { fillColor: '#3B82F6' } })
  expect(last!.options).toMatchObject({ label: { text: '3' }, icon: { fillColor: '#EF4444' } })
  last!.clicked()
  // A name with markup has to stay text: had it been parsed, the card would hold an image.
  expect(card!.querySelector('img')).toBeNull()
  expect(card!.textContent).toContain('desde punto 2')
  expect(card!.textContent).toContain('DESTINO FINAL')
  clear()
  for (const marker of markers) expect(marker.setMap).toHaveBeenCalledWith(null)
})

it('asks the maps service for the way where the server sent none', () => {
  // `transit` is not among the fake's travel modes, and the question is expected to go out as
  // driving.
  drawRoute(maps, document.body, { ...way(3), mode: 'transit' }, origin)
  expect(questions).toMatchObject([
    { origin, destination: stop(3).direccion, optimizeWaypoints: false, travelMode: 'DRIVING' },
  ])
  // The third stop is the destination, which leaves two on the way, in the order given.
  expect(questions[0]!.waypoints).toHaveLength(2)
})
