import { type MessagePort, parentPort, workerData } from 'node:worker_threads'
import type { Database, Statement } from 'sql.js'

export type SqlTable = { name: string; columns: string[]; rows: (string | number | null)[][] }
type SqlTask = { sql: string; tables: SqlTable[] }
export type SqlAnswer =
  | { type: 'select'; columns: string[]; rows: Record<string, unknown>[]; count: number; more: boolean }
  | { type: 'write'; affected: number }
  | { type: 'error'; message: string }

const OWN = 'pruebas'
const MOST_ROWS = 1000
const LONGEST_CELL = 10_000
/** Of 4 kB: a statement that writes without end is stopped before the machine's memory is. */
const MOST_PAGES = 65_536
const ALLOWED = `Se puede consultar con SELECT, y escribir con INSERT, UPDATE y DELETE en la tabla ${OWN}.`

async function start(port: MessagePort) {
  // Only the thread needs it: the server reads this file at each start.
  const { default: initSqlJs } = await import('sql.js')
  const kit = await initSqlJs({ wasmBinary: workerData as ArrayBuffer })
  const db = new kit.Database()
  db.run(`PRAGMA max_page_count = ${MOST_PAGES}`)
  db.run(`CREATE TABLE ${OWN} (id INTEGER PRIMARY KEY, texto TEXT)`)
  port.on('message', ({ sql, tables }: SqlTask) => port.postMessage(answerTo(db, sql, tables)))
  port.postMessage('ready')
}

function answerTo(db: Database, sql: string, tables: SqlTable[]): SqlAnswer {
  try {
    for (const table of tables) fill(db, table)
    return run(db, sql)
  } catch (error) {
    return { type: 'error', message: error instanceof Error ? error.message : String(error) }
  }
}

const quoted = (name: string) => `"${name.replaceAll('"', '""')}"`

/** Copies as of this moment: nobody works with yesterday's rows. */
function fill(db: Database, { name, columns, rows }: SqlTable) {
  db.run(
    `DROP TABLE IF EXISTS ${quoted(name)}; CREATE TABLE ${quoted(name)} (${columns.map(quoted).join(', ')})`,
  )
  db.run('BEGIN')
  const insert = db.prepare(`INSERT INTO ${quoted(name)} VALUES (${columns.map(() => '?').join(', ')})`)
  for (const row of rows) insert.run(row)
  insert.free()
  db.run('COMMIT')
}

function run(db: Database, sql: string): SqlAnswer {
  const word =
    sql
      .replace(/^(\s|--.*\n|\/\*[\s\S]*?\*\/)+/, '')
      .match(/^\w+/)?.[0]
      ?.toUpperCase() ?? ''
  if (!['SELECT', 'WITH', 'VALUES', 'INSERT', 'REPLACE', 'UPDATE', 'DELETE'].includes(word))
    return { type: 'error', message: ALLOWED }
  const statements = db.iterateStatements(sql)
  const { value: statement } = statements.next()
  if (!statement) return { type: 'error', message: ALLOWED }
  // Comments may follow it.
  const rest = statements.getRemainingSQL().replace(/--.*|\/\*[\s\S]*?(\*\/|$)/g, '')
  if (/[^\s;]/.test(rest)) return { type: 'error', message: 'Ejecuta una instrucción a la vez.' }
  try {
    return result(db, sql, statement)
  } finally {
    // One that has rows left would keep its tables from being filled anew.
    statement.free()
  }
}

function result(db: Database, sql: string, statement: Statement): SqlAnswer {
  const written = writtenPages(db, sql)
  const own = db.exec(`SELECT rootpage FROM sqlite_master WHERE name = '${OWN}'`)[0]!.values[0]![0]
  if (written.some(rootPage => rootPage !== own)) return { type: 'error', message: ALLOWED }
  if (written.length) {
    statement.run()
    return { type: 'write', affected: db.getRowsModified() }
  }
  const columns = distinct(statement.getColumnNames())
  const rows: Record<string, unknown>[] = []
  let more = false
  while (statement.step()) {
    if (rows.length === MOST_ROWS) {
      more = true
      break
    }
    const cells = statement.get()
    rows.push(Object.fromEntries(columns.map((name, at) => [name, shown(cells[at])])))
  }
  return { type: 'select', columns, rows, count: rows.length, more }
}

/** The tables that a statement would write to, as its own program says: words alone can be dressed up. */
function writtenPages(db: Database, sql: string): unknown[] {
  const program = db.exec(`EXPLAIN ${sql}`)[0]?.values ?? []
  return program.flatMap(([, opcode, p1, p2, p3]) => {
    if (opcode === 'OpenWrite' && p3 === 0) return [p2]
    if (opcode === 'Clear' && p2 === 0) return [p1]
    return []
  })
}

/** A join shows two columns "id": the second is "id_2". */
function distinct(names: string[]): string[] {
  const taken = new Set<string>()
  return names.map(name => {
    let free = name
    for (let count = 2; taken.has(free); count++) free = `${name}_${count}`
    taken.add(free)
    return free
  })
}

function shown(cell: unknown): unknown {
  if (cell instanceof Uint8Array) return `(${cell.length} bytes)`
  return typeof cell === 'string' && cell.length > LONGEST_CELL ? `${cell.slice(0, LONGEST_CELL)}…` : cell
}

// The server reads this file too, as it reads all of an area.
if (parentPort) void start(parentPort)
