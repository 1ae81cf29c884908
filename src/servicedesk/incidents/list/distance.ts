/*
 * Chooses between the driving distance and the straight line and gives text, colour and hint for
 * it.
 */
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'
import type { DrivingDistance } from '@/servicedesk/incidents/list/useDrivingDistances'

type ShownDistance = { text: string; ink: string; hint: string }

/**
 * Must stay in ascending order, as the first band that fits wins. The limits are exclusive: 2 km
 * falls in the band below 5, and 15 km is past them all.
 */
const BANDS: [below: number, ink: string][] = [
  [2, 'text-success-ink'],
  [5, 'text-yellow-700 dark:text-yellow-400'],
  [15, 'text-orange-700 dark:text-orange-400'],
]

/** "🚗 1.5 km", or "📏" where only the straight line is known. */
export function shownDistance(
  { distancia_km }: Pick<IncidentRow, 'distancia_km'>,
  driving: DrivingDistance | undefined,
): ShownDistance | undefined {
  // Driving distances come in metres: 1500 becomes 1.5.
  const km = driving ? driving.distancia_metros / 1000 : distancia_km
  if (km === undefined || km === null) return undefined
  const time = driving?.duracion_texto ? ` (${driving.duracion_texto})` : ''
  return {
    text: `${driving ? '🚗' : '📏'} ${km.toFixed(1)} km`,
    ink: BANDS.find(([below]) => km < below)?.[1] ?? 'text-error-ink',
    hint: driving ? `Distancia en auto${time}` : 'Distancia en línea recta (aprox.)',
  }
}
