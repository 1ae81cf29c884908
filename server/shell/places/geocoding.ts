/*
 * Answers requests for places and routes from the program's own address list and plain geometry,
 * without asking a map service. Searching gives suggestions, whose `place_id` the second route
 * turns into a position; the third goes from a position to an address, and the last estimates a
 * trip.
 */
import { post } from '../../core/routes'
import { flag, number, oneOf, optional, required, validate } from '../../core/validation'
import { addressNear, distanceKm, resolvePlace, searchAddresses } from './addresses'

/** Streets wind, so the way is longer than the line; and getting out of town takes time on any trip. */
const WAYS = {
  motorway: { detour: 1.2, minutesPerKm: 0.75 },
  streets: { detour: 1.35, minutesPerKm: 1.3 },
}
/**
 * Added once to each trip, so even one of no length takes 10 minutes.
 */
const START_MINUTES = 10

export default [
  post('api.geocoding.search', () => {
    const { query } = validate({ query: [required] })
    return { success: true, resultados: searchAddresses(query) }
  }),

  post('api.geocoding.resolve-place', () => {
    const { place_id } = validate({ place_id: [required] })
    const place = resolvePlace(place_id)
    return place ? { success: true, ...place } : { success: false, message: 'No se encontró el lugar.' }
  }),

  post('api.geocoding.reverse', () => {
    const point = validate({ lat: [required, number], lng: [required, number] })
    const direccion = addressNear(point)
    return direccion ? { success: true, direccion } : { success: false, direccion: null }
  }),

  post('api.routes.compute', () => {
    const trip = validate({
      origin_lat: [required, number],
      origin_lng: [required, number],
      dest_lat: [required, number],
      dest_lng: [required, number],
      mode: [optional, oneOf('driving')],
      avoid_highways: [flag],
    })
    const { detour, minutesPerKm } = WAYS[trip.avoid_highways ? 'streets' : 'motorway']
    const line = distanceKm(
      { lat: trip.origin_lat, lng: trip.origin_lng },
      { lat: trip.dest_lat, lng: trip.dest_lng },
    )
    // For a line of 10 km: 12 km and 10 + 9 = 19 minutes by motorway; without it 13.5 km and 10 +
    // 17.55, rounded up to 28 minutes.
    const distance = line * detour
    return {
      success: true,
      distancia_km: Math.round(distance * 100) / 100,
      duracion_minutos: Math.ceil(START_MINUTES + distance * minutesPerKm),
      fuente: 'estimación',
    }
  }),
]
