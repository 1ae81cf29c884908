/*
 * Shows a calculated route as a map and a numbered list, with links that open it in Google Maps.
 * `routeParts` cuts the route into parts, and each becomes a card with its own stretch of the
 * stops. A single part has its link in the action bar at the foot; with several, each card carries
 * its own.
 */
import clsx from 'clsx'
import { Navigation } from 'lucide-react'
import type { Coordinates } from '@/shell/places/googleMaps'
import {
  legText,
  type OptimisedRoute,
  type RouteLeg,
  type RouteStop,
  routeParts,
} from '@/shell/places/optimisedRoute'
import { RouteMap } from '@/shell/places/RouteMap'
import { ActionBar } from '@/shell/visits/ActionBar'
import { buttonClass } from '@/ui/Button'

/** The visits in their best order: on the map, as a list that needs none, and on to the maps service. */
export function RouteResult({ route, origin }: { route: OptimisedRoute; origin: Coordinates }) {
  const { stops, legs } = route
  const parts = routeParts(origin, route)
  // Also what makes `parts[0]!` below sound: there is exactly one part then.
  const isWhole = parts.length === 1
  return (
    <>
      <div className="flex max-w-3xl flex-col gap-4">
        <RouteMap route={route} origin={origin} className="h-72 w-full rounded-md phone:h-96" />
        {parts.map(({ first, last, href }) => (
          <section key={first} aria-label={`Paradas ${first} a ${last}`} className="card">
            {!isWhole && (
              <div className="border-border border-b p-3">
                <MapsLink href={href}>{`Abrir paradas ${first} a ${last}`}</MapsLink>
              </div>
            )}
            <ol start={first} className="divide-y divide-border">
              {stops.slice(first - 1, last).map((stop, place) => {
                // `first` and `last` count from 1 and both belong to the part. With `first` 11,
                // the slice starts at position 10, so its third stop has place 2 and index 12, and
                // is shown as 13. Legs, numbers and the last stop's colour go by this index over
                // the whole route, not by the place within the card.
                const index = first - 1 + place
                return (
                  <Stop
                    key={`${stop.number}${index}`}
                    stop={stop}
                    index={index}
                    leg={legs?.[index]}
                    isLast={index === stops.length - 1}
                  />
                )
              })}
            </ol>
          </section>
        ))}
      </div>
      {isWhole && (
        <ActionBar>
          <MapsLink href={parts[0]!.href}>Abrir en Google Maps</MapsLink>
        </ActionBar>
      )}
    </>
  )
}

/**
 * Opens in a new tab, so the calculated route stays on this page.
 */
function MapsLink({ href, children }: { href: string; children: string }) {
  return (
    <a
      href={href}
      target="_blank"
      rel="noopener noreferrer"
      className={buttonClass({ className: 'max-phone:w-full' })}
    >
      <Navigation aria-hidden />
      {children}
    </a>
  )
}

type StopProps = { stop: RouteStop; index: number; leg?: RouteLeg; isLast: boolean }

/**
 * Without a name the stop goes by its number. The leg line is left out where the server sent no
 * legs, or none for this index.
 */
function Stop({ stop, index, leg, isLast }: StopProps) {
  return (
    <li className="flex gap-3 px-4 py-3">
      <span
        className={clsx(
          'grid size-7 shrink-0 place-items-center rounded-full font-semibold text-white text-xs tabular-nums',
          isLast ? 'bg-error-fill' : 'bg-info-fill',
        )}
      >
        {index + 1}
      </span>
      <div className="min-w-0">
        <p className="wrap-anywhere line-clamp-2 font-medium">{stop.name || stop.number}</p>
        <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{stop.direccion}</p>
        {leg && <p className="text-xs">{legText(leg, index)}</p>}
      </div>
    </li>
  )
}
