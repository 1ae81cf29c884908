import clsx from 'clsx'
import { WifiOff } from 'lucide-react'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'

/** The frame moves down by this much, so that what waits to be sent stays in sight. */
const ROOM = ':root { --banner: calc(1.75rem + env(safe-area-inset-top)); --inset-top: 0px }'

export function OfflineBanner() {
  const { isOffline } = useNetworkInfo()
  if (!isOffline) return null
  return (
    <div className="h-(--banner)">
      <style>{ROOM}</style>
      <div
        role="status"
        className={clsx(
          'fixed inset-x-0 top-0 z-50 flex h-(--banner) items-center justify-center gap-2 px-4 pt-[env(safe-area-inset-top)] font-medium text-white text-xs',
          // White is hard to read on the plain tone.
          'bg-[color-mix(in_srgb,var(--color-warning),black_15%)] dark:bg-[color-mix(in_srgb,var(--color-warning),black_45%)]',
        )}
      >
        <WifiOff className="size-4 shrink-0" aria-hidden />
        Sin conexión - Trabajando en modo offline
      </div>
    </div>
  )
}
