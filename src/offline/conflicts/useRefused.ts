/*
 * Collects the refused records from the tables with pending changes, and lets a person correct or
 * discard each; both ways then try a sync and read again.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { useSyncStatus } from '@/offline/hooks/useSyncStatus'
import type { OfflineRecord } from '@/offline/store/offlineTable'
import { SYNCED_TABLES } from '@/offline/store/schema'
import type { Row } from '@/offline/store/values'

export type Refused = { table: string; record: OfflineRecord }

/** The changes made here that the server didn't take, and what their person may do about them. */
export function useRefused() {
  const { db, isReady } = useOfflineDatabase()
  const { pending, lastSync } = useSyncStatus()
  const [refused, setRefused] = useState<Refused[]>([])
  // As text, the counts are compared by content, so a new object with equal counts doesn't start
  // another read.
  const waiting = JSON.stringify(pending)

  const load = useEffectEvent(async () => {
    if (!db || !isReady) return
    const tables = SYNCED_TABLES.filter(name => pending[name])
    // One table that fails rejects them all; the effect swallows that, and the previous list
    // stays.
    const found = await Promise.all(
      tables.map(async table => {
        const records = await db.table(table).getRefused()
        return records.map(record => ({ table, record }))
      }),
    )
    setRefused(found.flat())
  })
  useEffect(() => {
    load().catch(() => undefined)
  }, [db, isReady, waiting, lastSync])

  // A failure of `work` reaches the caller and skips the rest, while a failed sync is ignored and
  // the list is still read.
  const settle = async (work: Promise<unknown>) => {
    await work
    db?.changed()
    await db?.sync().catch(() => undefined)
    await load()
  }
  return {
    refused,
    correct: ({ table, record }: Refused, changes: Row) =>
      settle(db!.table(table).update(record._offline_id!, changes)),
    discard: ({ table, record }: Refused) => settle(db!.table(table).discardChanges(record._offline_id!)),
  }
}
