import type { FieldServiceTicketRecord, ServicePointRecord } from '@/fieldservice/model/tickets'

type Placed = Pick<FieldServiceTicketRecord, 'punto_servicio' | 'cliente' | 'ubicacion_descripcion'>

/** Where a ticket's work is: at its site, or with the client where none was chosen. */
export const workPlace = ({
  punto_servicio,
  cliente,
}: Pick<Placed, 'punto_servicio' | 'cliente'>): ServicePointRecord | null | undefined =>
  punto_servicio ?? cliente

const filled = (parts: unknown[], between: string) =>
  parts
    .map(part => String(part ?? '').trim())
    .filter(Boolean)
    .join(between)

/** Street and number, commune, region: what a maps service finds. */
export const addressOf = (point: ServicePointRecord | null | undefined): string =>
  filled(
    [filled([point?.direccion, point?.numero_direccion], ' '), point?.comuna?.nombre, point?.region?.nombre],
    ', ',
  )

/** Coordinates may come as text; a point with only one of them has none. */
export function positionOf(
  point: { latitud?: unknown; longitud?: unknown } | null | undefined,
): { lat: number; lng: number } | undefined {
  const [lat, lng] = [point?.latitud, point?.longitud].map(value =>
    value === null || value === undefined || value === '' ? Number.NaN : Number(value),
  )
  return Number.isFinite(lat) && Number.isFinite(lng) ? { lat: lat!, lng: lng! } : undefined
}

/** Where to go, as text: the words about the place only where no street is known. */
export function destinationOf(ticket: Placed): string {
  const { ubicacion_descripcion } = ticket
  const point = workPlace(ticket)
  if (point?.direccion) return addressOf(point)
  const place = filled([ubicacion_descripcion, point?.comuna?.nombre, point?.region?.nombre], ', ')
  const position = positionOf(point)
  return place || (position ? `${position.lat},${position.lng}` : '')
}
