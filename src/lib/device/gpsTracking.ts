import type { GeoPosition } from '@/lib/device/position'
import { request } from '@/lib/http'

const EVERY_MS = 600_000
const FRESH_MS = 30_000

/** A fix may be as old as the time between two of them; a fresh one is asked for where that is too old. */
export const TRACKING_OPTIONS = { enableHighAccuracy: true, timeout: 30_000, maximumAge: EVERY_MS }

type ReadFix = (options?: PositionOptions) => Promise<GeoPosition | null>

/** Reports the position now and every ten minutes, all under one session, until it is stopped. */
export function trackPosition(userId: number | undefined, readFix: ReadFix): () => void {
  const sessionId = `gps_session_${Date.now()}_${userId ?? 'anonymous'}`
  let stopped = false

  const report = async () => {
    const fix = await readFreshFix(readFix)
    if (fix && !stopped) await send(fix, sessionId)
  }
  void report()
  const timer = setInterval(report, EVERY_MS)

  return () => {
    stopped = true
    clearInterval(timer)
  }
}

/** Every second answer comes out of the device's memory, where it is just young enough to be given again. */
async function readFreshFix(readFix: ReadFix): Promise<GeoPosition | null> {
  const fix = await readFix()
  if (!fix || isFresh(fix)) return fix
  const second = await readFix({ maximumAge: 0 })
  return second && isFresh(second) ? second : null
}

const isFresh = ({ timestamp }: GeoPosition) => timestamp !== null && Date.now() - timestamp < FRESH_MS

/** A lost report is not worth a retry: the next one follows. */
async function send(
  { latitude, longitude, accuracy, altitude, speed, heading }: GeoPosition,
  sessionId: string,
) {
  const body = {
    latitude,
    longitude,
    accuracy,
    altitude,
    speed,
    heading,
    tracking_session_id: sessionId,
    tracked_at: new Date().toISOString(),
  }
  await request('POST', '/api/fieldservice/gps/track', { body }).catch(() => {})
}
