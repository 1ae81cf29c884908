import { SYNCED_TABLES } from '../../src/offline/store/schema'
import { type Collection, collection, type Stored } from '../core/records'
import { notFound } from '../core/refusals'

type Row = Record<string, unknown>
export type SyncedRecord = Stored & { updated_at: string }

export type SyncSource = {
  records: Collection<SyncedRecord>
  /** The record under the names of the phone's table, and back. */
  toRow: (record: SyncedRecord) => Row
  toRecord: (row: Row) => Row
}

const sources = new Map<string, SyncSource>()

/**
 * Gives phones the same records as the screens: `syncTable('crm_contactos', { records: contacts })`.
 * Without it a table has records of its own, which only phones see.
 */
export function syncTable<T extends Stored>(
  table: string,
  source: {
    records: Collection<T>
    toRow?: (record: T & SyncedRecord) => Row
    toRecord?: (row: Row) => Row
  },
): void {
  const asItIs = (fields: Row) => fields
  sources.set(table, { toRow: asItIs, toRecord: asItIs, ...source } as unknown as SyncSource)
}

export function sourceOf(table: string): SyncSource {
  if (!SYNCED_TABLES.includes(table)) throw notFound()
  if (!sources.has(table)) syncTable(table, { records: collection<SyncedRecord>(table) })
  return sources.get(table)!
}
