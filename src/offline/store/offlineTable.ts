import { type BaseAdapter, type FindOptions, LastWrite } from './baseAdapter'
import { ensureColumns } from './columns'
import type { Where } from './conditions'
import { SYNC_STATUS, type SyncStatus } from './constants'
import { pullTimeKey } from './merge'
import { createOfflineId } from './offlineId'
import { ownCreation, UNANSWERED } from './ownCreation'
import { alike, isNewer } from './sameness'
import {
  isKeyedById,
  moduleOf,
  recordFields,
  SYNC_COLUMNS,
  takesOfflineChanges,
  WITH_DELETION_MARK,
} from './schema'
import { quoteName, type Row, recordOnly } from './values'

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

/** The records of one local table, with their state of synchronisation. */
export class OfflineTable {
  private readonly hasOfflineId: boolean
  private readonly serverIdField: string
  private columns: Promise<Set<string>> | undefined
  private batch: Batch | undefined

  constructor(
    readonly tableName: string,
    private readonly adapter: BaseAdapter,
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

  /** Rows as the server has them now. A record made on this device keeps the local key that it has. */
  syncFromServer(rows: Row[]): Promise<number> {
    return this.adapter.exclusive(async () => {
      const ids = rows.map(row => row[this.serverIdField])
      const copies = await this.adapter.find(this.tableName, {
        where: { [this.serverIdField]: ids },
        columns: [this.serverIdField, '_offline_id'],
      })
      const localKeys = new Map(copies.map(copy => [copy[this.serverIdField], copy._offline_id]))
      const now = this.now()
      return this.writeAll(
        rows.map(row => ({
          ...row,
          _offline_id:
            row._offline_id ?? localKeys.get(row[this.serverIdField]) ?? `server_${row[this.serverIdField]}`,
          _sync_status: SYNC_STATUS.SYNCED,
          _server_updated_at: row.updated_at ?? now,
          _updated_at_local: now,
        })),
      )
    })
  }

  /**
   * Keeps rows that a page brought, found again by `primaryKey`. Rows with unsent changes, and rows that are newer
   * here than on a page from the browser's history, stay as they are.
   */
  cachePageRows(rows: Row[], primaryKey = 'id'): Promise<number> {
    return this.adapter.exclusive(async () => {
      const records = rows.map(row => this.withTableNames(row)).filter(row => row[primaryKey])
      await this.know([primaryKey, ...records.flatMap(row => Object.keys(row))])
      const copies = await this.adapter.find(this.tableName, {
        where: { [primaryKey]: records.map(row => row[primaryKey]) },
      })
      const byKey = new Map(copies.map(copy => [String(copy[primaryKey]), copy]))
      const isKnown = (row: Row) => byKey.has(String(row[primaryKey]))
      const unanswered = records.every(isKnown) ? [] : await this.unanswered()
      const now = this.now()
      const changed = records.flatMap(record => {
        const copy = byKey.get(String(record[primaryKey]))
        const own = !copy && ownCreation(record, unanswered, { isPart: true })
        if (own) {
          const creation = unanswered.find(row => row._offline_id === own)
          return [{ ...creation, id: record.id, _created_offline: 1, _server_updated_at: record.updated_at }]
        }
        if (!copy)
          return [this.cachedRow(record, now, { _offline_id: createOfflineId(), _created_at_local: now })]
        const isNews = Object.entries(record).some(([name, value]) => !alike(copy[name], value))
        const isUnsent = copy._sync_status !== SYNC_STATUS.SYNCED
        const isOld = record.updated_at && isNewer(copy._server_updated_at, record.updated_at)
        return isUnsent || isOld || !isNews ? [] : [this.cachedRow(record, now, copy)]
      })
      return this.writeAll(changed)
    })
  }

  /** The server took these changes by another way. What else waits to be sent from the row goes on waiting. */
  async noteAccepted(key: RowKey, changes: Row): Promise<void> {
    await this.adapter.exclusive(async () => {
      const row = await this.locate(key)
      if (!row) return
      const now = this.now()
      await this.change(key, {
        ...changes,
        _sync_status: changes._sync_status ?? row._sync_status,
        _server_updated_at: now,
      })
    })
  }

  /** Deletions that wait to be sent are among them. */
  getPending(): Promise<OfflineRecord[]> {
    return this.find({ where: { _sync_status: SYNC_STATUS.PENDING }, includeDeleted: true })
  }

  /** Those among them that the server didn't take. */
  getRefused(): Promise<OfflineRecord[]> {
    const where = { _sync_status: SYNC_STATUS.PENDING, _refusal: { $isNull: false } }
    return this.find({ where, includeDeleted: true })
  }

  /** A change takes the refusal back: it was about what the row said before. */
  async noteRefusal(key: string, reason: string): Promise<void> {
    await this.adapter.update(this.tableName, { _refusal: reason }, { _offline_id: key })
  }

  /** Gives up what was changed here. A record that the server knows comes back with the next pull. */
  async discardChanges(key: RowKey): Promise<void> {
    await this.adapter.exclusive(async () => {
      const row = await this.locate(key)
      if (!row) return
      await this.adapter.delete(this.tableName, this.address(row))
      if (row._created_offline || !row.id) return
      await this.askAgainSince(justBefore(row._server_updated_at))
    })
  }

  getConflicts(): Promise<OfflineRecord[]> {
    return this.find({ where: { _sync_status: SYNC_STATUS.CONFLICT } })
  }

  async markSynced(key: RowKey, serverId?: number | null, serverUpdatedAt?: string | null): Promise<void> {
    await this.adapter.exclusive(() => this.confirm(key, SYNC_STATUS.SYNCED, serverId, serverUpdatedAt))
  }

  /** What the server is told about a row. */
  outgoing(row: OfflineRecord): Row {
    const fields = (row._known_fields as string[] | null | undefined) ?? recordFields(this.tableName)
    const body: Row = { id: row.id ?? null }
    for (const field of fields) body[field] = row[field] ?? null
    return { ...body, _deleted: row._deleted ?? 0 }
  }

  /** Keeps what is about to be sent until the server has confirmed it. Changes nothing about the record itself. */
  async noteAttempt(key: string, attempt: Row | null): Promise<void> {
    await this.adapter.update(this.tableName, { _unconfirmed: attempt }, { _offline_id: key })
  }

  /** The server has what was sent. A row that says something else by now, or may do so, stays pending. */
  async confirmSent(
    key: string,
    sent: Row | undefined,
    id?: number | null,
    updatedAt?: string | null,
  ): Promise<void> {
    await this.adapter.exclusive(async () => {
      const row = await this.findById(key)
      if (!row) return
      const isUpToDate = sent && sameWords(this.outgoing(row), sent)
      await this.confirm(key, isUpToDate ? SYNC_STATUS.SYNCED : SYNC_STATUS.PENDING, id, updatedAt)
      // It had been taken for another record, or somebody has changed it since.
      const wasFound = row._created_offline && row.id
      if (wasFound && (row.id !== id || isNewer(row._server_updated_at, updatedAt)))
        await this.askAgainSince(justBefore(row._server_updated_at))
    })
  }

  async markConflict(key: RowKey, serverVersion?: Row | null): Promise<void> {
    await this.update(key, {
      _sync_status: SYNC_STATUS.CONFLICT,
      _unconfirmed: null,
      ...(serverVersion && { _server_version: JSON.stringify(serverVersion) }),
    })
  }

  /** The server deleted a record that was changed here. If the person keeps it, it is a new one there. */
  async markGone(key: RowKey): Promise<void> {
    await this.update(key, {
      _sync_status: SYNC_STATUS.CONFLICT,
      _server_version: null,
      _created_offline: 1,
      _unconfirmed: null,
    })
  }

  async resolveConflictKeepLocal(key: RowKey): Promise<void> {
    await this.adapter.exclusive(async () => {
      const row = await this.locate(key)
      const seen = row?._server_version as Row | null | undefined
      await this.change(key, {
        _sync_status: SYNC_STATUS.PENDING,
        _server_version: null,
        // The person has seen that version; without it as the new base the server would refuse for ever.
        ...(seen?.updated_at ? { _server_updated_at: seen.updated_at } : {}),
      })
    })
  }

  async resolveConflictUseServer(key: RowKey, serverRow?: Row | null): Promise<void> {
    await this.adapter.exclusive(async () => {
      const row = await this.locate(key)
      if (!row) return
      const isGone = row._sync_status === SYNC_STATUS.CONFLICT && row._created_offline
      if (isGone) {
        await this.adapter.delete(this.tableName, this.address(row))
        return
      }
      await this.write({
        ...row,
        ...recordOnly(serverRow ?? {}),
        _sync_status: SYNC_STATUS.SYNCED,
        _server_version: null,
        _server_updated_at: serverRow?.updated_at ?? row._server_updated_at,
        _known_fields: null,
        _updated_at_local: this.now(),
      })
      await this.askAgainSince(serverRow?.updated_at)
    })
  }

  async cleanOldSynced(days = 90): Promise<number> {
    const cutOff = new Date()
    cutOff.setDate(cutOff.getDate() - days)
    return this.adapter.delete(this.tableName, {
      _sync_status: SYNC_STATUS.SYNCED,
      _updated_at_local: { $lt: cutOff.toISOString() },
    })
  }

  /** A page shows a part of the record: of a version that is new here, nothing else is known. */
  private cachedRow(record: Row, now: string, copy: Row): Row {
    const shown = Object.keys(record).filter(name => recordFields(this.tableName).includes(name))
    const isSameVersion = copy._server_updated_at && !isNewer(record.updated_at, copy._server_updated_at)
    const known = copy._known_fields as string[] | null | undefined
    return {
      ...copy,
      ...record,
      _sync_status: SYNC_STATUS.SYNCED,
      _server_updated_at: record.updated_at ?? now,
      _updated_at_local: now,
      _known_fields: isSameVersion ? known && [...new Set([...known, ...shown])] : shown,
    }
  }

  private unanswered(): Promise<Row[]> {
    return this.adapter.execute(`SELECT * FROM ${quoteName(this.tableName)} WHERE ${UNANSWERED}`)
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

  private async change(key: RowKey, changes: Row): Promise<OfflineRecord> {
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

  private async write(row: Row): Promise<void> {
    await this.know(Object.keys(row))
    await this.put(row)
  }

  /** The whole row, so that the write holds by itself whatever became of the row before. */
  private async put(row: Row): Promise<void> {
    if (row._offline_id) await this.adapter.bulkInsert(this.tableName, [row])
    else await this.adapter.update(this.tableName, row, this.address(row))
  }

  private async writeAll(rows: Row[]): Promise<number> {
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

  private async locate(key: RowKey): Promise<Row | null> {
    const byServerId =
      typeof key === 'number' && (await this.adapter.findOne(this.tableName, { [this.serverIdField]: key }))
    return byServerId || this.adapter.findOne(this.tableName, { _offline_id: key })
  }

  private address(row: Row): Where {
    return row._offline_id
      ? { _offline_id: row._offline_id }
      : { [this.serverIdField]: row[this.serverIdField] }
  }

  private async confirm(
    key: RowKey,
    state: SyncStatus,
    id?: number | null,
    updatedAt?: string | null,
  ): Promise<void> {
    const row = await this.change(key, {
      ...(id && { [this.serverIdField]: id }),
      ...(updatedAt && { _server_updated_at: updatedAt }),
      _sync_status: state,
      _created_offline: 0,
      _unconfirmed: null,
    })
    // A pull may have brought the record before the answer to its creation came.
    if (row.id && row._offline_id) {
      await this.adapter.delete(this.tableName, { id: row.id, _offline_id: { $ne: row._offline_id } })
    }
  }

  /** Versions that came while the row was in conflict were passed over: the next pull has to bring them. */
  private async askAgainSince(time: unknown): Promise<void> {
    const key = pullTimeKey(moduleOf(this.tableName) ?? '')
    if (time) await this.adapter.update('_settings', { value: time }, { key, value: { $gt: time } })
    else await this.adapter.delete('_settings', { key })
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

  private withTableNames(record: Row): Row {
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
  private async know(names: string[]): Promise<void> {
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

  private now(): string {
    return this.adapter.getCurrentTimestamp()
  }
}

const columnType = (name: string) => SYNC_COLUMNS[name] ?? ''

const sameWords = ({ id: _id, ...one }: Row, { id: _otherId, ...other }: Row) =>
  JSON.stringify(one) === JSON.stringify(other)

function justBefore(time: unknown): string | undefined {
  const moment = Date.parse(String(time))
  return moment ? new Date(moment - 1).toISOString() : undefined
}

const notFound = (key: RowKey) => new Error(`Registro no encontrado: ${key}`)

const isNumber = (key: RowKey) => typeof key === 'number'
