import { growsByDebit, type LedgerAccountRecord } from '@/accounting/model/accounts'
import type { EntryLine } from '@/accounting/model/entries'
import { fromHundredths, hundredths, MOST } from '@/accounting/model/money'
import { today } from '../core/days'
import type { Saved } from '../core/records'
import { type FieldErrors, invalid, refused } from '../core/refusals'
import { transaction } from '../core/transaction'
import { accountMapping, accounts, type Entry, entries, journals, periods } from './records'

// The books: the only place where entries are made, published or annulled, and where balances are worked out.

export type EntryDraft = Pick<Entry, 'diario_id' | 'fecha' | 'lineas'> & {
  descripcion?: string | null
  creador_id?: number | null
}

const MOST_LINES = 1000

/** A draft, which may still be out of balance. Its number comes from its journal and stays. */
export function createEntry(draft: EntryDraft): Saved<Entry> {
  const journal = journals.find(draft.diario_id)
  if (!journal?.activo) throw invalid({ diario_id: 'Elige un diario en uso.' })
  check(draft)
  return transaction(() => {
    const { numero, next } = nextNumber(journal.prefijo_secuencia ?? '', journal.siguiente_numero)
    journals.update(journal.id, { siguiente_numero: next })
    return entries.create({ ...draft, ...totalsOf(draft.lineas), numero, estado: 'borrador' })
  })
}

export function changeEntry(id: number | string, draft: EntryDraft): Saved<Entry> {
  const entry = requireDraft(id)
  if (Number(draft.diario_id) !== entry.diario_id)
    throw invalid({ diario_id: `El asiento ${entry.numero} se queda en su diario, que le dio el número.` })
  // One that a closed period has left behind counts nowhere: it may go on in an open one.
  check(draft)
  return entries.update(entry.id, { ...draft, ...totalsOf(draft.lineas) })
}

export function removeEntry(id: number | string): void {
  entries.remove(requireDraft(id).id)
}

/** From here on the statements count it, and nobody changes it. */
export function publishEntry(id: number | string): Saved<Entry> {
  const entry = requireDraft(id)
  check(entry)
  const { lineas, total_debe, total_haber, fecha } = entry
  if (lineas.length < 2) throw refused('Un asiento necesita al menos dos líneas.')
  if (hundredths(total_debe) !== hundredths(total_haber))
    throw refused('El asiento no cuadra: el debe y el haber tienen que sumar lo mismo.')
  if (hundredths(total_debe) === 0) throw refused('El asiento no tiene montos.')
  if (periodOf(fecha)?.estado !== 'abierto')
    throw invalid({ fecha: 'La fecha no cae en ningún período abierto.' })
  requireNoneLockedAfter(fecha)
  return entries.update(entry.id, { estado: 'publicado' })
}

/** It stays readable under its number, and counts nowhere. */
export function annulEntry(id: number | string, motivo: string): Saved<Entry> {
  const entry = entries.findOrFail(id)
  if (entry.estado !== 'publicado')
    throw refused(`El asiento ${entry.numero} está ${entry.estado}: solo se anulan los publicados.`)
  requireUnlocked(entry.fecha)
  requireNoneLockedAfter(entry.fecha)
  return entries.update(entry.id, { estado: 'anulado', motivo_anulacion: motivo })
}

export const periodOf = (day: string) =>
  periods.first(({ fecha_inicio, fecha_fin }) => fecha_inicio <= day && day <= fecha_fin)

function requireDraft(id: number | string): Saved<Entry> {
  const entry = entries.findOrFail(id)
  if (entry.estado !== 'borrador')
    throw refused(`El asiento ${entry.numero} ya está ${entry.estado}: solo se cambian los borradores.`)
  return entry
}

/** Drafts may lie on days that no period has yet; nothing moves in a closed one. */
function requireUnlocked(day: string) {
  const period = periodOf(day)
  if (period && period.estado !== 'abierto')
    throw invalid({ fecha: `El período ${period.nombre} está ${period.estado}.` })
}

/** Balances add up all that came before: what counts before a locked period would change what that one says. */
export function requireNoneLockedAfter(day: string) {
  const locked = periods.first(({ estado, fecha_inicio }) => estado === 'bloqueado' && day < fecha_inicio)
  if (locked) throw refused(`Cambiaría el balance de ${locked.nombre}, que está bloqueado.`)
}

function nextNumber(prefix: string, from: number) {
  const taken = new Set(entries.all().map(({ numero }) => numero))
  let next = Math.max(1, from)
  while (taken.has(numberOf(prefix, next))) next++
  return { numero: numberOf(prefix, next), next: next + 1 }
}

export const numberOf = (prefix: string, count: number) => `${prefix}${String(count).padStart(4, '0')}`

function check({ fecha, lineas }: EntryDraft) {
  requireUnlocked(fecha)
  if (lineas.length > MOST_LINES)
    throw invalid({ lineas: `Un asiento tiene como máximo ${MOST_LINES} líneas.` })
  const errors: FieldErrors = {}
  for (const [index, line] of lineas.entries()) {
    for (const [field, complaint] of Object.entries(complaintsOf(line))) {
      errors[`lineas.${index}.${field}`] = complaint
    }
  }
  if (Object.keys(errors).length > 0) throw invalid(errors)
  const { total_debe, total_haber } = totalsOf(lineas)
  if (Math.max(total_debe, total_haber) > MOST)
    throw invalid({ lineas: 'El total del asiento es demasiado grande.' })
}

function complaintsOf(line: EntryLine): FieldErrors {
  const account = accounts.find(line.cuenta_id)
  if (!account) return { cuenta_id: 'Elige una cuenta.' }
  if (!account.activo) return { cuenta_id: `La cuenta ${account.codigo} ya no está activa.` }
  if (!account.permite_movimientos)
    return { cuenta_id: `La cuenta ${account.codigo} solo agrupa a otras: elige una de ellas.` }
  const [debit, credit] = [Number(line.debe || 0), Number(line.haber || 0)]
  const errors: FieldErrors = {}
  for (const [field, amount] of Object.entries({ debe: debit, haber: credit })) {
    if (!Number.isFinite(amount) || amount < 0) errors[field] = 'Escribe un monto de 0 o más.'
    else if (amount > MOST) errors[field] = 'El monto es demasiado grande.'
    else if (Number(amount.toFixed(2)) !== amount) errors[field] = 'El monto admite dos decimales.'
  }
  if (debit > 0 && credit > 0) errors.haber = 'Una línea va al debe o al haber, no a los dos.'
  if (account.requiere_partner && !line.tercero?.trim()) errors.tercero = 'Esta cuenta pide un tercero.'
  if (account.requiere_centro_costo && !line.centro_costo?.trim())
    errors.centro_costo = 'Esta cuenta pide un centro de costo.'
  if (account.requiere_fecha_vencimiento && !line.vencimiento)
    errors.vencimiento = 'Esta cuenta pide un vencimiento.'
  return errors
}

function totalsOf(lines: readonly EntryLine[]) {
  let [debit, credit] = [0, 0]
  for (const { debe, haber } of lines) {
    debit += hundredths(debe)
    credit += hundredths(haber)
  }
  return { total_debe: fromHundredths(debit), total_haber: fromHundredths(credit) }
}

/** Debit less credit in hundredths, at the place of each account's id: a hundred thousand lines add up in no time. */
export type Totals = Float64Array

type Range = { from?: string; until: string }

/** What published entries left on each account. */
export const movementsOf = ({ from = '', until }: Range): Totals => addedUp(from, until)[1]

/** The same for all days before, which come first. */
function addedUp(from: string, until: string): [before: Totals, within: Totals] {
  const size = (accounts.all().at(-1)?.id ?? 0) + 1
  const [before, within] = [new Float64Array(size), new Float64Array(size)]
  for (const { estado, fecha, lineas } of entries.all()) {
    if (estado !== 'publicado' || fecha > until) continue
    const totals = fecha < from ? before : within
    // By their places: stored lists are frozen, and `for … of` takes twice as long over those.
    for (let at = 0; at < lineas.length; at++) {
      const { cuenta_id, debe, haber } = lineas[at]!
      totals[cuenta_id]! += Math.round((debe - haber) * 100)
    }
  }
  return [before, within]
}

export const isResult = (kind: LedgerAccountRecord['tipo']) => ['ingreso', 'gasto', 'costo'].includes(kind)

export const newYearOf = (day: string) => `${day.slice(0, 4)}-01-01`

/** The balance at the end of a day. Results that nobody has closed yet belong to equity, or nothing would ever balance. */
export function balanceSheet(until: string) {
  const [totals, sinceNewYear] = addedUp(newYearOf(until), until)
  const chart = accounts.all()
  let [thisYear, earlier] = [0, 0]
  for (const { id, tipo } of chart) {
    if (isResult(tipo)) {
      thisYear += sinceNewYear[id]!
      earlier += totals[id]!
      totals[id] = 0
    } else totals[id]! += sinceNewYear[id]!
  }
  const { resultado_ejercicio, resultados_acumulados } = accountMapping()
  let unplaced = 0
  for (const [account, result] of [
    [resultado_ejercicio, thisYear],
    [resultados_acumulados, earlier],
  ] as const) {
    if (account) totals[account]! += result
    else unplaced += result
  }

  const sums = { activo: 0, pasivo: 0, patrimonio: 0 - unplaced }
  for (const { id, tipo } of chart) {
    if (tipo in sums) sums[tipo as keyof typeof sums] += signed(tipo, totals[id]!)
  }
  return {
    cuentas: withBalances(totals),
    totales: {
      activos: fromHundredths(sums.activo),
      pasivos: fromHundredths(sums.pasivo),
      patrimonio: fromHundredths(sums.patrimonio),
      diferencia: fromHundredths(sums.activo - sums.pasivo - sums.patrimonio),
    },
  }
}

/** The chart as the statements of today show it: results count from the first of January. */
export function chartToday() {
  const results = withBalances(movementsOf({ from: newYearOf(today()), until: today() }))
  return balanceSheet(today()).cuentas.map((account, at) => (isResult(account.tipo) ? results[at]! : account))
}

const signed = (kind: LedgerAccountRecord['tipo'], total: number) => (growsByDebit(kind) ? total : 0 - total)

/** The chart by code, each account with its balance. Headings carry the sum of what stands below them. */
export function withBalances(totals: Totals): Saved<LedgerAccountRecord>[] {
  const chart = chartByCode()
  const carried = totals.slice()
  const byId = new Map(chart.map(account => [account.id, account]))
  for (const { id, padre_id } of chart) {
    const own = totals[id]!
    if (own === 0) continue
    const seen = new Set([id])
    for (let above = byId.get(padre_id!); above && !seen.has(above.id); above = byId.get(above.padre_id!)) {
      seen.add(above.id)
      // One that takes postings shows its own alone, or the statement would count those below it twice.
      if (!above.permite_movimientos) carried[above.id]! += own
    }
  }
  return chart.map(account => ({
    ...account,
    saldo: fromHundredths(signed(account.tipo, carried[account.id]!)),
  }))
}

const codeOrder = new Intl.Collator('es', { numeric: true })

type Chart = ReturnType<typeof accounts.all>
/** By the list that it was made of, which is another one after each change. */
const charts = new WeakMap<Chart, Chart>()

export function chartByCode(): Chart {
  const all = accounts.all()
  const known = charts.get(all) ?? [...all].sort((a, b) => codeOrder.compare(a.codigo, b.codigo))
  charts.set(all, known)
  return known
}

/** What entries can be made to. */
export const isBookable = ({
  activo,
  permite_movimientos,
}: Pick<LedgerAccountRecord, 'activo' | 'permite_movimientos'>) => activo && permite_movimientos

/** Balance sheets show on two accounts what stands on all those that earn or cost. */
function withTheirResults(ids: ReadonlySet<number>): ReadonlySet<number> {
  const { resultado_ejercicio, resultados_acumulados } = accountMapping()
  if (!ids.has(resultado_ejercicio!) && !ids.has(resultados_acumulados!)) return ids
  return new Set([...ids, ...accounts.where(({ tipo }) => isResult(tipo)).map(({ id }) => id)])
}

/** What a closed period says of these accounts stands still, also where the chart changes. */
export function countInClosedPeriod(ids: ReadonlySet<number>): boolean {
  const counted = withTheirResults(ids)
  return entries
    .all()
    .some(
      ({ estado, fecha, lineas }) =>
        estado === 'publicado' &&
        lineas.some(({ cuenta_id }) => counted.has(cuenta_id)) &&
        periodOf(fecha)?.estado !== 'abierto',
    )
}

export const hasPostings = (account: number) =>
  entries.all().some(({ lineas }) => lineas.some(({ cuenta_id }) => cuenta_id === account))
