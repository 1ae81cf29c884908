import { joined, nameOf } from '@/servicedesk/model/address'
import type { Location } from '@/servicedesk/model/incident'
import type { Coordinates } from '@/shell/visits/positionWithin'
import type { TravelMode } from '@/shell/visits/TravelModeSelect'

const EMBEDDED = 'https://www.google.com/maps/embed/v1'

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
  const destination = destinationOf(place)
  if (!directions) return `${EMBEDDED}/place?key=${key}&q=${encodeURIComponent(destination)}&zoom=16`
  return urlRutaEmbebida(destination, { key, ...directions })
}

type Way = { key: string; from: Coordinates | undefined; mode: TravelMode }

/** The way to an address, on a map within the page. */
export function urlRutaEmbebida(address: string, { key, from, mode }: Way): string {
  const origin = from ? `${from.latitud},${from.longitud}` : 'current+location'
  const destination = encodeURIComponent(address)
  return `${EMBEDDED}/directions?key=${key}&origin=${origin}&destination=${destination}&mode=${mode}`
}

/** Hands the way over to the navigation application. */
export const urlWaze = (place: Location) =>
  `https://waze.com/ul?q=${encodeURIComponent(joined([streetOf(place), communeOf(place), 'Chile']))}`

/** The same with unit and region, and on the way at once. */
export const urlWazeEnRuta = (place: Location) =>
  `https://waze.com/ul?q=${encodeURIComponent(destinationOf({ ...place, ciudad: null }))}&navigate=yes`
