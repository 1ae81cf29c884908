/*
 * Times how long the server takes to receive and read a workbook of 10,000 rows, compared with
 * parsing the same bytes directly, and how long a request for the login page waits meanwhile. The
 * bench starts its own server on a temporary data folder, with one extra route that answers with
 * the number of rows read. The file is made once, each job is timed five times, and a background
 * loop keeps asking for the page until it is told to stop.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import * as XLSX from '@e965/xlsx'
import { open } from '../server/core/guards'
import { post } from '../server/core/routes'
import { createServer } from '../server/core/server'
import { file, required, validate } from '../server/core/validation'
import { readWorkbook } from '../server/core/workbooks'
import type { Figure } from './run'

const ROWS = 10_000
const TIMES = 5

/**
 * The bench posts with a bare `fetch` that carries neither session nor token, hence the open guard
 * and `csrf: false`.
 */
const reading = post('bench.libro', { path: '/bench/libro', guard: open, csrf: false }, async () => {
  const { libro } = validate({ libro: [required, file] })
  return { rows: (await readWorkbook(libro)).rows.length }
})

/** A file with many rows, sent and read by the server, while others go on asking it for pages. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir, routes: [reading] })
  try {
    const bytes = manyRows()
    const alone = await median(() => void XLSX.utils.sheet_to_json(XLSX.read(bytes).Sheets.Hoja!))
    const send = async () => {
      const body = new FormData()
      body.append('libro', new File([bytes], 'libro.xlsx'))
      const response = await fetch(`${server.url}/bench/libro`, { method: 'POST', body })
      const { rows } = await response.json()
      if (rows !== ROWS) throw new Error(`The server read ${rows} rows of ${ROWS}.`)
    }
    // An untimed round first: what only a first request costs stays out of the figures, and a
    // wrong row count stops the bench early.
    await send()
    const longest: number[] = []
    const served = await median(async () => {
      const visits = visitsTo(`${server.url}/login`)
      await send()
      longest.push(await visits.longest())
    })
    return [
      { name: 'workbook_read_over_parsing_alone', value: served / alone, unit: 'times', goal: 3 },
      { name: 'longest_visit_while_reading_workbooks', value: middle(longest), unit: 'ms', goal: 100 },
    ]
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

function manyRows(): ArrayBuffer {
  // The dates start again every 300 rows, and the phone keeps its length: row 42 gives
  // +56910000042.
  const rows = Array.from({ length: ROWS }, (_, index) => [
    index,
    `Comercio ${index}`,
    `Av. Providencia ${index * 7}`,
    index * 1.5,
    new Date(2025, 0, 1 + (index % 300)),
    index % 2 ? 'Visita' : 'Retiro',
    `+569${10_000_000 + index}`,
    'Observación de la visita',
  ])
  // The heading is a row of its own, so that 10,000 rows of data remain. `Hoja` is also the name
  // by which the parsing alone finds the sheet.
  const sheet = XLSX.utils.aoa_to_sheet([['N°', 'A', 'B', 'C', 'D', 'E', 'F', 'G'], ...rows])
  return XLSX.write(XLSX.utils.book_new(sheet, 'Hoja'), { type: 'array', compression: true })
}

async function median(run: () => void | Promise<void>): Promise<number> {
  const times: number[] = []
  for (let time = 0; time < TIMES; time++) {
    const start = performance.now()
    await run()
    times.push(performance.now() - start)
  }
  // Five times sorted, and 5 >> 1 is 2: the third value is taken.
  return middle(times)
}

/** One hiccup of the machine is none of the server's. */
const middle = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]!

function visitsTo(url: string) {
  let isOver = false
  // The loop starts at once and looks at `isOver` only between requests. A request under way when
  // `longest()` is called is therefore finished and counted, and at least one is made.
  const longest = (async () => {
    let most = 0
    while (!isOver) {
      const start = performance.now()
      await (await fetch(url)).text()
      most = Math.max(most, performance.now() - start)
    }
    return most
  })()
  return {
    longest: () => {
      isOver = true
      return longest
    },
  }
}
