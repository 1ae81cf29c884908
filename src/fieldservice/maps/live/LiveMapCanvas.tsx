/// <reference types="google.maps" />
import { type CSSProperties, useEffect, useRef, useState } from 'react'
import type { MapFilters, MapLocationRecord, MapState } from '@/fieldservice/maps/mapRecord'
import { markerElement, markerTitle } from '@/fieldservice/maps/markerElements'
import { type Placed, placed } from '@/fieldservice/maps/placed'
import { useAvatarService } from '@/fieldservice/maps/userPhotoUrl'
import type { Coordinates } from '@/shell/places/googleMaps'

type LiveMapCanvasProps = {
  /** Where it opens; later changes don't move it. */
  center: Coordinates
  zoom: number
  locations?: MapLocationRecord[]
  activeFilters?: MapFilters
  estadosConfig?: MapState[]
  /**
   * A new function here redraws the pins, as does a new array or filter object, so callers should
   * hand in steady ones.
   */
  onMarkerClick: (record: MapLocationRecord) => void
  style?: CSSProperties
}

/**
 * Shared defaults: a literal in the parameter list would be new at each render and rerun the
 * drawing effect.
 */
const NO_FILTERS: MapFilters = {}
const NONE: never[] = []

/** The live map on Google's, once its library is there. */
export function LiveMapCanvas({
  center,
  zoom,
  locations = NONE,
  activeFilters = NO_FILTERS,
  estadosConfig = NONE,
  onMarkerClick,
  style,
}: LiveMapCanvasProps) {
  const container = useRef<HTMLDivElement>(null)
  const [map, setMap] = useState<google.maps.Map | null>(null)
  const avatarService = useAvatarService()

  // The dependencies are empty, so the map isn't made again when center or zoom change. Putting it
  // in state brings the render after which pins are first drawn.
  useEffect(() => {
    if (!container.current) return
    setMap(
      new google.maps.Map(container.current, {
        center,
        zoom,
        mapId: 'VELORA_GPS_MAP',
        mapTypeId: 'roadmap',
        zoomControl: true,
        streetViewControl: false,
        fullscreenControl: true,
        mapTypeControl: true,
        rotateControl: false,
        scaleControl: true,
        gestureHandling: 'greedy',
        disableDefaultUI: false,
      }),
    )
  }, [])

  useEffect(() => {
    if (!map) return
    // Loading the library takes time, and the next feed or an unmount may come meanwhile. Cleanup
    // clears this flag, and an outdated drawing stops before it puts anything on the map.
    let isNewest = true
    let remove = () => {}
    const draw = async () => {
      const Advanced = await advancedMarkers()
      if (!isNewest) return
      const marks = placed(locations, activeFilters, 'english').map(place => {
        // Built on demand, since plain pins take no element.
        const look = () => markerElement(place.record, estadosConfig, avatarService)
        const mark = Advanced ? advancedMark(Advanced, map, place, look()) : plainMark(map, place)
        mark.addListener('click', () => onMarkerClick(place.record))
        return mark
      })
      remove = () => {
        for (const mark of marks) {
          // Plain markers leave the map through setMap; advanced ones have no such method and take
          // null in `map`.
          if ('setMap' in mark) mark.setMap(null)
          else mark.map = null
        }
      }
    }
    void draw()
    return () => {
      isNewest = false
      remove()
    }
  }, [map, locations, activeFilters, estadosConfig, onMarkerClick, avatarService])

  return <div ref={container} style={style} />
}

type Advanced = typeof google.maps.marker.AdvancedMarkerElement

/** What the page has already does when the library can't be loaded; without either, pins are plain. */
async function advancedMarkers(): Promise<Advanced | undefined> {
  // A missing importLibrary and a failed load both end as undefined, so pins still get drawn.
  const loaded = await google.maps.importLibrary?.('marker').catch(() => undefined)
  const library = (loaded ?? google.maps.marker) as typeof google.maps.marker | undefined
  return library?.AdvancedMarkerElement
}

function advancedMark(
  Advanced: Advanced,
  map: google.maps.Map,
  { record, at, aside }: Placed,
  content: HTMLElement,
) {
  // Tickets lie above people where they overlap: 800 against 600.
  const zIndex = record.tipo_ubicacion === 'usuario' ? 600 : 800
  content.style.zIndex = String(zIndex)
  if (aside) content.style.translate = aside
  return new Advanced({ map, position: at, title: markerTitle(record), content, zIndex, gmpClickable: true })
}

/**
 * Such a pin has Google's own look, so it shows no state or priority colour.
 */
const plainMark = (map: google.maps.Map, { record, at }: Placed) =>
  new google.maps.Marker({ map, position: at, title: markerTitle(record) })
