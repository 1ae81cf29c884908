/*
 * Fills the maps with demo data: a week of track points for two users and GPS settings for two
 * roles. For each step in time, placeAfter works out a position between the stops of the user's
 * round, and the loop stores it as a track point. The settings are made just for roles that exist.
 */
import { now } from '../../core/clock'
import { dayIn, momentOf } from '../../core/days'
import { roles } from '../../core/staff'
import { trackPoints } from '../../device/gpsTrack'
import { gpsConfigs } from './tracking'

type Place = [lat: number, lng: number]

const OFFICE: Place = [-33.4372, -70.6506]
const ROUNDS: Record<number, Place[]> = {
  5: [OFFICE, [-33.4243, -70.6112], [-33.4547, -70.5957], [-33.4489, -70.6301]],
  6: [OFFICE, [-33.4853, -70.7468], [-33.4471, -70.7899], [-33.4561, -70.6982]],
}
const DAYS = 7
const EVERY_MS = 20 * 60_000
/**
 * A round that begins at 09:00 is over by 17:30, within the work hours set below.
 */
const WORK_MS = 8.5 * 3_600_000

/** Two technicians on their way through a week; today's round ends now, whatever the hour. */
export default function demo() {
  for (const [user, places] of Object.entries(ROUNDS)) {
    // Runs from -6 to 0, which makes seven days with today as the last.
    for (let day = 1 - DAYS; day <= 0; day++) {
      // Today's round takes 170 minutes and is placed backwards from now, so no point lies in the
      // future. At 14:00 it begins at 11:06, and its ninth and last point falls at 13:46.
      const begin = day === 0 ? now() - 4 * 60_000 - WORK_MS / 3 : Date.parse(momentOf(dayIn(day), '09:00'))
      const length = day === 0 ? WORK_MS / 3 : WORK_MS
      for (let passed = 0; passed <= length; passed += EVERY_MS) {
        // Passes the share of the round's own length, so today's shorter round still heads for the
        // last stop.
        const [latitude, longitude] = placeAfter(places, passed / length, day)
        trackPoints.create({
          user_id: Number(user),
          latitude,
          longitude,
          accuracy: 8 + ((passed / EVERY_MS) % 5) * 4,
          speed: passed % (3 * EVERY_MS) ? 9.2 : 0,
          tracking_session_id: `demo_${user}_${day}`,
          tracked_at: new Date(begin + passed).toISOString(),
        })
      }
    }
  }
  for (const [name, enabled] of [
    ['Técnico', true],
    ['Coordinador', false],
  ] as const) {
    const role = roles.first({ name })
    if (!role) continue
    gpsConfigs.create({
      role_id: role.id,
      enabled,
      interval_minutes: 15,
      work_hours_only: enabled,
      work_start: '09:00',
      work_end: '18:00',
      work_days: [1, 2, 3, 4, 5],
      geofence_enabled: enabled,
      geofence_lat: OFFICE[0],
      geofence_lng: OFFICE[1],
      geofence_radius_meters: 500,
    })
  }
}

/** Where the round has come to after a share of its time, a little beside the way of other days. */
function placeAfter(places: Place[], share: number, day: number): Place {
  const along = share * (places.length - 1)
  // At a share of 1, four places give along = 3; the limit keeps that on leg 2, which ends at the
  // last place, instead of reaching past the list. A share of 0.5 gives 1.5, halfway along leg 1.
  // At least two places are needed.
  const leg = Math.min(Math.floor(along), places.length - 2)
  const [from, to] = [places[leg]!, places[leg + 1]!]
  const aside = Math.sin(along * 3 + day) * 0.004
  return [
    from[0] + (to[0] - from[0]) * (along - leg) + aside,
    from[1] + (to[1] - from[1]) * (along - leg) - aside,
  ]
}
