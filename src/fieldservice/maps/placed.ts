import {
  coordinatesOf,
  isShown,
  type MapFilters,
  type MapLocationRecord,
} from '@/fieldservice/maps/mapRecord'
import type { Coordinates } from '@/shell/places/googleMaps'

export type Placed = {
  record: MapLocationRecord
  at: Coordinates
  /** Moves a marker aside, in pixels, where others stand at the very same place: nobody could press them. */
  aside?: string
}

/** What the map has to show, without what has no place. */
export function placed(
  locations: MapLocationRecord[],
  filters: MapFilters,
  first: 'english' | 'spanish',
): Placed[] {
  const crowds = new Map<string, number>()
  return locations.flatMap(record => {
    const at = isShown(record, filters) ? coordinatesOf(record, first) : undefined
    if (!at) return []
    const spot = `${at.lat} ${at.lng}`
    const before = crowds.get(spot) ?? 0
    crowds.set(spot, before + 1)
    return [{ record, at, aside: before ? asideOf(before) : undefined }]
  })
}

/** A spiral around the place, each marker as far from the others as it is wide. */
function asideOf(place: number): string {
  const [angle, distance] = [place * 2.4, 36 * Math.sqrt(place)]
  return `${Math.round(Math.cos(angle) * distance)}px ${Math.round(Math.sin(angle) * distance)}px`
}
