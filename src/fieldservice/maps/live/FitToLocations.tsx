/*
 * Moves the tile map to frame the given records when asked, then reports back so the request can
 * be lowered; it draws nothing itself.
 */
import { useEffect } from 'react'
import { coordinatesOf, type MapLocationRecord } from '@/fieldservice/maps/mapRecord'
import { useTileMap } from '@/shell/places/tileMap/TileMap'

type FitToLocationsProps = {
  locations: MapLocationRecord[]
  /** Stays open until there is a place to show. */
  shouldFit: boolean
  onFitted: () => void
}

export function FitToLocations({ locations, shouldFit, onFitted }: FitToLocationsProps) {
  const map = useTileMap()
  useEffect(() => {
    if (!shouldFit) return
    // Records without coordinates drop out here.
    const places = locations.flatMap(record => coordinatesOf(record) ?? [])
    // Returning without onFitted keeps the request standing for the next locations.
    if (!places.length) return
    map.fitBounds(
      places.map(({ lat, lng }) => [lat, lng]),
      { padding: [40, 40], maxZoom: 15 },
    )
    onFitted()
  }, [map, locations, shouldFit, onFitted])
  return null
}
