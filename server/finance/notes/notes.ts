/*
 * Writes credit and debit notes against issued invoices, shows them and deletes them while they
 * have no folio. The form and the store route both go through askedInvoice and leftToCredit, so
 * what the page offers is worked out again from the stored notes when one is saved. Credits are
 * held to what is left of the invoice; debits have no such ceiling. A folio on a note ends its
 * editable life: it can then be neither deleted nor issued again from its page.
 */
import type { Invoice, NotaCreditoDebito } from '@/finance/model/invoices'
import { roundMoney } from '@/finance/model/money'
import { product, sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { del, get, post } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { date, max, number, oneOf, required, validate } from '../../core/validation'
import { nearDay } from '../days'
import { isIssued } from '../invoices/records'
import { taxProviderOf } from '../invoices/taxDocuments'
import { MAY } from '../permissions'
import { fiscalSettings, invoices, notes } from '../records'

const labelOf = ({ tipo }: Pick<NotaCreditoDebito, 'tipo'>) =>
  tipo === 'credito' ? 'Nota de Crédito' : 'Nota de Débito'

/**
 * What credit notes can still take off an invoice: before tax, and the taxes that go with all of it. Issued debit notes have
 * added to it, also where they took back a credit that was wrong.
 */
export function leftToCredit(invoice: Saved<Invoice>) {
  // A credit counts from the moment it is stored, so two without a folio can't take the same money
  // twice. A debit counts once it has its folio: before that it can still be deleted, and credits
  // would have been built on it.
  const counted = notes.where(
    ({ factura_id, tipo, fe_folio }) =>
      factura_id === invoice.id && (tipo === 'credito' || Boolean(fe_folio)),
  )
  const left = (name: 'subtotal' | 'total', whole: number) =>
    roundMoney(
      sum([whole, ...counted.map(one => (one.tipo === 'credito' ? -one[name] : one[name]))]),
      invoice.moneda,
    )
  // With a subtotal of 100000, a total of 119000 and one credit of 40000 plus 7600 taxes, 60000 is
  // left here and 71400 of the total, hence 11400 of taxes.
  const subtotal = left('subtotal', sum([invoice.subtotal, -invoice.descuento_global_monto]))
  return { subtotal, impuesto: sum([left('total', invoice.total), -subtotal]) }
}

function askedInvoice(id: string | undefined) {
  const invoice = invoices.findOrFail(id)
  if (!isIssued(invoice)) throw refused('Solo las facturas emitidas llevan notas.')
  return invoice
}

const writing = (name: string) => ({
  path: `/finanzas/facturaciones/{facturacion}/notas${name}`,
  permission: MAY.writeInvoices,
})

export default [
  get('finanzas.facturaciones.notas.create', writing('/create'), ({ params, query }) => {
    const invoice = askedInvoice(params.facturacion)
    return page('finance/notes/InvoiceNoteCreate', {
      facturacion: invoice,
      tipo: query.tipo === 'debito' ? 'debito' : 'credito',
      disponible: leftToCredit(invoice).subtotal,
      impuesto_disponible: leftToCredit(invoice).impuesto,
    })
  }),

  post('finanzas.facturaciones.notas.store', writing(''), ({ params, user }) => {
    const invoice = askedInvoice(params.facturacion)
    const { tipo, motivo, fecha_emision, ...sent } = validate({
      tipo: [required, oneOf('credito', 'debito')],
      motivo: [required, max(1000)],
      subtotal: [required, number],
      fecha_emision: [required, date, nearDay],
    })
    const subtotal = roundMoney(sent.subtotal, invoice.moneda)
    // Tested after rounding, so an amount that rounds to nothing is refused as well.
    if (!(subtotal > 0)) throw invalid({ subtotal: 'El subtotal debe ser mayor a 0' })
    // Where money rounds to whole units, credits of 33, 33 and 34 on 100 plus 19 taxes would carry
    // 6, 6 and 6. The third equals what is left, so it takes the remaining 7.
    const left = leftToCredit(invoice)
    if (tipo === 'credito' && subtotal > left.subtotal)
      throw invalid({ subtotal: 'Las notas de crédito no pueden superar la factura.' })
    // The last credit takes all the taxes that others have left: rounded shares needn't add up to them.
    const impuesto_monto =
      tipo === 'credito' && subtotal === left.subtotal
        ? left.impuesto
        : roundMoney(product(subtotal, invoice.impuesto_porcentaje ?? 19, 0.01), invoice.moneda)
    const prefix = tipo === 'credito' ? 'NC' : 'ND'
    // Credits and debits are numbered apart. The prefix is cut off and the highest number goes up
    // by one: NC-0007 leads to NC-0008, and the first of a kind gets 0001.
    const last = Math.max(0, ...notes.where({ tipo }).map(one => Number(one.numero_documento.slice(3)) || 0))
    const note = notes.create({
      factura_id: invoice.id,
      tipo,
      motivo,
      numero_documento: `${prefix}-${String(last + 1).padStart(4, '0')}`,
      moneda: invoice.moneda,
      subtotal,
      impuesto_monto,
      total: sum([subtotal, impuesto_monto]),
      fecha_emision: fecha_emision.slice(0, 10),
      creador_id: user.id,
    })
    return redirect('finanzas.notas-credito-debito.show', { notas_credito_debito: note.id })
  }),

  get('finanzas.notas-credito-debito.show', { permission: MAY.seeInvoices }, ({ params, user }) => {
    const note = notes.findOrFail(params.notas_credito_debito)
    const invoice = invoices.findOrFail(note.factura_id)
    // Deleting and issuing need the same permission and a note without folio; issuing also needs a
    // tax provider for the invoice's country.
    const mayWrite = permissionsOf(user).includes(MAY.writeInvoices) && !note.fe_folio
    const provider = taxProviderOf(fiscalSettings.first({ pais_id: invoice.pais_id })?.pais_codigo)
    return page('finance/notes/CreditDebitNoteShow', {
      nota: { ...note, tipo_label: labelOf(note) },
      factura: { id: invoice.id, numero_factura: invoice.numero_factura },
      feProveedor: provider,
      canDelete: mayWrite,
      canEmitir: mayWrite && provider !== undefined,
    })
  }),

  del('finanzas.notas-credito-debito.destroy', { permission: MAY.writeInvoices }, ({ params }) => {
    const note = notes.findOrFail(params.notas_credito_debito)
    if (note.fe_folio) throw refused('La nota ya se emitió y se queda.')
    notes.remove(note.id)
    // The note was read before its removal, so its invoice and number are still at hand for the
    // reply.
    return redirect('finanzas.facturaciones.show', { facturacion: note.factura_id }).with({
      success: `${labelOf(note)} ${note.numero_documento} eliminada`,
    })
  }),
]
