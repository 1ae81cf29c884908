import { request } from '@/lib/http'
import type { Coordinates } from '@/shell/places/googleMaps'
import type { OptimisedRoute, RouteLeg, RouteMode, RouteStop } from '@/shell/places/optimisedRoute'

type Degrees = number | string | null

/** What can be a stop of the day's route. Its other fields go to the server and come back with it. */
export type PlannedVisit = {
  id: number
  direccion_completa?: string | null
  latitud?: Degrees
  longitud?: Degrees
}

/** A visit on its way through the server, with the address under the name that is used there. */
export type Destination<Visit extends PlannedVisit> = Omit<Visit, 'direccion_completa'> & {
  direccion: string
}
/** Whose place it is, and what it is visited for. */
export type StopNames = Pick<RouteStop, 'name' | 'number'>

/** Santiago's centre stands for a place that nobody entered. */
const NOWHERE = { latitud: -33.4489, longitud: -70.6693 }

function destinationOf<Visit extends PlannedVisit>({
  direccion_completa,
  ...visit
}: Visit): Destination<Visit> {
  const { latitud, longitud } = visit
  const point = `${latitud ?? NOWHERE.latitud},${longitud ?? NOWHERE.longitud}`
  return { ...visit, direccion: direccion_completa || point }
}

/** Whether the map can find it at all. */
export const hasPlace = ({ direccion_completa, latitud, longitud }: PlannedVisit) =>
  Boolean(direccion_completa || (latitud && longitud))

type Reply<Visit extends PlannedVisit> = {
  success?: boolean
  error?: string
  ruta_optimizada: Destination<Visit>[]
  polyline?: string | null
  legs?: RouteLeg[] | null
  modo?: string | null
}

type Question<Visit extends PlannedVisit> = {
  visits: Visit[]
  origen: Coordinates
  modo: RouteMode
  namesOf: (visit: Omit<Visit, 'direccion_completa'>) => StopNames
}

/** Lets the server put the visits in a good order; a text says why that failed. */
export async function calculateRoute<Visit extends PlannedVisit>(
  address: string,
  { visits, origen, modo, namesOf }: Question<Visit>,
): Promise<OptimisedRoute | string> {
  const reply = await request<Reply<Visit>>('POST', address, {
    body: { origen, destinos: visits.map(destinationOf), modo },
    timeout: 60_000,
  }).catch(() => undefined)
  if (!reply?.ok) return reply?.data?.error || 'Error de conexión al calcular la ruta'
  const { success, error, ruta_optimizada, polyline, legs, modo: mode } = reply.data
  if (!success) return error || 'Error al calcular la ruta'
  const stops = ruta_optimizada.map(stop => {
    const { direccion, latitud, longitud } = stop
    return { ...namesOf(stop), direccion, latitud, longitud }
  })
  return { stops, polyline, legs, mode: mode || modo }
}
