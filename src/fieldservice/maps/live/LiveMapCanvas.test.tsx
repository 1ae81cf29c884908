/*
 * Runs LiveMapCanvas against a fake google.maps whose markers write their titles into `marks` and
 * leave it when taken off the map. Requests for the marker library wait in `answer`, so a test
 * settles them when it wants and in the order it wants.
 */
import { act, render } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { LiveMapCanvas } from '@/fieldservice/maps/live/LiveMapCanvas'
import type { MapLocationRecord } from '@/fieldservice/maps/mapRecord'

vi.mock('@inertiajs/react', () => ({ usePage: () => ({ props: {} }) }))

/** What stands on the map. */
const marks = new Set<string>()
let answer: ((library: unknown) => void)[] = []

class FakeMarker {
  constructor(private readonly options: { title: string }) {
    marks.add(options.title)
  }
  addListener() {}
  /**
   * An advanced marker leaves the map when `map` is set to null. It has no setMap, and that is how
   * the canvas tells the two kinds apart.
   */
  set map(_none: null) {
    marks.delete(this.options.title)
  }
}
class FakePin extends FakeMarker {
  setMap() {
    this.map = null
  }
}

const maps = {
  Map: vi.fn(class {}),
  Marker: FakePin,
  importLibrary: () => new Promise(done => answer.push(done)),
}

beforeEach(() => {
  marks.clear()
  answer = []
  vi.stubGlobal('google', { maps })
})

const ticket = (titulo: string): MapLocationRecord => ({
  tipo_ubicacion: 'ticket',
  titulo,
  latitud: 1,
  longitud: 1,
})
const show = (...titles: string[]) => (
  <LiveMapCanvas
    center={{ lat: 0, lng: titles.length }}
    zoom={3}
    locations={titles.map(ticket)}
    onMarkerClick={click}
  />
)
const click = () => {}

test('of two feeds that come while markers load, only the second is drawn', async () => {
  const { rerender } = render(show('uno'))
  rerender(show('dos', 'tres'))
  await act(async () => {
    // The second feed's request is answered first, then the first feed's, whose drawing must then
    // find itself outdated.
    for (const give of answer.toReversed()) give({ AdvancedMarkerElement: FakeMarker })
  })
  expect([...marks]).toEqual([' - dos', ' - tres'])
  expect(maps.Map).toHaveBeenCalledOnce()
})

test('plain pins stand where there is no marker library', async () => {
  const { unmount } = render(show('uno'))
  // The library comes as undefined and the fake has no `marker` of its own, so the canvas falls
  // back to maps.Marker.
  await act(async () => answer[0]?.(undefined))
  expect([...marks]).toEqual([' - uno'])
  unmount()
  expect(marks.size).toBe(0)
})
