/*
 * Reads the conflicting records from the device's tables and settles them on request. A change in
 * the conflict total, or a database that becomes ready, starts a new read; after a settlement the
 * list is read again before `db.changed()` is called. While the database isn't ready nothing is
 * read, and `isLoading` keeps its initial true.
 */
import { useEffect, useState } from 'react'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { useSyncStatus } from '@/offline/hooks/useSyncStatus'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import type { OfflineRecord } from '@/offline/store/offlineTable'
import { SYNCED_TABLES } from '@/offline/store/schema'
import { toast } from '@/ui/toast'

export type Conflict = { table: string; record: OfflineRecord }

/** Whose values the record keeps. */
export type Resolution = 'local' | 'server'

/** The records that were changed here and on the server, and the way to settle them. */
export function useConflicts() {
  const { db, isReady } = useOfflineDatabase()
  const { totalConflicts } = useSyncStatus()
  const [conflicts, setConflicts] = useState<Conflict[]>([])
  const [isLoading, setLoading] = useState(true)
  // The `_offline_id` of the record being settled; undefined when there is none.
  const [resolving, setResolving] = useState<string>()

  const load = async () => {
    if (!db || !isReady) return
    setLoading(true)
    try {
      setConflicts(await readConflicts(db))
    } catch {
      toast.error('Error al cargar conflictos')
    } finally {
      setLoading(false)
    }
  }
  useEffect(() => {
    void load()
  }, [db, isReady, totalConflicts])

  const resolve = async ({ table, record }: Conflict, resolution: Resolution) => {
    const key = record._offline_id
    // A record without `_offline_id` can't be addressed, so nothing happens to it.
    if (!db || !key) return
    setResolving(key)
    try {
      if (resolution === 'local') await db.table(table).resolveConflictKeepLocal(key)
      else await db.table(table).resolveConflictUseServer(key, record._server_version)
      // `load` handles its own errors, so a failed read after a settlement isn't reported as a
      // failed settlement.
      toast.success(RESOLVED[resolution])
      await load()
      db.changed()
    } catch {
      toast.error('Error al resolver el conflicto')
    } finally {
      setResolving(undefined)
    }
  }

  return { conflicts, totalConflicts, isLoading, load, resolving, resolve }
}

const RESOLVED: Record<Resolution, string> = {
  local: 'Conflicto resuelto: se conservaron los cambios locales',
  server: 'Conflicto resuelto: se usó la versión del servidor',
}

/** A table that can't be read doesn't hide the others. */
async function readConflicts(db: DatabaseManager): Promise<Conflict[]> {
  const { conflicts } = await db.getSyncStatus()
  const found: Conflict[] = []
  // Tables with a count of 0 or none are skipped, and the result follows the order of
  // SYNCED_TABLES.
  for (const table of SYNCED_TABLES.filter(name => conflicts[name])) {
    const records = await db
      .table(table)
      .getConflicts()
      .catch(() => [])
    found.push(...records.map(record => ({ table, record })))
  }
  return found
}
