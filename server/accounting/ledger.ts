import { growsByDebit, type LedgerAccountRecord } from '@/accounting/model/accounts'
import type { EntryLine } from '@/accounting/model/entries'
import { fromHundredths, hundredths, MOST } from '@/accounting/model/money'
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
  requireUnlocked(entry.fecha)
  check(draft)
  return entries.update(entry.id, { ...draft, ...totalsOf(draft.lineas) })
}

export function removeEntry(id: number | string): void {
  const entry = requireDraft(id)
  requireUnlocked(entry.fecha)
  entries.remove(entry.id)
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
  return entries.update(entry.id, { estado: 'publicado' })
}

/** It stays readable under its number, and counts nowhere. */
export function annulEntry(id: number | string, motivo: string): Saved<Entry> {
  const entry = entries.findOrFail(id)
  if (entry.estado !== 'publicado') throw refused('Solo se anulan asientos publicados.')
  requireUnlocked(entry.fecha)
  return entries.update(entry.id, { estado: 'anulado', motivo_anulacion: motivo })
}

export const periodOf = (day: string) =>
  periods.first(({ fecha_inicio, fecha_fin }) => fecha_inicio <= day && day <= fecha_fin)

function requireDraft(id: number | string): Saved<Entry> {
  const entry = entries.findOrFail(id)
  if (entry.estado !== 'borrador') throw refused('Solo se cambian los borradores.')
  return entry
}

/** Drafts may lie on days that no period has yet; nothing moves in a closed one. */
function requireUnlocked(day: string) {
  const period = periodOf(day)
  if (period && period.estado !== 'abierto')
    throw invalid({ fecha: `El período ${period.nombre} está ${period.estado}.` })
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

type Range = { from?: string; until: string }

/** What published entries left on each account: debit less credit, in hundredths. */
export function movementsOf({ from = '', until }: Range): Map<number, number> {
  const totals = new Map<number, number>()
  for (const { estado, fecha, lineas } of entries.all()) {
    if (estado !== 'publicado' || fecha < from || fecha > until) continue
    for (const { cuenta_id, debe, haber } of lineas) {
      totals.set(cuenta_id, (totals.get(cuenta_id) ?? 0) + hundredths(debe) - hundredths(haber))
    }
  }
  return totals
}

const RESULTS = ['ingreso', 'gasto', 'costo']

/** The balance at the end of a day. Results that nobody has closed yet belong to equity, or nothing would ever balance. */
export function balanceSheet(until: string) {
  const totals = movementsOf({ until })
  const year = movementsOf({ from: `${until.slice(0, 4)}-01-01`, until })
  const chart = accounts.all()
  let [thisYear, earlier] = [0, 0]
  for (const { id, tipo } of chart) {
    if (!RESULTS.includes(tipo)) continue
    const now = year.get(id) ?? 0
    thisYear += now
    earlier += (totals.get(id) ?? 0) - now
    totals.delete(id)
  }
  const { resultado_ejercicio, resultados_acumulados } = accountMapping()
  let unplaced = 0
  for (const [account, result] of [
    [resultado_ejercicio, thisYear],
    [resultados_acumulados, earlier],
  ] as const) {
    if (account) totals.set(account, (totals.get(account) ?? 0) + result)
    else unplaced += result
  }

  const sums = { activo: 0, pasivo: 0, patrimonio: 0 - unplaced }
  for (const { id, tipo } of chart) {
    if (tipo in sums) sums[tipo as keyof typeof sums] += signed(tipo, totals.get(id) ?? 0)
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

const signed = (kind: LedgerAccountRecord['tipo'], total: number) => (growsByDebit(kind) ? total : 0 - total)

/** The chart by code, each account with its balance. Headings carry the sum of what stands below them. */
export function withBalances(totals: Map<number, number>): Saved<LedgerAccountRecord>[] {
  const chart = chartByCode()
  const carried = new Map(chart.map(({ id }) => [id, totals.get(id) ?? 0]))
  const byId = new Map(chart.map(account => [account.id, account]))
  for (const { id, padre_id } of chart) {
    const own = totals.get(id) ?? 0
    if (own === 0) continue
    const seen = new Set([id])
    for (let above = byId.get(padre_id!); above && !seen.has(above.id); above = byId.get(above.padre_id!)) {
      seen.add(above.id)
      carried.set(above.id, carried.get(above.id)! + own)
    }
  }
  return chart.map(account => ({
    ...account,
    saldo: fromHundredths(signed(account.tipo, carried.get(account.id)!)),
  }))
}

const codeOrder = new Intl.Collator('es', { numeric: true })

export const chartByCode = () => [...accounts.all()].sort((a, b) => codeOrder.compare(a.codigo, b.codigo))

export const hasPostings = (account: number) =>
  entries.all().some(({ lineas }) => lineas.some(({ cuenta_id }) => cuenta_id === account))
