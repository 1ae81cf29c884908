/*
 * Renders the distance of one incident as a placeholder while it is being worked out, as coloured
 * text, or as a dash when no distance is known.
 */
import clsx from 'clsx'
import { shownDistance } from '@/servicedesk/incidents/list/distance'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { DrivingDistance } from '@/servicedesk/incidents/list/useDrivingDistances'

type DistanceCellProps = { incidente: IncidentRow; driving?: DrivingDistance; isComputing: boolean }

export function DistanceCell({ incidente, driving, isComputing }: DistanceCellProps) {
  // A driving distance that has arrived shows even while others are still computing; once
  // computing ends without one, the straight line takes its place.
  if (isComputing && !driving) {
    return <span className="animate-pulse text-muted-foreground">🚗 Calculando...</span>
  }
  const distance = shownDistance(incidente, driving)
  if (!distance) return <span className="text-muted-foreground">-</span>
  return (
    <span title={distance.hint} className={clsx('whitespace-nowrap font-bold tabular-nums', distance.ink)}>
      {distance.text}
    </span>
  )
}
