/*
 * Runs SQL from the console against copies of a few tables, in a worker thread that is started on
 * first use and kept for later statements. `runSql` queues the statements, `ask` sends one
 * together with the copied rows and waits for its answer, and `start` builds the thread. A
 * statement that takes too long costs the thread its life, and the next one gets a new thread.
 */
import { once } from 'node:events'
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { fileURLToPath } from 'node:url'
import { Worker } from 'node:worker_threads'
import { build } from 'esbuild'
import { areas } from '../../accounts/areas'
import { companies } from '../../accounts/companies/records'
import { positions } from '../../accounts/positions'
import type { Collection, Stored } from '../../core/records'
import { users } from '../../core/staff'
import { incidents } from '../../servicedesk/incidents/records'
import type { SqlAnswer, SqlTable } from './sqlWorker'

/**
 * Milliseconds for one statement, without its wait in the queue. The message in `ask` names the 5
 * seconds too, so change both together.
 */
const PATIENCE = 5000

/** What can be asked for. Passwords, sessions, tokens, settings and messages are in none of it. */
const TABLES: Record<string, [records: { everywhere: unknown }, columns: string[]]> = {
  users: [
    users,
    ['id', 'id_empresa_pertenece', 'nombre', 'apellido', 'email', 'estado_usuario', 'id_cargo', 'created_at'],
  ],
  empresas: [companies, ['id', 'nombre_empresa', 'estado_empresa', 'id_pais', 'created_at']],
  areas: [areas, ['id', 'nombre_area', 'descripcion_area', 'estado', 'created_at']],
  cargos: [positions, ['id', 'nombre_cargo', 'id_area', 'estado', 'created_at']],
  qpl_incidentes: [
    incidents,
    ['id', 'incidente', 'estado', 'prioridad', 'estado_tecnico', 'agente_id', 'tecnico_qpl_id', 'created_at'],
  ],
}

/**
 * Turns a value into something SQLite can store: true becomes 1, a missing field NULL, and lists
 * or objects their JSON text.
 */
const cell = (value: unknown) =>
  value === null || value === undefined
    ? null
    : typeof value === 'boolean'
      ? Number(value)
      : typeof value === 'number' || typeof value === 'string'
        ? value
        : JSON.stringify(value)

/**
 * Copies just the tables whose names occur anywhere in the text; a chance match costs only a
 * needless copy. The text is lowercased, so the names in `TABLES` have to be lowercase.
 */
const copies = (sql: string): SqlTable[] =>
  Object.entries(TABLES)
    .filter(([name]) => sql.toLowerCase().includes(name))
    .map(([name, [records, columns]]) => ({
      name,
      columns,
      rows: (records.everywhere as Collection<Stored>)
        .all()
        .map(record => columns.map(column => cell((record as unknown as Record<string, unknown>)[column]))),
    }))

let thread: Promise<Worker> | undefined
let previous: Promise<unknown> = Promise.resolve()

/**
 * One statement, in a thread that knows neither disk nor records: a change made behind the records' back would be told
 * as done, seen by nobody and written over.
 */
export function runSql(sql: string): Promise<SqlAnswer> {
  const answer = previous.then(() => ask(sql))
  // The queue goes on after a failure, while the caller still receives it through `answer`.
  previous = answer.catch(() => undefined)
  return answer
}

async function ask(sql: string): Promise<SqlAnswer> {
  // The promise is kept, not the worker, and is dropped if the start fails: otherwise every later
  // statement would meet the same failure.
  thread ??= start().catch(error => {
    thread = undefined
    throw error
  })
  const worker = await thread
  // Keeps the process alive while an answer is due; `unref` below lets it exit with an idle
  // thread.
  worker.ref()
  const answer = await new Promise<SqlAnswer>(resolve => {
    const end = (result: SqlAnswer) => {
      clearTimeout(patience)
      // The worker is reused, so listeners left behind would pile up and hear later answers.
      worker.off('message', end).off('error', fail)
      resolve(result)
    }
    const stop = (message: string) => {
      // Forgotten before it is terminated, so that the next statement doesn't go to a dying
      // thread.
      thread = undefined
      void worker.terminate()
      end({ type: 'error', message })
    }
    const fail = (error: Error) => stop(error.message)
    const patience = setTimeout(
      () => stop('La instrucción tardó más de 5 segundos y se detuvo. La tabla pruebas comienza de nuevo.'),
      PATIENCE,
    )
    worker.on('message', end).on('error', fail)
    worker.postMessage({ sql, tables: copies(sql) })
  })
  worker.unref()
  return answer
}

/** Threads can't read TypeScript, so theirs is put together first. */
async function start(): Promise<Worker> {
  // Bundled in memory as CommonJS, because `eval` runs the text as a script.
  const { outputFiles } = await build({
    entryPoints: [fileURLToPath(new URL('./sqlWorker.ts', import.meta.url))],
    bundle: true,
    write: false,
    format: 'cjs',
    platform: 'node',
    target: 'node20',
  })
  const wasm = createRequire(import.meta.url).resolve('sql.js/dist/sql-wasm.wasm')
  // The WebAssembly file travels as data. Copying it first gives a buffer with its bytes alone, as
  // a Node buffer may be a view of a larger one.
  const worker = new Worker(outputFiles[0]!.text, {
    eval: true,
    workerData: new Uint8Array(readFileSync(wasm)).buffer,
  })
  // Its own start isn't the first statement's time.
  await once(worker, 'message')
  return worker
}
