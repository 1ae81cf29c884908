/*
 * Works out how far a trip is: the server's route service is asked first, and any failure leads to
 * the straight line over the globe. The hook runs this for a component and stores each result
 * together with the trip it was measured for. That pairing decides whether a distance may still be
 * shown.
 */
import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import type { Coordinates } from '@/shell/places/googleMaps'

export type TripDistance = {
  kilometres: number
  /** Unknown for a straight line. */
  minutes: number | null
  /** Who worked it out: the route service's name for itself, or "haversine". */
  source: string
}

type RouteReply = { distancia_km: number; duracion_minutos?: number | null; fuente?: string }

/** Without the route service the straight line has to do. */
export async function measureTrip(
  from: Coordinates,
  to: Coordinates,
  usesHighway: boolean,
  signal?: AbortSignal,
): Promise<TripDistance> {
  try {
    const reply = await call<RouteReply>('POST', route('api.routes.compute'), {
      signal,
      // The report waits for it.
      timeout: 10_000,
      body: {
        origin_lat: from.lat,
        origin_lng: from.lng,
        dest_lat: to.lat,
        dest_lng: to.lng,
        mode: 'driving',
        avoid_highways: !usesHighway,
      },
    })
    const { distancia_km, duracion_minutos, fuente } = reply
    return { kilometres: distancia_km, minutes: duracion_minutos ?? null, source: fuente || 'google' }
  } catch {
    // A cancelled request ends here too and still gives a distance, so callers who cancel have to
    // check their signal, as the hook does.
    return { kilometres: straightLine(from, to), minutes: null, source: 'haversine' }
  }
}

const EARTH_RADIUS_KM = 6371

/**
 * The haversine formula, rounded to 10 metres: one degree of latitude gives 111.19 km.
 */
function straightLine(from: Coordinates, to: Coordinates): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180
  const half = (angle: number) => Math.sin(radians(angle) / 2) ** 2
  const chord =
    half(to.lat - from.lat) +
    Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * half(to.lng - from.lng)
  return Math.round(2 * EARTH_RADIUS_KM * Math.asin(Math.sqrt(chord)) * 100) / 100
}

/** The distance between two places once both are known, measured anew when the trip changes. */
export function useTripDistance(from: Coordinates | null, to: Coordinates | null, usesHighway: boolean) {
  const [measured, setMeasured] = useState<{ trip: string; distance: TripDistance } | null>(null)
  // As text, equal coordinates in new objects are the same trip and cause no new request.
  const trip = from && to ? JSON.stringify([from, to, usesHighway]) : null

  useEffect(() => {
    if (!trip) return
    const question = new AbortController()
    const [start, end, highway] = JSON.parse(trip) as [Coordinates, Coordinates, boolean]
    void measureTrip(start, end, highway, question.signal).then(distance => {
      if (!question.signal.aborted) setMeasured({ trip, distance })
    })
    return () => question.abort()
  }, [trip])

  // When the trip changes, the old distance disappears in that same render, before the effect has
  // run. With one place unknown there is neither a distance nor a measuring.
  const isMeasured = trip !== null && measured?.trip === trip
  return { distance: isMeasured ? measured.distance : null, isMeasuring: trip !== null && !isMeasured }
}
