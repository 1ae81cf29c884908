import { distanceKm, resolvePlace, searchAddresses } from './addresses'
import { visitingOrder } from './visitingOrder'

type Point = { lat: number; lng: number }
type Place = { direccion: string; latitud?: number | null; longitud?: number | null }

/** How much longer than the line the way is, and how fast one gets on. */
const MODES = {
  driving: { detour: 1.35, kmPerHour: 28 },
  walking: { detour: 1.2, kmPerHour: 4.8 },
  bicycling: { detour: 1.25, kmPerHour: 14 },
}
type RouteMode = keyof typeof MODES

/** All destinations once, in a good order from `start`; those that can't be found on the map come last. */
export function planRoute<Destination extends Place>(
  start: Point,
  destinations: readonly Destination[],
  modo: RouteMode,
) {
  const located = destinations.map(destination => ({ destination, point: pointOf(destination) }))
  const found = located.flatMap(({ destination, point }) => (point ? [{ ...point, destination }] : []))
  if (!found.length) return { success: false, error: 'No se pudo ubicar ninguna de las direcciones.' }
  const order = visitingOrder(start, found)
  const { detour, kmPerHour } = MODES[modo]
  return {
    success: true,
    ruta_optimizada: [
      ...order.map(({ lat, lng, destination }) => ({ ...destination, latitud: lat, longitud: lng })),
      ...located.flatMap(({ destination, point }) => (point ? [] : [destination])),
    ],
    polyline: encodedLine([start, ...order]),
    legs: order.map((stop, index) => {
      const kilometres = distanceKm(order[index - 1] ?? start, stop) * detour
      return {
        distancia_metros: Math.round(kilometres * 1000),
        duracion_segundos: Math.round((kilometres / kmPerHour) * 3600),
      }
    }),
    modo,
  }
}

function pointOf({ latitud, longitud, direccion }: Place): Point | undefined {
  if (latitud && longitud) return { lat: latitud, lng: longitud }
  const written = /^(-?[\d.]+),(-?[\d.]+)$/.exec(direccion)
  if (written) return { lat: Number(written[1]), lng: Number(written[2]) }
  const [place] = searchAddresses(direccion)
  return place && resolvePlace(place.place_id)
}

/** In the form that maps draw: each point as its distance from the one before, in base 64. */
export function encodedLine(points: readonly Point[]): string {
  let before = [0, 0]
  return points
    .map(({ lat, lng }) => {
      const here = [lat, lng].map(degrees => Math.round(degrees * 1e5))
      const text = here.map((value, axis) => encoded(value - before[axis]!)).join('')
      before = here
      return text
    })
    .join('')
}

function encoded(value: number): string {
  let rest = value < 0 ? ~(value << 1) : value << 1
  let text = ''
  while (rest >= 0x20) {
    text += String.fromCharCode((0x20 | (rest & 0x1f)) + 63)
    rest >>= 5
  }
  return text + String.fromCharCode(rest + 63)
}
