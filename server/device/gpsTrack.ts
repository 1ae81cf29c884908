/*
 * Takes one GPS point per request, checks it and stores it under the signed-in user. Points of one
 * trip are tied together by the session id the client sends.
 */
import { collection, type Stored } from '../core/records'
import { post } from '../core/routes'
import { date, max, min, number, optional, required, validate } from '../core/validation'

export type TrackPoint = Stored & {
  user_id: number
  latitude: number
  longitude: number
  accuracy?: number | null
  altitude?: number | null
  speed?: number | null
  heading?: number | null
  /** All points from one start of the tracking to its end. */
  tracking_session_id: string
  /**
   * Sent by the client with the point, so points that arrive late or out of order still carry
   * their own time.
   */
  tracked_at: string
}

export const trackPoints = collection<TrackPoint>('puntos_gps')

export default post('fieldservice.gps.track', { path: '/api/fieldservice/gps/track' }, ({ user }) => {
  // Position, session and time are required, and latitude and longitude must lie within ±90 and
  // ±180 degrees. The other readings may be absent.
  const point = validate({
    latitude: [required, number, min(-90), max(90)],
    longitude: [required, number, min(-180), max(180)],
    accuracy: [optional, number],
    altitude: [optional, number],
    speed: [optional, number],
    heading: [optional, number],
    tracking_session_id: [required, max(100)],
    tracked_at: [required, date],
  })
  // user_id comes last and from the visit, so the request can't set whose point it is.
  trackPoints.create({ ...point, user_id: user.id })
  return { success: true }
})
