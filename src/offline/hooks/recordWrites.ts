import type { Page } from '@inertiajs/core'
import { flattenRow } from '@/offline/hooks/flatten'
import { sendWrite, WriteRefused } from '@/offline/hooks/sendWrite'
import { SYNC_STATUS } from '@/offline/store/constants'
import type { DatabaseManager } from '@/offline/store/databaseManager'
import { createOfflineId } from '@/offline/store/offlineId'
import type { OfflineRecord, OfflineTable, RowKey } from '@/offline/store/offlineTable'
import type { Row } from '@/offline/store/values'

export type Place = {
  db: DatabaseManager | null
  table: OfflineTable | undefined
  isOnline: boolean
  tenant: number | null
}

/** Kept on this device; the synchronisation sends it. */
export type Waiting = { offlineId: string; record: OfflineRecord }

/** The answering page, or nothing while the write waits in the request queue. */
export type Sent = { page: Page | undefined }

/**
 * With a connection the server hears of a write first and the local table follows its answer, so a refused write
 * leaves nothing behind. Without one the write is kept here; what can't be kept waits in the request queue.
 * Fails with the server's errors, or when the write is neither sent nor kept.
 */
export async function createRecord(place: Place, record: Row, url?: string): Promise<Waiting | Sent> {
  const { table, isOnline, tenant } = place
  const offlineId = createOfflineId()
  if (isOnline && url) {
    const page = await sendWrite('POST', url, record, offlineId)
    const created = page?.props.created as Row | undefined
    if (created?.id) {
      const stored = flattenRow({ ...record, ...created, empresa_id: created.empresa_id ?? tenant })
      await table?.cachePageRows([stored]).catch(() => 0)
    }
    return { page }
  }
  const local = { ...record, _offline_id: offlineId, empresa_id: tenant }
  const kept = await keep(place, table => table.create(local))
  if (kept) return { offlineId, record: kept }
  return { page: await queue('POST', url, record, offlineId) }
}

export async function updateRecord(place: Place, key: RowKey, changes: Row, url?: string): Promise<void> {
  const { table, isOnline } = place
  if (isOnline) {
    if (url) {
      await sendEarlierChanges(place, key)
      await sendWrite('PUT', url, changes, createOfflineId())
    }
    await table?.noteAccepted(key, changes).catch(() => undefined)
    return
  }
  if (!(await keep(place, table => table.update(key, changes))))
    await queue('PUT', url, changes, createOfflineId())
}

export async function removeRecord(place: Place, key: RowKey, url?: string): Promise<void> {
  const { table, isOnline } = place
  if (isOnline) {
    if (url) await sendWrite('DELETE', url, {}, createOfflineId())
    await table?.noteAccepted(key, { _deleted: 1, _sync_status: SYNC_STATUS.SYNCED }).catch(() => undefined)
    return
  }
  if (!(await keep(place, table => table.delete(key)))) await queue('DELETE', url, {}, createOfflineId())
}

/** Stores a change that waits for the connection. Gives nothing when that isn't possible. */
async function keep<Result>(
  { db, table }: Place,
  write: (table: OfflineTable) => Promise<Result>,
): Promise<Result | undefined> {
  if (!db || !table?.takesOfflineChanges) return undefined
  const kept = await write(table).catch(() => undefined)
  if (!kept) return undefined
  // Otherwise the browser may clear the database when the device runs full.
  void navigator.storage?.persist?.()
  db.changed()
  return kept
}

async function queue(method: 'POST' | 'PUT' | 'DELETE', url: string | undefined, data: Row, key: string) {
  if (!url) throw new WriteRefused({ offline: 'No se pudo guardar en este dispositivo' })
  return sendWrite(method, url, data, key)
}

/** In the order in which the person made them: otherwise the server would take the older for a conflict. */
async function sendEarlierChanges({ db, table }: Place, key: RowKey): Promise<void> {
  const row = await table?.findById(key).catch(() => null)
  if (row?._sync_status === SYNC_STATUS.PENDING) await db?.sync().catch(() => undefined)
}
