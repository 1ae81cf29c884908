import { destinationOf, positionOf, workPlace } from '@/fieldservice/model/place'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import type { Coordinates } from '@/shell/places/googleMaps'

const EMBEDDED = 'https://www.google.com/maps/embed/v1'

type Placed = Pick<FieldServiceTicketRecord, 'punto_servicio' | 'cliente' | 'ubicacion_descripcion'>
type MapView = { key: string; directions?: { from: Coordinates | undefined; mode: string } }

/** The site on a map within the page, or the way there once it is known where that begins. */
export function ticketMap(ticket: Placed, { key, directions }: MapView): string {
  const destination = encodeURIComponent(destinationOf(ticket))
  const common = `key=${encodeURIComponent(key)}&language=es`
  if (directions?.from) {
    const { lat, lng } = directions.from
    return `${EMBEDDED}/directions?${common}&origin=${lat},${lng}&destination=${destination}&mode=${directions.mode}`
  }
  const site = positionOf(workPlace(ticket))
  return `${EMBEDDED}/place?${common}&q=${site ? `${site.lat},${site.lng}` : destination}`
}

/** Hands the way over to the navigation application. */
export const wayToTicket = (ticket: Placed) =>
  `https://www.google.com/maps/dir/?api=1&destination=${encodeURIComponent(destinationOf(ticket))}`
