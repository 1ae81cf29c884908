/*
 * Gives a component the database from the context, along with whether it is ready, whether the
 * browser has a connection and the failure if the readiness check was rejected. One effect for
 * each database asks for readiness and follows the connection events of the window; its cleanup
 * ends both.
 */
import { use, useEffect, useState } from 'react'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import type { OfflineTable } from '@/offline/store/offlineTable'
import type { SyncOutcome } from '@/offline/store/syncEngine'

type OfflineDatabase = {
  db: DatabaseManager | null
  isReady: boolean
  isOnline: boolean
  error: unknown
  table: (name: string) => OfflineTable | undefined
  sync: () => Promise<SyncOutcome | undefined>
}

export function useOfflineDatabase(): OfflineDatabase {
  const db = use(OfflineDatabaseContext)
  const [isReady, setIsReady] = useState(false)
  const [error, setError] = useState<unknown>(null)
  const [isOnline, setIsOnline] = useState(() => navigator.onLine)

  useEffect(() => {
    setIsReady(false)
    if (!db) return
    // An answer that comes after unmounting or after a change of database is dropped: `left ||`
    // stops before any state is set.
    let left = false
    db.isReady().then(
      ready => left || setIsReady(ready),
      failure => left || setError(failure),
    )
    const follow = () => setIsOnline(navigator.onLine)
    // The connection may have changed between the first rendering and this effect, while nothing
    // was listening.
    follow()
    addEventListener('online', follow)
    addEventListener('offline', follow)
    return () => {
      left = true
      removeEventListener('online', follow)
      removeEventListener('offline', follow)
    }
  }, [db])

  return {
    db,
    isReady,
    isOnline,
    error,
    table: name => db?.table(name),
    sync: async () => db?.sync(),
  }
}
