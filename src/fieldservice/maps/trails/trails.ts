/*
 * Turns location records into what the trails map draws: one coloured line for each person, and
 * the view to open with. fixesByUser groups and sorts the usable positions, and buildTrails makes
 * lines of them. initialViewBySpread goes over the raw records by itself, with a stricter test for
 * places. The given records are left unchanged.
 */
import { coordinatesOf, type MapFilters, type MapLocationRecord } from '@/fieldservice/maps/mapRecord'
import type { Coordinates } from '@/shell/places/googleMaps'

export type Trail = { userId: string; points: [lat: number, lng: number][]; color: string }

export const TRAIL_COLORS = [
  '#ef4444',
  '#f97316',
  '#f59e0b',
  '#eab308',
  '#84cc16',
  '#22c55e',
  '#10b981',
  '#14b8a6',
  '#06b6d4',
  '#0ea5e9',
  '#3b82f6',
  '#6366f1',
  '#8b5cf6',
  '#a855f7',
  '#d946ef',
  '#ec4899',
  '#f43f5e',
]

/**
 * The same person keeps the same colour between calls. With 17 colours, user 20 gets index 3 and
 * so shares it with user 3.
 */
export const trailColour = (userId: number): string => TRAIL_COLORS[userId % TRAIL_COLORS.length]!

export type Fix = { at: number; point: [lat: number, lng: number]; record: MapLocationRecord }

/** Everybody's positions, oldest first. Those without two numbers would take the map down. */
export function fixesByUser(locations: MapLocationRecord[]): Map<number, Fix[]> {
  const users = new Map<number, Fix[]>()
  for (const record of locations) {
    // An id of 0 is skipped like a missing one.
    if (record.tipo_ubicacion !== 'usuario' || !record.user_id) continue
    const place = coordinatesOf(record)
    if (!place) continue
    // A missing or unreadable time parses to NaN, which would upset the sorting below; as 0 it
    // goes before later fixes.
    const fix: Fix = { at: Date.parse(record.tracked_at ?? '') || 0, point: [place.lat, place.lng], record }
    const fixes = users.get(record.user_id)
    if (fixes) fixes.push(fix)
    else users.set(record.user_id, [fix])
  }
  for (const fixes of users.values()) fixes.sort((one, other) => one.at - other.at)
  // A Map iterates in order of insertion, so it is rebuilt to run by ascending user id, whatever
  // order the records came in.
  return new Map([...users].sort(([one], [other]) => one - other))
}

/** The way of each person through his positions; one alone makes no way. */
export function buildTrails(locations: MapLocationRecord[], isOn: boolean): Trail[] {
  if (!isOn) return []
  return [...fixesByUser(locations)].flatMap(([userId, fixes]) =>
    fixes.length < 2
      ? []
      : [{ userId: String(userId), points: fixes.map(({ point }) => point), color: trailColour(userId) }],
  )
}

type View = { center: Coordinates; zoom: number }

/**
 * Widest first, because the first limit that is exceeded wins. The limits themselves don't count
 * as exceeded: a spread of exactly 0.1 gets zoom 14, not 12.
 */
const ZOOMS = [
  [0.5, 10],
  [0.1, 12],
  [0.05, 14],
] as const
const NEAR = 15

/** Where the map opens: the wider people are spread, the farther away. */
export function initialViewBySpread(locations: MapLocationRecord[], filters: MapFilters, usual: View): View {
  // Inverted bounds, so that the first place sets all four. If none is found, south stays above
  // north, and the usual view is returned.
  let [south, north, west, east] = [Infinity, -Infinity, Infinity, -Infinity]
  for (const record of filters.usuarios === true ? locations : []) {
    const place = record.tipo_ubicacion === 'usuario' ? coordinatesOf(record) : undefined
    // Devices without a fix report zero.
    if (!place?.lat || !place.lng) continue
    south = Math.min(south, place.lat)
    north = Math.max(north, place.lat)
    west = Math.min(west, place.lng)
    east = Math.max(east, place.lng)
  }
  if (south > north) return usual
  // In degrees, the larger of both directions. Latitudes 10 to 10.2 and longitudes 20 to 20.05
  // give about 0.2, hence zoom 12; a single place gives 0 and falls through to NEAR.
  const spread = Math.max(north - south, east - west)
  return {
    center: { lat: (north + south) / 2, lng: (east + west) / 2 },
    zoom: ZOOMS.find(([limit]) => spread > limit)?.[1] ?? NEAR,
  }
}
