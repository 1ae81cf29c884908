/*
 * Compares the processor time of importing 5000 serials from a spreadsheet with that of merely
 * reading the same upload. A server is started on a temporary data directory, with an added route
 * that reads the workbook and does no more. In every round fresh records are created and listed in
 * a workbook, which goes twice to the reading route and then once to the import. The middle
 * quotient is the figure, and the server and its directory go away even when a round throws.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import * as XLSX from '@e965/xlsx'
import { asTenant } from '../server/core/context'
import { open } from '../server/core/guards'
import { post } from '../server/core/routes'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { file, required, validate } from '../server/core/validation'
import { readWorkbook } from '../server/core/workbooks'
import { incidents } from '../server/servicedesk/incidents/records'
import { inventorySerials } from '../server/servicedesk/serials/inventory'
import { terminalSerials } from '../server/servicedesk/serials/serials'
import type { Figure } from './run'

const ROWS = 5000
const ROUNDS = 7
const COMPANY = 2

const reading = post('bench.series', { path: '/bench/series', guard: open, csrf: false }, async () => {
  const { archivo } = validate({ archivo: [required, file] })
  return { total: (await readWorkbook(archivo, { most: 20_000, fromLine: 2 })).rows.length }
})

/** The terminals of a spreadsheet come into the warehouse, against reading the same file and doing nothing. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir, control: true, routes: [reading] })
  try {
    const headers = await signedIn(server.url)
    const send = async (path: string, bytes: ArrayBuffer): Promise<number> => {
      const body = new FormData()
      body.append('archivo', new File([bytes], 'series.xlsx'))
      for (const [name, value] of Object.entries({ columna_serie: 'A', fila_inicio: '2' }))
        body.append(name, value)
      body.append('estado_destino', 'retirada')
      const before = process.cpuUsage()
      const response = await fetch(server.url + path, { method: 'POST', body, headers })
      // The reading route answers with total alone, so the default lets one check serve both
      // replies.
      const { total, actualizadas = total } = await response.json()
      // An import that passed rows over would look fast, so anything but 5000 ends the run.
      if (actualizadas !== ROWS) throw new Error(`${path} knew ${actualizadas} rows of ${ROWS}.`)
      const { user, system } = process.cpuUsage(before)
      return user + system
    }
    const shares: number[] = []
    for (let round = 0; round < ROUNDS; round++) {
      const bytes = expectTerminals(round)
      // The awaits run one after the other. The quicker read is the base, so a slow first one
      // can't flatter the import.
      const alone = Math.min(await send('/bench/series', bytes), await send('/bench/series', bytes))
      shares.push((await send('/qpl/inventario/importar-excel', bytes)) / alone)
    }
    // With seven rounds the index is 3, the fourth of the sorted shares.
    const value = shares.sort((a, b) => a - b)[ROUNDS >> 1]!
    return [{ name: 'serials_5000_imported_over_read', value, unit: 'times', goal: 3 }]
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

async function signedIn(url: string): Promise<Record<string, string>> {
  const body = JSON.stringify({ email: 'bodega@velora.test' })
  const response = await fetch(`${url}/__control/sign-in`, { method: 'POST', body })
  const cookies = response.headers.getSetCookie().map(cookie => cookie.split(';')[0]!)
  const token = cookies.find(cookie => cookie.startsWith('XSRF-TOKEN='))?.slice('XSRF-TOKEN='.length)
  return {
    Accept: 'application/json',
    Cookie: cookies.join('; '),
    'X-XSRF-TOKEN': decodeURIComponent(token ?? ''),
  }
}

/** Terminals with their technicians, and the file that lists them. */
function expectTerminals(round: number): ArrayBuffer {
  // The round is part of the serial, so rounds never share one: round 0 runs from BX0100000 to
  // BX0104999, round 1 starts at BX1100000.
  const serials = Array.from({ length: ROWS }, (_, index) => `BX${round}${100_000 + index}`)
  asTenant(COMPANY, () =>
    transaction(() => {
      // Index modulo 100 spreads the terminals over the first hundred incidents, fifty on each, so
      // at least that many must exist.
      const ids = incidents.all().map(({ id }) => id)
      for (const [index, serie] of serials.entries()) {
        const terminal = { serie, codigo_comercio: 'C-1001', valorizado: 89_900 }
        terminalSerials.create({ ...terminal, retirada: true })
        inventorySerials.create({ ...terminal, estado: 'atendida', id_incidente: ids[index % 100] })
      }
    }),
  )
  // The serial comes first because the form names column A. The heading fills row 1, so data
  // starts at row 2, as the form says.
  const rows = serials.map((serie, index) => [
    serie,
    'MOVE 2500',
    `Comercio ${index}`,
    `Av. Providencia ${index * 7}`,
    'Providencia',
    new Date(2026, 0, 1 + (index % 300)),
    'Retirada por el técnico',
  ])
  const heading = ['Serie', 'Modelo', 'Comercio', 'Dirección', 'Comuna', 'Retiro', 'Observaciones']
  const sheet = XLSX.utils.aoa_to_sheet([heading, ...rows])
  return XLSX.write(XLSX.utils.book_new(sheet, 'Hoja'), { type: 'array', compression: true })
}
