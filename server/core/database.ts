import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

type Db = InstanceType<typeof sqlite.Database>

const SCHEMA = `
  CREATE TABLE IF NOT EXISTS records (
    collection TEXT NOT NULL, id INTEGER NOT NULL, tenant INTEGER, data TEXT NOT NULL,
    PRIMARY KEY (collection, id)
  ) WITHOUT ROWID;
  CREATE TABLE IF NOT EXISTS last_ids (collection TEXT PRIMARY KEY, id INTEGER NOT NULL);
  CREATE TABLE IF NOT EXISTS sessions (id TEXT PRIMARY KEY, seen INTEGER NOT NULL, data TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS replies (key TEXT PRIMARY KEY, at INTEGER NOT NULL, data TEXT NOT NULL);
  CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT NOT NULL);
`

let open: { db: Db; dir: string } | undefined
const onChange = new Set<() => void>()
const onRollback = new Set<() => void>()

/** One server per process has one database; modules reach it from here. */
export function database(): Db {
  if (!open) throw new Error('The database is closed. Records can be used once the server has started.')
  return open.db
}

export function dataPath(...parts: string[]): string {
  if (!open) throw new Error('The database is closed.')
  return join(open.dir, ...parts)
}

/** What a module keeps in memory goes when the database closes or begins anew. */
export function whenDatabaseChanges(forget: () => void) {
  onChange.add(forget)
}

/** And what it keeps of written records, when the writing was taken back. */
export function whenRolledBack(forget: () => void) {
  onRollback.add(forget)
}

export function openDatabase(dir: string) {
  if (open) throw new Error('This process already runs a server.')
  mkdirSync(dir, { recursive: true })
  takeOver(dir)
  const db = new sqlite.Database(join(dir, 'velora.sqlite'))
  // Nobody else reads the file, and a crash of the machine may cost the last seconds: speed first.
  db.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = TRUNCATE; PRAGMA synchronous = OFF;')
  db.exec(SCHEMA)
  open = { db, dir }
}

export function closeDatabase() {
  if (!open) return
  open.db.close()
  rmSync(join(open.dir, 'server.pid'), { force: true })
  open = undefined
  databaseChanged()
}

export function databaseChanged() {
  for (const forget of onChange) forget()
}

/** Runs the writes as one; if `work` throws, none of them stays. */
export function transaction<Result>(work: () => Result): Result {
  const db = database()
  if (db.inTransaction) return work()
  db.exec('BEGIN')
  try {
    const result = work()
    db.exec('COMMIT')
    return result
  } catch (error) {
    db.exec('ROLLBACK')
    for (const forget of onRollback) forget()
    throw error
  }
}

/** A server that was killed leaves its lock behind; one that still runs must not share its records. */
function takeOver(dir: string) {
  const pidFile = join(dir, 'server.pid')
  const pid = readPid(pidFile)
  if (pid && pid !== process.pid && isAlive(pid)) {
    const message = `Process ${pid} already serves the data in ${dir}. If it does not, delete ${pidFile}.`
    throw Object.assign(new Error(message), { code: 'EBUSY' })
  }
  rmSync(join(dir, 'velora.sqlite.lock'), { recursive: true, force: true })
  writeFileSync(pidFile, String(process.pid))
}

function readPid(file: string): number {
  try {
    return Number(readFileSync(file, 'utf8'))
  } catch {
    return 0
  }
}

function isAlive(pid: number): boolean {
  try {
    process.kill(pid, 0)
    return true
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM'
  }
}
