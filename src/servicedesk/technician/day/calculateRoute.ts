/*
 * Sends the chosen incidents, the origin and the travel mode to the server and turns its reply
 * into an OptimisedRoute. Failures do not throw but come back as a text, so a caller has to tell a
 * string from a route.
 */
import type { Coordinates } from '@/accounts/places/googleMaps'
import type { OptimisedRoute, RouteLeg, RouteMode } from '@/accounts/places/optimisedRoute'
import { request } from '@/lib/http'
import type { PlannedIncident } from '@/servicedesk/technician/day/plannedIncident'

/** Santiago's centre stands for a place that nobody entered. */
const NOWHERE = { latitud: -33.4489, longitud: -70.6693 }

type Destination = Omit<PlannedIncident, 'direccion_completa'> & { direccion: string }

function destinationOf({ direccion_completa, ...incident }: PlannedIncident): Destination {
  const { latitud, longitud } = incident
  // Each missing coordinate is replaced by itself; with both missing the point reads
  // "-33.4489,-70.6693". It is used only when there is no address text, and the incident's own
  // coordinates are sent unchanged.
  const point = `${latitud ?? NOWHERE.latitud},${longitud ?? NOWHERE.longitud}`
  return { ...incident, direccion: direccion_completa || point }
}

/** Whether the map can find it at all. */
export const hasPlace = ({ direccion_completa, latitud, longitud }: PlannedIncident) =>
  Boolean(direccion_completa || (latitud && longitud))

/**
 * The stops come back in the shape in which they were sent, now in the server's order.
 */
type Reply = {
  success?: boolean
  error?: string
  ruta_optimizada: Destination[]
  polyline?: string | null
  legs?: RouteLeg[] | null
  modo?: string | null
}

/** Lets the server put the incidents in a good order; a text says why that failed. */
export async function calculateRoute(
  incidents: PlannedIncident[],
  origen: Coordinates,
  modo: RouteMode,
): Promise<OptimisedRoute | string> {
  const reply = await request<Reply>('POST', route('qpl.mi-panel.optimizar-rutas.calcular'), {
    body: { origen, destinos: incidents.map(destinationOf), modo },
    timeout: 60_000,
  }).catch(() => undefined)
  // A request that threw has become undefined here and gets the general text. A reply with an
  // error status may bring its own message, which goes first.
  if (!reply?.ok) return reply?.data?.error || 'Error de conexión al calcular la ruta'
  const { success, error, ruta_optimizada, polyline, legs, modo: mode } = reply.data
  // An accepted request can still report failure in its body, so success is tested separately
  // before the stops are read.
  if (!success) return error || 'Error al calcular la ruta'
  const stops = ruta_optimizada.map(({ nombre_fantasia, incidente, direccion, latitud, longitud }) => ({
    name: nombre_fantasia,
    number: incidente,
    ...{ direccion, latitud, longitud },
  }))
  // The mode named by the server wins over the requested one, which fills in when the reply has
  // none.
  return { stops, polyline, legs, mode: mode || modo }
}
