import { useEffect, useEffectEvent } from 'react'
import { coordinatesOf, type MapLocationRecord } from '@/fieldservice/maps/mapRecord'
import { useTileMap } from '@/shell/places/tileMap/TileMap'

type FitToAllPositionsProps = {
  positions: MapLocationRecord[]
  /** Another one asks again. A refresh doesn't: somebody may be looking at a detail. */
  request: string | number
}

export function FitToAllPositions({ positions, request }: FitToAllPositionsProps) {
  const map = useTileMap()
  const showAll = useEffectEvent(() => {
    const places = positions.flatMap((record): [number, number][] => {
      const place = coordinatesOf(record)
      return place ? [[place.lat, place.lng]] : []
    })
    // The view around a single place is that of the opening.
    const isSpread = places.some(([lat, lng]) => lat !== places[0]![0] || lng !== places[0]![1])
    if (isSpread) map.fitBounds(places, { padding: [20, 20] })
  })
  useEffect(() => showAll(), [map, request])
  return null
}
