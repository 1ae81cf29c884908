/*
 * Hands a phone the records of one module and takes in what the phone wrote. Both reads go through
 * rowsSince, which without a time gives each table whole and with one gives only what changed,
 * came into view or left it. Writes ask changeable for the source first, so permission is settled
 * before a record is touched.
 */
import { MODULE_TABLES, type ModuleName } from '@/offline/store/schema'
import { nowIso } from '../core/clock'
import { notFound } from '../core/refusals'
import { json } from '../core/replies'
import { del, get, post, put } from '../core/routes'
import type { StaffUser } from '../core/staff'
import { movedSince } from './moves'
import { changeable, entered, maySee, type SyncedRecord, sourceOf } from './syncSources'

const BASE = '/api/offline-sync/{module}'

/** The phones' copies of the records: what changed there comes in, what changed here goes out. */
export default [
  get('offline-sync.initial', { path: `${BASE}/initial` }, ({ user, params }) =>
    rowsSince(user, params.module),
  ),

  get('offline-sync.changes', { path: `${BASE}/changes` }, ({ user, params, query }) =>
    rowsSince(user, params.module, query.since ? String(query.since) : undefined),
  ),

  post('offline-sync.store', { path: `${BASE}/{table}` }, ({ user, params, input }) => {
    const { records } = changeable(user, params.table!)
    const { id, updated_at } = records.create(entered(params.table!, input) as SyncedRecord)
    return json({ id, updated_at }, 201)
  }),

  put('offline-sync.update', { path: `${BASE}/{table}/{id}` }, ({ user, params, input, headers }) => {
    const { records, toRow } = changeable(user, params.table!)
    const known = records.findOrFail(params.id)
    const base = headers.get('X-Base-Updated-At')
    // A stored time later than the phone's base means the record changed in between: base 10:00
    // against 10:05 saves nothing and answers 409 with the server's row, while equal times go on
    // to the update.
    if (base && Date.parse(known.updated_at) > Date.parse(base)) {
      return json({ message: 'El registro cambió en el servidor.', server_version: toRow(known) }, 409)
    }
    const { updated_at } = records.update(known.id, entered(params.table!, input))
    return { updated_at }
  }),

  del('offline-sync.destroy', { path: `${BASE}/{table}/{id}` }, ({ user, params }) => {
    changeable(user, params.table!).records.remove(params.id!)
    return { success: true }
  }),
]

function rowsSince(user: StaffUser, module: string | undefined, since?: string) {
  const tables = MODULE_TABLES[module as ModuleName]
  if (!tables) throw notFound()
  const changes = tables.map(table => {
    const source = sourceOf(table)
    if (!maySee(user, source)) return [table, []] as const
    const all = source.records.all()
    const own = source.ownOf?.(user)
    // An empty own list stays empty; only undefined, for whoever sees everything, falls back to
    // all.
    const seen = own ?? all
    // A record can come into view or leave it without a newer updated_at, so the time comparison
    // alone would miss it.
    const { left, joined } = movedSince({ table, all, own, user }, since)
    const isNews = ({ id, updated_at }: SyncedRecord) =>
      !since || joined.has(id) || Date.parse(updated_at) > Date.parse(since)
    const gone = left.map(id => ({ id, _deleted: 1, updated_at: nowIso() }))
    return [table, [...seen.filter(isNews).map(source.toRow), ...gone]] as const
  })
  // Without a time the phone takes a table for complete, an empty one too.
  return Object.fromEntries(changes.filter(([, rows]) => !since || rows.length))
}
