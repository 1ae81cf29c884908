import { queueAtRest } from '@/offline/queue/replay'
import type { BaseAdapter } from './baseAdapter'
import { SYNC_INTERVALS } from './constants'
import { type MergeStep, type Pull, pullTimeKey } from './merge'
import type { OfflineTable } from './offlineTable'
import { ConflictError, NoAnswer, SignedOut, TablePush } from './pushTable'
import { MODULE_NAMES, MODULE_TABLES, type ModuleName, moduleOf } from './schema'
import { countUnsent, type UnsentRows } from './status'
import { SyncApi, type SyncApiOptions } from './syncApi'

export type SyncResult = {
  pushed: { success: number; failed: number; details: { table: string; record: unknown; error: string }[] }
  pulled: { inserted: number; updated: number; details: { table: string; id: unknown; type: 'conflict' }[] }
  conflicts: number
  errors: string[]
  /** Some requests got no answer: phones report a connection a moment before anything gets through. */
  isCutOff?: boolean
  /** Another synchronisation runs, or another tab has the database. */
  skipped?: undefined
  offline?: undefined
}

export type SyncOutcome =
  SyncResult | { skipped: true; offline?: undefined } | { offline: true; skipped?: undefined }

export type SyncStatusSnapshot = UnsentRows & {
  /** End of the last synchronisation since the page was loaded. */
  lastSync: string | null
  isSyncing: boolean
  isOnline: boolean
  /** The last synchronisation got nothing that was asked for, as from a server that has no such address. */
  isFailing?: boolean
}

type SyncEvents = {
  syncStart: undefined
  syncComplete: SyncResult
  syncError: unknown
  initialSyncStart: undefined
  initialSyncComplete: undefined
  initialSyncError: unknown
}

type Listener = { event: keyof SyncEvents; callback: (data: never) => void }

/** What the engine needs of the database's owner. */
type SyncedDatabase = { adapter: BaseAdapter | null; table: (name: string) => OfflineTable }

/** Without an answer so many times in a row there is no connection, whatever the browser says. */
const GIVE_UP_AFTER = 3

/** How long a request may still take when the tab has to let go of the database. */
const LAST_REQUEST = 3000

/** Keeps the local tables in step with the server: first what was changed here, then what was changed there. */
export class SyncEngine {
  isSyncing = false
  private isFailing = false
  lastSyncTime: string | null = null
  private readonly api: SyncApi
  private readonly listeners = new Set<Listener>()
  private running: Promise<unknown> = Promise.resolve()
  private stop = createStop()
  private isEnding = false
  private stopSchedule: (() => void) | undefined

  constructor(
    private readonly database: SyncedDatabase,
    options: SyncApiOptions = {},
  ) {
    this.api = new SyncApi(options)
  }

  async sync({ modules = MODULE_NAMES }: { modules?: string[] } = {}): Promise<SyncOutcome> {
    if (this.isSyncing || this.adapter.isLent) return { skipped: true }
    if (!navigator.onLine) return { offline: true }
    const known = modules.filter(isModule)
    return this.run(async result => {
      for (const module of [...known].sort(byPriority)) await this.push(module, MODULE_TABLES[module], result)
      const pulls: boolean[] = []
      for (const module of known) pulls.push(await this.pull(module, result))
      this.isFailing = pulls.length > 0 && !pulls.includes(true)
    })
  }

  /** The table's own changes go out; its whole module comes in, since the server knows no smaller unit. */
  async syncTable(name: string): Promise<void> {
    if (!navigator.onLine) throw new Error('Sin conexión a internet')
    const module = moduleOf(name)
    if (this.isSyncing || !module) return
    await this.run(async result => {
      await this.push(module, [name], result)
      await this.pull(module, result)
    })
  }

  async initialSync(modules: string[] = MODULE_NAMES): Promise<void> {
    this.emit('initialSyncStart', undefined)
    try {
      for (const module of modules.filter(isModule)) {
        await this.takeIn(this.api.rows(module, 'initial'), () => undefined)
      }
      await this.noteCompletion()
      this.emit('initialSyncComplete', undefined)
    } catch (error) {
      this.emit('initialSyncError', error)
      throw error
    }
  }

  async getSyncStatus(): Promise<SyncStatusSnapshot> {
    const unsent = await countUnsent(this.adapter)
    const { lastSyncTime: lastSync, isSyncing, isFailing } = this
    return { lastSync, isSyncing, isFailing, isOnline: navigator.onLine, ...unsent }
  }

  /** Synchronises now if it is time to, then at regular intervals, after a reconnection and when the page is shown. */
  startAutoSync(interval: number = SYNC_INTERVALS.FOREGROUND): void {
    this.stopAutoSync()
    let stopped = false
    let tries = 0
    let timer: ReturnType<typeof setTimeout> | undefined
    const plan = (delay: number) => {
      clearTimeout(timer)
      if (!stopped) timer = setTimeout(run, delay)
    }
    const run = async () => {
      await queueAtRest()
      const { skipped, offline } = await this.sync()
      if (skipped || offline) plan(interval)
    }
    const planNext = ({ isCutOff }: Partial<SyncResult> = {}) => {
      const retry = SYNC_INTERVALS.FIRST_RETRY * 2 ** tries
      tries = isCutOff ? tries + 1 : 0
      plan(isCutOff ? Math.min(retry, interval) : interval)
    }
    const reconnected = () => {
      tries = 0
      plan(SYNC_INTERVALS.ON_RECONNECT)
    }
    const shown = () => {
      if (document.visibilityState === 'visible' && navigator.onLine) plan(2000)
    }
    // Whoever started a synchronisation, the next one goes by how it ended.
    const unfollow = [this.on('syncComplete', planNext), this.on('syncError', () => planNext())]
    // Every page starts the schedule anew, so it goes by the last synchronisation and not by the last start.
    this.untilDue(interval).then(delay => timer ?? plan(delay))
    addEventListener('online', reconnected)
    document.addEventListener('visibilitychange', shown)
    this.stopSchedule = () => {
      stopped = true
      clearTimeout(timer)
      for (const stop of unfollow) stop()
      removeEventListener('online', reconnected)
      document.removeEventListener('visibilitychange', shown)
    }
  }

  stopAutoSync(): void {
    this.stopSchedule?.()
    this.stopSchedule = undefined
  }

  /** Ends a running synchronisation between two rows, so that the database can be closed. */
  async settle(): Promise<void> {
    if (!this.isSyncing) return
    this.isEnding = true
    const limit = setTimeout(() => this.stop.now(), LAST_REQUEST)
    await this.running
    clearTimeout(limit)
    this.isEnding = false
    this.stop = createStop()
  }

  on<Event extends keyof SyncEvents>(event: Event, callback: (data: SyncEvents[Event]) => void): () => void {
    this.listeners.add({ event, callback })
    return () => this.off(event, callback)
  }

  off<Event extends keyof SyncEvents>(event: Event, callback: (data: SyncEvents[Event]) => void): void {
    for (const listener of this.listeners) {
      if (listener.event === event && listener.callback === callback) this.listeners.delete(listener)
    }
  }

  private emit<Event extends keyof SyncEvents>(event: Event, data: SyncEvents[Event]): void {
    for (const listener of [...this.listeners]) {
      if (listener.event !== event) continue
      try {
        listener.callback(data as never)
      } catch {
        // One listener's failure is no reason to keep the others waiting.
      }
    }
  }

  private run(work: (result: SyncResult) => Promise<void>): Promise<SyncResult> {
    this.isSyncing = true
    this.emit('syncStart', undefined)
    const run = this.complete(work)
    this.running = run
    return run
  }

  private async complete(work: (result: SyncResult) => Promise<void>): Promise<SyncResult> {
    const result: SyncResult = {
      pushed: { success: 0, failed: 0, details: [] },
      pulled: { inserted: 0, updated: 0, details: [] },
      conflicts: 0,
      errors: [],
    }
    try {
      await work(result)
      await this.noteCompletion()
      // Before the event, so that whoever listens sees a finished run.
      this.isSyncing = false
      this.emit('syncComplete', result)
    } catch (error) {
      result.errors.push(messageOf(error))
      this.isSyncing = false
      this.emit('syncError', error)
    }
    return result
  }

  private async push(module: ModuleName, tables: string[], result: SyncResult): Promise<void> {
    let unanswered = 0
    for (const name of tables) {
      const table = this.database.table(name)
      const rows = await table.getPending().catch(() => [])
      const push = new TablePush(table, module, this.api, this.stop.signal)
      for (const row of rows) {
        this.checkEnding()
        try {
          if (unanswered >= GIVE_UP_AFTER) throw new NoAnswer('Sin conexión a internet')
          if ((await push.send(String(row._offline_id))) === 'sent') result.pushed.success++
          unanswered = 0
        } catch (error) {
          if (error instanceof SignedOut) throw error
          if (error instanceof NoAnswer) {
            unanswered++
            result.isCutOff = true
          }
          if (error instanceof ConflictError) result.conflicts++
          result.pushed.failed++
          result.pushed.details.push({ table: name, record: row._offline_id, error: messageOf(error) })
        }
      }
    }
  }

  /** True once the server's rows are here. */
  private async pull(module: ModuleName, result: SyncResult): Promise<boolean> {
    this.checkEnding()
    try {
      const since = await this.setting(pullTimeKey(module))
      const request = this.api.rows(module, 'changes', since)
      await this.takeIn({ ...request, module, isComplete: !since }, step => {
        result.pulled.inserted += step.inserted
        result.pulled.updated += step.updated
        result.conflicts += step.conflicts.length
        for (const conflict of step.conflicts) result.pulled.details.push({ ...conflict, type: 'conflict' })
      })
      return true
    } catch (error) {
      if (gotNoAnswer(error)) result.isCutOff = true
      // Its pull time stays as it was, so the next synchronisation asks for the same again.
      return false
    }
  }

  private async takeIn(pull: Pull, count: (step: MergeStep) => void): Promise<void> {
    const rows = await Promise.race([this.adapter.fetchRows(pull), this.stop.failure])
    for (;;) {
      const step = await this.adapter.exclusive(() => rows.next())
      if (!step) return
      count(step)
      this.checkEnding()
    }
  }

  private async noteCompletion(): Promise<void> {
    const now = new Date().toISOString()
    if (!this.isFailing) this.lastSyncTime = now
    await this.adapter
      .upsert('_settings', { key: LAST_SYNC, value: now, updated_at: now }, ['key'])
      .catch(() => undefined)
  }

  private async untilDue(interval: number): Promise<number> {
    try {
      const never = await this.neverPulled()
      const last = Date.parse((await this.setting(LAST_SYNC)) ?? '')
      const { totalPending } = await countUnsent(this.adapter)
      const since = Date.now() - last
      // A time to come was written by a clock that has been set right since.
      if (never || !(since >= 0)) return 0
      return Math.max(0, (totalPending ? SYNC_INTERVALS.RETRY_DELAY : interval) - since)
    } catch {
      return interval
    }
  }

  private async neverPulled(): Promise<boolean> {
    const pulled = await this.adapter.count('_settings', { key: MODULE_NAMES.map(pullTimeKey) })
    return pulled < MODULE_NAMES.length
  }

  private async setting(key: string): Promise<string | undefined> {
    const row = await this.adapter.findOne('_settings', { key }).catch(() => null)
    return (row?.value as string | null | undefined) ?? undefined
  }

  private checkEnding(): void {
    if (this.isEnding) throw new Error(INTERRUPTED)
  }

  private get adapter(): BaseAdapter {
    if (!this.database.adapter) throw new Error('Adapter no inicializado')
    return this.database.adapter
  }
}

const LAST_SYNC = 'last_sync_time'

const INTERRUPTED = 'La sincronización se interrumpió'

const isModule = (name: string): name is ModuleName => name in MODULE_TABLES

const byPriority = (one: ModuleName, other: ModuleName) =>
  MODULE_NAMES.indexOf(one) - MODULE_NAMES.indexOf(other)

/** For what has to end at once: `failure` never settles before. */
function createStop() {
  const controller = new AbortController()
  const failure = new Promise<never>((_resolve, reject) => {
    controller.signal.onabort = () => reject(new Error(INTERRUPTED))
  })
  failure.catch(() => undefined)
  return { signal: controller.signal, failure, now: () => controller.abort() }
}

/** By name, since errors from a worker arrive as copies. */
const gotNoAnswer = (error: unknown) =>
  error instanceof Error && (error.name === 'TypeError' || error.name === 'TimeoutError')

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))
