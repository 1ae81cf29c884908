/*
 * Gathers what waits from three sources, the local database, the request queue and input not yet
 * sent, and adds it up into one state. That state feeds both the button and the panel, so the two
 * can't disagree. Synchronising by hand runs the queue, then the database, then reads the figures
 * anew.
 */
import { usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import { SyncStatusButton } from '@/offline/connection/SyncStatusButton'
import { sendWaiting, useIsSending } from '@/offline/connection/sendWaiting'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { useSyncStatus } from '@/offline/hooks/useSyncStatus'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { useUnsentInput } from '@/offline/typed/keptInput'
import { keptAt } from '@/offline/worker/copyOnScreen'
import { onDemand } from '@/ui/onDemand'
import { Popover } from '@/ui/Popover'

/**
 * Shared by `onDemand` and the early fetch below, so both ask for the same module and opening the
 * panel can use what was fetched.
 */
const loadDetails = () => import('@/offline/connection/SyncDetails').then(file => file.default)
const SyncDetails = onDemand(loadDetails)

/** The connection is gone by the time somebody wants to know what waits. */
const FETCH_AFTER = 3000

/** What waits on this device, always in sight, and the way to send it. */
export function SyncStatusPopover() {
  const { db, isReady } = useOfflineDatabase()
  const { isOnline } = useNetworkInfo()
  const { totalConflicts, totalPending, lastSync, refresh, ...status } = useSyncStatus()
  const requests = useQueuedRequests()
  const unsent = useUnsentInput()
  const copyTime = keptAt(usePage())
  const isSending = useIsSending()
  useEffect(() => {
    // Only a head start, so a failure is dropped. A change of `isOnline` starts the wait again,
    // which gives a fetch that failed offline another try.
    const timer = setTimeout(() => loadDetails().catch(() => undefined), FETCH_AFTER)
    return () => clearTimeout(timer)
  }, [isOnline])
  // Has to stay below the hooks, which React needs in the same order at each render. Waiting work
  // shows the button even without a ready database.
  if (!isReady && requests.length + unsent === 0) return null

  // Busy if either the queue or the database is. One record, one request and no unsent input make
  // `pending` 2.
  const state = {
    isOnline,
    isSyncing: isSending || status.isSyncing,
    isFailing: status.isFailing,
    conflicts: totalConflicts,
    pending: totalPending + requests.length + unsent,
  }
  const synchronise = async () => {
    await sendWaiting()
    // A failing database is swallowed so that `refresh` still runs; without a database the step is
    // skipped.
    await db?.sync().catch(() => undefined)
    await refresh()
  }
  return (
    <Popover className="min-h-44 w-72 max-phone:w-80" trigger={<SyncStatusButton {...state} />}>
      <SyncDetails
        {...state}
        lastSync={lastSync}
        copyTime={copyTime}
        requests={requests}
        onSynchronise={synchronise}
      />
    </Popover>
  )
}
