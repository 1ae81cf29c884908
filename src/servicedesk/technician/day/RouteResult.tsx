/*
 * Shows a calculated route twice, as a map and as a numbered list. Both read the same route
 * object, and the list follows the order of its stops without sorting them again.
 */
import clsx from 'clsx'
import type { Coordinates } from '@/accounts/places/googleMaps'
import { legText, type OptimisedRoute } from '@/accounts/places/optimisedRoute'
import { RouteMap } from '@/accounts/places/RouteMap'

/** The visits in their best order: on the map, and as a list that needs none. */
export function RouteResult({ route, origin }: { route: OptimisedRoute; origin: Coordinates }) {
  // Stops and legs belong together by position, and a stop without a leg simply lacks that line.
  // The last stop has the error colour: of three, 1 and 2 are bg-info and 3 is bg-error, while a
  // single stop is also the last one. The index in the key keeps two stops with the same number
  // apart.
  const { stops, legs } = route
  return (
    <div className="flex max-w-3xl flex-col gap-4">
      <RouteMap route={route} origin={origin} className="h-72 w-full rounded-md phone:h-96" />
      <ol aria-label="Paradas" className="card divide-y divide-border">
        {stops.map((stop, index) => (
          <li key={`${stop.number}${index}`} className="flex gap-3 px-4 py-3">
            <span
              className={clsx(
                'grid size-7 shrink-0 place-items-center rounded-full font-semibold text-white text-xs tabular-nums',
                index === stops.length - 1 ? 'bg-error' : 'bg-info',
              )}
            >
              {index + 1}
            </span>
            <div className="min-w-0">
              <p className="wrap-anywhere line-clamp-2 font-medium">{stop.name || stop.number}</p>
              <p className="wrap-anywhere line-clamp-2 text-muted-foreground">{stop.direccion}</p>
              {legs?.[index] && <p className="text-xs">{legText(legs[index], index)}</p>}
            </div>
          </li>
        ))}
      </ol>
    </div>
  )
}
