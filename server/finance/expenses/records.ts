import type { Gasto, StoredDocument } from '@/finance/model/expenses'
import { formatMontoDocumento, roundMoney } from '@/finance/model/money'
import { listedTotal } from '@/finance/model/rowTotal'
import { supplierName } from '@/finance/model/suppliers'
import { netOf, payable } from '@/finance/model/voucher'
import { product } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { notFound } from '../../core/refusals'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { storePrivate } from '../../core/storage'
import { approvalsOf, changedSince, worth } from '../approvals/approvals'
import { entriesOf } from '../orders/delivery'
import { MAY } from '../permissions'
import { homeCurrency, judgedRate, rateOf, worthAtHome } from '../rates'
import { costCentres, expenseCategories, expenseNames, expenses, purchaseOrders, suppliers } from '../records'

export type StoredExpense = Saved<Gasto>

export const expenseApprovals = approvalsOf({
  modulo: 'gastos',
  manager: MAY.writeExpenses,
  marking: 'marcar_pago',
  awaiting: 'Un gasto espera tu aprobación',
  subject: ['Gasto', 'o'],
})

/** What people call it: few describe it besides choosing its name from the list. */
export const expenseName = ({ nombre_item, nombre_gasto_id, categoria_id }: Gasto): string =>
  nombre_item ||
  expenseNames.find(nombre_gasto_id)?.nombre ||
  expenseCategories.find(categoria_id)?.nombre ||
  'Gasto'

/** What leaves the till, in pesos. */
export const pesosOf = (expense: Gasto) =>
  roundMoney(product(payable(expense), rateOf(expense) ?? 1), homeCurrency())

/** What levels go by: what is paid, or what the amount and the lists behind it come to, where somebody typed less. */
const judgedAmount = (expense: Gasto) =>
  Math.max(
    payable(expense),
    netOf(expense.monto, expense.descuento_monto),
    listedTotal(expense.datos_adicionales),
  )

export const subjectOf = (expense: Gasto) => ({
  id: expense.id,
  updated_at: expense.updated_at,
  pesos: worth(judgedAmount(expense), judgedRate(expense)),
  estado: expense.estado,
})

const noticeOf = (expense: StoredExpense, text = formatMontoDocumento(payable(expense), expense.moneda)) => ({
  mensaje: `${expenseName(expense)}: ${text}`,
  url: `/finanzas/gastos/${expense.id}`,
})

export const tellNext = (user: StaffUser, expense: StoredExpense) =>
  expenseApprovals.tellNext(user, subjectOf(expense), noticeOf(expense))

export const tellAuthor = (user: StaffUser, expense: StoredExpense, reason?: string) =>
  expenseApprovals.tellAuthor(user, expense, noticeOf(expense, reason))

/** What the lists of a category hold, whatever the form made of numbers and empty fields. */
const written = (values: Record<string, unknown>) =>
  JSON.stringify(
    Object.values(values)
      .filter(value => Array.isArray(value))
      .flat()
      .map(row => Object.entries(row ?? {}).flatMap(([name, value]) => (value ? `${name}=${value}` : []))),
  )

const changesIn = (before: Gasto, now: Gasto) => ({
  monto: now.moneda !== before.moneda || pesosOf(now) !== pesosOf(before),
  proveedor: (now.proveedor_id ?? null) !== (before.proveedor_id ?? null),
  detalle: written(now.datos_adicionales) !== written(before.datos_adicionales),
})

/** Stock that came in by an expense stays as it was booked, whatever the expense says later: for whoever changes it. */
export function staleEntries(before: StoredExpense, now: Gasto): string | undefined {
  const { monto, detalle } = changesIn(before, now)
  const order = purchaseOrders.first({ gasto_id: before.id })
  const entries = order && (monto || detalle) ? entriesOf(order).map(({ numero }) => numero) : []
  return entries.length > 0
    ? `Lo que ingresó al stock con ${entries.join(', ')} queda igual: corrígelo ahí si llegó otra cosa.`
    : undefined
}

/** Why an expense is put before its approvers again: they saw another amount, supplier or purchase than it has now. */
export function reasonToAsk(before: Gasto, now: Gasto): string | undefined {
  if (before.estado === 'pendiente') return undefined
  const changed = changedSince(changesIn(before, now))
  return changed ?? (isSpent(before) ? undefined : 'El documento cambió')
}

/** Nobody pays for what won't be delivered. */
export const cancelledOrder = ({ id }: Pick<Gasto, 'id'>) =>
  purchaseOrders.first({ gasto_id: id, estado: 'cancelada' })

/** What was asked for and not turned down. */
const isSpent = ({ estado }: Gasto) => estado !== 'rechazado' && estado !== 'borrador'

/** Those that cost the company something. What was ordered and cancelled again doesn't, unless it was paid before. */
export function spending(rows: readonly StoredExpense[]): StoredExpense[] {
  const cancelled = new Set(purchaseOrders.where({ estado: 'cancelada' }).map(({ gasto_id }) => gasto_id))
  return rows.filter(one => isSpent(one) && (one.estado_pago === 'pagado' || !cancelled.has(one.id)))
}

function seesAll(user: StaffUser): boolean {
  const held = permissionsOf(user)
  return held.includes(MAY.seeExpenses) || held.includes(MAY.writeExpenses)
}

/** An expense for whoever may open it: everybody's for the office, for the rest their own and those they act on. */
export function askedExpense(id: string | undefined, user: StaffUser): StoredExpense {
  const expense = expenses.findOrFail(id)
  if (expense.creador_id === user.id || seesAll(user)) return expense
  const { canApprove, canMarkPaid } = flagsOf(expense, user)
  // Whoever has just decided comes back to its page.
  if (!canApprove && !canMarkPaid && !expenseApprovals.hasActed(user, expense.id)) throw notFound()
  return expense
}

export function flagsOf(expense: StoredExpense, user: StaffUser) {
  const manages = permissionsOf(user).includes(MAY.writeExpenses)
  const isOpen = expense.estado_pago === 'pendiente'
  const isOwn = expense.creador_id === user.id && expense.estado !== 'aprobado'
  return {
    canApprove: expenseApprovals.mayDecide(user, subjectOf(expense)),
    canEdit: isOpen && (manages || isOwn),
    canMarkPaid:
      isOpen &&
      expense.estado === 'aprobado' &&
      !cancelledOrder(expense) &&
      expenseApprovals.mayMark(user, subjectOf(expense)),
  }
}

/** With addresses that ask for the right to see their expense. */
export const shownFiles = (id: number, files: readonly StoredDocument[]) =>
  files.map(({ path: _, ...file }) => ({
    ...file,
    original_url: `/finanzas/gastos/${id}/archivos/${file.id}`,
  }))

export function shownExpense(expense: StoredExpense, user: StaffUser) {
  const supplier = suppliers.find(expense.proveedor_id)
  const category = expenseCategories.find(expense.categoria_id)
  const centre = costCentres.find(expense.centro_costo_id)
  const order = purchaseOrders.first({ gasto_id: expense.id })
  return {
    ...expense,
    nombre_item: expenseName(expense),
    media: shownFiles(expense.id, expense.media),
    facturas_pago: shownFiles(expense.id, expense.facturas_pago),
    categoria: category ? { nombre: category.nombre, icono: category.icono } : null,
    proveedor: supplier ? { nombre_display: supplierName(supplier) } : null,
    centro_costo: centre ? { codigo: centre.codigo, nombre: centre.nombre } : null,
    orden_compra: order ?? null,
    equivale: worthAtHome(payable(expense), expense),
    ...flagsOf(expense, user),
  }
}

type KeptFile = Omit<StoredDocument, 'id'>

export async function keepFiles(files: readonly File[]): Promise<KeptFile[]> {
  const kept: KeptFile[] = []
  for (const file of files) {
    const path = await storePrivate(file, 'gastos')
    kept.push({ name: file.name, mime_type: file.type, size: file.size, original_url: '', path })
  }
  return kept
}

/** Evidence and paid invoices of an expense are numbered in one row. */
export function numbered(files: KeptFile[], expense?: Gasto): StoredDocument[] {
  const last = Math.max(
    0,
    ...[...(expense?.media ?? []), ...(expense?.facturas_pago ?? [])].map(({ id }) => id),
  )
  return files.map((file, index) => ({ ...file, id: last + 1 + index }))
}
