import { MODULE_TABLES, type ModuleName } from '../../src/offline/store/schema'
import { nowIso } from '../core/clock'
import type { Visit } from '../core/context'
import { notFound } from '../core/refusals'
import { json } from '../core/replies'
import { del, get, post, put } from '../core/routes'
import { deletedSince } from './deletions'
import { type SyncedRecord, type SyncSource, sourceOf } from './syncSources'

const BASE = '/api/offline-sync/{module}'

/** The phones' copies of the records: what changed there comes in, what changed here goes out. */
export default [
  get('offline-sync.initial', { path: `${BASE}/initial` }, ({ params }) => rowsSince(params.module)),

  get('offline-sync.changes', { path: `${BASE}/changes` }, ({ params, query }) =>
    rowsSince(params.module, query.since ? String(query.since) : undefined),
  ),

  post('offline-sync.store', { path: `${BASE}/{table}` }, visit => {
    const source = sourceOf(visit.params.table!)
    const { id, updated_at } = source.records.create(entered(visit, source) as SyncedRecord)
    return json({ id, updated_at }, 201)
  }),

  put('offline-sync.update', { path: `${BASE}/{table}/{id}` }, visit => {
    const source = sourceOf(visit.params.table!)
    const known = source.records.findOrFail(visit.params.id)
    const base = visit.headers.get('X-Base-Updated-At')
    if (base && Date.parse(known.updated_at) > Date.parse(base)) {
      return json({ message: 'El registro cambió en el servidor.', server_version: source.toRow(known) }, 409)
    }
    const { updated_at } = source.records.update(known.id, entered(visit, source))
    return { updated_at }
  }),

  del('offline-sync.destroy', { path: `${BASE}/{table}/{id}` }, ({ params }) => {
    sourceOf(params.table!).records.remove(params.id!)
    return { success: true }
  }),
]

function rowsSince(module: string | undefined, since?: string) {
  const tables = MODULE_TABLES[module as ModuleName]
  if (!tables) throw notFound()
  const changes = tables.map(table => {
    const { records, toRow } = sourceOf(table)
    const all = records.all()
    const deleted = deletedSince(table, all, since ?? nowIso())
    const changed = since ? all.filter(record => Date.parse(record.updated_at) > Date.parse(since)) : all
    const gone = deleted.map(id => ({ id, _deleted: 1, updated_at: nowIso() }))
    return [table, [...changed.map(toRow), ...gone]] as const
  })
  // Without a time the phone takes a table for complete, an empty one too.
  return Object.fromEntries(changes.filter(([, rows]) => !since || rows.length))
}

/** The phone's own bookkeeping, and what the server itself decides, stay out. */
function entered({ input }: Visit, { toRecord }: SyncSource) {
  const { id: _id, _deleted, created_at: _created, updated_at: _updated, empresa_id: _tenant, ...row } = input
  return toRecord(row)
}
