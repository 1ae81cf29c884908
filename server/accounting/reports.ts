/*
 * Answers the accounting report pages: balance sheet, income statement, the ledger of one account,
 * and indicators set beside those of a month earlier. The handlers that cover a range turn the
 * query into days with askedDays, ask the ledger helpers for the movements up to or between those
 * days, and pass the figures to a page. Sums are kept in hundredths while they are added and go
 * through fromHundredths on their way out. Days are text in the form YYYY-MM-DD, so comparing them
 * as strings compares them in time, and slicing gives their year or month.
 */
import { growsByDebit } from '@/accounting/model/accounts'
import { fromHundredths, hundredths } from '@/accounting/model/money'
import type { Posting } from '@/accounting/reports/LibroMayor.screen'
import { currentVisit } from '../core/context'
import { dayIn, today } from '../core/days'
import { linked } from '../core/lists'
import { page } from '../core/replies'
import { get } from '../core/routes'
import { balanceSheet, chartByCode, isResult, movementsOf, newYearOf, withBalances } from './ledger'
import { MONTHS, placeFromNow } from './periods'
import { MAY } from './permissions'
import { accountMapping, accounts, bankMovements, entries, periods } from './records'

/**
 * Sorting works in place, so it is done on a copy and leaves the list that all() gave as it was.
 */
const periodsFromNow = () => [...periods.all()].sort((a, b) => placeFromNow(a) - placeFromNow(b))
const periodChoices = () =>
  periodsFromNow().map(({ id, nombre, fecha_inicio, fecha_fin }) => ({ id, nombre, fecha_inicio, fecha_fin }))

/**
 * The pattern alone would accept 2025-13-01, for which Date.parse gives NaN. Both tests are
 * needed.
 */
const isDay = (text: unknown): text is string =>
  /^\d{4}-\d\d-\d\d$/.test(String(text)) && !Number.isNaN(Date.parse(String(text)))

/** A chosen period wins over the days. Where a day was asked for, what can't be read as one means today. */
function askedDays(usualFrom = '') {
  const { query } = currentVisit()
  const period = periods.find(query.periodo_id as string)
  if (period) return { from: period.fecha_inicio, until: period.fecha_fin }
  const dayOf = (sent: unknown) => (isDay(sent) ? sent : today())
  // A query without fecha_desde takes the usual start of the report, while an unreadable one takes
  // today. The default of usualFrom sorts before any day, so a report that only needs an end keeps
  // its order below.
  const from = query.fecha_desde === undefined ? usualFrom : dayOf(query.fecha_desde)
  const until = dayOf(query.fecha ?? query.fecha_hasta)
  // Days sent the wrong way round are swapped, so callers can count on from never being later than
  // until: 2025-03-10 to 2025-03-01 is read as 1 to 10 March.
  return from <= until ? { from, until } : { from: until, until: from }
}

const filters = () => ({ periodo_id: currentVisit().query.periodo_id ?? null })

const monthOf = (day: string) => `${day.slice(0, 7)}-01`

/** What came in and went out between two days, by kind of account. */
function results(from: string, until: string) {
  const totals = movementsOf({ from, until })
  const sums = { ingreso: 0, costo: 0, gasto: 0 }
  for (const { id, tipo } of accounts.all()) {
    // Accounts of other kinds belong to the balance sheet and do not count here.
    if (!(tipo in sums)) continue
    const total = totals[id]!
    // Totals are taken as debit less credit. For a kind that does not grow by debit the sign is
    // turned, so a total of -50000 adds 50000 and the sums can be subtracted plainly below.
    sums[tipo as keyof typeof sums] += growsByDebit(tipo) ? total : 0 - total
  }
  const gross = sums.ingreso - sums.costo
  return {
    totals,
    totales: {
      ingresos: fromHundredths(sums.ingreso),
      costos: fromHundredths(sums.costo),
      utilidad_bruta: fromHundredths(gross),
      gastos: fromHundredths(sums.gasto),
      utilidad_neta: fromHundredths(gross - sums.gasto),
    },
  }
}

/** All postings of an account in a range, each with the balance that it left. What earns or costs begins each year at 0. */
function postingsOf(account: number, from: string, until: string) {
  const { tipo } = accounts.findOrFail(account)
  const sign = growsByDebit(tipo) ? 1 : -1
  // The opening balance ends on the day before the range. An account that earns or costs only
  // counts from the start of that year, any other from its first movement.
  const before = { from: isResult(tipo) ? newYearOf(from) : undefined, until: dayIn(-1, from) }
  let balance = sign * movementsOf(before)[account]!
  let year = from.slice(0, 4)
  const opening = fromHundredths(balance)
  const rows: Posting[] = []
  // Must run before a posting is added to the balance, as it closes the year that the posting
  // leaves behind. With a balance of 300 at the end of 2024, a posting of 2025-02-10 first gets a
  // row that sets it to 0. A balance already at 0 gets no such row.
  const reach = (day: string) => {
    if (isResult(tipo) && !day.startsWith(year) && balance !== 0) {
      balance = 0
      const descripcion = `Comienza ${day.slice(0, 4)}: el resultado anterior quedó en el patrimonio`
      rows.push({ fecha: newYearOf(day), descripcion, debe: 0, haber: 0, saldo: 0 })
    }
    year = day.slice(0, 4)
  }
  // Only published entries count. Within a day the id decides, so that the running balances come
  // out the same each time.
  const within = entries
    .where(({ estado, fecha }) => estado === 'publicado' && from <= fecha && fecha <= until)
    .sort((a, b) => a.fecha.localeCompare(b.fecha) || a.id - b.id)
  for (const { id, numero, fecha, descripcion, lineas } of within)
    for (const line of lineas) {
      if (line.cuenta_id !== account) continue
      reach(fecha)
      balance += sign * (hundredths(line.debe) - hundredths(line.haber))
      rows.push({
        asiento_id: id,
        numero,
        fecha,
        descripcion: line.descripcion || descripcion,
        debe: line.debe,
        haber: line.haber,
        saldo: fromHundredths(balance),
      })
    }
  // The range may run into a new year after the last posting, and then the closing balance has to
  // start again too.
  reach(until)
  return { opening, rows }
}

function ledgerProps(from: string, until: string) {
  const account = accounts.find(currentVisit().query.cuenta_id as string)
  if (!account) return { cuenta: null, movimientos: null, saldo_inicial: 0, saldo_final: 0 }
  const { opening, rows } = postingsOf(account.id, from, until)
  const movimientos = linked(rows, { size: 50 })
  // Index in rows of the first row on this page. On the second page of 50, from is 51 and first is
  // 50, so the opening balance below is that of rows[49]. On the first page there is no row before
  // it, and the balance before the range stands in.
  const first = (movimientos.from ?? 1) - 1
  return {
    cuenta: { id: account.id, codigo: account.codigo, nombre: account.nombre },
    movimientos,
    saldo_inicial: rows[first - 1]?.saldo ?? opening,
    saldo_final: movimientos.data.at(-1)?.saldo ?? opening,
  }
}

/** The same day of the month before: its last one where it is shorter, or where the present month is over. */
export function monthEarlier(day: string): string {
  // For 2025-03-30 last is 2025-02-28 and same is the text 2025-02-30, which sorts after last, so
  // last is given. 2025-03-15 gives 2025-02-15. 2025-02-28 ends its month, so it gives 2025-01-31
  // and whole months are compared.
  const last = dayIn(-1, monthOf(day))
  const isOver = monthOf(dayIn(1, day)) !== monthOf(day)
  const same = `${last.slice(0, 8)}${day.slice(8)}`
  return isOver || same > last ? last : same
}

/** Two days of January say nothing beside a whole December: they stand beside its first two. */
function indicators() {
  const now = today()
  const then = monthEarlier(now)
  const present = results(monthOf(now), now).totales
  const past = results(monthOf(then), then).totales
  const bank = accountMapping().banco_mn
  // Everything booked on the bank account up to that day, or 0 where the mapping names no bank
  // account.
  const balance = (until: string) => fromHundredths(bank ? movementsOf({ until })[bank]! : 0)
  const open = (until: string) =>
    bankMovements.count(
      ({ fecha, estado_conciliacion }) => fecha <= until && estado_conciliacion === 'pendiente',
    )
  type More = { es_monto?: boolean; menos_es_mejor?: boolean }
  // The change is divided by the size of the former value, so its sign tells the direction even
  // below zero: from -200 to -100 is +50. Rows count as amounts unless more says otherwise.
  const row = (nombre: string, valor: number, anterior: number, more: More = {}) => ({
    nombre,
    valor,
    anterior,
    // From nothing there is no rate of growth.
    variacion: anterior === 0 ? null : ((valor - anterior) / Math.abs(anterior)) * 100,
    es_monto: true,
    ...more,
  })
  return [
    row('Ingresos', present.ingresos, past.ingresos),
    row('Costos', present.costos, past.costos, { menos_es_mejor: true }),
    row('Gastos', present.gastos, past.gastos, { menos_es_mejor: true }),
    row('Resultado Neto', present.utilidad_neta, past.utilidad_neta),
    row('Saldo en Banco', balance(now), balance(then)),
    row('Movimientos por Conciliar', open(now), open(then), { es_monto: false, menos_es_mejor: true }),
  ]
}

export default [
  get('contabilidad.reportes.index', { permission: MAY.seeReports }, () =>
    page('accounting/reports/AccountingReportsIndex', {
      periodos: periodsFromNow().map(({ id, nombre, estado }) => ({ id, nombre, estado })),
    }),
  ),
  get('contabilidad.reportes.balance-general', { permission: MAY.seeReports }, () => {
    // A balance sheet shows one day, so only the end of the range is used.
    const { until } = askedDays()
    return page('accounting/reports/BalanceGeneral', {
      ...balanceSheet(until),
      fecha: until,
      periodos: periodChoices(),
      filters: filters(),
    })
  }),
  get('contabilidad.reportes.estado-resultados', { permission: MAY.seeReports }, () => {
    // Starts with the previous month unless asked otherwise: on 2025-03-14 the day before
    // 2025-03-01 is 2025-02-28, whose month begins on 2025-02-01.
    const { from, until } = askedDays(monthOf(dayIn(-1, monthOf(today()))))
    const { totals, totales } = results(from, until)
    return page('accounting/reports/EstadoResultados', {
      cuentas: withBalances(totals),
      totales,
      fechaDesde: from,
      fechaHasta: until,
      periodos: periodChoices(),
      filters: filters(),
    })
  }),
  get('contabilidad.reportes.libro-mayor', { permission: MAY.seeReports }, () => {
    const { from, until } = askedDays(monthOf(dayIn(-60)))
    return page('accounting/reports/LibroMayor', {
      ...ledgerProps(from, until),
      cuentas: chartByCode()
        .filter(({ permite_movimientos }) => permite_movimientos)
        .map(({ id, codigo, nombre }) => ({ id, codigo, nombre })),
      fechaDesde: from,
      fechaHasta: until,
      periodos: periodChoices(),
      filters: filters(),
    })
  }),
  get('contabilidad.reportes.indicadores', { permission: MAY.seeReports }, () => {
    // Months count from 1 in the text and from 0 in MONTHS: 2025-03-14 takes MONTHS[2].
    const [year, month] = today().split('-').map(Number)
    return page('accounting/reports/Reportes', {
      indicadores: indicators(),
      mes: `${MONTHS[month! - 1]} ${year}, junto a los mismos días del mes anterior`,
    })
  }),
]
