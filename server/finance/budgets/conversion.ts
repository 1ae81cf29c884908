/*
 * Turns an approved proforma into an invoice on request. The route first refuses what is already
 * converted or not approved, then asks whether the budget behind it is still accepted and whether
 * its total leaves room for this part. Only then are the invoice, the proforma and the budget
 * written, in one transaction. The factura_id kept on the proforma is what later conversions from
 * the same budget follow to see whether an earlier part still counts.
 */
import type { QuoteLikeDocument } from '@/finance/model/budgets'
import { expiryDate } from '@/finance/model/budgetTotals'
import type { Invoice } from '@/finance/model/invoices'
import { billedTotals } from '@/finance/model/invoiceTotals'
import { sum } from '@/lib/amounts'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { redirect } from '../../core/replies'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { companies } from '../../crm/records'
import { fiscalConfigs } from '../invoices/invoices'
import { balanceOf, nextInvoiceNumber, tellNext } from '../invoices/records'
import { MAY } from '../permissions'
import { lastRate } from '../rates'
import { budgets, invoices, proformas } from '../records'

/** The invoice that a proforma becomes: the same lines, customer and total. */
function invoiceOf(document: QuoteLikeDocument, user: StaffUser): Omit<Invoice, 'id' | 'created_at'> {
  const company = companies.find(document.crm_empresa_id)
  const items = document.items.map(line => ({
    codigo: line.codigo,
    descripcion: line.descripcion,
    unidad_medida: line.unidad_medida,
    cantidad: line.cantidad,
    precio_unitario: line.precio_unitario,
    descuento_porcentaje: line.descuento_porcentaje,
    descuento_monto: 0,
    impuesto_adicional_porcentaje: line.impuesto_adicional_porcentaje,
    alicuota_iva: '',
    codigo_operacion: '',
  }))
  const { descuento_global_porcentaje, impuesto_porcentaje } = document
  // Reckoned anew from the copied lines, so that the totals agree with the items the invoice
  // stores; a missing tax rate counts as 0.
  const totals = billedTotals({
    moneda: document.moneda,
    items,
    descuento_global_porcentaje,
    impuesto_porcentaje: impuesto_porcentaje ?? 0,
  })
  // The approval of the proforma doesn't carry over: the invoice starts as pendiente and goes
  // through the levels for invoices. Without a company its tax details stay undefined, and an
  // empty billing contact gives way to the company's name.
  return {
    numero_factura: nextInvoiceNumber(),
    pais_id: fiscalConfigs().find(({ visible_en_facturacion }) => visible_en_facturacion)?.pais_id ?? 1,
    fecha_emision: today(),
    fecha_vencimiento: expiryDate(today(), 30),
    crm_empresa_id: document.crm_empresa_id ?? null,
    crm_deal_id: document.crm_deal_id ?? null,
    rut: company?.rut,
    giro: company?.giro,
    direccion: company?.direccion,
    comuna: company?.comuna,
    email: company?.email,
    contacto: company?.contacto_facturacion || company?.nombre_empresa,
    tipo_compra: 'contado',
    moneda: document.moneda,
    descuento_global_porcentaje: descuento_global_porcentaje ?? 0,
    impuesto_porcentaje: impuesto_porcentaje ?? 0,
    ...totals,
    items,
    observaciones: `Proforma ${document.numero}`,
    estado_aprobacion: 'pendiente',
    estado_cobro: 'pendiente',
    creador_id: user.id,
  }
}

/** Its customer has asked for something else since, and what he accepts then would never be billed. */
function requireAccepted({ presupuesto_id }: QuoteLikeDocument): void {
  const budget = budgets.find(presupuesto_id)
  // A proforma without a budget has no answer to wait for and passes.
  if (!budget || budget.estado === 'aceptado') return
  throw refused(
    `El presupuesto ${budget.numero} ya no está aceptado: anota ahí la respuesta del cliente antes de facturarlo.`,
  )
}

/** Rates move between two parts of what was offered. */
const MOST_BY_RATE = 1.1

/** Two people may have written a proforma from one budget: its customer pays it once, in one part or in several. */
function requireUnbilled(document: Saved<QuoteLikeDocument>): void {
  const budget = budgets.find(document.presupuesto_id)
  // An invoice with nothing left charged frees its share of the budget. One that can't be found
  // frees nothing, so its proforma still counts.
  const isCredited = (factura_id: unknown) => {
    const invoice = invoices.find(factura_id as number)
    return invoice !== undefined && balanceOf(invoice).cargado === 0
  }
  const billed = proformas.where(
    one =>
      one.presupuesto_id === budget?.id &&
      one.estado === 'convertida' &&
      one.id !== document.id &&
      !isCredited(one.factura_id),
  )
  // The test for the budget is needed as well: without one, the filter above can match other
  // proformas that have none either.
  if (!budget || billed.length === 0) return
  // What is offered in UF is often billed in pesos. What nobody knows the rate of counts as nothing.
  const inItsCurrency = ({ moneda, total }: QuoteLikeDocument) =>
    moneda === budget.moneda
      ? total
      : (total * (lastRate(moneda) ?? 0)) / (lastRate(budget.moneda) ?? Number.POSITIVE_INFINITY)
  const parts = [document, ...billed]
  const isExact = parts.every(({ moneda }) => moneda === budget.moneda)
  // This document counts along with the earlier ones, and reaching the total exactly is allowed.
  // With a budget of 100 UF and rates of 40.000 and 1, parts of 50 UF and 2.100.000 pesos make
  // 102,5, which passes under 110. Were both in UF, 102,5 would be refused.
  if (sum(parts.map(inItsCurrency)) <= budget.total * (isExact ? 1 : MOST_BY_RATE)) return
  throw refused(
    `El presupuesto ${budget.numero} ya se facturó con ${billed.map(({ numero }) => numero).join(', ')}: juntas superan su total.`,
  )
}

export default post(
  'finanzas.proformas.convertir',
  { path: '/finanzas/proformas/{proforma}/convertir', permission: MAY.writeInvoices },
  ({ params, user }) => {
    const document = proformas.findOrFail(params.proforma)
    if (document.estado === 'convertida') throw refused('La proforma ya se convirtió en factura.')
    if (document.estado_aprobacion !== 'aprobado') throw refused('Solo se convierten proformas aprobadas.')
    requireRead(document)
    requireAccepted(document)
    requireUnbilled(document)
    // The invoice comes first because the proforma needs its id. Were the proforma not marked
    // along with it, the same one could be converted again.
    const invoice = transaction(() => {
      const made = invoices.create(invoiceOf(document, user))
      tellNext(user, made)
      proformas.update(document.id, { estado: 'convertida', factura_id: made.id })
      // The budget may be absent. The flag doesn't stop a further part from being billed:
      // requireUnbilled goes by the amounts.
      if (budgets.find(document.presupuesto_id))
        budgets.update(document.presupuesto_id!, { convertido: true })
      return made
    })
    return redirect('finanzas.facturaciones.show', { facturacion: invoice.id }).with({
      success: `La proforma ${document.numero} es ahora la factura ${invoice.numero_factura}`,
    })
  },
)
