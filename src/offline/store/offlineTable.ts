import { SYNC_STATUS, type SyncStatus } from './constants'
import { LocalTable, type OfflineRecord, type RowKey } from './localTable'
import { pullTimeKey } from './merge'
import { createOfflineId } from './offlineId'
import { ownCreation, UNANSWERED } from './ownCreation'
import { alike, isNewer } from './sameness'
import { moduleOf, recordFields } from './schema'
import { quoteName, type Row, recordOnly } from './values'

export type { OfflineRecord, RowKey }

/**
 * The records of one local table between this device and the server: what waits to be sent, what was refused or changed on
 * both sides, and how each of these ends.
 */
export class OfflineTable extends LocalTable {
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
}

const sameWords = ({ id: _id, ...one }: Row, { id: _otherId, ...other }: Row) =>
  JSON.stringify(one) === JSON.stringify(other)

function justBefore(time: unknown): string | undefined {
  const moment = Date.parse(String(time))
  return moment ? new Date(moment - 1).toISOString() : undefined
}
