import { joined, nameOf } from '@/servicedesk/model/address'
import type { Location } from '@/servicedesk/model/incident'
import type { Coordinates } from '@/shell/visits/positionWithin'

export type TravelMode = 'driving' | 'walking' | 'bicycling' | 'transit'

const streetOf = ({ direccion_validada, numero_validado, dir_concat }: Location) =>
  direccion_validada ? joined([direccion_validada, numero_validado], ' ') : dir_concat

const communeOf = ({ comuna_validada, comuna, ciudad }: Location) =>
  comuna_validada || (typeof comuna === 'object' && comuna?.nombre) || ciudad

const destinationOf = (place: Location) =>
  joined([
    streetOf(place),
    place.local_validado,
    communeOf(place),
    place.region_validada || nameOf(place.region),
    'Chile',
  ])

type MapView = { key: string; directions?: { from: Coordinates | undefined; mode: TravelMode } }

/** The merchant on a map within the page, or the way there. */
export function urlMapaEmbebido(place: Location, { key, directions }: MapView): string {
  const base = 'https://www.google.com/maps/embed/v1'
  const destination = encodeURIComponent(destinationOf(place))
  if (!directions) return `${base}/place?key=${key}&q=${destination}&zoom=16`
  const { from, mode } = directions
  const origin = from ? `${from.latitud},${from.longitud}` : 'current+location'
  return `${base}/directions?key=${key}&origin=${origin}&destination=${destination}&mode=${mode}`
}

/** Hands the way over to the navigation application. */
export const urlWaze = (place: Location) =>
  `https://waze.com/ul?q=${encodeURIComponent(joined([streetOf(place), communeOf(place), 'Chile']))}`
