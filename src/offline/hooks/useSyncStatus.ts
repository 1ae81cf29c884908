/*
 * Keeps the synchronisation figures in state and derives two flags from their totals. They are
 * read on mount, after a change in the database, after a completed synchronisation and when the
 * connection comes or goes. The start and the failure of a synchronisation only switch
 * `isSyncing`.
 */
import { use, useEffect, useState } from 'react'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import type { SyncStatusSnapshot } from '@/offline/store/syncEngine'

type SyncStatus = SyncStatusSnapshot & {
  refresh: () => Promise<void>
  hasPendingChanges: boolean
  hasConflicts: boolean
}

/** What waits to be sent and what needs a decision, kept current over every synchronisation. */
export function useSyncStatus(): SyncStatus {
  const db = use(OfflineDatabaseContext)
  const [snapshot, setSnapshot] = useState<SyncStatusSnapshot>(() => ({
    pending: {},
    conflicts: {},
    totalPending: 0,
    totalConflicts: 0,
    lastSync: null,
    isSyncing: false,
    isOnline: navigator.onLine,
  }))

  const refresh = async () => {
    // The tab that has the database at the moment shows the figures; asking would take it away.
    if (db?.adapter?.isLent) return
    // A failed read gives undefined, and the figures shown before stay.
    const current = await db?.getSyncStatus().catch(() => undefined)
    if (current) setSnapshot(current)
  }

  useEffect(() => {
    if (!db) return
    void refresh()
    // Builds on the latest snapshot; the one this closure sees belongs to the rendering in which
    // the effect ran.
    const running = (isSyncing: boolean) => setSnapshot(current => ({ ...current, isSyncing }))
    const stops = [
      db.onChange(refresh),
      db.syncEngine?.on('syncStart', () => running(true)),
      db.syncEngine?.on('syncComplete', refresh),
      db.syncEngine?.on('syncError', () => running(false)),
    ]
    addEventListener('online', refresh)
    addEventListener('offline', refresh)
    return () => {
      // Without a sync engine some entries are undefined.
      for (const stop of stops) stop?.()
      removeEventListener('online', refresh)
      removeEventListener('offline', refresh)
    }
  }, [db])

  return {
    ...snapshot,
    refresh,
    hasPendingChanges: snapshot.totalPending > 0,
    hasConflicts: snapshot.totalConflicts > 0,
  }
}
