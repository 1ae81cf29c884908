import { useEffect, useEffectEvent, useState } from 'react'
import { useUser } from '@/lib/useUser'
import { flattenRow, unflattenRow } from '@/offline/hooks/flatten'
import { type LocalQuery, readKnown, readUnsent } from '@/offline/hooks/localRows'
import { shownRows } from '@/offline/hooks/mergeRows'
import { createRecord, removeRecord, updateRecord } from '@/offline/hooks/recordWrites'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { useSameRows } from '@/offline/hooks/useSameRows'
import { isConfidential } from '@/offline/queue/confidential'
import type { Where } from '@/offline/store/conditions'
import { SYNC_STATUS } from '@/offline/store/constants'
import type { OfflineRecord, RowKey } from '@/offline/store/offlineTable'
import type { Row } from '@/offline/store/values'
import { useOnlineStatus } from '@/offline/useOnlineStatus'

export type CollectionOptions = {
  /** The field that identifies a server row. */
  primaryKey?: string
  /** Leaves out rows of other companies. */
  enterpriseFilter?: boolean
  /** Keeps the server's rows for the time without a connection. */
  autoSync?: boolean
  sortField?: string
  sortOrder?: 'ASC' | 'DESC'
  /** What the rows known here have to fulfil to be in this list: `{ estado: 'abierto', prioridad: ['alta', 'media'] }`. */
  where?: Where
  /** What the server sent is the whole list: nothing else that is known here joins it. */
  isWhole?: boolean
  /** So many rows known here are shown at first, and as many more with each `showMore`. */
  pageSize?: number
}

type List = {
  /** The server rows that `rows` was made for. */
  server: Row[] | undefined
  local: OfflineRecord[]
  rows: OfflineRecord[]
  hasMore: boolean
}

/**
 * A list of server rows that also works without a connection: it shows what was changed here and not sent yet,
 * and keeps what the server sent for later. The list stands before the local database is open.
 */
export function useOfflineCollection<Fields extends object = Row>(
  tableName: string,
  serverRows?: Fields[],
  {
    primaryKey = 'id',
    enterpriseFilter = true,
    autoSync = true,
    sortField = 'id',
    sortOrder = 'DESC',
    where = {},
    isWhole = false,
    pageSize = 200,
  }: CollectionOptions = {},
) {
  const user = useUser()
  const tenant = user?.empresa?.id ?? user?.id_empresa_pertenece ?? null
  const { db, isReady: isDbReady } = useOfflineDatabase()
  const { isOnline } = useOnlineStatus()
  const server = useSameRows(serverRows) as Row[] | undefined
  const [list, setList] = useState<List>({
    server,
    local: [],
    rows: (server ?? []) as OfflineRecord[],
    hasMore: false,
  })
  const [pages, setPages] = useState(1)
  const [loading, setLoading] = useState(true)
  const [error, setError] = useState<unknown>(null)
  const table = isDbReady ? db?.table(tableName) : undefined

  const merge = (local: OfflineRecord[]) => shownRows(local, server, { isOnline, primaryKey, isWhole })
  // Rows of a new page show at once, joined by what was unsent a moment ago.
  const rows = list.server === server ? list.rows : merge(list.local)
  const change = (edit: (rows: OfflineRecord[]) => OfflineRecord[]) =>
    setList({ ...list, server, rows: edit(rows) })

  const query: LocalQuery = {
    where: { ...where, ...(enterpriseFilter && tenant && { empresa_id: { $isNullOr: tenant } }) },
    orderBy: { [sortField]: sortOrder },
    limit: pages * pageSize,
  }

  const load = async (isLeft = () => false) => {
    if (!table) return setLoading(false)
    setLoading(true)
    setError(null)
    try {
      if (isOnline && autoSync && server?.length && !isConfidential()) {
        const cached = server.map(row => flattenRow({ ...row, empresa_id: row.empresa_id ?? tenant }))
        await table.cachePageRows(cached, primaryKey).catch(() => 0)
      }
      const onlyUnsent = server !== undefined && (isOnline || isWhole)
      const { rows: local, hasMore } = onlyUnsent
        ? { rows: await readUnsent(table, query), hasMore: false }
        : await readKnown(table, query)
      if (!isLeft()) setList({ server, local, rows: merge(local), hasMore })
    } catch (failure) {
      if (!isLeft()) setError(failure)
    }
    if (!isLeft()) setLoading(false)
  }

  /** What has been sent meanwhile stays in its place and loses its mark. */
  const followSync = async () => {
    const unsent = list.rows.filter(row => row._sync_status && row._sync_status !== SYNC_STATUS.SYNCED)
    if (!table || !unsent.length) return
    const found = await table.find({ where: { _offline_id: unsent.map(row => row._offline_id) } })
    const copies = new Map(found.map(row => [row._offline_id, unflattenRow(row)]))
    setList(shown => ({ ...shown, rows: shown.rows.map(row => copies.get(row._offline_id) ?? row) }))
  }

  const reload = useEffectEvent(load)
  const follow = useEffectEvent(followSync)
  useEffect(() => {
    let left = false
    void reload(() => left)
    return () => {
      left = true
    }
  }, [table, isOnline, server, primaryKey, autoSync, isWhole, JSON.stringify(query)])
  useEffect(() => {
    const stops = [
      db?.onChange(by => by === 'another tab' && reload()),
      db?.syncEngine?.on('syncComplete', () => follow()),
    ]
    return () => {
      for (const stop of stops) stop?.()
    }
  }, [db])

  const place = { db, table, isOnline, tenant }
  const has = (key: RowKey) => (row: OfflineRecord) => row.id === key || row._offline_id === key
  return {
    data: rows as (Fields & OfflineRecord)[],
    loading,
    error,
    isOnline,
    isOffline: !isOnline,
    isDbReady,
    /** This device knows further rows, which `showMore` adds. */
    hasMore: list.hasMore,
    showMore: () => setPages(pages + 1),
    hasLocalChanges: rows.some(row => row._sync_status === SYNC_STATUS.PENDING),

    /** Without `url`, or without a connection, the record waits here until it is synchronised. */
    create: async (record: Row, url?: string) => {
      const outcome = await createRecord(place, record, url)
      if ('record' in outcome) change(rows => [outcome.record, ...rows])
      return outcome
    },
    /** With a connection and without `url` the caller sends the change itself. */
    update: async (key: RowKey, changes: Row, url?: string) => {
      await updateRecord(place, key, changes, url)
      if (isOnline && url) return
      const state = isOnline ? {} : { _sync_status: SYNC_STATUS.PENDING }
      change(rows => rows.map(row => (has(key)(row) ? { ...row, ...changes, ...state } : row)))
    },
    remove: async (key: RowKey, url?: string) => {
      await removeRecord(place, key, url)
      if (!isOnline || !url) change(rows => rows.filter(row => !has(key)(row)))
    },
    /** Shows what is known here, without the server's rows. */
    refresh: async () => {
      if (!table) return
      setLoading(true)
      try {
        const { rows: local, hasMore } = await readKnown(table, query)
        setList({ server, local, rows: local.filter(row => !row._deleted), hasMore })
      } catch (failure) {
        setError(failure)
      }
      setLoading(false)
    },
    getPending: async () => (await table?.getPending().catch(() => [])) ?? [],
  }
}
