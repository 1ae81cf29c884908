import { request } from '@/lib/http'
import type { Coordinates } from '@/shell/places/googleMaps'

/** One address that the server proposes. Some come with coordinates, some only with an identifier to ask for them. */
export type GeocodingSuggestion = {
  display_name: string
  lat?: number | string | null
  lng?: number | string | null
  /** Some geocoders' name for `lng`. */
  lon?: number | string | null
  place_id?: string | null
}

export type SelectedPlace = { address: string; placeId: string | null; location: Coordinates }

type SearchReply = { success?: boolean; resultados?: GeocodingSuggestion[] }
type ResolveReply = { success?: boolean; display_name?: string; lat: number | string; lng: number | string }

export async function searchAddresses(query: string, signal: AbortSignal): Promise<GeocodingSuggestion[]> {
  const { data } = await request<SearchReply>('POST', route('api.geocoding.search'), {
    body: { query },
    signal,
  })
  return (data.success && data.resultados) || []
}

/** The suggestion with its coordinates, or nothing where there are none to be had. */
export async function locate(
  { display_name, lat, lon, lng = lon, place_id }: GeocodingSuggestion,
  signal: AbortSignal,
): Promise<SelectedPlace | undefined> {
  const placeId = place_id ?? null
  if (hasValue(lat) && hasValue(lng)) {
    return { address: display_name, placeId, location: { lat: Number(lat), lng: Number(lng) } }
  }
  if (!placeId) return undefined
  const { data } = await request<ResolveReply>('POST', route('api.geocoding.resolve-place'), {
    body: { place_id: placeId },
    signal,
  })
  if (!data.success) return undefined
  return {
    address: data.display_name || display_name,
    placeId,
    location: { lat: Number(data.lat), lng: Number(data.lng) },
  }
}

const hasValue = (coordinate: number | string | null | undefined) =>
  coordinate !== undefined && coordinate !== null && coordinate !== ''
