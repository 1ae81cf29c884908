import { isVerdict } from '@/lib/http'
import { OF_ANOTHER_SESSION } from '@/offline/queue/writer'
import { SYNC_STATUS } from './constants'
import type { OfflineRecord, OfflineTable } from './offlineTable'
import { saysTheSame } from './sameness'
import type { ModuleName } from './schema'
import { refusalMessage, type SyncApi } from './syncApi'
import type { Row } from './values'

/** A write as it went out. Until the server confirms it, it is repeated word for word under the same key. */
type Attempt = { key: string; body: Row }

type PushedRow = 'sent' | 'dropped'

export class ConflictError extends Error {
  constructor() {
    super('Conflicto de sincronización')
  }
}

/** No answer arrived: the write may have taken effect or not. */
export class NoAnswer extends Error {}

/** The session is over, or somebody else's by now: everything waits until its person is back. */
export class SignedOut extends Error {
  constructor() {
    super('La sesión terminó')
  }
}

/** How often a row may change under its own push before the next synchronisation takes over. */
const ROUNDS = 3

/** Brings the changes of one table to the server. */
export class TablePush {
  constructor(
    private readonly table: OfflineTable,
    private readonly module: ModuleName,
    private readonly api: SyncApi,
    private readonly signal: AbortSignal,
  ) {}

  /** Sends what the row has to say, its edits made meanwhile included. Fails when the server doesn't take it. */
  async send(key: string): Promise<PushedRow> {
    let outcome: PushedRow = 'dropped'
    for (let round = 0; round < ROUNDS; round++) {
      const row = await this.table.findById(key)
      if (!row || row._sync_status !== SYNC_STATUS.PENDING) break
      const isUnknownThere = !row.id || Boolean(row._created_offline)
      if (row._deleted && isUnknownThere && !row._unconfirmed) {
        await this.table.delete(key, true)
        break
      }
      outcome = 'sent'
      if (row._deleted && !isUnknownThere) {
        await this.remove(row)
        break
      }
      if (isUnknownThere) {
        if (!(await this.create(row))) break
      } else await this.update(row)
    }
    return outcome
  }

  /** False when the server took the record without telling its id. */
  private async create(row: OfflineRecord): Promise<boolean> {
    // A record that the server deleted and the person kept is a new one there.
    const creationKey = row.id ? `${row._offline_id}:${row.id}` : String(row._offline_id)
    const { attempt, isFirst } = await this.attempt(row, creationKey)
    const body = { ...attempt.body, id: null }
    const reply = await answered(() =>
      this.api.create(this.table.tableName, this.module, body, attempt.key, this.signal),
    )
    const { id, updated_at } = await this.accepted(row, reply)
    if (!id) return false
    const isOldAnswer = reply.headers.has('Idempotent-Replayed')
    await this.table.confirmSent(
      row._offline_id!,
      isOldAnswer && isFirst ? undefined : attempt.body,
      id,
      updated_at,
    )
    return true
  }

  private async update(row: OfflineRecord): Promise<void> {
    const { attempt } = await this.attempt(row, `${row._offline_id}:${crypto.randomUUID()}`)
    const { key, body } = attempt
    const base = row._server_updated_at
    const reply = await answered(() =>
      this.api.update(this.table.tableName, this.module, body, { key, base }, this.signal),
    )
    if (reply.status === 409) {
      const version = (reply.data as { server_version?: Row } | null)?.server_version
      // The answer to an earlier attempt got lost: what the server holds against this one is this one.
      const isOwn = version && saysTheSame(version, body)
      if (!isOwn) {
        await this.table.markConflict(row._offline_id!, version)
        throw new ConflictError()
      }
      await this.table.confirmSent(row._offline_id!, body, row.id, version.updated_at as string)
      return
    }
    if (reply.status === 404) {
      await this.table.markGone(row._offline_id!)
      throw new ConflictError()
    }
    const { updated_at } = await this.accepted(row, reply)
    await this.table.confirmSent(row._offline_id!, body, row.id, updated_at)
  }

  private async remove(row: OfflineRecord): Promise<void> {
    const reply = await answered(() =>
      this.api.remove(this.table.tableName, this.module, row.id, this.signal),
    )
    if (!reply.ok && reply.status !== 404) await this.refuse(row, reply)
    await this.table.delete(row._offline_id!, true)
  }

  private async attempt(row: OfflineRecord, key: string): Promise<{ attempt: Attempt; isFirst: boolean }> {
    const earlier = row._unconfirmed as Attempt | null | undefined
    if (earlier) return { attempt: earlier, isFirst: false }
    const attempt = { key, body: this.table.outgoing(row) }
    await this.table.noteAttempt(row._offline_id!, attempt)
    return { attempt, isFirst: true }
  }

  private async accepted(row: OfflineRecord, reply: Reply): Promise<{ id?: number; updated_at?: string }> {
    if (reply.ok) return (reply.data || {}) as { id?: number; updated_at?: string }
    // Refused for what it says: once the person has mended it, it has to go out anew.
    if (reply.status === 400 || reply.status === 422) await this.table.noteAttempt(row._offline_id!, null)
    return this.refuse(row, reply)
  }

  private async refuse(row: OfflineRecord, reply: Reply): Promise<never> {
    const reason = refusalMessage(reply)
    if (isVerdict(reply.status)) await this.table.noteRefusal(row._offline_id!, reason)
    throw new Error(reason)
  }
}

type Reply = Awaited<ReturnType<SyncApi['create']>>

/** Repeated once at once: a lost answer would leave the record here twice until the next synchronisation. */
async function answered(send: () => Promise<Reply>, mayRepeat = true): Promise<Reply> {
  try {
    const reply = await send()
    if (reply.status === 401 || reply.status === OF_ANOTHER_SESSION) throw new SignedOut()
    return reply
  } catch (error) {
    if (error instanceof SignedOut) throw error
    const wasCutOff = error instanceof TypeError && navigator.onLine
    if (mayRepeat && wasCutOff) return answered(send, false)
    throw new NoAnswer(error instanceof Error ? error.message : String(error))
  }
}
