import { type BaseAdapter, type FindOptions, LastWrite } from './baseAdapter'
import { ensureColumns } from './columns'
import type { Where } from './conditions'
import { SYNC_STATUS, type SyncStatus } from './constants'
import { isKeyedById, recordFields, SYNC_COLUMNS, takesOfflineChanges, WITH_DELETION_MARK } from './schema'
import { type Row, recordOnly } from './values'

/** A record of the server with what this device keeps about it. */
export type OfflineRecord = Row & {
  _offline_id?: string
  /** Empty until the server has the record. */
  id?: number | null
  _sync_status?: SyncStatus
  _created_at_local?: string | null
  _updated_at_local?: string | null
  _server_updated_at?: string | null
  /** The server's version of a row in conflict. */
  _server_version?: Row | null
  _created_offline?: number | null
  /** Why the server didn't take the row as it reads. */
  _refusal?: string | null
  _deleted?: number | null
}

/** A local key, or a server id given as a number. */
export type RowKey = string | number

type Change = { key: RowKey; changes: Row }

/** Changes that wait for the same turn. */
type Batch = { changes: Change[]; turn: number; done: Promise<(OfflineRecord | Error)[]> }

type TableOptions = { hasOfflineId?: boolean; serverIdField?: string }

/** The same field under the name that pages use, to the one that this table and the synchronisation use. */
const PAGE_NAMES: Record<string, Record<string, string>> = {
  qpl_comercios: { nombre_comercio: 'nombre', codigo_comercio: 'codigo' },
  qpl_series: { serie: 'numero_serie' },
}

/** The records of one table of this device. What the server has to do with them is told by `OfflineTable`. */
export class LocalTable {
  private readonly hasOfflineId: boolean
  protected readonly serverIdField: string
  private columns: Promise<Set<string>> | undefined
  private batch: Batch | undefined

  constructor(
    readonly tableName: string,
    protected readonly adapter: BaseAdapter,
    { hasOfflineId = true, serverIdField = 'id' }: TableOptions = {},
  ) {
    this.hasOfflineId = hasOfflineId
    this.serverIdField = serverIdField
  }

  /** Whether a change made without a connection may wait here; other tables are only read then. */
  get takesOfflineChanges(): boolean {
    return takesOfflineChanges(this.tableName)
  }

  async find({
    includeDeleted = false,
    ...options
  }: FindOptions & { includeDeleted?: boolean } = {}): Promise<OfflineRecord[]> {
    const where = { ...options.where }
    if (!includeDeleted && this.hasDeletionMark) where._deleted = 0
    const columns = Array.isArray(options.columns) ? options.columns : []
    await this.know([...Object.keys(where), ...Object.keys(options.orderBy ?? {}), ...columns])
    const rows = await this.adapter.find(this.tableName, { ...options, where })
    return rows.map(row => this.present(row))
  }

  async findById(key: RowKey): Promise<OfflineRecord | null> {
    const row = await this.locate(key)
    return row && this.present(row)
  }

  async findOne(where: Where): Promise<OfflineRecord | null> {
    await this.know(Object.keys(where))
    const row = await this.adapter.findOne(this.tableName, where)
    return row && this.present(row)
  }

  async count(where: Where = {}): Promise<number> {
    const filter = this.hasDeletionMark && !('_deleted' in where) ? { ...where, _deleted: 0 } : where
    await this.know(Object.keys(filter))
    return this.adapter.count(this.tableName, filter)
  }

  async exists(where: Where): Promise<boolean> {
    await this.know(Object.keys(where))
    return this.adapter.exists(this.tableName, where)
  }

  create(record: Row): Promise<OfflineRecord> {
    return this.adapter.exclusive(() => this.insert(record))
  }

  /** Changes of one moment share a look-up and a write to the disk. */
  async update(key: RowKey, changes: Row): Promise<OfflineRecord> {
    // Not past what was asked for in between.
    const batch = this.batch?.turn === this.adapter.turns ? this.batch : this.startBatch()
    const place = batch.changes.push({ key, changes }) - 1
    const outcome = (await batch.done)[place]!
    if (outcome instanceof Error) throw outcome
    return outcome
  }

  /** By default the row stays, marked, until the server has deleted it too. */
  delete(key: RowKey, hard = false): Promise<boolean> {
    return this.adapter.exclusive(async () => {
      const row = await this.locate(key)
      if (!row) return false
      if (hard) await this.adapter.delete(this.tableName, this.address(row))
      else
        await this.write({
          ...row,
          _deleted: 1,
          _sync_status: SYNC_STATUS.PENDING,
          _updated_at_local: this.now(),
        })
      return true
    })
  }

  save(record: Row): Promise<OfflineRecord> {
    return this.adapter.exclusive(async () => {
      const key = (record._offline_id ?? record[this.serverIdField]) as RowKey | null | undefined
      const known = key !== undefined && key !== null && (await this.locate(key))
      return known ? this.change(key, record) : this.insert(record)
    })
  }

  async upsert(record: Row, conflictColumns = ['_offline_id']): Promise<Row> {
    const now = this.now()
    const complete: Row = { ...record, _updated_at_local: now }
    if (this.hasOfflineId && !complete._offline_id) {
      Object.assign(complete, { _offline_id: this.adapter.generateOfflineId(), _created_at_local: now })
    }
    await this.know(Object.keys(complete))
    await this.adapter.upsert(this.tableName, complete, conflictColumns)
    return record
  }

  bulkInsert(records: Row[]): Promise<number> {
    const now = this.now()
    return this.writeAll(
      records.map(record => ({
        ...record,
        _offline_id: record._offline_id ?? this.adapter.generateOfflineId(),
        _sync_status: record._sync_status ?? SYNC_STATUS.SYNCED,
        _created_at_local: record._created_at_local ?? now,
        _updated_at_local: record._updated_at_local ?? now,
      })),
    )
  }

  private async insert(record: Row): Promise<OfflineRecord> {
    const now = this.now()
    const complete: Row = {
      ...this.withTableNames(record),
      _sync_status: record._sync_status ?? SYNC_STATUS.PENDING,
      _created_at_local: now,
      _updated_at_local: now,
    }
    if (this.hasOfflineId) complete._offline_id ??= this.adapter.generateOfflineId()
    complete._known_fields = this.knownFields(record)
    if (isKeyedById(this.tableName) && !complete.id) {
      Object.assign(complete, { id: await this.unusedId(), _created_offline: 1 })
    }
    await this.know(Object.keys(complete))
    await this.adapter.insert(this.tableName, complete)
    return this.present(complete)
  }

  protected async change(key: RowKey, changes: Row): Promise<OfflineRecord> {
    const row = await this.locate(key)
    if (!row) throw notFound(key)
    const changed = this.changed(row, changes)
    await this.write(changed)
    return this.present(changed)
  }

  private startBatch(): Batch {
    const changes: Change[] = []
    const done = this.adapter.exclusive(() => {
      this.batch = undefined
      return this.changeAll(changes)
    })
    this.batch = { changes, done, turn: this.adapter.turns }
    return this.batch
  }

  private async changeAll(changes: Change[]): Promise<LastWrite<(OfflineRecord | Error)[]>> {
    const rows = await this.locateAll(changes.map(({ key }) => key))
    const outcomes = changes.map(({ key, changes }) => {
      const row = rows.get(key)
      // Into the same object: a second change to the row goes on from the first.
      return row ? this.present({ ...Object.assign(row, this.changed(row, changes)) }) : notFound(key)
    })
    const changed = [...new Set(rows.values())]
    const names = [...new Set(changed.flatMap(row => Object.keys(row)))]
    await this.know(names)
    const blank = Object.fromEntries(names.map(name => [name, null]))
    const written = changed.every(row => row._offline_id)
      ? this.adapter.bulkInsert(
          this.tableName,
          changed.map(row => ({ ...blank, ...row })),
        )
      : Promise.all(changed.map(row => this.put(row)))
    return new LastWrite(written.then(() => outcomes))
  }

  /** The row as it will read. */
  private changed(row: Row, changes: Row): Row {
    const state = row._sync_status === SYNC_STATUS.CONFLICT ? SYNC_STATUS.CONFLICT : SYNC_STATUS.PENDING
    return {
      ...row,
      ...this.withTableNames(changes),
      _known_fields: this.knownFields(changes, row),
      _refusal: null,
      _updated_at_local: this.now(),
      _sync_status: changes._sync_status ?? state,
    }
  }

  protected async write(row: Row): Promise<void> {
    await this.know(Object.keys(row))
    await this.put(row)
  }

  /** The whole row, so that the write holds by itself whatever became of the row before. */
  private async put(row: Row): Promise<void> {
    if (row._offline_id) await this.adapter.bulkInsert(this.tableName, [row])
    else await this.adapter.update(this.tableName, row, this.address(row))
  }

  protected async writeAll(rows: Row[]): Promise<number> {
    const names = [...new Set(rows.flatMap(row => Object.keys(row)))]
    await this.know(names)
    const blank = Object.fromEntries(names.map(name => [name, null]))
    return this.adapter.bulkInsert(
      this.tableName,
      rows.map(row => ({ ...blank, ...row })),
    )
  }

  /** Under the keys by which they were asked for; a row that was asked for twice is one and the same. */
  private async locateAll(keys: RowKey[]): Promise<Map<RowKey, Row>> {
    const [only] = keys
    if (keys.length === 1) {
      const row = await this.locate(only!)
      return new Map(row ? [[only!, row]] : [])
    }
    const found = await Promise.all([
      this.adapter.find(this.tableName, { where: { [this.serverIdField]: keys.filter(isNumber) } }),
      this.adapter.find(this.tableName, { where: { _offline_id: keys.filter(key => !isNumber(key)) } }),
    ])
    const rows = new Map(found.flat().map(row => [row._offline_id ?? row[this.serverIdField], row]))
    const located = new Map<RowKey, Row>()
    for (const row of rows.values()) {
      located.set(row[this.serverIdField] as RowKey, row)
      located.set(row._offline_id as RowKey, row)
    }
    return new Map(keys.flatMap(key => (located.has(key) ? [[key, located.get(key)!]] : [])))
  }

  protected async locate(key: RowKey): Promise<Row | null> {
    const byServerId =
      typeof key === 'number' && (await this.adapter.findOne(this.tableName, { [this.serverIdField]: key }))
    return byServerId || this.adapter.findOne(this.tableName, { _offline_id: key })
  }

  protected address(row: Row): Where {
    return row._offline_id
      ? { _offline_id: row._offline_id }
      : { [this.serverIdField]: row[this.serverIdField] }
  }

  /** SQLite would number the record after the server's own: the next id there belongs to somebody else. */
  private async unusedId(): Promise<number> {
    const [lowest] = await this.adapter.find(this.tableName, {
      columns: ['id'],
      orderBy: { id: 'ASC' },
      limit: 1,
    })
    return Math.min(Number(lowest?.id ?? 0), 0) - 1
  }

  private present(row: Row): OfflineRecord {
    return Number(row.id) < 0 ? { ...row, id: null } : row
  }

  protected withTableNames(record: Row): Row {
    const complete = { ...record }
    for (const [pageName, name] of Object.entries(PAGE_NAMES[this.tableName] ?? {})) {
      if (pageName in record) complete[name] ??= record[pageName]
    }
    return complete
  }

  /**
   * The fields that may be sent: those the table is made for, or the few that a screen knew of the record,
   * and whatever was entered here.
   */
  private knownFields(entered: Row, row?: Row): unknown {
    if ('_known_fields' in entered) return entered._known_fields
    const before = row?._known_fields as string[] | null | undefined
    const fields = before ?? recordFields(this.tableName)
    const added = Object.keys(this.withTableNames(recordOnly(entered))).filter(name => !fields.includes(name))
    return added.length ? [...fields, ...added] : (before ?? null)
  }

  /** Asked for or written, a column exists from its first mention on. */
  protected async know(names: string[]): Promise<void> {
    this.columns ??= ensureColumns(this.adapter, this.tableName, Object.keys(SYNC_COLUMNS), columnType)
    const known = await this.columns.catch(error => {
      this.columns = undefined
      throw error
    })
    if (names.every(name => known.has(name.toLowerCase()))) return
    this.columns = ensureColumns(this.adapter, this.tableName, names)
    await this.columns
  }

  private get hasDeletionMark(): boolean {
    return WITH_DELETION_MARK.includes(this.tableName)
  }

  protected now(): string {
    return this.adapter.getCurrentTimestamp()
  }
}

const columnType = (name: string) => SYNC_COLUMNS[name] ?? ''

const notFound = (key: RowKey) => new Error(`Registro no encontrado: ${key}`)

const isNumber = (key: RowKey) => typeof key === 'number'
