import type { Coordinates } from '@/shell/places/googleMaps'

export type RouteMode = 'driving' | 'walking' | 'bicycling'

type Degrees = number | string | null | undefined

/** Where to go. `name` is whose place it is, `number` what it is visited for. */
export type RouteStop = {
  name?: string | null
  number?: string | null
  direccion: string
  latitud?: Degrees
  longitud?: Degrees
}

/** The way to a stop from the one before it, or from the start. */
export type RouteLeg = { distancia_metros: number; duracion_segundos: number }

export type OptimisedRoute = {
  /** In the order in which they are visited. */
  stops: RouteStop[]
  /** The whole way in Google's encoded form. */
  polyline?: string | null
  legs?: RouteLeg[] | null
  mode: string
}

export function pointOf({ latitud, longitud }: RouteStop): Coordinates | undefined {
  return latitud && longitud ? { lat: Number(latitud), lng: Number(longitud) } : undefined
}

/** "📍 12.3 km • ⏱️ 26 min desde punto 2" */
export function legText({ distancia_metros, duracion_segundos }: RouteLeg, index: number): string {
  const from = index === 0 ? 'inicio' : `punto ${index}`
  const kilometres = (distancia_metros / 1000).toFixed(1)
  return `📍 ${kilometres} km • ⏱️ ${Math.round(duracion_segundos / 60)} min desde ${from}`
}

/** What one link to the maps service takes: a destination and nine stops on the way. */
const MOST = 10

/** A stretch of a route, with the places of its first and last stop counted from 1. */
type RoutePart = { first: number; last: number; href: string }

/** Hands a route over to the maps service. A long one goes in parts, each from where the one before ends. */
export function routeParts(origin: Coordinates, { stops, mode }: OptimisedRoute): RoutePart[] {
  const places = stops.map(placeText)
  const starts = Array.from({ length: Math.ceil(stops.length / MOST) }, (_, part) => part * MOST)
  return starts.map(start => {
    const stretch = places.slice(start, start + MOST)
    const query = new URLSearchParams({
      api: '1',
      origin: places[start - 1] ?? `${origin.lat},${origin.lng}`,
      destination: stretch.at(-1)!,
    })
    if (stretch.length > 1) query.set('waypoints', stretch.slice(0, -1).join('|'))
    query.set('travelmode', mode)
    return {
      first: start + 1,
      last: start + stretch.length,
      href: `https://www.google.com/maps/dir/?${query}`,
    }
  })
}

function placeText(stop: RouteStop): string {
  const point = pointOf(stop)
  // A bar would begin another stop.
  return point ? `${point.lat},${point.lng}` : stop.direccion.replaceAll('|', ' ')
}
