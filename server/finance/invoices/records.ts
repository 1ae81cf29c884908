import { collectionState, type Invoice } from '@/finance/model/invoices'
import { product, round, sum } from '@/lib/amounts'
import { today } from '../../core/days'
import type { Saved } from '../../core/records'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { companies } from '../../crm/records'
import { approvalsOf } from '../approvals/approvals'
import { MAY } from '../permissions'
import { invoices, notes } from '../records'

export type StoredInvoice = Saved<Invoice>

export const invoiceApprovals = approvalsOf({
  modulo: 'facturaciones',
  manager: MAY.writeInvoices,
  marking: 'marcar_cobro',
})

/** What the customer owes in all, in local currency. */
export const localTotal = ({ total, tipo_cambio }: Pick<Invoice, 'total' | 'tipo_cambio'>) =>
  round(product(total, Number(tipo_cambio) || 1), 2)

export const received = ({ pagos = [], retenciones = [] }: Invoice) =>
  sum([...pagos.map(({ monto_pagado }) => monto_pagado), ...retenciones.map(({ monto }) => monto)])

export const leftToCollect = (invoice: Invoice) =>
  invoice.estado_cobro === 'cobrado' ? 0 : Math.max(0, sum([localTotal(invoice), -received(invoice)]))

export const subjectOf = (invoice: Invoice) => ({
  id: invoice.id,
  pesos: localTotal(invoice),
  estado: invoice.estado_aprobacion,
})

export const isIssued = ({ fe_folio }: Invoice) => Boolean(fe_folio)
const hasMoney = (invoice: Invoice) => received(invoice) > 0

/** After the issue or a payment an invoice stays as it is. */
export const isSettled = (invoice: Invoice) => isIssued(invoice) || hasMoney(invoice)

export function flagsOf(invoice: Invoice, user: StaffUser) {
  const manages = permissionsOf(user).includes(MAY.writeInvoices)
  const isApproved = invoice.estado_aprobacion === 'aprobado'
  const marks = isApproved && invoiceApprovals.mayMark(user, { pesos: localTotal(invoice) })
  return {
    canApprove: invoiceApprovals.mayDecide(user, subjectOf(invoice)),
    canEdit: manages && !isSettled(invoice),
    canDelete: manages && !isSettled(invoice) && !notes.first({ factura_id: invoice.id }),
    canMarkPaid: marks && leftToCollect(invoice) > 0,
    canRevert: marks && hasMoney(invoice),
  }
}

/** An invoice as its screens get it: the country's own fields beside the others, never in their place. */
export function shownInvoice({ fiscales, ...invoice }: StoredInvoice, user: StaffUser) {
  return {
    ...fiscales,
    ...invoice,
    estado_cobro: collectionState(invoice, today()),
    cliente: companies.find(invoice.crm_empresa_id)?.nombre_empresa ?? null,
    pendiente: leftToCollect(invoice),
    ...flagsOf(invoice, user),
  }
}

export const nextInvoiceNumber = () => {
  const highest = invoices.all().reduce((most, { numero_factura }) => {
    const digits = Number(/^F-(\d+)$/.exec(numero_factura)?.[1] ?? 0)
    return Math.max(most, digits)
  }, 0)
  return `F-${highest + 1}`
}
