/*
 * Keeps position reports going while tracking is on, a user is there and the permission was given.
 * Two effects work in a chain: the first finds out about the permission and stores the answer in
 * `access`, the second starts tracking when that says 'granted'. The banner offers another way to
 * the same state, by asking for the permission again.
 */
import { MapPinOff } from 'lucide-react'
import { useEffect, useState } from 'react'
import { TRACKING_OPTIONS, trackPosition } from '@/lib/device/gpsTracking'
import { useGeolocation } from '@/lib/device/useGeolocation'
import type { AuthUser } from '@/lib/page'
import { FootNotice } from '@/shell/frame/Floating'
import { Button } from '@/ui/Button'

type GpsTrackerProps = { user: AuthUser | null; trackingEnabled?: boolean }

/** Reports where a technician is while tracking is on. Shows itself only when the permission is missing. */
export function GpsTracker({ user, trackingEnabled = false }: GpsTrackerProps) {
  const { permissionStatus, checkPermissions, requestPermissions, getCurrentPosition, isNative } =
    useGeolocation(TRACKING_OPTIONS)
  // While 'unknown', tracking doesn't run.
  const [access, setAccess] = useState<'unknown' | 'granted' | 'missing'>('unknown')
  const [dismissed, setDismissed] = useState(false)
  const wanted = trackingEnabled && user !== null
  const userId = user?.id

  // Each new answer also undoes an earlier dismissal, so a permission found missing again is shown
  // again.
  const settle = (granted: boolean) => {
    setAccess(granted ? 'granted' : 'missing')
    setDismissed(false)
  }

  useEffect(() => {
    if (!wanted) return
    // An answer that comes after the flag or the user changed belongs to the old run and must not
    // set `access` for the new one.
    let current = true
    const askForAccess = async () => {
      const known = await checkPermissions()
      // The person is asked only while undecided; a known 'granted' or 'denied' is taken as it is.
      const state = known === 'prompt' ? await requestPermissions() : known
      if (current) settle(state === 'granted')
    }
    void askForAccess()
    return () => {
      current = false
      // When only the flag goes off, the user id stays the same, so this change of `access` is
      // what makes the effect below stop tracking.
      setAccess('unknown')
    }
  }, [wanted, userId])

  useEffect(() => {
    // What `trackPosition` returns becomes the effect's cleanup, run when the access or the user
    // changes and on unmount.
    if (access === 'granted') return trackPosition(userId, getCurrentPosition)
  }, [access, userId])

  const blocked = access === 'missing' || permissionStatus === 'denied'
  if (!wanted || !blocked || dismissed) return null
  return (
    <PermissionBanner
      text={
        isNative
          ? 'La app necesita acceso a tu ubicación para el tracking GPS. Por favor, activa los permisos en la configuración.'
          : 'Habilita los permisos de ubicación en tu navegador para usar el tracking GPS.'
      }
      onAllow={async () => {
        // A refusal changes nothing here, so the banner stays. A yes sets `access`, which starts
        // the tracking effect.
        if ((await requestPermissions()) === 'granted') settle(true)
      }}
      onClose={() => setDismissed(true)}
    />
  )
}

type PermissionBannerProps = { text: string; onAllow: () => void; onClose: () => void }

function PermissionBanner({ text, onAllow, onClose }: PermissionBannerProps) {
  return (
    <FootNotice>
      <section
        aria-labelledby="gps-permission"
        className="flex flex-wrap items-center gap-x-4 gap-y-2 text-warning-ink"
      >
        <div className="flex min-w-0 flex-1 basis-72 gap-3">
          <MapPinOff className="mt-0.5 size-5 shrink-0" aria-hidden />
          <div className="min-w-0">
            <h3 id="gps-permission" className="font-semibold">
              Permisos de ubicación
            </h3>
            <p>{text}</p>
          </div>
        </div>
        <div className="flex gap-2 max-phone:w-full max-phone:[&>*]:flex-1">
          <Button onClick={onAllow}>Permitir</Button>
          <Button variant="outline" onClick={onClose}>
            Cerrar
          </Button>
        </div>
      </section>
    </FootNotice>
  )
}
