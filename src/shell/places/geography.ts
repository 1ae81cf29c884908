export type Country = {
  id: number
  nombre_pais: string
  /** CL, CO, EC. */
  abreviatura?: string | null
  /** +56 */
  codigo_telefonico?: string | null
  estado: boolean
}

/** A country's first-level division, whatever it is called there. */
export type Region = {
  id: number
  id_pais: number
  nombre: string
  codigo?: string | null
  /** Chilean regions are known by their number. */
  numero_romano?: string | null
  tipo_nombre?: string | null
  estado: boolean
}

export type City = {
  id: number
  id_pais: number
  id_region: number
  nombre_ciudad: string
  estado: boolean
}

export type Commune = {
  id: number
  region_id: number
  nombre: string
  codigo?: string | null
  estado: boolean
  updated_at?: string
}

export type PlaceChoice = {
  id: number
  nombre?: string | null
  nombre_pais?: string | null
  nombre_region?: string | null
  nombre_ciudad?: string | null
}

/** Each kind of place keeps its name under another field. */
const placeName = (place: PlaceChoice): string =>
  place.nombre ?? place.nombre_pais ?? place.nombre_ciudad ?? place.nombre_region ?? ''

export const placeOptions = (places: readonly PlaceChoice[]) =>
  places.map(place => ({ value: String(place.id), label: placeName(place) }))
