import { MODULE_TABLES, type ModuleName, recordFields, SYNCED_TABLES } from '@/offline/store/schema'
import { type Collection, collection, isCollection, type Stored } from '../core/records'
import { forbidden, notFound } from '../core/refusals'
import { permissionsOf, type StaffUser } from '../core/staff'

type Row = Record<string, unknown>
export type SyncedRecord = Stored & { updated_at: string }

type SyncSource = {
  records: Collection<SyncedRecord>
  /** Those who see the records on a screen; one of several is enough. */
  permission: string | string[]
  /** What somebody sees who doesn't see all of them; nothing for those who do. */
  ownOf?: (user: StaffUser) => readonly SyncedRecord[] | undefined
  /** Those who change them there. Without it phones only read. */
  changedBy?: string | string[]
  /** The record under the names of the phone's table, and back. */
  toRow: (record: SyncedRecord) => Row
  toRecord: (row: Row) => Row
}

/** For tables whose area has no screens yet. */
export const MODULE_PERMISSIONS: Record<ModuleName, string> = {
  fieldservice: 'ver panel técnico field service',
  inventario: 'ver inventario',
  crm: 'ver crm',
  qpl: 'ver incidentes',
  rrhh: 'ver rrhh',
  finanzas: 'ver finanzas',
}

const sources = new Map<string, SyncSource>()

/**
 * Gives phones the same records as the screens, to the same people:
 * `syncTable('crm_contactos', { records: contacts, permission: 'ver contactos', changedBy: 'editar contactos' })`.
 * Without it phones only read what screens know, and a table that none knows has records of its own.
 */
export function syncTable<T extends Stored>(
  table: string,
  source: Pick<SyncSource, 'permission' | 'changedBy'> & {
    records: Collection<T>
    ownOf?: (user: StaffUser) => readonly T[] | undefined
    toRow?: (record: T & SyncedRecord) => Row
    toRecord?: (row: Row) => Row
  },
): void {
  const asItIs = (fields: Row) => fields
  sources.set(table, { toRow: asItIs, toRecord: asItIs, ...source } as unknown as SyncSource)
}

export function sourceOf(table: string): SyncSource {
  if (!SYNCED_TABLES.includes(table)) throw notFound()
  if (!sources.has(table)) {
    const module = (Object.keys(MODULE_TABLES) as ModuleName[]).find(name =>
      MODULE_TABLES[name].includes(table),
    )
    const permission = MODULE_PERMISSIONS[module!]
    const changedBy = isCollection(table) ? undefined : permission
    syncTable(table, { records: collection<SyncedRecord>(table), permission, changedBy })
  }
  return sources.get(table)!
}

const holds = (user: StaffUser, wanted: string | string[] = []) => {
  const held = permissionsOf(user)
  return [wanted].flat().some(name => held.includes(name))
}

export const maySee = (user: StaffUser, { permission }: SyncSource) => holds(user, permission)

/** The table's source, for somebody who wants to write there. */
export function changeable(user: StaffUser, table: string): SyncSource {
  const source = sourceOf(table)
  if (!holds(user, source.changedBy)) throw forbidden()
  return source
}

const DECIDED_HERE = ['id', 'empresa_id', 'created_at', 'updated_at']

/** What a phone says of a record: the table's own fields, as far as they were sent. */
export function entered(table: string, input: Row): Row {
  const fields = recordFields(table).filter(field => field in input && !DECIDED_HERE.includes(field))
  const record = sources.get(table)!.toRecord(Object.fromEntries(fields.map(field => [field, input[field]])))
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined))
}
