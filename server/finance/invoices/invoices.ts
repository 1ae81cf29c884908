/*
 * Answers the staff's requests on invoices: the list, the forms, storing, deleting, deciding on
 * approval and the added taxes. Handlers that act on one invoice look it up by the route's
 * parameter, and those that write to it check its state before they store anything. Edits of the
 * fields and of the taxes both go through change, which compares the new values with the stored
 * ones and may set the invoice to pending again. Approving and rejecting store whatever state
 * invoiceApprovals returns, then pass the stored record on for the notices.
 */
import type { Currency } from '@/crm/model/deals'
import { dueDay } from '@/finance/model/dueDay'
import type { Invoice, Tributo } from '@/finance/model/invoices'
import { collectionState } from '@/finance/model/invoices'
import { roundMoney } from '@/finance/model/money'
import { sum } from '@/lib/amounts'
import { countries } from '../../accounts/geography/records'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { invalid, notFound, refused } from '../../core/refusals'
import { back, backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { removePrivate } from '../../core/storage'
import { transaction } from '../../core/transaction'
import { privateFile } from '../../core/uploads'
import { integer, max, min, number, optional, required, validate } from '../../core/validation'
import { companies, currencies, deals } from '../../crm/records'
import { isUndecided } from '../approvals/approvals'
import { leftToCredit } from '../notes/notes'
import { MAY } from '../permissions'
import { lastRate } from '../rates'
import { budgets, fiscalSettings, invoices, notes, proformas } from '../records'
import { keptPdf, sentInvoice } from './input'
import {
  flagsOf,
  invoiceApprovals,
  isIssued,
  isSettled,
  nextInvoiceNumber,
  ownFields,
  reasonToAsk,
  type StoredInvoice,
  shownInvoice,
  subjectOf,
  tellAuthor,
  tellNext,
} from './records'
import { taxProviderOf } from './taxDocuments'

const see = { permission: MAY.seeInvoices }
const writing = { permission: MAY.writeInvoices }
/**
 * Routes built here ask for the reading permission unless told otherwise. Approving and rejecting
 * rely on that default and hand the user to invoiceApprovals with the decision.
 */
const on = (name: string, permission: string = MAY.seeInvoices) => ({
  path: `/finanzas/facturaciones/{facturacion}/${name}`,
  permission,
})

const shownCurrency = ({ codigo, nombre, simbolo, es_default }: Currency) => ({
  codigo,
  nombre,
  simbolo: simbolo ?? '$',
  es_default,
})

/** For forms. A record whose currency was switched off since keeps it. */
export const currencyChoices = () => currencies.where({ habilitado: true }).map(shownCurrency)

/** For documents that are counted in the company's own currency too: with what each was worth last. */
export const ratedCurrencies = () =>
  currencyChoices().map(one => ({ ...one, tipo_cambio: lastRate(one.codigo) ?? null }))

/** For what is written already, in whichever currency. */
const knownCurrencies = () => currencies.all().map(shownCurrency)

/**
 * The values are codes, not percentages: '5' goes with 21%.
 */
const RATES = [
  { value: '3', label: '0%' },
  { value: '4', label: '10,5%' },
  { value: '5', label: '21%' },
  { value: '6', label: '27%' },
]
const OPERATIONS = [
  { value: 'X', label: 'Exportación' },
  { value: 'E', label: 'Operación exenta' },
  { value: 'N', label: 'No gravado' },
]

export const fiscalConfigs = () => fiscalSettings.all()

/**
 * Without an invoice the id compared below is undefined, so a new one is offered just the
 * companies that aren't switched off. A company with no habilitado value counts as switched on.
 */
const formProps = (invoice?: StoredInvoice) => ({
  // One that was switched off since stays the customer of its invoices.
  empresasCrm: companies.where(
    ({ id, habilitado }) => habilitado !== false || id === invoice?.crm_empresa_id,
  ),
  configuracionesFiscales: fiscalConfigs(),
  paisesList: countries.all().map(({ id, nombre_pais, abreviatura }) => ({ id, nombre_pais, abreviatura })),
  alicuotasIvaAfip: RATES,
  codigosOperacionAfip: OPERATIONS,
  monedas: ratedCurrencies(),
  negocios: deals.all().map(({ id, titulo, crm_empresa_id }) => ({ id, titulo, crm_empresa_id })),
})

const asked = (id: string | undefined) => invoices.findOrFail(id)

function requireOpen(invoice: StoredInvoice) {
  // Comes first because isSettled is true of issued invoices too. In this order the next line is
  // reached just by those with payments or withholdings, and its message about reversing them
  // fits.
  if (isIssued(invoice)) throw refused('La factura ya se emitió y no se puede cambiar.')
  if (isSettled(invoice)) throw refused('La factura ya tiene pagos: reviértelos antes de cambiarla.')
}

/** A change after the approval, or after a rejection, puts the invoice before its approvers again. */
function change(invoice: StoredInvoice, user: StaffUser, values: Partial<Invoice>): boolean {
  // Worked out before the update, while the stored record still holds what the approvers saw. An
  // approved invoice that goes from 100 to 121 gives a reason; one that is still pending gives
  // none, as its approvers haven't finished.
  const reason = reasonToAsk(invoice, { ...invoice, ...values })
  transaction(() => {
    // Without a reason the spread adds nothing and the approval state stays as it was. The
    // returned record, not the old one, goes to tellNext, so the notice carries the new total.
    const next = invoices.update(invoice.id, { ...values, ...(reason && { estado_aprobacion: 'pendiente' }) })
    if (!reason) return
    invoiceApprovals.reopen(user, invoice.id, reason)
    tellNext(user, next)
  })
  // Callers use this to choose a message that says whether the invoice went back to approval.
  return reason !== undefined
}

/** What an invoice was made of can become another one once it is gone. */
function takeBackConversion(factura_id: number) {
  const origin = proformas.first({ factura_id })
  if (!origin) return
  // Has to happen before the search below, which would otherwise still find this same proforma as
  // a converted one and leave the budget marked.
  proformas.update(origin.id, { estado: 'aprobada', factura_id: null })
  const { presupuesto_id } = origin
  // The budget is freed when none of its proformas is converted any longer. If two were and one
  // invoice is deleted, the other proforma keeps convertido true.
  if (budgets.find(presupuesto_id) && !proformas.first({ presupuesto_id, estado: 'convertida' }))
    budgets.update(presupuesto_id!, { convertido: false })
}

export default [
  get('finanzas.facturaciones.index', see, ({ user }) => {
    // Read once, so that the filter and the sort by collection state judge all invoices by the
    // same day.
    const day = today()
    const isWaiting = invoiceApprovals.waitingFor(user)
    // Serves both the filter and the por_aprobar counter, so the two agree. The counter runs over
    // all invoices, whatever filters were sent.
    const waits = (invoice: Invoice) =>
      isUndecided(invoice.estado_aprobacion) && isWaiting(subjectOf(invoice))
    const rows = filtered(invoices.all(), {
      search: [
        'numero_factura',
        'contacto',
        'rut',
        ({ crm_empresa_id }) => companies.find(crm_empresa_id)?.nombre_empresa,
      ],
      filters: [
        'estado_aprobacion',
        'pais_id',
        {
          por_aprobar: waits,
          // Compares the state worked out for the day, as the rows show it, and not the stored
          // field.
          estado_cobro: (invoice, state) => collectionState(invoice, day) === state,
          // An invoice with no fe_estado is found under 'pendiente'.
          fe_estado: ({ fe_estado }, state) => (fe_estado || 'pendiente') === state,
          // The month is the start of the issue date: meses offers its first seven characters, and
          // those are matched here.
          fecha: ({ fecha_emision }, month) => fecha_emision.startsWith(month),
        },
      ],
      sort: '-fecha_emision',
      sortable: { estado_cobro: invoice => collectionState(invoice, day), fecha_vencimiento: dueDay },
    })
    // Only the rows of this page go through shownInvoice, which looks up the company, notes and
    // flags of each.
    const { data, meta } = paginated(rows)
    return page('finance/invoices/InvoicesIndex', {
      facturaciones: { data: data.map(invoice => shownInvoice(invoice, user)), meta },
      filters: sentFilters(),
      paises: fiscalConfigs().map(({ pais_id, pais_nombre }) => ({ id: pais_id, nombre_pais: pais_nombre })),
      monedas: knownCurrencies(),
      canCreate: permissionsOf(user).includes(MAY.writeInvoices),
      por_aprobar: invoices.count(waits),
      meses: [...new Set(invoices.all().map(({ fecha_emision }) => fecha_emision.slice(0, 7)))]
        .sort()
        .reverse(),
    })
  }),

  get('finanzas.facturaciones.create', writing, ({ query }) =>
    page('finance/invoices/InvoiceCreate', {
      ...formProps(),
      crm_deal_id: deals.find(query.deal_id as string)?.id ?? null,
      siguiente_numero: nextInvoiceNumber(),
    }),
  ),

  post('finanzas.facturaciones.store', writing, async ({ user }) => {
    // Done before the record is created, so a failure here leaves no invoice behind.
    const pdf = await keptPdf(sentInvoice().archivo_pdf)
    // Later entries win: whatever the sent values hold, a new invoice starts pending in both
    // states, with the current user as its author.
    const invoice = invoices.create({
      ...sentInvoice().values,
      ...pdf,
      estado_aprobacion: 'pendiente',
      estado_cobro: 'pendiente',
      creador_id: user.id,
    })
    tellNext(user, invoice)
    return backToList('finanzas.facturaciones.index').with({
      success: `Factura ${invoice.numero_factura} creada correctamente`,
    })
  }),

  get('finanzas.facturaciones.show', see, ({ params, user }) => {
    const invoice = asked(params.facturacion)
    // A country without fiscal settings gives undefined here, and paisAbreviatura is then null.
    const country = fiscalSettings.first({ pais_id: invoice.pais_id })
    const provider = taxProviderOf(country?.pais_codigo)
    // Notes and issuing all need an approved invoice and a user who may write. Notes also need it
    // issued and issuing needs it not issued, so the two are never offered together. A credit note
    // further needs some subtotal left to credit; a debit note has no such limit.
    const isApproved = invoice.estado_aprobacion === 'aprobado'
    const manages = permissionsOf(user).includes(MAY.writeInvoices)
    const own = notes.where({ factura_id: invoice.id })
    return page('finance/invoices/InvoiceShow', {
      facturacion: shownInvoice(invoice, user),
      ...flagsOf(invoice, user),
      notas: own.map(({ id, tipo, numero_documento, total, moneda }) => ({
        id,
        numero_documento,
        total,
        moneda,
        tipo_label: tipo === 'credito' ? 'Nota de Crédito' : 'Nota de Débito',
      })),
      camposPropios: ownFields(invoice),
      historial: invoiceApprovals.history(invoice.id),
      turno: invoiceApprovals.turnOf(subjectOf(invoice)),
      archivo_url: invoice.archivo_pdf ? `/finanzas/facturaciones/${invoice.id}/archivo` : null,
      monedas: knownCurrencies(),
      canCreateNotaCredito: manages && isApproved && isIssued(invoice) && leftToCredit(invoice).subtotal > 0,
      canCreateNotaDebito: manages && isApproved && isIssued(invoice),
      canEmitirFE: manages && isApproved && !isIssued(invoice),
      feSoportado: provider !== undefined,
      feProveedor: provider,
      tiposTributo: {},
      paisAbreviatura: country?.pais_codigo ?? null,
    })
  }),

  get('finanzas.facturaciones.archivo', on('archivo'), ({ params }) => {
    const { archivo_pdf, numero_factura } = asked(params.facturacion)
    // An invoice can exist without a PDF, and then there is nothing to send.
    if (!archivo_pdf) throw notFound()
    return privateFile(archivo_pdf, `factura_${numero_factura}.pdf`)
  }),

  get('finanzas.facturaciones.edit', writing, ({ params, user }) => {
    const invoice = asked(params.facturacion)
    // Opening the form leads back to the invoice with a message, while sending it is refused by
    // requireOpen. One check covers issue and payments, hence a message that names both.
    if (isSettled(invoice))
      return redirect('finanzas.facturaciones.show', { facturacion: invoice.id }).with({
        error: 'La factura ya se emitió o tiene pagos: no se puede cambiar.',
      })
    return page('finance/invoices/InvoiceEdit', {
      facturacion: shownInvoice(invoice, user),
      ...formProps(invoice),
    })
  }),

  put('finanzas.facturaciones.update', writing, async ({ params, user }) => {
    // Called twice: once before the PDF is kept, so a closed invoice is refused without storing a
    // file, and once after.
    const open = () => {
      const invoice = asked(params.facturacion)
      requireOpen(invoice)
      return invoice
    }
    const pdf = await keptPdf(sentInvoice(open()).archivo_pdf)
    // While the file was being kept, another request may have issued, paid or deleted the invoice.
    // It is read and checked again, and nothing is awaited from here to the update.
    const invoice = open()
    const { values } = sentInvoice(invoice)
    // The old file goes only when a new one takes its place.
    if (pdf.archivo_pdf && invoice.archivo_pdf) removePrivate(invoice.archivo_pdf)
    const isAsked = change(invoice, user, { ...values, ...pdf } as Partial<Invoice>)
    return redirect('finanzas.facturaciones.show', { facturacion: invoice.id }).with({
      success: isAsked ? 'Factura actualizada: vuelve a aprobación.' : 'Factura actualizada correctamente',
    })
  }),

  del('finanzas.facturaciones.destroy', writing, ({ params }) => {
    const invoice = asked(params.facturacion)
    requireOpen(invoice)
    // Draft notes count as well, since fe_folio isn't looked at. requireOpen knows nothing of
    // notes, so they need this check of their own.
    if (notes.first({ factura_id: invoice.id })) throw refused('La factura tiene notas y se queda.')
    if (invoice.archivo_pdf) removePrivate(invoice.archivo_pdf)
    invoices.remove(invoice.id)
    // Finds the proforma by the id of the invoice just removed, which the local copy still holds.
    takeBackConversion(invoice.id)
    const before = back()
    // The page of a deleted invoice can't be returned to. Coming from /finanzas/facturaciones/12
    // leads to the list; coming from the list itself, which has no number after the slash, leads
    // back there.
    const isOwnPage = /\/facturaciones\/\d+/.test(before.url)
    return (isOwnPage ? backToList('finanzas.facturaciones.index') : before).with({
      success: `Factura ${invoice.numero_factura} eliminada`,
    })
  }),

  post('finanzas.facturaciones.aprobar', on('aprobar'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    // Stands before the transaction, so if it throws, nothing has been decided or stored.
    requireRead(invoice)
    const { comentario } = validate({ comentario: [optional, max(1000)] })
    transaction(() => {
      const estado_aprobacion = invoiceApprovals.approve(user, subjectOf(invoice), comentario)
      const next = invoices.update(invoice.id, { estado_aprobacion })
      // One approval needn't be the last. The author hears of it once the state is 'aprobado';
      // until then the next approvers are told.
      if (estado_aprobacion === 'aprobado') tellAuthor(user, next)
      else tellNext(user, next)
    })
    return back().with({ success: 'Factura aprobada correctamente' })
  }),

  post('finanzas.facturaciones.rechazar', on('rechazar'), ({ params, user }) => {
    const invoice = asked(params.facturacion)
    requireRead(invoice)
    const { motivo } = validate({ motivo: [required, max(1000)] })
    transaction(() => {
      const estado_aprobacion = invoiceApprovals.reject(user, subjectOf(invoice), motivo)
      // The reason takes the place of the amount in the author's notice. The update comes first
      // because the notice reads the approval state from the record it is given.
      tellAuthor(user, invoices.update(invoice.id, { estado_aprobacion }), motivo)
    })
    return back().with({ success: 'Factura rechazada' })
  }),

  post(
    'finanzas.facturaciones.actualizar-tributos',
    on('actualizar-tributos', MAY.writeInvoices),
    ({ params, user }) => {
      const invoice = asked(params.facturacion)
      requireOpen(invoice)
      const { tributos } = validate(
        {
          'tributos.*.tipo': [required, integer, min(1), max(99)],
          'tributos.*.regimen': [required, integer, min(1)],
          'tributos.*.base_imponible': [required, number, min(0)],
          'tributos.*.alicuota': [required, number, min(0), max(100)],
          'tributos.*.total': [required, number, min(0)],
          'tributos.*.descripcion': [optional, max(255)],
        },
        { record: invoice },
      )
      // A missing list counts as an empty one: it clears the stored taxes and takes their sum off
      // the total.
      const taxes = (tributos ?? []) as Tributo[]
      if (taxes.length > 7) throw invalid({ tributos: 'Un comprobante admite como máximo 7 percepciones.' })
      const before = sum((invoice.tributos ?? []).map(({ total }) => total))
      // The total is shifted by the difference instead of being added up again from the items.
      // With a total of 1240 that includes 30 of taxes, new taxes of 50 give 1240 - 30 + 50 =
      // 1260.
      const total = roundMoney(
        sum([invoice.total, -before, ...taxes.map(({ total }) => total)]),
        invoice.moneda,
      )
      // The new total is passed along so that change can see a different amount. Taxes replaced by
      // others with the same sum leave the amount as approved.
      const isAsked = change(invoice, user, { tributos: taxes, total })
      return back().with({
        success: isAsked
          ? 'Percepciones guardadas: la factura vuelve a aprobación.'
          : 'Percepciones guardadas',
      })
    },
  ),
]
