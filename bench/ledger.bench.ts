/*
 * Measures three jobs of the bookkeeping, each as a multiple of a plain way to do similar work, so
 * the figures depend less on the machine. A server starts on a new data folder; the balance sheet
 * and the suggestions are called directly in the same process, while the import of accounts goes
 * over HTTP. `fillBooks` has to come first, since both direct jobs read what it makes. Server and
 * folder go at the end even if a measurement throws.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import * as XLSX from '@e965/xlsx'
import { hundredths } from '@/accounting/model/money'
import { balanceSheet } from '../server/accounting/ledger'
import { candidatesFor } from '../server/accounting/reconciliation'
import { accountMapping, accounts, bankMovements, entries } from '../server/accounting/records'
import { asTenant } from '../server/core/context'
import { dayIn, today } from '../server/core/days'
import { open } from '../server/core/guards'
import { post } from '../server/core/routes'
import { createServer } from '../server/core/server'
import { transaction } from '../server/core/transaction'
import { file, required, validate } from '../server/core/validation'
import { readWorkbook } from '../server/core/workbooks'
import type { Figure } from './run'

const COMPANY = 2
/**
 * At five lines each these make the 100,000 lines in the name of the first figure.
 */
const ENTRIES = 20_000
const MOVEMENTS = 2000
const ACCOUNTS = 5000

/** Reads the same file and keeps its rows as they are. */
const plainImport = post('bench.cuentas', { path: '/bench/cuentas', guard: open, csrf: false }, async () => {
  const { archivo } = validate({ archivo: [required, file] })
  const { rows } = await readWorkbook(archivo)
  asTenant(COMPANY, () =>
    transaction(() => {
      for (const { cells } of rows)
        accounts.create({
          codigo: String(cells.código),
          nombre: String(cells.nombre),
          tipo: 'activo',
        } as Parameters<typeof accounts.create>[0])
    }),
  )
  return { creadas: rows.length }
})

/** The books of a company after many years, as the server works with them. */
export default async (): Promise<Figure[]> => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-bench-'))
  const server = await createServer({ port: 0, dataDir, control: true, routes: [plainImport] })
  try {
    const { balances, suggestions } = inBooks(() => {
      fillBooks()
      return { balances: addUp(), suggestions: suggest() }
    })
    return [
      { name: 'balances_100000_lines_over_plain_sum', value: balances, unit: 'times', goal: 3 },
      { name: 'suggestions_2000_over_one_pass', value: suggestions, unit: 'times', goal: 3 },
      {
        name: 'accounts_5000_imported_over_insertion',
        value: await importChart(server.url),
        unit: 'times',
        goal: 3,
      },
    ]
  } finally {
    await server.close()
    rmSync(dataDir, { recursive: true, force: true })
  }
}

function inBooks<Result>(work: () => Result): Result {
  let result: Result
  asTenant(COMPANY, () => {
    result = work()
  })
  // Set inside the callback and read right after it, so `asTenant` has to run the callback before
  // it returns, and `work` must be synchronous.
  return result!
}

/** Five lines each, over two years; each movement of the bank has an entry or two that fit. */
function fillBooks() {
  const bank = accountMapping().banco_mn!
  // Without the bank's account, so that each entry touches it only with its first line.
  const others = accounts.where(({ id, permite_movimientos }) => permite_movimientos && id !== bank)
  // Divisible by four for every index, so the four parts are whole numbers: index 1 gives 10,008,
  // or 2502 each. No two of these entries have the same amount.
  const amountOf = (index: number) => 10_000 + index * 8
  transaction(() => {
    for (let index = 0; index < ENTRIES; index++) {
      const amount = amountOf(index)
      const part = (place: number) => ({
        cuenta_id: others[(index + place) % others.length]!.id,
        debe: amount / 4,
        haber: 0,
      })
      entries.create({
        numero: `X-${index}`,
        diario_id: 1,
        fecha: dayIn(-(index % 700)),
        estado: 'publicado',
        lineas: [{ cuenta_id: bank, debe: 0, haber: amount }, part(1), part(2), part(3), part(4)],
        total_debe: amount,
        total_haber: amount,
      })
    }
    // Date and amount follow the same formulas as the entries, so each movement has its
    // counterpart among the first 2000 of them.
    for (let index = 0; index < MOVEMENTS; index++)
      bankMovements.create({
        conexion_bancaria_id: 2,
        fecha: dayIn(-(index % 700)),
        descripcion: 'PAGO PROVEEDOR',
        tipo: 'debito',
        monto: amountOf(index),
        moneda: 'CLP',
        estado_conciliacion: 'pendiente',
      })
  })
}

/** The quickest of many: the rest of the machine delays the others. */
function least(work: () => unknown): number {
  let best = Number.POSITIVE_INFINITY
  for (let round = 0; round < 40; round++) {
    const start = performance.now()
    work()
    best = Math.min(best, performance.now() - start)
  }
  return best
}

/** The whole balance sheet, against a plain loop that adds the same lines as the whole numbers that they are. */
function addUp(): number {
  const plain = least(() => {
    // Has a place for every id up to the last account's, and so counts on that one having the
    // highest: a typed array drops what is written beyond its end.
    const totals = new Float64Array(accounts.all().at(-1)!.id + 1)
    for (const { lineas } of entries.all())
      for (const { cuenta_id, debe, haber } of lineas) totals[cuenta_id]! += debe - haber
    return totals
  })
  return least(() => balanceSheet(today())) / plain
}

/** Against looking once at each movement and at each line that moved the bank's account. */
function suggest(): number {
  const bank = accountMapping().banco_mn!
  // Taken from the end, where the movements of `fillBooks` stand if the list is in order of
  // creation; pending ones from before are left out.
  const movements = bankMovements.where({ estado_conciliacion: 'pendiente' }).slice(-MOVEMENTS)
  const plain = least(() => {
    // Looked up by amount, so no line has to be compared with each of the 2000 movements.
    const amounts = new Map<number, number>()
    for (const { id, monto } of movements) amounts.set(hundredths(monto), id)
    let found = 0
    for (const { lineas } of entries.all())
      for (const { cuenta_id, debe, haber } of lineas)
        if (cuenta_id === bank && amounts.has(hundredths(haber) - hundredths(debe))) found++
    return found
  })
  // Checked before timing: an answer that came fast because it found too little would otherwise
  // pass for a good one.
  const found = Object.values(candidatesFor(movements)).filter(list => list.length > 0)
  if (found.length < MOVEMENTS) throw new Error(`Only ${found.length} movements have a suggestion.`)
  return least(() => candidatesFor(movements)) / plain
}

async function importChart(url: string): Promise<number> {
  const reply = await fetch(`${url}/__control/sign-in`, {
    method: 'POST',
    body: JSON.stringify({ email: 'contador@velora.test' }),
  })
  const cookies = reply.headers.getSetCookie().map(cookie => cookie.split(';')[0]!)
  // The token goes back twice, within the cookies and, decoded, in a header.
  const token = cookies.find(cookie => cookie.startsWith('XSRF-TOKEN='))?.slice('XSRF-TOKEN='.length)
  const headers = {
    Accept: 'application/json',
    Cookie: cookies.join('; '),
    'X-XSRF-TOKEN': decodeURIComponent(token ?? ''),
  }
  const send = async (path: string, first: number) => {
    const body = new FormData()
    body.append('archivo', new File([chart(first)], 'plan.xlsx'))
    // Taken after the workbook is built, so that this isn't counted. The server runs in this same
    // process, so the processor time covers its work together with the sending, on both paths
    // alike.
    const before = process.cpuUsage()
    const { creadas } = await (await fetch(url + path, { method: 'POST', body, headers })).json()
    const { user, system } = process.cpuUsage(before)
    if (creadas !== ACCOUNTS) throw new Error(`${path} made ${creadas} accounts of ${ACCOUNTS}.`)
    return user + system
  }
  const shares: number[] = []
  for (let round = 0; round < 5; round++) {
    // Codes begin with 1000 to 1004 here and 2000 to 2004 below, so no upload repeats a code of an
    // earlier one.
    const plain = await send('/bench/cuentas', 1000 + round)
    shares.push((await send('/contabilidad/plan-cuentas/importar', 2000 + round)) / plain)
  }
  // The middle one of five: of 2.1, 2.2, 2.4, 2.9 and 5 it is 2.4, and the outlier has no weight.
  return shares.sort((a, b) => a - b)[2]!
}

/** Every hundredth account is a heading for those after it. */
function chart(first: number): ArrayBuffer {
  const rows = Array.from({ length: ACCOUNTS }, (_, index) => {
    // With `first` at 2000, row 200 is the heading '2000.2' and row 250 the account '2000.2.50'
    // under it. That makes 50 headings and 4950 accounts, each heading ahead of its own.
    const heading = `${first}.${Math.floor(index / 100)}`
    return index % 100 === 0
      ? [heading, `Grupo ${index}`, 'activo', 'deudora', '', 'no', 'no']
      : [`${heading}.${index % 100}`, `Cuenta ${index}`, 'activo', 'deudora', heading, 'sí', 'no']
  })
  const titles = [
    'Código',
    'Nombre',
    'Tipo',
    'Naturaleza',
    'Cuenta padre',
    'Permite movimientos',
    'Conciliable',
  ]
  const sheet = XLSX.utils.aoa_to_sheet([titles, ...rows])
  return XLSX.write(XLSX.utils.book_new(sheet, 'Hoja'), { type: 'array', compression: true })
}
