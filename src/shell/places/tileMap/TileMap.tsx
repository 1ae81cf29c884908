import 'leaflet/dist/leaflet.css'
import clsx from 'clsx'
import { Map as LeafletMap, TileLayer } from 'leaflet'
import { createContext, type ReactNode, use, useEffect, useRef, useState } from 'react'
import type { Coordinates } from '@/shell/places/googleMaps'

export type Tiles = { url: string; attribution: string } | null

const Drawn = createContext<LeafletMap | null>(null)

/** The map around this component. */
export function useTileMap(): LeafletMap {
  const map = use(Drawn)
  if (!map) throw new Error('There is no map here.')
  return map
}

type TileMapProps = {
  /** Where it opens; later changes don't move it. */
  center: Coordinates
  zoom: number
  /** Without them things stand on a plain ground. */
  tiles?: Tiles
  className?: string
  /** What stands on the map: each part draws itself by `useTileMap`. */
  children: ReactNode
}

/** A map that needs no key. */
export function TileMap({ center, zoom, tiles, className, children }: TileMapProps) {
  const container = useRef<HTMLDivElement>(null)
  const [map, setMap] = useState<LeafletMap | null>(null)

  useEffect(() => {
    const place = container.current
    if (!place) return
    const made = new LeafletMap(place, { center, zoom, preferCanvas: true, maxZoom: 19, minZoom: 3 })
    made.attributionControl.setPrefix(false)
    if (tiles) new TileLayer(tiles.url, { attribution: tiles.attribution, maxZoom: 19 }).addTo(made)
    const resized = new ResizeObserver(() => made.invalidateSize())
    resized.observe(place)
    setMap(made)
    return () => {
      resized.disconnect()
      made.remove()
      setMap(null)
    }
    // It is made once: a refresh brings equal tiles in a new object.
  }, [])

  return (
    <div className={clsx('relative isolate', className)}>
      <div ref={container} className="absolute inset-0 bg-muted!" />
      {map && <Drawn value={map}>{children}</Drawn>}
    </div>
  )
}
