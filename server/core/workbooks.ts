import { fileURLToPath } from 'node:url'
import { Worker } from 'node:worker_threads'
import { build } from 'esbuild'
import { today } from './days'
import { invalid, refused } from './refusals'
import { download } from './replies'
import type { Cell, End, NewSheet, Part, Task } from './workbooks/tasks'

export type { Cell }

/** A row of a file: its line there, and its cells by the column's name in lower case. */
export type SheetRow = { line: number; cells: Record<string, Cell> }
type SheetRows = { columns: string[]; rows: SheetRow[] }

const MEGABYTES = 10

type ReadOptions = {
  most?: number
  field?: string
  /** For tables without a heading that we know: rows from this line on, with cells by their letter, `cells.B`. */
  fromLine?: number
}

/**
 * The first sheet of an .xlsx, .xls or .csv file. Dates come as `2025-03-07`, empty cells as null, and from .csv
 * everything as text. What can't be read ends the request with a text at the form's `field`.
 */
export async function readWorkbook(
  file: File,
  { most = 10_000, field, fromLine }: ReadOptions = {},
): Promise<SheetRows> {
  try {
    if (file.size > MEGABYTES * 1_000_000) throw refused(`El archivo pesa más de ${MEGABYTES} MB.`)
    const sheet: SheetRows = { columns: [], rows: [] }
    let names: string[] = []
    const named = (cells: Cell[]) => Object.fromEntries(names.map((name, at) => [name, cells[at] ?? null]))
    await work({ read: await file.arrayBuffer(), most, fromLine }, part => {
      if ('columns' in part) {
        sheet.columns = part.columns
        names = fromLine !== undefined ? part.columns : part.columns.map(name => name.toLowerCase())
      }
      if ('rows' in part)
        sheet.rows.push(...part.rows.map(({ line, cells }) => ({ line, cells: named(cells) })))
    })
    return sheet
  } catch (error) {
    throw field && error instanceof Error ? invalid({ [field]: error.message }) : error
  }
}

export type SheetColumn<Row> = {
  title: string
  /** Dates and moments are written as this server keeps them, and become dates of the sheet. */
  value: (row: Row) => Cell | undefined
  /** In letters; it fits the content unless said otherwise. */
  width?: number
  /** Of numbers, such as `#,##0`. */
  format?: string
}

/** One of several sheets of a `workbook`. */
export function sheet<Row>(name: string, columns: SheetColumn<Row>[], rows: readonly Row[]): NewSheet {
  return {
    name,
    columns: columns.map(({ title, width, format }) => ({ title, width, format })),
    cells: rows.map(row => columns.map(({ value }) => value(row) ?? null)),
  }
}

/** Rows as an .xlsx file for the user to keep, named `visitas_2025-03-07.xlsx`; or several sheets of them. */
export async function workbook<Row>(
  name: string,
  ...content: [columns: SheetColumn<Row>[], rows: readonly Row[]] | [sheets: NewSheet[]]
) {
  let file = new Uint8Array()
  await work({ write: content.length === 2 ? [sheet(name, ...content)] : content[0] }, part => {
    if ('file' in part) file = part.file
  })
  return download(
    file,
    `${name}_${today()}.xlsx`,
    'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  )
}

const PATIENCE = 60_000

let thread: Promise<Worker> | undefined
let last: Promise<unknown> = Promise.resolve()

/** One file after the other, in a thread of its own: the server answers other visits meanwhile. */
function work(task: Task, take: (part: Part) => void): Promise<void> {
  const result = last.then(() => ask(task, take))
  last = result.catch(() => undefined)
  return result
}

async function ask(task: Task, take: (part: Part) => void) {
  thread ??= start()
  const worker = await thread
  // A process may end while the thread has nothing to do.
  worker.ref()
  const { failure } = await new Promise<End>(resolve => {
    const giveUp = () => {
      thread = undefined
      void worker.terminate()
      end({ ended: true, failure: 'El archivo es demasiado grande.' })
    }
    const hear = (message: Part | End) => ('ended' in message ? end(message) : take(message))
    const end = (message: End) => {
      clearTimeout(patience)
      worker.off('error', giveUp).off('message', hear)
      resolve(message)
    }
    const patience = setTimeout(giveUp, PATIENCE)
    // Out of memory.
    worker.on('error', giveUp).on('message', hear)
    worker.postMessage(task, 'read' in task ? [task.read] : [])
  })
  worker.unref()
  if (failure) throw refused(failure)
}

/** Threads can't read TypeScript, so theirs is put together first. */
async function start(): Promise<Worker> {
  const { outputFiles } = await build({
    entryPoints: [fileURLToPath(new URL('./workbooks/worker.ts', import.meta.url))],
    bundle: true,
    write: false,
    format: 'esm',
    platform: 'node',
    target: 'node20',
  })
  const code = new URL(`data:text/javascript,${encodeURIComponent(outputFiles[0]!.text)}`)
  return new Worker(code, { resourceLimits: { maxOldGenerationSizeMb: 1024 } })
}
