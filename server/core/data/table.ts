/*
 * Serves a collection's records from memory, while writes gather in the current transaction. `put`
 * and `delete` note a row's new state beside the one it began from, and reads search the
 * transactions from the inside out before they turn to the loaded rows. `join` hands inner writes
 * outward, `store` merges them with what others settled meanwhile and writes the file, and
 * `settle` takes the merged rows into memory, so it has to follow `store`. Records and lists are
 * frozen, since many readers share them.
 */
import { isDeepStrictEqual } from 'node:util'
import { noteChanges } from '../headers/edits'
import type { CollectionOptions, Saved, Stored } from '../records'
import { currentTransaction, type Keeper, transaction } from '../transaction'
import { tell } from './changes'
import { type Db, database, whenDatabaseChanges } from './database'

type Row<T> = { tenant: number | null; record: Saved<T> }
/** `now` is missing for a removed record, `base` for a new one. */
type Written<T> = { now?: Row<T>; base?: Row<T> }
type Writes<T> = {
  rows: Map<number, Written<T>>
  /** What the transaction sees, by company, beside the list without its writes. */
  lists: Map<number | null, { under: readonly Saved<T>[]; list: readonly Saved<T>[] }>
}
type Around = ReturnType<typeof currentTransaction>

/** All records of one collection: held in memory as the file has them. */
export class Table<T extends Stored> implements Keeper<Writes<T>> {
  /**
   * Missing until the first use. Its order is that of the ids, which the lists rely on.
   */
  private rows: Map<number, Row<T>> | undefined
  private lists = new Map<number | null, readonly Saved<T>[]>()
  /** The highest id that was ever given, and the highest in memory. */
  private lastId = 0
  private highest = 0

  constructor(
    readonly name: string,
    readonly options: CollectionOptions<T>,
  ) {
    whenDatabaseChanges(() => {
      this.rows = undefined
      this.lists.clear()
    })
  }

  /** The records of one company, or of all for `null`. The same array until something is written. */
  list(tenant: number | null): readonly Saved<T>[] {
    return this.listIn(currentTransaction(), tenant)
  }

  /**
   * An entry without `now` is a removal: it gives `undefined` and must not fall back to the loaded
   * row.
   */
  get(id: number): Row<T> | undefined {
    const written = this.writtenIn(currentTransaction(), id)
    return written ? written.now : this.loaded().get(id)
  }

  put(id: number, tenant: number | null, values: object): Saved<T> {
    // JSON would turn a file into an empty object, and its content would be lost silently.
    const upload = Object.entries(values).find(([, value]) => isUpload(value))
    if (upload) throw new Error(`"${upload[0]}" of "${this.name}" is a file: store it and keep its path.`)
    const record = asStored<Saved<T>>({ ...values, id })
    return transaction(() => {
      // To be read before the write, after which `get` already gives the new record.
      const before = this.get(id)?.record
      this.write(id, { tenant, record })
      this.lastId = Math.max(id, this.lastId)
      if (before) noteChanges(before, record)
      const action = before ? 'updated' : 'created'
      tell(tenant, { collection: this.name, action, record, before })
      return record
    })
  }

  /**
   * The record must exist: for an unknown id this throws before anything is written.
   */
  delete(id: number) {
    const { tenant, record } = this.get(id)!
    transaction(() => {
      this.write(id, undefined)
      tell(tenant, { collection: this.name, action: 'removed', record })
    })
  }

  /**
   * Reserves nothing: until a `put` uses the number, a second call gives the same one. Loading
   * comes first because `lastId` is read from the file.
   */
  nextId(): number {
    this.loaded()
    return this.lastId + 1
  }

  nothing(): Writes<T> {
    return { rows: new Map(), lists: new Map() }
  }

  join(around: Writes<T>, inner: Writes<T>) {
    for (const [id, written] of inner.rows) around.rows.set(id, written)
    around.lists.clear()
  }

  store({ rows }: Writes<T>, db: Db) {
    const known = this.loaded()
    const insert = db.prepare(
      'INSERT OR REPLACE INTO records (collection, id, tenant, data) VALUES (?, ?, ?, ?)',
    )
    let hasRemoved = false
    try {
      for (const [id, written] of rows) {
        const present = known.get(id)
        // `settle` puts a new row object in place for each change, so another identity means that
        // someone else wrote the record since. The merged row is kept in `written` for `settle`.
        if (present !== written.base) written.now = rebased(written, present)
        const { now } = written
        if (now) {
          insert.run([this.name, id, now.tenant, JSON.stringify(now.record)])
        } else if (present) {
          db.run('DELETE FROM records WHERE collection = ? AND id = ?', [this.name, id])
          hasRemoved = true
        }
      }
    } finally {
      insert.finalize()
    }
    // An id is never given twice: clients may still hold the old one.
    if (hasRemoved)
      db.run('INSERT OR REPLACE INTO last_ids (collection, id) VALUES (?, ?)', [this.name, this.lastId])
  }

  settle({ rows }: Writes<T>) {
    const known = this.loaded()
    let isInOrder = true
    for (const [id, { now }] of rows) {
      if (!now) {
        known.delete(id)
        continue
      }
      // A map keeps a known id in its place and appends a new one. With 9 as the highest, 12 and
      // then 11 leave 11 behind 12, so the rows are sorted below.
      isInOrder &&= id > this.highest || known.has(id)
      known.set(id, now)
      this.highest = Math.max(id, this.highest)
    }
    if (!isInOrder) this.rows = new Map([...known].sort(([a], [b]) => a - b))
    this.lists.clear()
  }

  private write(id: number, now: Row<T> | undefined) {
    const around = currentTransaction()!
    // The base stays that of the first write, also one in an outer transaction. Were it the latest
    // state, a merge would miss the fields changed earlier.
    const base = this.writtenIn(around, id)?.base ?? this.loaded().get(id)
    const { rows, lists } = around.writes(this)
    rows.set(id, { now, base })
    lists.clear()
  }

  /**
   * The innermost entry counts, even if it is a removal.
   */
  private writtenIn(around: Around, id: number): Written<T> | undefined {
    return around && (around.known(this)?.rows.get(id) ?? this.writtenIn(around.around, id))
  }

  private listIn(around: Around, tenant: number | null): readonly Saved<T>[] {
    if (!around) return this.storedList(tenant)
    const under = this.listIn(around.around, tenant)
    const writes = around.known(this)
    if (!writes) return under
    const known = writes.lists.get(tenant)
    // A list holds as long as the one below is the same array. A write further out makes a new
    // array there, and so the lists of inner transactions are made anew too.
    if (known?.under === under) return known.list
    const list = Object.freeze(withWritten(under, writes.rows, tenant))
    writes.lists.set(tenant, { under, list })
    return list
  }

  private storedList(tenant: number | null): readonly Saved<T>[] {
    const known = this.lists.get(tenant)
    if (known) return known
    const list: Saved<T>[] = []
    for (const row of this.loaded().values()) if (isOf(row, tenant)) list.push(row.record)
    this.lists.set(tenant, Object.freeze(list))
    return list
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
    this.highest = Number(stored.at(-1)?.id ?? 0)
    // With 5 as the highest row and 7 in `last_ids`, the next id is 8: 6 and 7 were given before.
    this.lastId = Math.max(last?.id ?? 0, this.highest)
    this.rows = rows
    return rows
  }
}

const isUpload = (value: unknown): boolean =>
  value instanceof Blob || (Array.isArray(value) && value.some(isUpload))

const isOf = <T>(row: Row<T> | undefined, tenant: number | null): row is Row<T> =>
  row !== undefined && (tenant === null || row.tenant === tenant)

function withWritten<T extends Stored>(
  under: readonly Saved<T>[],
  rows: Map<number, Written<T>>,
  tenant: number | null,
): Saved<T>[] {
  const list: Saved<T>[] = []
  // Begins with all writes and loses those whose record is in the list below. What remains is new,
  // or comes from another company.
  const added = new Map(rows)
  for (const record of under) {
    const written = rows.get(record.id)
    if (written) added.delete(record.id)
    if (!written) list.push(record)
    else if (isOf(written.now, tenant)) list.push(written.now.record)
  }
  let isInOrder = true
  for (const [id, { now }] of added) {
    if (!isOf(now, tenant)) continue
    isInOrder &&= id > (list.at(-1)?.id ?? 0)
    list.push(now.record)
  }
  return isInOrder ? list : list.sort((a, b) => a.id - b.id)
}

/** Another request changed the record since this one read it: each keeps the fields that it changed. */
function rebased<T extends Stored>(
  { now, base }: Written<T>,
  present: Row<T> | undefined,
): Row<T> | undefined {
  // A removal on either side wins over a change on the other. Without a base the record is new and
  // stays as it is.
  if (!now || !present) return base ? undefined : now
  const record: Record<string, unknown> = { ...present.record }
  const before: Record<string, unknown> = { ...base?.record }
  const after: Record<string, unknown> = { ...now.record }
  // From `{a: 1, b: 1}`, one request stored `a: 2` and this one sets `b: 3`: the result is `{a: 2,
  // b: 3}`. If both changed a field, this one's value stays. A field that it dropped becomes
  // `undefined`, which `asStored` leaves out.
  for (const field of Object.keys({ ...before, ...after }))
    if (!isDeepStrictEqual(after[field], before[field])) record[field] = after[field]
  const both = asStored<Saved<T>>(record)
  noteChanges(present.record, both)
  return { tenant: now.tenant, record: both }
}

/** What a restart would find, and nothing of the caller's. */
const asStored = <Value>(value: object): Value => deepFreeze(JSON.parse(JSON.stringify(value)))

function deepFreeze<Value>(value: Value): Value {
  // Whatever is frozen already isn't searched further, so its parts have to be frozen too.
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return value
  for (const part of Object.values(value)) deepFreeze(part)
  return Object.freeze(value)
}
