/*
 * Shows the merchant on an embedded map and links to two navigation applications. The map needs
 * both a key and a connection; the links beneath are drawn without either. showRoute switches the
 * directions on and off and asks findPosition for a starting point when none is held. The address
 * of the map is built again from position and mode at each render.
 */
import { Navigation, Route } from 'lucide-react'
import { useState } from 'react'
import { readPosition } from '@/lib/device/position'
import { phoneShell } from '@/lib/device/shell'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { buildMapsLink } from '@/servicedesk/model/incidenteFormatters'
import { urlMapaEmbebido, urlWaze } from '@/servicedesk/technician/routeLinks'
import { MapFrame } from '@/shell/visits/MapFrame'
import type { Coordinates } from '@/shell/visits/positionWithin'
import { type TravelMode, TravelModeSelect } from '@/shell/visits/TravelModeSelect'
import { Button, buttonClass } from '@/ui/Button'
import { appToast, toast } from '@/ui/toast'

type RouteViewProps = {
  incidente: IncidentRecord
  /**
   * Without a key the text says that there is no map here, whatever the connection; the offline
   * text appears only when there is a key.
   */
  mapsKey?: string | null
  /** The address that Waze gets. */
  waze?: string
}

/** Where the merchant is and how to get there. Drivers go on in the navigation application. */
export function RouteView({ incidente, mapsKey, waze = urlWaze(incidente) }: RouteViewProps) {
  const { isOnline } = useNetworkInfo()
  const [showsDirections, setShowsDirections] = useState(false)
  const [mode, setMode] = useState<TravelMode>('driving')
  // Stays after the directions are hidden, so showing them again needs no new reading. After a
  // failure it is still undefined, and the next press tries again.
  const [position, setPosition] = useState<Coordinates>()

  const showRoute = async () => {
    // The same button hides the directions, which needs no position.
    if (showsDirections) return setShowsDirections(false)
    // Only where neither the phone shell nor the browser can give a position is the reading
    // skipped. The directions open all the same, without a starting point.
    if (!position && !phoneShell() && !('geolocation' in navigator)) {
      appToast.warning('GPS no disponible en este dispositivo')
      return setShowsDirections(true)
    }
    // A position that is already known wins, and findPosition isn't called.
    const found = position ?? (await findPosition())
    setPosition(found)
    setShowsDirections(true)
    if (found) appToast.success('Mostrando ruta desde tu ubicación')
    else appToast.warning('GPS no disponible. La ruta puede no ser precisa.')
  }

  return (
    <section className="card overflow-hidden" aria-label="Ruta al comercio">
      {!(mapsKey && isOnline) && (
        <p className="px-4 pt-3 text-muted-foreground">
          {mapsKey ? 'Sin conexión no hay mapa.' : 'El mapa no está disponible aquí.'}
        </p>
      )}
      {mapsKey && isOnline && (
        <>
          <MapFrame
            address={urlMapaEmbebido(incidente, {
              key: mapsKey,
              directions: showsDirections ? { from: position, mode } : undefined,
            })}
          />
          <div className="flex gap-2 px-4 pt-3">
            <Button variant="outline" className="flex-1" onClick={showRoute}>
              <Route aria-hidden />
              {showsDirections ? 'Ver solo el lugar' : 'Ruta desde mi ubicación'}
            </Button>
            {showsDirections && <TravelModeSelect value={mode} onChange={setMode} />}
          </div>
        </>
      )}
      <div className="grid grid-cols-2 gap-2 p-4 pt-3">
        <NavigationLink href={waze}>Waze</NavigationLink>
        <NavigationLink href={buildMapsLink(incidente, true)}>Google Maps</NavigationLink>
      </div>
    </section>
  )
}

/**
 * Resolves to undefined when no position can be had, so showRoute needs no error handling for
 * that. The times are milliseconds: 8 seconds to answer, and a reading up to 60 seconds old will
 * do.
 */
async function findPosition(): Promise<Coordinates | undefined> {
  toast.info('Obteniendo tu ubicación...', { duration: 2000 })
  const answer = await readPosition({ enableHighAccuracy: true, timeout: 8000, maximumAge: 60_000 })
  if (!('position' in answer)) return undefined
  const { latitude, longitude } = answer.position
  // Compares with null instead of testing for truth, because 0 is a valid coordinate on the
  // equator or the prime meridian.
  return latitude === null || longitude === null ? undefined : { latitud: latitude, longitud: longitude }
}

function NavigationLink({ href, children }: { href: string; children: string }) {
  return (
    <a href={href} target="_blank" rel="noopener noreferrer" className={buttonClass({ variant: 'outline' })}>
      <Navigation aria-hidden />
      {children}
    </a>
  )
}
