/*
 * Draws trails and fences straight onto the Leaflet map that useTileMap gives, while the
 * components themselves render nothing. Their effects add the layers and their cleanups remove the
 * same ones. The arrays are compared by identity, so a new array with equal contents redraws
 * everything.
 */
import { Circle, Polyline } from 'leaflet'
import { useEffect } from 'react'
import type { Trail } from '@/fieldservice/maps/trails/trails'
import { useTileMap } from '@/shell/places/tileMap/TileMap'

export function TrailLines({ trails }: { trails: Trail[] }) {
  const map = useTileMap()
  useEffect(() => {
    const lines = trails.map(({ points, color }) =>
      new Polyline(points, { color, weight: 4, opacity: 0.8, interactive: false }).addTo(map),
    )
    return () => {
      for (const line of lines) line.remove()
    }
  }, [map, trails])
  return null
}

/**
 * The centre in degrees and the radius in metres, which is how Leaflet's Circle reads them.
 */
export type Fence = { latitud: number; longitud: number; radio: number }

/** The areas around the places that tracking knows. */
export function FenceCircles({ fences }: { fences: Fence[] }) {
  const map = useTileMap()
  useEffect(() => {
    const circles = fences.map(({ latitud, longitud, radio }) =>
      new Circle([latitud, longitud], {
        radius: radio,
        color: '#06b6d4',
        weight: 2,
        interactive: false,
      }).addTo(map),
    )
    return () => {
      for (const circle of circles) circle.remove()
    }
  }, [map, fences])
  return null
}
