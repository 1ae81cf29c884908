import { nowIso } from '../core/clock'
import { collection, type Stored } from '../core/records'

type Ledger = Stored & {
  table: string
  /** The records that were there when phones asked last. */
  present: number[]
  deleted: { id: number; at: string }[]
}

const ledgers = collection<Ledger>('offline_deletions')

/** What has been deleted since a time. Screens delete without telling, so each question looks for what is missing. */
export function deletedSince(table: string, records: readonly Stored[], since: string): number[] {
  const present = records.map(({ id }) => id)
  const ledger = ledgers.first({ table })
  if (!ledger) {
    ledgers.create({ table, present, deleted: [] })
    return []
  }
  const here = new Set(present)
  const missing = ledger.present.filter(id => !here.has(id))
  const deleted = [...ledger.deleted, ...missing.map(id => ({ id, at: nowIso() }))]
  if (missing.length || present.length !== ledger.present.length)
    ledgers.update(ledger.id, { present, deleted })
  return deleted.filter(({ id, at }) => at > since && !here.has(id)).map(({ id }) => id)
}
