/*
 * Shows the live map drawn with Google Maps. The page's shared props give the key, an effect loads
 * the library with it, and the status then decides between the canvas and the loading or failure
 * notice. The frame around them is drawn in every state, fed by the same useLiveMap result as the
 * canvas.
 */
import { usePage } from '@inertiajs/react'
import { useEffect, useState } from 'react'
import { LiveMapCanvas } from '@/fieldservice/maps/live/LiveMapCanvas'
import { LiveMapFrame } from '@/fieldservice/maps/live/LiveMapFrame'
import { type LoaderStatus, MapLoadStatus } from '@/fieldservice/maps/live/MapLoadStatus'
import { type LiveMapProps, useLiveMap } from '@/fieldservice/maps/live/useLiveMap'
import type { SharedPageProps } from '@/lib/page'
import { DEFAULT_MAP_OPTIONS, loadGoogleMaps, setGoogleMapsApiKey } from '@/shell/places/googleMaps'

/** Where people and tickets are now, for companies with a maps key. */
export default function GoogleMapView(props: LiveMapProps) {
  const live = useLiveMap(props)
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  const [status, setStatus] = useState<LoaderStatus>('LOADING')
  useEffect(() => {
    // Cleared when the page closes or the key changes, so that a load which ends late no longer
    // sets the status.
    let isCurrent = true
    // Returns a handler instead of setting the status at once, so both outcomes of the promise can
    // share it.
    const settle = (status: LoaderStatus) => () => {
      if (isCurrent) setStatus(status)
    }
    // The key has to be set before loading starts, as loadGoogleMaps takes no arguments.
    setGoogleMapsApiKey(googleMapsApiKey)
    loadGoogleMaps().then(settle('SUCCESS'), settle('FAILURE'))
    return () => {
      isCurrent = false
    }
  }, [googleMapsApiKey])
  return (
    <LiveMapFrame live={live}>
      {status === 'SUCCESS' ? (
        <LiveMapCanvas
          center={DEFAULT_MAP_OPTIONS.center}
          zoom={11}
          locations={live.locations}
          activeFilters={live.filters}
          estadosConfig={live.states}
          onMarkerClick={live.open}
          style={{ flex: 1 }}
        />
      ) : (
        <MapLoadStatus status={status} />
      )}
    </LiveMapFrame>
  )
}
