/*
 * Builds the offline page once, then has a separate browser run it against 2000 rows and against
 * 20,000. Each run has its own local server, which hands out the page and its rows and waits for
 * the page to post its report. Most figures set the store's time against the plain way in the same
 * report, so they are ratios and depend less on the speed of the machine. The build and both
 * browser profiles share one temporary folder, removed at the end.
 */
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { json } from 'node:stream/consumers'
import { build } from 'vite'
import { findFullBrowser } from '../scripts/browser.mjs'
import { fileResponse } from '../server/core/files'
import type { Report } from './offline/client'
import type { Figure } from './run'

const MANY = 20_000
const FEW = 2000
/**
 * With its leading slash this is the address in the browser; without it, the build's input
 * relative to the root.
 */
const PAGE = '/bench/offline/client.html'

/** The local store against what the browser needs for the same bytes and rows without it. */
export default async function measureOfflineStore(): Promise<Figure[]> {
  const folder = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  try {
    await build({
      logLevel: 'error',
      base: '/',
      build: { outDir: join(folder, 'build'), manifest: false, rollupOptions: { input: PAGE.slice(1) } },
    })
    const few = await measureDevice(folder, FEW)
    const many = await measureDevice(folder, MANY)
    // Time per row at the large size over time per row at the small one. If 2000 rows take 400 ms
    // and 20,000 take 5000 ms, that is 0.25 / 0.2 = 1.25; growth in step with the rows gives 1.
    const perRow = many.pull.own / MANY / (few.pull.own / FEW)
    return [
      { name: 'offline_first_pull', value: many.pull.own / many.pull.plain, unit: 'x', goal: 2 },
      { name: 'offline_pull_per_row_20000_to_2000', value: perRow, unit: 'x', goal: 1.3 },
      { name: 'offline_pull_page_blocked', value: many.pull.blocked, unit: 'ms', goal: 50 },
      { name: 'offline_save_image', value: many.save.own / many.save.plain, unit: 'x', goal: 1.3 },
      { name: 'offline_list', value: many.list.page, unit: 'ms', goal: 50 },
      { name: 'offline_changes', value: many.changes.own / many.changes.plain, unit: 'x', goal: 1 },
      { name: 'offline_open', value: many.open.own / many.open.plain, unit: 'x', goal: 1.5 },
      { name: 'offline_queue_20th', value: few.queue.twentieth / few.queue.first, unit: 'x', goal: 3 },
      { name: 'offline_status', value: many.pull.status, unit: 'ms', goal: 5 },
    ]
  } finally {
    rmSync(folder, { recursive: true, force: true, maxRetries: 20, retryDelay: 100 })
  }
}

/** A browser on its own: one that is remote-controlled copies every answer once more, in the page's time. */
async function measureDevice(folder: string, rows: number) {
  const server = await serve(join(folder, 'build'), rows)
  // A profile for each row count, so the second browser finds nothing that the first one stored.
  const profile = join(folder, String(rows))
  const browser = spawn(
    findFullBrowser() ?? 'chromium',
    ['--headless=new', '--no-sandbox', '--disable-gpu', `--user-data-dir=${profile}`, server.url + PAGE],
    { stdio: 'ignore', detached: true },
  )
  // Listened for from the start, so an exit during the measurement isn't missed by the await
  // further down.
  const ended = new Promise(resolve => browser.once('exit', resolve))
  // The negative id signals the whole process group, which exists because the browser was spawned
  // detached. As an exit handler it must be synchronous.
  const end = () => process.kill(-browser.pid!)
  process.once('exit', end)
  try {
    const report = await server.report
    if ('failure' in report) throw new Error(report.failure)
    return report
  } finally {
    // With all its processes: they would go on writing to the folder.
    process.off('exit', end)
    end()
    // The folder is removed after this function returns, so the browser has to be gone by then.
    await ended
    server.close()
  }
}

/** The built page, as many tickets as asked for, and a place for the page to leave its results. */
async function serve(buildDir: string, rows: number) {
  // Turned into text once, before listening, so that no request pays for building the rows.
  const tickets = JSON.stringify({
    fs_tickets: Array.from({ length: rows }, (_, index) => ticket(index + 1)),
  })
  let leave: (report: Report) => void
  const report = new Promise<Report>(resolve => {
    leave = resolve
  })
  const server = createServer(async (request, response) => {
    const path = new URL(request.url ?? '/', 'http://localhost').pathname
    // The promise settles on the first report; a later one would change nothing.
    if (path === '/report') leave((await json(request)) as Report)
    if (path === '/report' || path.startsWith('/api/')) {
      response.setHeader('Content-Type', 'application/json')
      // Only paths with the fieldservice part get rows. Other api calls and the report itself get
      // an empty object.
      return response.end(path.includes('/fieldservice/') ? tickets : '{}')
    }
    const file = path === '/sql-wasm.wasm' ? 'public/sql-wasm.wasm' : join(buildDir, path)
    const answer = await fileResponse(file, new Request(`http://localhost${path}`))
    response.writeHead(answer?.status ?? 404, Object.fromEntries(answer?.headers ?? []))
    // Without an answer for the file, this ends a 404 with no body.
    response.end(answer && Buffer.from(await answer.arrayBuffer()))
  })
  // Port 0 lets the system pick a free one, which is read back below.
  await new Promise<void>(resolve => server.listen(0, resolve))
  const { port } = server.address() as AddressInfo
  return { url: `http://localhost:${port}`, report, close: () => server.close() }
}

/**
 * The remainders spread the rows over a fixed set of references: id 401 gets cliente_id 1,
 * estado_id 1 and tecnico_id 11.
 */
const ticket = (id: number) => ({
  id,
  empresa_id: 1,
  cliente_id: id % 400,
  tipo_ticket_id: id % 7,
  estado_id: id % 5,
  tecnico_id: id % 30,
  numero_ticket: `FS-${100_000 + id}`,
  titulo: `Revisión de terminal ${id}`,
  descripcion: 'El comercio informa que el equipo no lee tarjetas con chip desde ayer en la tarde.',
  direccion: `Avenida Providencia ${id}, Santiago`,
  latitud: -33.4 - id / 1e6,
  longitud: -70.6 - id / 1e6,
  fecha_programada: '2024-05-02',
  hora_inicio: '09:00',
  hora_fin: '10:30',
  prioridad: 'alta',
  canal: 'telefono',
  notas_internas: null,
  resolucion: null,
  created_at: '2024-05-01T12:00:00.000Z',
  updated_at: '2024-05-01T12:00:00.000Z',
})
