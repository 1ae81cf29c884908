import { unflattenRow } from '@/offline/hooks/flatten'
import type { Where } from '@/offline/store/conditions'
import { SYNC_STATUS } from '@/offline/store/constants'
import type { OfflineRecord, OfflineTable } from '@/offline/store/offlineTable'

export type LocalQuery = {
  where: Where
  orderBy: Record<string, 'ASC' | 'DESC'>
  /** So many of those that were sent; the unsent ones are few and all needed. */
  limit: number
}

type LocalRows = { rows: OfflineRecord[]; hasMore: boolean }

/** What waits to be sent. Rows that were deleted here, or no longer belong in the list, are marked as deleted. */
export async function readUnsent(
  table: OfflineTable,
  { where, orderBy }: LocalQuery,
): Promise<OfflineRecord[]> {
  const isUnsent = { _sync_status: { $ne: SYNC_STATUS.SYNCED } }
  const all = await table.find({ where: isUnsent, orderBy, includeDeleted: true })
  if (all.length === 0) return []
  const fitting = await table.find({
    where: { ...where, ...isUnsent },
    columns: ['_offline_id'],
    includeDeleted: true,
  })
  const keys = new Set(fitting.map(row => row._offline_id))
  return all.map(row => unflattenRow(keys.has(row._offline_id) ? row : { ...row, _deleted: 1 }))
}

/** The list as this device knows it: its first rows, and whatever waits. */
export async function readKnown(table: OfflineTable, query: LocalQuery): Promise<LocalRows> {
  const { where, orderBy, limit } = query
  const [unsent, found] = await Promise.all([
    readUnsent(table, query),
    table.find({
      where: { ...where, _deleted: { $isNullOr: 0 } },
      orderBy,
      limit: limit + 1,
      includeDeleted: true,
    }),
  ])
  const page = found.slice(0, limit).map(unflattenRow)
  const shown = new Set(page.map(row => row._offline_id))
  return {
    rows: [...page, ...unsent.filter(row => !shown.has(row._offline_id))],
    hasMore: found.length > limit,
  }
}
