import { nowIso } from './clock'
import { asTenant, currentTenant } from './context'
import { database, whenDatabaseChanges, whenRolledBack } from './database'
import { noteChanges } from './edits'
import { notFound } from './refusals'

type Stamps = 'created_at' | 'updated_at'
export type Stored = { id: number }
export type New<T> = Omit<T, 'id' | Stamps> & { id?: number; created_at?: string; updated_at?: string }
/** A record as it is kept: with the times of its creation and last change. */
export type Saved<T> = T & Record<Stamps, string>
export type Condition<T> = Partial<T> | ((record: T) => boolean)
type Id = number | string

export type CollectionOptions<T> = {
  /** The field that holds the company's id, where the record itself has one. */
  tenant?: keyof T & string
  /** For catalogues that all companies share, such as countries. */
  shared?: boolean
  /** Values of a new record that the caller leaves out. */
  defaults?: Partial<T>
}

/** What happened to a record: `before` is missing for a new one, `record` is the last state of a removed one. */
export type Change<T> = {
  collection: string
  action: 'created' | 'updated' | 'removed'
  record: T
  before?: T
}
type Listener = (change: Change<Saved<Stored>>) => void

const listeners = new Set<{ hear: Listener; isBusy: boolean }>()
let isQuiet = false

/** Hears of every written record, in the name of its company: for rules that users make, such as notifications. */
export function whenAnySaved(hear: Listener) {
  listeners.add({ hear, isBusy: false })
}

/** Nobody is told of what `work` writes, such as demo data. */
export function quietly<Result>(work: () => Result): Result {
  isQuiet = true
  try {
    return work()
  } finally {
    isQuiet = false
  }
}

function tell(tenant: number | null, change: Change<Saved<Stored>>) {
  if (isQuiet) return
  for (const listener of listeners) {
    // What a listener writes itself would come back to it for ever.
    if (listener.isBusy) continue
    listener.isBusy = true
    try {
      if (tenant === null) listener.hear(change)
      else asTenant(tenant, () => listener.hear(change))
    } finally {
      listener.isBusy = false
    }
  }
}

type Row<T> = { tenant: number | null; record: Saved<T> }

/** All records of one collection: held in memory, written through to the database. */
class Table<T extends Stored> {
  private rows: Map<number, Row<T>> | undefined
  private lists = new Map<number | null, readonly Saved<T>[]>()
  private lastId = 0

  constructor(
    readonly name: string,
    readonly options: CollectionOptions<T>,
  ) {
    const forget = () => {
      this.rows = undefined
      this.lists.clear()
    }
    whenDatabaseChanges(forget)
    whenRolledBack(forget)
  }

  /** The records of one company, or of all for `null`. The same array until something is written. */
  list(tenant: number | null): readonly Saved<T>[] {
    const known = this.lists.get(tenant)
    if (known) return known
    const list: Saved<T>[] = []
    for (const row of this.loaded().values()) {
      if (tenant === null || row.tenant === tenant) list.push(row.record)
    }
    this.lists.set(tenant, Object.freeze(list))
    return list
  }

  get(id: number): Row<T> | undefined {
    return this.loaded().get(id)
  }

  put(id: number, tenant: number | null, values: object): Saved<T> {
    const upload = Object.entries(values).find(([, value]) => [value].flat().some(one => one instanceof Blob))
    if (upload) throw new Error(`"${upload[0]}" of "${this.name}" is a file: store it and keep its path.`)
    const data = JSON.stringify({ ...values, id })
    // Read back, so that memory holds what a restart would find, and nothing of the caller's.
    const record = deepFreeze(JSON.parse(data)) as Saved<T>
    const rows = this.loaded()
    const before = rows.get(id)?.record
    const isLate = id < this.lastId && !rows.has(id)
    rows.set(id, { tenant, record })
    if (isLate) this.rows = new Map([...rows].sort(([a], [b]) => a - b))
    this.lastId = Math.max(id, this.lastId)
    this.lists.clear()
    database().run('INSERT OR REPLACE INTO records (collection, id, tenant, data) VALUES (?, ?, ?, ?)', [
      this.name,
      id,
      tenant,
      data,
    ])
    if (before) noteChanges(before, record)
    tell(tenant, { collection: this.name, action: before ? 'updated' : 'created', record, before })
    return record
  }

  delete(id: number) {
    const { tenant, record } = this.loaded().get(id)!
    this.loaded().delete(id)
    this.lists.clear()
    database().run('DELETE FROM records WHERE collection = ? AND id = ?', [this.name, id])
    // An id is never given twice: clients may still hold the old one.
    if (id === this.lastId)
      database().run('INSERT OR REPLACE INTO last_ids (collection, id) VALUES (?, ?)', [this.name, id])
    tell(tenant, { collection: this.name, action: 'removed', record })
  }

  nextId(): number {
    this.loaded()
    return this.lastId + 1
  }

  private loaded(): Map<number, Row<T>> {
    if (this.rows) return this.rows
    const rows = new Map<number, Row<T>>()
    const stored = database().all('SELECT id, tenant, data FROM records WHERE collection = ? ORDER BY id', [
      this.name,
    ]) as { id: number; tenant: number | null; data: string }[]
    for (const { id, tenant, data } of stored) {
      rows.set(Number(id), { tenant, record: deepFreeze(JSON.parse(data)) as Saved<T> })
    }
    const last = database().get('SELECT id FROM last_ids WHERE collection = ?', [this.name]) as {
      id: number
    } | null
    this.lastId = Math.max(last?.id ?? 0, Number(stored.at(-1)?.id ?? 0))
    this.rows = rows
    return rows
  }
}

/** Records are frozen: change them through `update`, which also stores them. */
export class Collection<T extends Stored> {
  constructor(
    private readonly table: Table<T>,
    private readonly scope: 'current' | 'everywhere' | number,
  ) {}

  get name(): string {
    return this.table.name
  }

  /** The records of the company in whose name the request runs, in the order of their ids. */
  all(): readonly Saved<T>[] {
    return this.table.list(this.tenant())
  }

  where(condition: Condition<T>): Saved<T>[] {
    return this.all().filter(matcher(condition))
  }

  first(condition: Condition<T>): Saved<T> | undefined {
    return this.all().find(matcher(condition))
  }

  count(condition?: Condition<T>): number {
    return condition ? this.where(condition).length : this.all().length
  }

  find(id: Id | null | undefined): Saved<T> | undefined {
    const row = this.table.get(Number(id))
    const tenant = this.tenant()
    return row && (tenant === null || row.tenant === tenant) ? row.record : undefined
  }

  /** Ends the request with 404 when there is no such record. */
  findOrFail(id: Id | null | undefined): Saved<T> {
    const record = this.find(id)
    if (!record) throw notFound()
    return record
  }

  create(values: New<T>): Saved<T> {
    const { defaults, tenant: field } = this.table.options
    const tenant = field ? Number((values as Partial<T>)[field] ?? this.tenant()) : this.tenant()
    if (tenant === null && !this.table.options.shared) {
      throw new Error(`A new record of "${this.table.name}" needs a company.`)
    }
    if (values.id !== undefined && this.table.get(values.id))
      throw new Error(`"${this.table.name}" has a record ${values.id} already.`)
    const at = nowIso()
    return this.table.put(values.id ?? this.table.nextId(), tenant, {
      ...defaults,
      ...values,
      ...(field && { [field]: tenant }),
      created_at: values.created_at ?? at,
      updated_at: values.updated_at ?? at,
    })
  }

  /** For what there is one of for each id, such as a person's last password: the new one takes the place of the old. */
  replace(values: New<T> & { id: number }): Saved<T> {
    if (this.table.get(values.id)) this.remove(values.id)
    return this.create(values)
  }

  update(id: Id, changes: Partial<T>): Saved<T> {
    const record = this.findOrFail(id)
    const { tenant } = this.table.get(record.id)!
    const field = this.table.options.tenant
    const moved = field && changes[field] !== undefined ? Number(changes[field]) : tenant
    return this.table.put(record.id, moved, { ...record, updated_at: nowIso(), ...changes })
  }

  remove(id: Id): Saved<T> {
    const record = this.findOrFail(id)
    this.table.delete(record.id)
    return record
  }

  /** Hears of every record of this kind that is written, whoever writes it. */
  whenSaved(hear: (change: Change<Saved<T>>) => void) {
    whenAnySaved(change => {
      if (change.collection === this.table.name) hear(change as unknown as Change<Saved<T>>)
    })
  }

  /** The same collection in the name of another company. */
  of(tenant: number): Collection<T> {
    return new Collection(this.table, tenant)
  }

  /** The same collection across all companies. */
  get everywhere(): Collection<T> {
    return new Collection(this.table, 'everywhere')
  }

  private tenant(): number | null {
    if (this.table.options.shared || this.scope === 'everywhere') return null
    return this.scope === 'current' ? currentTenant() : this.scope
  }
}

const tables = new Map<string, Table<Stored>>()

export const isCollection = (name: string) => tables.has(name)

/** The records of one kind, each belonging to a company. Every call with the same name gives the same records. */
export function collection<T extends Stored>(
  name: string,
  options: CollectionOptions<T> = {},
): Collection<T> {
  const known = tables.get(name) as Table<T> | undefined
  const table = known ?? new Table<T>(name, {})
  Object.assign(table.options, options)
  tables.set(name, table as unknown as Table<Stored>)
  return new Collection(table, 'current')
}

/** Whatever any area keeps: for rules about all that names a certain record. */
export const allCollections = (): Collection<Stored>[] =>
  [...tables.values()].map(table => new Collection(table, 'current'))

function matcher<T>(condition: Condition<T>): (record: T) => boolean {
  if (typeof condition === 'function') return condition
  const wanted = Object.entries(condition) as [keyof T, unknown][]
  return record => wanted.every(([field, value]) => record[field] === value)
}

function deepFreeze<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return value
  for (const part of Object.values(value)) deepFreeze(part)
  return Object.freeze(value)
}
