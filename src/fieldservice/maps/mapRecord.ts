import type { Coordinates } from '@/shell/places/googleMaps'

type Text = string | null
type Degrees = number | string | null

export type MapPerson = {
  id?: number | null
  nombre?: Text
  apellido?: Text
  email?: Text
  foto_perfil_url?: Text
}

/** Where somebody is, or where a ticket has to be done. */
export type MapLocationRecord = {
  id?: number
  /** Whatever is no "usuario" is drawn as a ticket. */
  tipo_ubicacion: 'usuario' | 'ticket' | (string & {})
  latitude?: Degrees
  longitude?: Degrees
  latitud?: Degrees
  longitud?: Degrees

  user?: MapPerson | null
  user_id?: number | null
  /** In metres. */
  precision?: number | null
  accuracy?: number | null
  /** In metres per second. */
  speed?: number | null
  tracked_at?: Text
  created_at?: Text
  sync_status?: Text

  numero_ticket?: Text
  titulo?: Text
  estado?: Text
  estado_texto?: Text
  prioridad?: Text
  prioridad_texto?: Text
  servicio?: Text
  tipo_ticket?: Text
  equipo_marca_modelo?: Text
  equipo_serie?: Text
  fecha_creacion?: Text
  fecha_agendada?: Text
  fecha_toma?: Text
  fecha_llegada_sitio?: Text
  fecha_inicio_trabajo?: Text
  fecha_resolucion?: Text
  diagnostico?: Text
  tecnico_asignado?: MapPerson | null
  coordinador?: MapPerson | null
  punto_servicio?: { nombre?: Text; codigo_referencia?: Text; direccion?: Text; comuna?: Text } | null
  cliente?: { nombre?: Text; telefono?: Text; email?: Text; direccion?: Text } | null
}

const decimal = (value: unknown): number =>
  typeof value === 'string' && value.trim() ? Number(value) : typeof value === 'number' ? value : Number.NaN

/** A map asks for the names that its own feed uses first. */
export function coordinatesOf(
  { latitude, longitude, latitud, longitud }: MapLocationRecord,
  first: 'english' | 'spanish' = 'spanish',
): Coordinates | undefined {
  const [lat, lng] =
    first === 'spanish'
      ? [latitud ?? latitude, longitud ?? longitude]
      : [latitude ?? latitud, longitude ?? longitud]
  const place = { lat: decimal(lat), lng: decimal(lng) }
  return Number.isFinite(place.lat) && Number.isFinite(place.lng) ? place : undefined
}

/** The same person or ticket in the next feed has the same one. */
export const identityOf = ({ tipo_ubicacion, id, user, user_id, numero_ticket }: MapLocationRecord): string =>
  `${tipo_ubicacion}:${(tipo_ubicacion === 'usuario' ? (user?.id ?? user_id) : undefined) ?? id ?? numero_ticket}`

/** A state as the map shows it. */
export type MapState = { value: string; label: string; color: string }

/** Missing keys count as shown. */
export type MapFilters = Record<string, boolean>

export function isShown({ tipo_ubicacion, estado }: MapLocationRecord, filters: MapFilters): boolean {
  if (tipo_ubicacion === 'usuario') return filters.usuarios !== false
  return tipo_ubicacion !== 'ticket' || filters[estado ?? ''] !== false
}

/** A site, or a client without one, that no map can show: nobody has entered where it is. */
export type UnplacedSite = {
  nombre: string
  tickets: number
  punto_servicio_id?: number | null
  cliente_id: number
}
