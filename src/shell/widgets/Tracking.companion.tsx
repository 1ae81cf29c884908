import { usePage } from '@inertiajs/react'
import type { SharedPageProps } from '@/lib/page'
import { GpsTracker } from '@/shell/widgets/GpsTracker'

/** The server says with every page whether the signed-in user is tracked. */
export default function Tracking() {
  const { auth, gpsTracking } = usePage<SharedPageProps>().props
  return <GpsTracker user={auth?.user ?? null} trackingEnabled={gpsTracking} />
}
