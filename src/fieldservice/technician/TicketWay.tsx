/*
 * Shows where a ticket's site is: an embedded map with its name and address, a button that turns
 * the map into a route from the device's position, a link that hands the way to outside
 * navigation, and the access details when there are any. The component keeps just the starting
 * point and the travel mode, and ticketMap builds the frame's address from both, so a change to
 * either redraws the map. Without an address there is neither map nor button nor link; without a
 * connection or a maps key the link still remains.
 */
import { usePage } from '@inertiajs/react'
import { Navigation, Route } from 'lucide-react'
import { useState } from 'react'
import { destinationOf } from '@/fieldservice/model/place'
import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { SiteAccess, type SiteAccessInfo } from '@/fieldservice/technician/SiteAccess'
import { ticketMap, wayToTicket } from '@/fieldservice/technician/ticketMap'
import { placeName } from '@/fieldservice/technician/ticketTexts'
import type { SharedPageProps } from '@/lib/page'
import { useBusy } from '@/shell/forms/useBusy'
import type { Coordinates } from '@/shell/places/googleMaps'
import { MapFrame } from '@/shell/visits/MapFrame'
import { positionWithin } from '@/shell/visits/positionWithin'
import { type TravelMode, TravelModeSelect } from '@/shell/visits/TravelModeSelect'
import { Button, buttonClass } from '@/ui/Button'
import { appToast } from '@/ui/toast'

/**
 * Ten seconds in milliseconds, the time positionWithin gets to find the device before toggle gives
 * up with a warning.
 */
const PATIENCE_MS = 10_000

type TicketWayProps = { ticket: FieldServiceTicketRecord; access?: SiteAccessInfo; isOnline: boolean }

/** Where the site is, how to get there, and how to get in. */
export function TicketWay({ ticket, access, isOnline }: TicketWayProps) {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  // Doubles as the switch between the two views: undefined shows the place, a position shows the
  // route from it.
  const [from, setFrom] = useState<Coordinates>()
  // Outlives the route: hiding it clears only the starting point, so the next route opens with the
  // mode chosen last.
  const [mode, setMode] = useState<TravelMode>('driving')
  const locating = useBusy()
  const address = destinationOf(ticket)

  const toggle = async () => {
    // With a route on show the press just goes back to the place, without asking the device for
    // its position.
    if (from) return setFrom(undefined)
    const found = await positionWithin(PATIENCE_MS)
    if (found) setFrom({ lat: found.latitud, lng: found.longitud })
    else appToast.warning('No se pudo obtener tu ubicación')
  }

  return (
    <section className="card overflow-hidden" aria-label="Ubicación">
      {isOnline && googleMapsApiKey && address && (
        <MapFrame
          title="Mapa del lugar"
          address={ticketMap(ticket, { key: googleMapsApiKey, directions: from && { from, mode } })}
        />
      )}
      <div className="flex flex-col gap-3 p-4">
        <div>
          <h3 className="wrap-anywhere font-semibold text-base">{placeName(ticket)}</h3>
          <p className="wrap-anywhere text-muted-foreground">{address || 'Sin dirección'}</p>
          {!googleMapsApiKey && (
            <p className="text-muted-foreground text-xs">El mapa no está disponible aquí.</p>
          )}
        </div>
        {address && (
          <div className="flex flex-wrap gap-2">
            {isOnline && googleMapsApiKey && (
              <Button
                variant="outline"
                className="flex-1"
                disabled={locating.busy}
                aria-busy={locating.busy}
                onClick={() => locating.run(toggle)}
              >
                <Route aria-hidden />
                {from ? 'Ver solo el lugar' : 'Ruta desde mi ubicación'}
              </Button>
            )}
            {from && <TravelModeSelect value={mode} onChange={setMode} />}
            <a
              href={wayToTicket(ticket)}
              target="_blank"
              rel="noopener noreferrer"
              className={buttonClass({ variant: 'outline', className: 'flex-1' })}
            >
              <Navigation aria-hidden />
              Cómo llegar
            </a>
          </div>
        )}
        {access && <SiteAccess access={access} visit={ticket.fecha_agendada} />}
      </div>
    </section>
  )
}
