import { type Direction, orderClause, type Where, whereClause } from './conditions'
import { OFFLINE_DB_NAME } from './constants'
import { type MergeStep, mergePull, type Pull } from './merge'
import {
  decodeRow,
  encodeValue,
  nameList,
  placeholders,
  quoteName,
  type Row,
  type SqlValue,
  type Statement,
} from './values'

export type FindOptions = {
  where?: Where
  orderBy?: Record<string, Direction>
  limit?: number | null
  offset?: number | null
  columns?: '*' | string[]
}

/** A write that has been handed to the database, as the end of a piece of work. */
export class LastWrite<Result> {
  constructor(readonly done: Promise<Result>) {}
}

/** Rows that have arrived and wait to be written. Yields nothing more when all of them are. */
export type ArrivedRows = { next: () => Promise<MergeStep | undefined> }

/**
 * Records in and out of SQLite, on top of five primitives that each platform supplies.
 * An adapter runs statements in the order of the calls: a statement and the question about its
 * effect are sent in one go, so no other caller's statement gets between them.
 */
export class BaseAdapter {
  readonly dbName = OFFLINE_DB_NAME
  isReady = false
  db: unknown = null
  /** Counts what was given to `exclusive`. */
  turns = 0
  private lastWork: Promise<unknown> = Promise.resolve()

  /** Whether another tab has the database at the moment. */
  get isLent(): boolean {
    return false
  }

  constructor() {
    if (new.target === BaseAdapter) {
      throw new Error('BaseAdapter es una clase abstracta y no puede ser instanciada directamente')
    }
  }

  async initialize(): Promise<void> {
    throw missing('initialize')
  }

  async close(): Promise<void> {
    throw missing('close')
  }

  async execute(_sql: string, _params: SqlValue[] = []): Promise<Row[]> {
    throw missing('execute')
  }

  async executeTransaction(_statements: Statement[]): Promise<void> {
    throw missing('executeTransaction')
  }

  async executeSchema(_sql: string): Promise<void> {
    throw missing('executeSchema')
  }

  /** Fetches rows from the server. Each `next` then writes some of them, so that others get their turn. */
  async fetchRows(pull: Pull): Promise<ArrivedRows> {
    const steps = mergePull(pull, this)
    await steps.next()
    return { next: async () => (await steps.next()).value ?? undefined }
  }

  /**
   * Runs one piece of work at a time, for those that read a row and then write what follows from it. The next one
   * needn't wait until a `LastWrite` is on the disk: it reads what was written all the same.
   */
  exclusive<Result>(work: () => Promise<Result | LastWrite<Result>>): Promise<Result> {
    this.turns++
    const outcome = this.lastWork.then(work)
    this.lastWork = outcome.catch(() => undefined)
    return outcome.then(result => (result instanceof LastWrite ? result.done : result))
  }

  async insert(table: string, record: Row): Promise<Row & { _inserted_id: unknown }> {
    const { sql, params } = insertStatement('INSERT', table, record)
    const [, [last]] = await Promise.all([
      this.execute(sql, params),
      this.execute('SELECT last_insert_rowid() as id'),
    ])
    return { ...record, _inserted_id: last?.id || record._offline_id || record.id }
  }

  async update(table: string, changes: Row, where: Where): Promise<number> {
    const names = Object.keys(changes)
    const assignments = names.map(name => `${quoteName(name)} = ?`).join(', ')
    const condition = deliberate(where)
    return this.changeRows(`UPDATE ${quoteName(table)} SET ${assignments} WHERE ${condition.sql}`, [
      ...Object.values(changes).map(encodeValue),
      ...condition.params,
    ])
  }

  async delete(table: string, where: Where): Promise<number> {
    const condition = deliberate(where)
    return this.changeRows(`DELETE FROM ${quoteName(table)} WHERE ${condition.sql}`, condition.params)
  }

  async find(table: string, options: FindOptions = {}): Promise<Row[]> {
    const { where = {}, orderBy = {}, limit, offset, columns = '*' } = options
    const condition = whereClause(where)
    const params = [...condition.params]
    let sql = `SELECT ${columns === '*' ? '*' : nameList(columns)} FROM ${quoteName(table)}`
    if (Object.keys(where).length) sql += ` WHERE ${condition.sql}`
    if (Object.keys(orderBy).length) sql += ` ORDER BY ${orderClause(orderBy)}`
    if (typeof limit === 'number') {
      sql += ' LIMIT ?'
      params.push(limit)
    }
    if (typeof offset === 'number') {
      sql += ' OFFSET ?'
      params.push(offset)
    }
    const rows = await this.execute(sql, params)
    return rows.map(decodeRow)
  }

  async findOne(table: string, where: Where): Promise<Row | null> {
    const [row] = await this.find(table, { where, limit: 1 })
    return row ?? null
  }

  async count(table: string, where: Where = {}): Promise<number> {
    const condition = whereClause(where)
    const filter = Object.keys(where).length ? ` WHERE ${condition.sql}` : ''
    const [row] = await this.execute(
      `SELECT COUNT(*) as count FROM ${quoteName(table)}${filter}`,
      condition.params,
    )
    return Number(row?.count ?? 0)
  }

  async exists(table: string, where: Where): Promise<boolean> {
    return (await this.count(table, where)) > 0
  }

  async upsert(table: string, record: Row, conflictColumns: string[] = ['id']): Promise<Row> {
    const { sql, params } = upsertStatement(table, record, conflictColumns)
    await this.execute(sql, params)
    return record
  }

  /** Writes the first record's columns for all of them. */
  async bulkInsert(table: string, records: Row[]): Promise<number> {
    const [first] = records
    if (!first) return 0
    const names = Object.keys(first)
    const sql = `INSERT OR REPLACE INTO ${quoteName(table)} (${nameList(names)}) VALUES (${placeholders(names)})`
    await this.executeTransaction(
      records.map(record => ({ sql, params: names.map(name => encodeValue(record[name])) })),
    )
    return records.length
  }

  generateOfflineId(): string {
    return `offline_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`
  }

  getCurrentTimestamp(): string {
    return new Date().toISOString()
  }

  private async changeRows(sql: string, params: SqlValue[]): Promise<number> {
    const [, [changed]] = await Promise.all([
      this.execute(sql, params),
      this.execute('SELECT changes() as count'),
    ])
    return Number(changed?.count ?? 0)
  }
}

function upsertStatement(table: string, record: Row, conflictColumns: string[]): Required<Statement> {
  const { sql, params } = insertStatement('INSERT', table, record)
  const updates = Object.keys(record)
    .filter(name => !conflictColumns.includes(name))
    .map(name => `${quoteName(name)} = excluded.${quoteName(name)}`)
  return {
    sql: `${sql} ON CONFLICT(${nameList(conflictColumns)}) DO UPDATE SET ${updates.join(', ')}`,
    params,
  }
}

function insertStatement(verb: string, table: string, record: Row): Required<Statement> {
  const names = Object.keys(record)
  return {
    sql: `${verb} INTO ${quoteName(table)} (${nameList(names)}) VALUES (${placeholders(names)})`,
    params: Object.values(record).map(encodeValue),
  }
}

/** An empty condition means the whole table; one that names fields but says nothing about them is a mistake. */
function deliberate(where: Where) {
  const condition = whereClause(where)
  if (condition.matchesAll && Object.keys(where).length) {
    throw new Error(`La condición no selecciona nada: ${Object.keys(where).join(', ')}`)
  }
  return condition
}

const missing = (name: string) => new Error(`Método ${name}() debe ser implementado`)
