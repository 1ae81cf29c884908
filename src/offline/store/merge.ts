import { ensureColumns, type SqlRunner } from './columns'
import { SYNC_STATUS } from './constants'
import { fetchRows, type RowsRequest } from './fetchRows'
import { ownCreation, UNANSWERED } from './ownCreation'
import { isNewer, saysTheSame } from './sameness'
import { isModuleTable } from './schema'
import {
  encodeValue,
  nameList,
  placeholders,
  quoteName,
  type Row,
  type SqlValue,
  type Statement,
} from './values'

/** Small enough to leave others room between two steps, also on an old phone. */
const ROWS_A_STEP = 500

/** So many new rows change which index leads to a list soonest. */
const WORTH_ANALYSING = 1000

const BOOKKEEPING = ['_offline_id', '_sync_status', '_server_updated_at', '_updated_at_local']

export type Pull = RowsRequest & {
  /** Whose pull time to store; an initial load leaves the times alone, and rows with unsent changes too. */
  module?: string
  /** The reply holds everything there is, and not only what changed. */
  isComplete?: boolean
}

export type MergeStep = {
  inserted: number
  updated: number
  conflicts: { table: string; id: unknown }[]
}

const NOTHING: MergeStep = { inserted: 0, updated: 0, conflicts: [] }

type LocalCopy = {
  id: number
  _offline_id: string
  _sync_status: string | null
  _server_updated_at: string | null
  _deleted: number | null
  _unconfirmed: string | null
  _created_offline: number | null
}

/** Fetches rows of the server and takes them into the local tables, a step at a time. */
export async function* mergePull(pull: Pull, db: SqlRunner): AsyncGenerator<MergeStep> {
  const { tables, pulledAt } = await fetchRows(pull)
  yield NOTHING
  let complete = true
  let written = 0
  for (const [table, rows] of Object.entries(tables)) {
    if (!Array.isArray(rows) || !isModuleTable(table)) continue
    const began = new Date().toISOString()
    try {
      for (let start = 0; start < rows.length; start += ROWS_A_STEP) {
        const step = await mergeRows(db, table, rows.slice(start, start + ROWS_A_STEP), pull, began)
        written += step.inserted + step.updated
        yield step
      }
      if (pull.isComplete) await db.executeTransaction([removeLeftovers(table, began)])
    } catch (error) {
      if (!pull.module) throw error
      complete = false
    }
  }
  if (written >= WORTH_ANALYSING) await db.execute('ANALYZE').catch(() => undefined)
  // A pull time past a row that wasn't written would lose that row for good.
  if (complete && pull.module) await db.executeTransaction([storePullTime(pull.module, pulledAt)])
}

export const pullTimeKey = (module: string) => `last_sync_${module}`

const storePullTime = (module: string, pulledAt: string): Statement => ({
  sql: 'INSERT OR REPLACE INTO "_settings" ("key", "value", "updated_at") VALUES (?, ?, ?)',
  params: [pullTimeKey(module), pulledAt, pulledAt],
})

/** Deletions are told only to those who knew the record at their last pull. Rows that screens cached stay. */
const removeLeftovers = (table: string, began: string): Statement => ({
  sql: `DELETE FROM ${quoteName(table)}
    WHERE "_sync_status" = ? AND "_known_fields" IS NULL AND "_updated_at_local" < ?`,
  params: [SYNC_STATUS.SYNCED, began],
})

async function mergeRows(
  db: SqlRunner,
  table: string,
  rows: Row[],
  pull: Pull,
  began: string,
): Promise<MergeStep> {
  const fields = fieldsOf(rows)
  await ensureColumns(db, table, fields)
  const copies = await localCopies(db, table, rows)
  const isNew = (row: Row) => !copies.has(Number(row.id)) && !row._deleted
  const unanswered = rows.some(isNew)
    ? await db.execute(`SELECT * FROM ${quoteName(table)} WHERE ${UNANSWERED}`)
    : []
  const time = new Date().toISOString()
  // A clock that is set back meanwhile would make these rows older than the pull that brings them.
  const now = time < began ? began : time
  const name = quoteName(table)
  const columns = [...fields, ...BOOKKEEPING]
  const write = `INSERT OR REPLACE INTO ${name} (${nameList(columns)}) VALUES (${placeholders(columns)})`

  const step: MergeStep = { inserted: 0, updated: 0, conflicts: [] }
  const statements: Statement[] = []
  for (const row of rows) {
    const id = Number(row.id)
    if (!id) continue
    const own = isNew(row) && ownCreation(row, unanswered)
    if (own) {
      statements.push({
        sql: `UPDATE ${name} SET "id" = ?, "_created_offline" = 1, "_server_updated_at" = ? WHERE "_offline_id" = ?`,
        params: [id, encodeValue(row.updated_at), own],
      })
      continue
    }
    const copy = copies.get(id)
    const key = copy?._offline_id ?? String(row._offline_id ?? `server_${id}`)
    switch (judge(row, copy)) {
      case 'write': {
        const params: SqlValue[] = fields.map(field => encodeValue(row[field]))
        params.push(key, SYNC_STATUS.SYNCED, encodeValue(row.updated_at ?? now), now)
        statements.push({ sql: write, params })
        if (copy) step.updated++
        else step.inserted++
        break
      }
      case 'remove':
        statements.push({ sql: `DELETE FROM ${name} WHERE "_offline_id" = ?`, params: [key] })
        step.updated++
        break
      case 'ownWrite':
        statements.push({
          sql: `UPDATE ${name} SET "_server_updated_at" = ?, "_unconfirmed" = NULL WHERE "_offline_id" = ?`,
          params: [encodeValue(row.updated_at), key],
        })
        break
      case 'conflict':
        if (!pull.module) break
        statements.push({
          sql: `UPDATE ${name} SET "_sync_status" = ?, "_server_version" = ?, "_created_offline" = ?, "_unconfirmed" = NULL, "_updated_at_local" = ? WHERE "_offline_id" = ?`,
          params: row._deleted
            ? [SYNC_STATUS.CONFLICT, null, 1, now, key]
            : [SYNC_STATUS.CONFLICT, JSON.stringify(row), 0, now, key],
        })
        step.conflicts.push({ table, id })
        break
      case 'leave':
        break
    }
  }
  if (statements.length) await db.executeTransaction(statements)
  return step
}

type Judgement = 'write' | 'remove' | 'ownWrite' | 'conflict' | 'leave'

function judge(row: Row, copy: LocalCopy | undefined): Judgement {
  const deletedThere = Boolean(row._deleted)
  if (!copy) return deletedThere ? 'leave' : 'write'
  if ((copy._sync_status ?? SYNC_STATUS.SYNCED) === SYNC_STATUS.SYNCED)
    return deletedThere ? 'remove' : 'write'
  // Its creation waits for its answer.
  if (copy._created_offline && copy._unconfirmed) return 'leave'
  // A deletion made here still has to be sent, whatever the server changed meanwhile.
  if (copy._sync_status !== SYNC_STATUS.PENDING || copy._deleted) return 'leave'
  if (!isNewer(row.updated_at, copy._server_updated_at)) return 'leave'
  if (copy._unconfirmed && saysTheSame(row, JSON.parse(copy._unconfirmed).body)) return 'ownWrite'
  return 'conflict'
}

async function localCopies(db: SqlRunner, table: string, rows: Row[]): Promise<Map<number, LocalCopy>> {
  const ids = rows.map(row => Number(row.id))
  const copies = await db.execute(
    `SELECT "id", "_offline_id", "_sync_status", "_server_updated_at", "_deleted", "_unconfirmed", "_created_offline"
     FROM ${quoteName(table)} WHERE "id" IN (${placeholders(ids)})`,
    ids,
  )
  return new Map((copies as LocalCopy[]).map(copy => [copy.id, copy]))
}

/** The server's own fields: nothing that comes in may touch the bookkeeping of this device. */
function fieldsOf(rows: Row[]): string[] {
  const names = new Set<string>()
  for (const row of rows) for (const name in row) names.add(name)
  return [...names].filter(name => !name.startsWith('_'))
}
