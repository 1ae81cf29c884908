import type { Fields } from '../../../core/fields'
import { distanceKm } from '../../../shell/places/addresses'

type Point = { lat: number; lng: number }
type Placed = { latitud?: number | null; longitud?: number | null }

const USUAL_RADIUS = 10

/** The place near which the query looks. Nobody lives where the equator meets Greenwich: a zero means none. */
export function askedPoint({ proximidad_lat, proximidad_lng }: Fields): Point | undefined {
  const [lat, lng] = [Number(proximidad_lat), Number(proximidad_lng)]
  return lat && lng ? { lat, lng } : undefined
}

export const distanceTo = (point: Point, { latitud, longitud }: Placed) =>
  latitud && longitud ? distanceKm(point, { lat: latitud, lng: longitud }) : undefined

/** The rows within the query's radius, the nearest first where it asks for that. */
export function nearby<Row extends Placed>(rows: Row[], query: Fields): Row[] {
  const point = askedPoint(query)
  if (!point) return rows
  const radius = Number(query.proximidad_radio) || USUAL_RADIUS
  const within = rows
    .map(row => ({ row, distance: distanceTo(point, row) ?? Number.POSITIVE_INFINITY }))
    .filter(({ distance }) => distance <= radius)
  if (query.ordenar_distancia === '1') within.sort((a, b) => a.distance - b.distance)
  return within.map(({ row }) => row)
}

const DETOUR = 1.35
const MINUTES_PER_KM = 1.8

/** By car, as far as a straight line tells. */
export function drive(point: Point, place: Placed) {
  const distance = (distanceTo(point, place) ?? 0) * DETOUR
  const minutes = Math.max(1, Math.round(distance * MINUTES_PER_KM))
  const hours = Math.floor(minutes / 60)
  return {
    distancia_metros: Math.round(distance * 1000),
    duracion_texto: hours ? `${hours} h ${minutes % 60} min` : `${minutes} min`,
  }
}
