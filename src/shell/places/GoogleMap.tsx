/*
 * Shows one place on a Google map, with a marker and an info window that opens on a click.
 * GoogleMap makes a key of its inputs, so a different place mounts a new PlaceMap with fresh
 * loading and error state. PlaceMap hands over the API key, loads the library, finds the position
 * and builds the map; a failure at any of the later steps is shown by MapError in the map's stead.
 */
import { usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { useEffect, useRef, useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import {
  type Coordinates,
  DEFAULT_MAP_OPTIONS,
  geocodeAddress,
  loadGoogleMaps,
  setGoogleMapsApiKey,
} from '@/shell/places/googleMaps'
import { MapError } from '@/shell/places/MapError'
import { Loading } from '@/ui/Loading'

type Place = { address?: string | null; lat?: number | null; lng?: number | null }
type GoogleMapProps = Place & { markerTitle?: string; zoom?: number; className?: string }

/** One place on a map, given by its coordinates or its address. */
export function GoogleMap({ markerTitle = 'Ubicación', zoom = 15, ...rest }: GoogleMapProps) {
  const { address, lat, lng, className = 'h-64 w-full rounded-md' } = rest
  // Another place is another map: what still loads for the former one is dropped with it.
  const key = JSON.stringify([address, lat, lng, markerTitle, zoom])
  // The class name is not part of the key, so a change of style keeps the map that is already
  // drawn.
  return <PlaceMap key={key} {...{ address, lat, lng, markerTitle, zoom, className }} />
}

type PlaceMapProps = Place & { markerTitle: string; zoom: number; className: string }

function PlaceMap({ address, lat, lng, markerTitle, zoom, className }: PlaceMapProps) {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  const container = useRef<HTMLDivElement>(null)
  const [loading, setLoading] = useState(true)
  const [error, setError] = useState<string | null>(null)

  // React runs the effects of a component in the order they are written, so the key is set before
  // the next effect starts loading.
  useEffect(() => {
    setGoogleMapsApiKey(googleMapsApiKey)
  }, [googleMapsApiKey])

  useEffect(() => {
    let isCurrent = true
    // Declared outside draw() so that the cleanup can reach the marker, which may not exist yet
    // when it runs.
    let marker: google.maps.Marker | undefined
    const draw = async () => {
      const { maps } = await loadGoogleMaps()
      const position = await positionOf({ address, lat, lng }, maps)
      // Both waits above may outlast the component. Without this check a marker could be made
      // after the cleanup that should have removed it.
      if (!isCurrent || !container.current) return
      if (!maps.Map) throw new Error('maps.Map no es un constructor disponible')
      const map = new maps.Map(container.current, { ...DEFAULT_MAP_OPTIONS, center: position, zoom })
      marker = new maps.Marker({ map, position, title: markerTitle, animation: maps.Animation?.DROP })
      addInfoWindow(maps, map, marker, markerTitle, address || 'Ubicación')
    }
    draw()
      .catch((failure: Error) => isCurrent && setError(failure.message))
      .finally(() => isCurrent && setLoading(false))
    return () => {
      isCurrent = false
      marker?.setMap(null)
    }
  }, [address, lat, lng, markerTitle, zoom])

  if (error !== null) return <MapError message={error} className={className} />
  // The container is rendered while loading too, with the notice laid over it: draw() needs its
  // element and gives up silently without one.
  return (
    <div className={clsx('relative overflow-hidden', className)}>
      <div ref={container} className="size-full min-h-[200px]" />
      {loading && (
        <div className="absolute inset-0 flex flex-col items-center justify-center bg-muted text-muted-foreground">
          <Loading />
          Cargando mapa...
        </div>
      )}
    </div>
  )
}

/** Zero stands for a coordinate that nobody filled in. */
async function positionOf({ address, lat, lng }: Place, maps: typeof google.maps): Promise<Coordinates> {
  // Both values have to be filled in. With lat 0 and lng -70.6 the address decides, and without an
  // address the error is thrown, even though one coordinate was given.
  if (lat && lng) return { lat, lng }
  if (!address) throw new Error('Se requiere una dirección o coordenadas')
  return geocodeAddress(address, maps)
}

function addInfoWindow(
  maps: typeof google.maps,
  map: google.maps.Map,
  marker: google.maps.Marker,
  title: string,
  text: string,
) {
  // Without this class the marker still stands, with its title but no window to open.
  if (!maps.InfoWindow) return
  const content = document.createElement('div')
  // The window is white in the dark theme too.
  content.append(line('h3', title, 'font-semibold text-slate-900'), line('p', text, 'text-slate-500 text-xs'))
  const info = new maps.InfoWindow({ content })
  marker.addListener('click', () => info.open({ map, anchor: marker }))
}

function line(tag: 'h3' | 'p', text: string, className: string): HTMLElement {
  const element = document.createElement(tag)
  element.className = className
  // Set as text, so a title such as "<b>Bodega</b>" appears with its tags and is not parsed.
  element.textContent = text
  return element
}
