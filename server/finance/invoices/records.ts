import { dueDay, instalmentDay, instalmentsPaid } from '@/finance/model/dueDay'
import { collectionState, type Invoice } from '@/finance/model/invoices'
import { formatMonto, roundMoney } from '@/finance/model/money'
import { product, sum } from '@/lib/amounts'
import { dayIn, today } from '../../core/days'
import type { Saved } from '../../core/records'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { companies } from '../../crm/records'
import { approvalsOf, changedSince, isSameSale, worth } from '../approvals/approvals'
import { taxIdDigits } from '../imports/cells'
import { MAY } from '../permissions'
import { homeCurrency, judgedRate, worthAtHome } from '../rates'
import { fiscalSettings, invoices, notes } from '../records'

export type StoredInvoice = Saved<Invoice>

export const invoiceApprovals = approvalsOf({
  modulo: 'facturaciones',
  manager: MAY.writeInvoices,
  marking: 'marcar_cobro',
  awaiting: 'Una factura espera tu aprobación',
  subject: ['Factura', 'a'],
})

/** What the customer owes in all, in local currency. */
export const localTotal = (invoice: Pick<Invoice, 'total' | 'tipo_cambio' | 'moneda' | 'moneda_local'>) =>
  roundMoney(product(invoice.total, Number(invoice.tipo_cambio) || 1), collectedIn(invoice))

export const received = ({ pagos = [], retenciones = [] }: Invoice) =>
  sum([...pagos.map(({ monto_pagado }) => monto_pagado), ...retenciones.map(({ monto }) => monto)])

export const isIssued = ({ fe_folio }: Invoice) => Boolean(fe_folio)

/** Those that the tax service has taken: a draft changes nothing yet. */
export const issuedNotes = ({ id }: Pick<Invoice, 'id'>) =>
  notes.where(({ factura_id, fe_folio }) => factura_id === id && Boolean(fe_folio))

/** What the customer owes after issued notes, in local currency: changed at once, since rounded parts needn't add up to it. */
const owed = (invoice: Invoice) => {
  const noted = issuedNotes(invoice).map(({ tipo, total }) => (tipo === 'credito' ? -total : total))
  return Math.max(0, localTotal({ ...invoice, total: sum([invoice.total, ...noted]) }))
}

const CLOSED = ['cobrado', 'anulada']

const unpaid = (invoice: Invoice) =>
  Math.max(0, roundMoney(sum([owed(invoice), -received(invoice)]), collectedIn(invoice)))

export const leftToCollect = (invoice: Invoice) =>
  CLOSED.includes(invoice.estado_cobro) ? 0 : unpaid(invoice)

/** Collected by the word of other books, which say nothing of its payments; not because notes took all of it off. */
export const isPaidElsewhere = (invoice: Invoice) =>
  invoice.estado_cobro === 'cobrado' && received(invoice) === 0 && owed(invoice) > 0

/** Of an invoice that is paid by instalments, those that are due by then: nobody is asked for the whole of it. */
export function dueBy(invoice: Invoice, day: string): number {
  const left = leftToCollect(invoice)
  const { count } = instalmentsPaid(invoice)
  let due = 1
  while (due < count && instalmentDay(invoice.fecha_vencimiento ?? day, due) <= day) due++
  // Notes change all instalments alike.
  const charged = sum([left, received(invoice)])
  const later = roundMoney((charged / count) * (count - due), collectedIn(invoice))
  return Math.max(0, sum([left, -later]))
}

const inOwnCurrency = ({ moneda, tipo_cambio }: Invoice, amount: number) =>
  roundMoney(amount / (Number(tipo_cambio) || 1), moneda)

/** What should have come in by yesterday, in the invoice's own currency. */
export const overdue = (invoice: Invoice): number =>
  (dueDay(invoice) ?? today()) < today() ? inOwnCurrency(invoice, dueBy(invoice, dayIn(-1))) : 0

/** In the invoice's own currency: what it charges after its notes, what came in for it, and what is still to come. */
export function balanceOf(invoice: Invoice): { cargado: number; cobrado: number; por_cobrar: number } {
  const own = (amount: number) => inOwnCurrency(invoice, amount)
  const [cargado, por_cobrar] = [own(owed(invoice)), own(leftToCollect(invoice))]
  // Other books may say that an invoice was collected, and nothing of its payments.
  const cobrado = own(received(invoice)) || sum([cargado, -por_cobrar])
  return { cargado, cobrado, por_cobrar }
}

/** Payments, what was kept back and notes decide the state; nobody sets it. */
export function settled(invoice: Invoice): Partial<Invoice> {
  if (invoice.estado_cobro === 'anulada') return {}
  if (unpaid(invoice) === 0) {
    const days = [...(invoice.pagos ?? []), ...(invoice.retenciones ?? [])].map(
      ({ fecha_pago }) => fecha_pago,
    )
    return { estado_cobro: 'cobrado', fecha_cobro: days.sort().at(-1) ?? today() }
  }
  return { estado_cobro: received(invoice) > 0 ? 'parcial' : 'pendiente', fecha_cobro: null }
}

/** Without a rate an invoice is collected in its own currency. */
export const collectedIn = ({
  moneda,
  moneda_local,
  tipo_cambio,
}: Pick<Invoice, 'moneda' | 'moneda_local' | 'tipo_cambio'>) =>
  Number(tipo_cambio) ? moneda_local || homeCurrency() : moneda

/** A tax id that was missing makes nobody else of a customer. */
const isOtherCustomer = (before: Invoice, now: Invoice) =>
  (now.crm_empresa_id ?? null) !== (before.crm_empresa_id ?? null) ||
  (before.rut
    ? taxIdDigits(now.rut ?? '') !== taxIdDigits(before.rut)
    : !before.crm_empresa_id && now.contacto !== before.contacto)

/**
 * Why an invoice is put before its approvers again: they saw another amount, customer or work than it has now. One that
 * was rejected, or never sent on, goes there by its next change. Nobody approves a void one.
 */
export function reasonToAsk(before: Invoice, now: Invoice): string | undefined {
  if (before.estado_cobro === 'anulada' || before.estado_aprobacion === 'pendiente') return undefined
  const isUndecided = ['rechazado', 'borrador'].includes(before.estado_aprobacion)
  const changed = changedSince({
    monto: now.moneda !== before.moneda || localTotal(now) !== localTotal(before),
    cliente: isOtherCustomer(before, now),
    líneas: !isSameSale(before.items, now.items),
  })
  return changed ?? (isUndecided ? 'El documento cambió' : undefined)
}

/** What levels go by; an invoice that is collected in its own currency is worth its pesos all the same. */
export const pesosOf = (invoice: Pick<Invoice, 'total' | 'moneda' | 'tipo_cambio' | 'moneda_local'>) =>
  worth(invoice.total, judgedRate(invoice))

export const subjectOf = (invoice: Invoice) => ({
  id: invoice.id,
  pesos: pesosOf(invoice),
  estado: invoice.estado_aprobacion,
})

const noticeOf = (invoice: StoredInvoice, text = formatMonto(invoice.total, invoice.moneda)) => ({
  mensaje: `${invoice.numero_factura}: ${text}`,
  url: `/finanzas/facturaciones/${invoice.id}`,
})

export const tellNext = (user: StaffUser, invoice: StoredInvoice) =>
  invoiceApprovals.tellNext(user, subjectOf(invoice), noticeOf(invoice))

export const tellAuthor = (user: StaffUser, invoice: StoredInvoice, reason?: string) =>
  invoiceApprovals.tellAuthor(
    user,
    { creador_id: invoice.creador_id, estado: invoice.estado_aprobacion },
    noticeOf(invoice, reason),
  )

const hasMoney = (invoice: Invoice) => received(invoice) > 0

/** After the issue or a payment an invoice stays as it is. */
export const isSettled = (invoice: Invoice) => isIssued(invoice) || hasMoney(invoice)

export function flagsOf(invoice: Invoice, user: StaffUser) {
  const manages = permissionsOf(user).includes(MAY.writeInvoices)
  const isApproved = invoice.estado_aprobacion === 'aprobado'
  const marks = isApproved && invoiceApprovals.mayMark(user, { pesos: pesosOf(invoice) })
  return {
    canApprove: invoiceApprovals.mayDecide(user, subjectOf(invoice)),
    canEdit: manages && !isSettled(invoice),
    canDelete: manages && !isSettled(invoice) && !notes.first({ factura_id: invoice.id }),
    canMarkPaid: marks && leftToCollect(invoice) > 0,
    canRevert: marks && hasMoney(invoice),
  }
}

const WHO_IS_CHARGED = ['rut', 'giro', 'direccion', 'comuna'] as const

/** Until it is issued, an invoice takes from its customer's record what it doesn't say itself. */
export function customerData(invoice: Invoice): Partial<Invoice> {
  const company = isIssued(invoice) ? undefined : companies.find(invoice.crm_empresa_id)
  return Object.fromEntries(WHO_IS_CHARGED.map(name => [name, invoice[name] || company?.[name]]))
}

/** What its country asks for besides, to read: by the names that people gave to the fields. */
export function ownFields({ fiscales = {}, pais_id }: Invoice) {
  const known = fiscalSettings.first({ pais_id })?.campos_adicionales ?? []
  return Object.entries(fiscales).map(([name, valor]) => {
    const field = known.find(({ nombre }) => nombre === name)
    return { etiqueta: field?.etiqueta ?? name, tipo: field?.tipo ?? 'text', valor }
  })
}

/** An invoice as its screens get it: the country's own fields beside the others, never in their place. */
export function shownInvoice({ fiscales, ...invoice }: StoredInvoice, user: StaffUser) {
  return {
    ...fiscales,
    ...invoice,
    ...customerData(invoice),
    estado_cobro: collectionState(invoice, today()),
    cliente: companies.find(invoice.crm_empresa_id)?.nombre_empresa ?? null,
    pendiente: leftToCollect(invoice),
    a_favor: Math.max(0, sum([received(invoice), -owed(invoice)])),
    moneda_cobro: collectedIn(invoice),
    equivale: worthAtHome(invoice.total, invoice),
    ...flagsOf(invoice, user),
  }
}

/** Companies number in ways of their own: "F-2061", "A-0001-00000043". The commonest way goes on, the newest among equals. */
export function nextInvoiceNumber(): string {
  const series = new Map<string, { count: number; last: number; digits: number }>()
  for (const { numero_factura } of invoices.all()) {
    const [, prefix, number] = /^(.*?)(\d{1,15})$/.exec(numero_factura) ?? []
    if (prefix === undefined || number === undefined) continue
    const known = series.get(prefix) ?? { count: 0, last: 0, digits: 0 }
    series.delete(prefix)
    series.set(prefix, {
      count: known.count + 1,
      last: Math.max(known.last, Number(number)),
      digits: Math.max(known.digits, number.length),
    })
  }
  const [prefix, { last, digits }] = [...series].reduce(
    (most, one) => (one[1].count >= most[1].count ? one : most),
    ['F-', { count: 0, last: 0, digits: 0 }],
  )
  return prefix + String(last + 1).padStart(digits, '0')
}
