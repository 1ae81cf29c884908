/*
 * Shows the server's record where there is one, and otherwise the copy kept on the device. A
 * server record that arrives online is also flattened into the local table; without one, and only
 * offline, the table is asked for the id. Both wait until the database is ready, because there is
 * no table before that.
 */
import { useEffect, useState } from 'react'
import { flattenRow, unflattenRow } from '@/offline/hooks/flatten'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { isConfidential } from '@/offline/queue/confidential'
import { SYNC_STATUS } from '@/offline/store/constants'
import type { OfflineRecord, RowKey } from '@/offline/store/offlineTable'
import type { Row } from '@/offline/store/values'
import { useOnlineStatus } from '@/offline/useOnlineStatus'

/** One record of the server, or what this device knows of it while there is no connection. */
export function useOfflineRecord<Fields extends object = Row>(
  tableName: string,
  id: RowKey | null | undefined,
  serverRecord?: Fields | null,
) {
  const { db, isReady } = useOfflineDatabase()
  const { isOnline } = useOnlineStatus()
  // The id stays beside the record so that a copy read for one id never shows under another: after
  // a change from 'a' to 'b', `local.id` is still 'a' and counts as no record.
  const [local, setLocal] = useState<{ id: RowKey; record: OfflineRecord } | null>(null)
  const [isReading, setIsReading] = useState(true)
  const [error, setError] = useState<unknown>(null)
  const table = isReady ? db?.table(tableName) : undefined

  useEffect(() => {
    if (!table || !id) return
    let left = false
    if (serverRecord) {
      // A failed write is swallowed, since the page has its record already.
      if (isOnline && !isConfidential())
        void table.cachePageRows([flattenRow(serverRecord as Row)]).catch(() => 0)
      return
    }
    if (isOnline) return
    setIsReading(true)
    table
      .findById(id)
      .then(
        found => !left && found && setLocal({ id, record: unflattenRow(found) }),
        failure => !left && setError(failure),
      )
      .finally(() => !left && setIsReading(false))
    return () => {
      left = true
    }
  }, [table, isOnline, serverRecord, id])

  const record = (serverRecord ?? (local?.id === id ? local?.record : null) ?? null) as
    | (Fields & OfflineRecord)
    | null
  return {
    record,
    loading: !record && isReading,
    error,
    isOnline,
    isOffline: !isOnline,
    hasLocalChanges: record?._sync_status === SYNC_STATUS.PENDING,
  }
}
