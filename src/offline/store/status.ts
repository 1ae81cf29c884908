/*
 * Counts unsent and conflicting rows, per table and in total. `countUnsent` asks SQLite which of
 * the synced tables exist, lets `countTable` write a SELECT for each, runs them joined as one
 * statement and splits the resulting rows by state.
 */
import type { BaseAdapter } from './baseAdapter'
import { UNSENT } from './conditions'
import { SYNC_STATUS } from './constants'
import { SYNCED_TABLES, WITH_DELETION_MARK } from './schema'
import { quoteName } from './values'

export type UnsentRows = {
  /** Table name to rows, for tables that have any. */
  pending: Record<string, number>
  conflicts: Record<string, number>
  totalPending: number
  totalConflicts: number
}

/**
 * One shared object, handed out as it is, so callers must not change it.
 */
export const NOTHING_UNSENT: UnsentRows = { pending: {}, conflicts: {}, totalPending: 0, totalConflicts: 0 }

/** One statement for all tables: the figures stand in the top bar of every page. */
export async function countUnsent(adapter: BaseAdapter): Promise<UnsentRows> {
  const tables = await adapter.execute(`SELECT name FROM sqlite_master WHERE type = 'table'`)
  // A single missing table would make the whole joined statement fail.
  const existing = new Set(tables.map(table => table.name))
  const counts = SYNCED_TABLES.filter(table => existing.has(table)).map(countTable)
  if (!counts.length) return NOTHING_UNSENT
  const rows = (await adapter.execute(counts.join(' UNION ALL '))) as {
    name: string
    state: string
    total: number
  }[]
  const of = (state: string) => rows.filter(row => row.state === state)
  const byTable = (state: string) => Object.fromEntries(of(state).map(row => [row.name, row.total]))
  const sum = (state: string) => of(state).reduce((total, row) => total + row.total, 0)
  return {
    pending: byTable(SYNC_STATUS.PENDING),
    conflicts: byTable(SYNC_STATUS.CONFLICT),
    totalPending: sum(SYNC_STATUS.PENDING),
    totalConflicts: sum(SYNC_STATUS.CONFLICT),
  }
}

function countTable(table: string): string {
  // Tables without this filter count their deleted rows too.
  const alive = WITH_DELETION_MARK.includes(table) ? ' AND "_deleted" = 0' : ''
  // Grouping yields no row for a table without matches, which keeps zeros out of `pending` and
  // `conflicts`.
  return `SELECT '${table}' AS name, "_sync_status" AS state, COUNT(*) AS total FROM ${quoteName(table)} WHERE ${UNSENT}${alive} GROUP BY "_sync_status"`
}
