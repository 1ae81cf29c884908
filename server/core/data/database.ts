import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'
import { notStored } from '../refusals'
import { type Hold, holdData } from './holdData'

export type Db = InstanceType<typeof sqlite.Database>

const SCHEMA = `
  CREATE TABLE IF NOT EXISTS records (
    collection TEXT NOT NULL, id INTEGER NOT NULL, tenant INTEGER, data TEXT NOT NULL,
    PRIMARY KEY (collection, id)
  ) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS last_ids (collection TEXT PRIMARY KEY, id INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, seen INTEGER NOT NULL, data TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS replies (key TEXT PRIMARY KEY, at INTEGER NOT NULL, data TEXT NOT NULL);
  CREATE INDEX IF NOT EXISTS replies_by_age ON replies (at);
  CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
`

let open: { db: Db; dir: string; hold: Hold } | undefined
const onChange = new Set<() => void>()

/** One server per process has one database; modules reach it from here. */
export function database(): Db {
  if (!open) throw new Error('The database is closed. Records can be used once the server has started.')
  return open.db
}

/** Asked before something that takes a while: whether the server still runs then, on the same data. */
export function untilClosed(): () => boolean {
  const db = database()
  return () => open?.db === db
}

export function dataPath(...parts: string[]): string {
  if (!open) throw new Error('The database is closed.')
  return join(open.dir, ...parts)
}

/** What a module keeps in memory goes when the database closes or begins anew. */
export function whenDatabaseChanges(forget: () => void) {
  onChange.add(forget)
}

export async function openDatabase(dir: string) {
  if (open) throw new Error('This process already runs a server.')
  mkdirSync(dir, { recursive: true })
  const hold = await holdData(dir)
  const db = new sqlite.Database(join(dir, 'velora.sqlite'))
  exclusively(db)
  // What a killed server was writing is left out at the next start. With a rollback journal this kit would keep half of
  // it: it takes its own lock for somebody else's, and never rolls back. A crash of the machine may cost the last seconds.
  db.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;')
  // In kilobytes: an import's rows go to the file once, not whenever the usual two megabytes are full.
  db.exec('PRAGMA cache_size = -32000;')
  db.exec(SCHEMA)
  open = { db, dir, hold }
}

/** Nobody else reads the file meanwhile: the kit shares no memory with others. */
export const exclusively = (db: Db) => db.exec('PRAGMA locking_mode = EXCLUSIVE;')

export async function closeDatabase() {
  if (!open) return
  const { db, hold } = open
  db.close()
  open = undefined
  databaseChanged()
  await hold.release()
}

export function databaseChanged() {
  for (const forget of onChange) forget()
}

/** Writes to the file what belongs together; if something fails, nothing of it stays there. */
export function inFile(write: (db: Db) => void) {
  const db = database()
  try {
    db.exec('BEGIN')
    write(db)
    db.exec('COMMIT')
  } catch (error) {
    // A full disk has ended it already.
    if (db.inTransaction) db.exec('ROLLBACK')
    throw (error as Error).name === 'SQLite3Error' ? notStored(error) : error
  }
}
