import { nowIso } from '../core/clock'
import { collection, type Stored } from '../core/records'

type Move = { id: number; at: string }

type Ledger = Stored & {
  table: string
  /** Whose it is, for those who see a part of the table. */
  usuario_id?: number | null
  /** The records that were there when phones asked last. */
  present: number[]
  deleted: Move[]
  /** What came into somebody's sight as it was, such as the merchant of a new visit. */
  joined?: Move[]
}

const ledgers = collection<Ledger>('offline_deletions')

type Sight = {
  table: string
  all: readonly Stored[]
  /** What this person sees, where it isn't all. */
  own: readonly Stored[] | undefined
  user: Stored
}

const idsOf = (records: readonly Stored[]) => records.map(({ id }) => id)

/**
 * Which records somebody's phone has to drop since a time, and which it has to get although nobody changed them.
 * Screens delete and hand over without telling, so each question looks for what is missing.
 */
export function movedSince({ table, all, own, user }: Sight, since: string | undefined) {
  const ledgerOf = (usuario_id: number | null) =>
    ledgers.first(one => one.table === table && (one.usuario_id ?? null) === usuario_id)
  // Whoever sees all by now lacks what was hidden until then.
  const outgrown = own ? undefined : ledgerOf(user.id)
  if (outgrown) ledgers.remove(outgrown.id)

  const usuario_id = own ? user.id : null
  const present = idsOf(own ?? all)
  const ledger = ledgerOf(usuario_id)
  // A phone that has asked before may hold copies of all that there is.
  const known = ledger ?? { present: since ? idsOf(all) : present, deleted: [] }
  const [here, before] = [new Set(present), new Set(known.present)]
  const at = nowIso()
  const missing = known.present.filter(id => !here.has(id)).map(id => ({ id, at }))
  const added = present.filter(id => !before.has(id)).map(id => ({ id, at }))
  const deleted = [...known.deleted.filter(({ id }) => !here.has(id)), ...missing]
  const joined = own ? [...(ledger?.joined ?? []).filter(({ id }) => here.has(id)), ...added] : []
  if (!ledger) ledgers.create({ table, usuario_id, present, deleted, joined })
  else if (missing.length || added.length) ledgers.update(ledger.id, { present, deleted, joined })

  const newsOf = (moves: Move[]) => (since ? idsOf(moves.filter(move => move.at > since)) : [])
  return { left: newsOf(deleted), joined: new Set(outgrown ? present : newsOf(joined)) }
}
