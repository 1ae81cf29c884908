/*
 * Shows the merchant on a map with a link for directions, and can switch the map to a route from
 * the technician's position. The embedded map and the route button need a connection, and the
 * route also needs a maps key; the outside link stays in place offline.
 */
import { Navigation, Route } from 'lucide-react'
import { useState } from 'react'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { urlRutaEmbebida } from '@/servicedesk/technician/routeLinks'
import { ticketPosition } from '@/servicedesk/technician/ticket/ticketPosition'
import { mapOf, wayTo } from '@/servicedesk/technician/ticket/ticketTexts'
import { MapFrame } from '@/shell/visits/MapFrame'
import type { Coordinates } from '@/shell/visits/positionWithin'
import { type TravelMode, TravelModeSelect } from '@/shell/visits/TravelModeSelect'
import { Button, buttonClass } from '@/ui/Button'

type TicketRouteProps = { address: string; mapsKey?: string | null }

/** Where the merchant is and how to get there. */
export function TicketRoute({ address, mapsKey }: TicketRouteProps) {
  const { isOnline } = useNetworkInfo()
  // Undefined means the plain map. An object means the route, even if its from is undefined
  // because no position was found, so test way itself and not way.from.
  const [way, setWay] = useState<{ from: Coordinates | undefined }>()
  const [mode, setMode] = useState<TravelMode>('driving')
  // Stands after the hooks, which React needs to run in the same order on each render, even if the
  // address becomes empty.
  if (!address) return null

  // The position is looked up when the route is switched on, not when the page opens. Switching
  // off discards it, so the next press locates the device afresh. The chosen travel mode survives
  // both.
  const toggle = async () => setWay(way ? undefined : { from: await ticketPosition() })
  return (
    <section className="card overflow-hidden" aria-label="Ruta al comercio">
      {isOnline && (
        <MapFrame
          address={
            way && mapsKey
              ? urlRutaEmbebida(`${address}, Chile`, { key: mapsKey, mode, ...way })
              : mapOf(address)
          }
        />
      )}
      <div className="flex flex-wrap gap-2 p-4 pt-3">
        {mapsKey && isOnline && (
          <Button variant="outline" className="flex-1" onClick={toggle}>
            <Route aria-hidden />
            {way ? 'Ver solo el lugar' : 'Ruta desde mi ubicación'}
          </Button>
        )}
        {way && <TravelModeSelect value={mode} onChange={setMode} />}
        <a
          href={wayTo(address)}
          target="_blank"
          rel="noopener noreferrer"
          className={buttonClass({ variant: 'outline', className: 'flex-1' })}
        >
          <Navigation aria-hidden />
          Cómo llegar
        </a>
      </div>
    </section>
  )
}
