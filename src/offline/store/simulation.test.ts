/*
 * Drives two devices and one server through a random schedule, then checks that all three hold the
 * same records. `start` opens the phones, `step` performs one random action, `settle` synchronises
 * without faults, and the assertions follow. The actions write down in `created`, `deleted` and
 * `said` what must or may be found at the end. The random choices come from one number sequence
 * that begins with the seed, and requests pass through `send`, which stands in for the global
 * fetch.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { DatabaseManager } from './databaseManager'
import { Device } from './test/device'
import { type Fate, SyncServer } from './test/syncServer'
import type { Row } from './values'

/** One keyed by the server's id, one by the local key. */
const TABLES = ['crm_empresas', 'crm_contactos']
const STEPS = 40
/**
 * SEEDS is the number of schedules and SEED the first of them: SEEDS=1 with SEED=5 runs schedule 5
 * alone, while the defaults run 1 to 6.
 */
const SEEDS = Number(process.env.SEEDS ?? 6)

beforeEach(() => vi.stubGlobal('navigator', { onLine: true }))
afterEach(() => vi.unstubAllGlobals())

/** Two technicians' phones and one server, through lost answers, dead batteries and each other's edits. */
test.each(Array.from({ length: SEEDS }, (_, seed) => seed + Number(process.env.SEED ?? 1)))(
  'whatever happens on the way, every record arrives once and all sides agree (schedule %i)',
  async seed => {
    const run = new Simulation(seed)
    await run.start()
    for (let step = 0; step < STEPS; step++) await run.step()
    await run.settle()

    for (const table of TABLES) {
      const onServer = run.server.rows(table).map(visible)
      // `notas` is given once at creation and no edit touches it, so it identifies a record on
      // every side. Two rows with the same one would be one record that arrived twice.
      const titles = onServer.map(row => row.notas)
      expect(new Set(titles).size, 'no record twice').toBe(titles.length)
      // A deleted record may stand on the server or not, since a deletion can lose against an
      // edit. The others have to be there.
      const lost = run.created.filter(entry => entry.table === table && !run.deleted.has(entry.notas))
      expect(titles).toEqual(expect.arrayContaining(lost.map(entry => entry.notas)))
      for (const { notas, nombre } of onServer) {
        // Which writer wins isn't fixed, but a name that its own writer has since replaced must
        // not come back.
        expect(run.lastWords(String(notas)), 'the last word of somebody stands').toContain(nombre)
      }
      for (const phone of run.phones) {
        const rows = await phone.db.table(table).find()
        expect(rows.map(visible).sort(byId)).toEqual(onServer.sort(byId))
      }
    }
  },
  30_000,
)

const visible = ({ id, notas, nombre }: Row) => ({ id, notas, nombre })
const byId = (one: Row, other: Row) => Number(one.id) - Number(other.id)

/**
 * `life` counts restarts and is part of the phone's host name. `budget` is how many more requests
 * get out before the battery is dead.
 */
type Phone = { device: Device; db: DatabaseManager; name: string; life: number; budget: number }

class Simulation {
  readonly server = new SyncServer()
  readonly phones: Phone[] = []
  readonly created: { table: string; notas: string }[] = []
  readonly deleted = new Set<string>()
  /**
   * Keyed by record and writer, as in `a1/office`; a later name by the same writer replaces the
   * earlier one.
   */
  private readonly said = new Map<string, string>()
  /**
   * The chance in percent that a request meets with something other than a normal answer.
   */
  private faults = 0
  /**
   * Shared by records and names, so none repeats: the first record on phone a is `a1` and its name
   * `nombre 2`.
   */
  private count = 0

  constructor(private seed: number) {
    this.server.fate = request => this.fate(request.headers)
    vi.stubGlobal('fetch', (url: string, init: RequestInit) => this.send(url, init))
  }

  async start(): Promise<void> {
    for (const name of ['a', 'b']) {
      // The cast covers `db`, which is missing until the next line has opened it with the name and
      // life set here.
      const phone = { device: new Device(), name, life: 0, budget: Number.POSITIVE_INFINITY } as Phone
      phone.db = await phone.device.open(this.optionsOf(phone))
      this.phones.push(phone)
    }
  }

  async step(): Promise<void> {
    const phone = this.pick(this.phones)
    const table = this.pick(TABLES)
    this.server.now += this.random(20_000)
    // Repeated entries are weights: an edit comes up 3 times in 12, a deletion once.
    switch (
      this.pick([
        'create',
        'create',
        'edit',
        'edit',
        'edit',
        'delete',
        'sync',
        'sync',
        'kill',
        'die',
        'office',
        'resolve',
      ])
    ) {
      case 'create': {
        const notas = `${phone.name}${++this.count}`
        this.created.push({ table, notas })
        await phone.db.table(table).create({ notas, ...this.rename(notas, phone.name) })
        break
      }
      case 'edit': {
        // An empty table makes `pick` return undefined in spite of its type, hence the check.
        const row = this.pick(await phone.db.table(table).find())
        if (row) await phone.db.table(table).update(row._offline_id!, this.rename(row.notas, phone.name))
        break
      }
      case 'delete': {
        const row = this.pick(await phone.db.table(table).find())
        // Two out of three deletions are dropped, so that enough records live on to be compared.
        if (!row || this.random(3)) break
        this.deleted.add(String(row.notas))
        await phone.db.table(table).delete(row._offline_id!)
        break
      }
      case 'sync':
        // One synchronisation in three gets faults. The value stays for the steps after it, so a
        // later `die` can run under faults too.
        this.faults = this.random(3) ? 0 : 60
        await phone.db.sync()
        break
      case 'kill':
        await this.restart(phone)
        break
      case 'die': {
        // The battery goes after a few requests of a running synchronisation.
        phone.budget = this.random(6)
        const running = phone.db.sync()
        // A request beyond the budget never settles, and the synchronisation may hang with it. The
        // race therefore also ends once the budget falls below zero.
        await Promise.race([running, vi.waitUntil(() => phone.budget < 0, { interval: 1, timeout: 5000 })])
        await this.restart(phone)
        break
      }
      case 'office': {
        const row = this.pick(this.server.rows(table))
        if (row) this.server.put(table, { id: row.id, ...this.rename(row.notas, 'office') })
        break
      }
      case 'resolve':
        await this.resolveConflicts(phone)
        break
    }
  }

  /** The connection is good at last: everybody synchronises until nobody has anything to say. */
  async settle(): Promise<void> {
    this.faults = 0
    // One round is too few: what b sends reaches a in the next round, and a conflict found by a
    // synchronisation is settled at the phone's next turn.
    for (let round = 0; round < 6; round++) {
      for (const phone of this.phones) {
        phone.budget = Number.POSITIVE_INFINITY
        await this.resolveConflicts(phone)
        await phone.db.sync()
      }
    }
  }

  private async resolveConflicts(phone: Phone): Promise<void> {
    for (const name of TABLES) {
      const table = phone.db.table(name)
      // Rows deleted here can be in conflict as well and would stay so if they were left out.
      for (const row of await table.find({ where: { _sync_status: 'conflict' }, includeDeleted: true })) {
        // Whichever way the choice goes, a record made on this phone is no longer required to be
        // on the server.
        if (row._created_offline) this.deleted.add(String(row.notas))
        if (this.random(2)) await table.resolveConflictKeepLocal(row._offline_id!)
        else await table.resolveConflictUseServer(row._offline_id!, row._server_version)
      }
    }
  }

  private async restart(phone: Phone): Promise<void> {
    // Must come before `optionsOf`: phone a moves from host `a0` to `a1`, and what the old page
    // still sends to `a0` finds no phone in `send`.
    phone.life++
    phone.budget = Number.POSITIVE_INFINITY
    phone.db = await phone.device.kill(this.optionsOf(phone))
  }

  private optionsOf = ({ name, life }: Phone) => ({
    userId: 7,
    empresaId: 1,
    baseUrl: `http://${name}${life}/api/offline-sync`,
  })

  /** What a dead page still tries to send goes nowhere. */
  private send(url: string, init: RequestInit): Promise<Response> {
    const phone = this.phones.find(({ name, life }) => new URL(url).host === `${name}${life}`)
    // With a budget of 2, two requests pass and the third finds 0 and leaves -1, which is what the
    // `die` step waits for.
    const isDead = !phone || phone.budget-- <= 0
    // The promise stays open instead of failing, because a failure would let the dead page's code
    // carry on.
    return isDead ? new Promise(() => undefined) : this.server.fetch(url, init)
  }

  private fate(_headers: Headers): Fate {
    if (this.random(100) >= this.faults) return 'arrives'
    return this.pick<Fate>(['answerLost', 'answerLost', 'neverArrives', { status: 500 }, { status: 503 }])
  }

  /** What each one called a record last. */
  lastWords(notas: string): unknown[] {
    // The slash keeps `a1` from matching the entries of `a12`.
    return [...this.said].filter(([key]) => key.startsWith(`${notas}/`)).map(([, nombre]) => nombre)
  }

  private rename(notas: unknown, who: string): Row {
    const nombre = `nombre ${++this.count}`
    this.said.set(`${notas}/${who}`, nombre)
    return { nombre }
  }

  private pick<Item>(items: Item[]): Item {
    return items[this.random(items.length)]!
  }

  /** Below `limit`; the same for the same seed. */
  private random(limit: number): number {
    this.seed = (this.seed * 1103515245 + 12345) % 2147483648
    // A state half way through its range gives 6 for a limit of 12. A limit of 0 gives 0.
    return Math.floor((this.seed / 2147483648) * limit)
  }
}
