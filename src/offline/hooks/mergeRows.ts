import { SYNC_STATUS } from '@/offline/store/constants'
import type { OfflineRecord } from '@/offline/store/offlineTable'
import type { Row } from '@/offline/store/values'

type Local = OfflineRecord

/** The server's rows with what was changed here, then the rows that only this device has. */
function mergeRows(local: Local[], server: Row[], primaryKey = 'id'): Local[] {
  if (!server.length) return local
  if (!local.length) return server as Local[]
  const keyOf = (row: Row) => row[primaryKey] || row._offline_id
  const byKey = new Map(local.map(row => [keyOf(row), row]))
  const serverKeys = new Set(server.map(row => row[primaryKey]))
  const shown = server.map(row => {
    const copy = byKey.get(row[primaryKey])
    return copy?._sync_status === SYNC_STATUS.PENDING ? copy : { ...row, _sync_status: SYNC_STATUS.SYNCED }
  })
  return [...shown, ...local.filter(row => !serverKeys.has(keyOf(row)) && !row._deleted)]
}

/**
 * What a list shows. The server knows best which records belong on a page it has just sent: only unsent rows join
 * them. Without a connection everything that is known here does. Nothing that was deleted here comes back.
 */
export function shownRows(
  local: Local[],
  server: Row[] | undefined,
  { isOnline, primaryKey, isWhole = false }: { isOnline: boolean; primaryKey: string; isWhole?: boolean },
): Local[] {
  const deleted = new Set(local.filter(row => row._deleted).map(row => row[primaryKey]))
  const alive = local.filter(row => !row._deleted)
  if (!server) return alive
  const sent = new Set(server.map(row => row[primaryKey]))
  const mayJoin = (row: Local) =>
    (!isOnline || row._sync_status === SYNC_STATUS.PENDING) && (!isWhole || sent.has(row[primaryKey]))
  const joining = alive.filter(mayJoin)
  return mergeRows(
    joining,
    server.filter(row => !deleted.has(row[primaryKey])),
    primaryKey,
  )
}
