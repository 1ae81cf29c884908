/*
 * Shows a customer's people the invoices, quotes and proposals of their company, as lists, single
 * pages and an invoice as PDF. `issuedTo`, `budgetsOf` and `proposalsOf` decide what a company may
 * see, and single documents are looked up in the same results as the lists, so one that isn't
 * listed can't be opened by its id either. The shown functions then pick the fields that reach the
 * browser. Whether something has expired is worked out on each request and sent as `vencida`,
 * beside the state.
 */
import type { Budget } from '@/finance/model/budgets'
import { storedTerms } from '@/finance/model/budgetTotals'
import { dueDay } from '@/finance/model/dueDay'
import { collectionState, type Invoice } from '@/finance/model/invoices'
import { lineNet, otherTaxes } from '@/finance/model/invoiceTotals'
import { formatNumber } from '@/lib/format'
import { formatPortalMoney } from '@/support/portal/documents/formatPortalMoney'
import { shownDay, today } from '../../core/days'
import { pdf } from '../../core/documents'
import { filtered, type Key, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { notFound } from '../../core/refusals'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { personName } from '../../core/staff'
import { isUnread, offeredTo } from '../../crm/deals/offers'
import { deals, proposals } from '../../crm/records'
import { balanceOf, customerData, issuedNotes } from '../../finance/invoices/records'
import { budgets, decisions, invoices } from '../../finance/records'
import { type PortalCustomer, section } from './customers'

/**
 * Cuts off the time and compares days as text, which works because year, month and day stand in
 * that order. What ends today is not past yet, and a missing date never is.
 */
const isPast = (value?: string | null) => !!value && value.slice(0, 10) < today()

/** "todos" is no filter. */
const isOr = (value: string, wanted: string) => wanted === 'todos' || value === wanted

/** One page of a company's documents, or the word that the account has none. */
function documentList<Row extends object, Shown>(
  screen: string,
  prop: string,
  { user }: { user: PortalCustomer },
  all: (company: number) => Row[],
  search: Key<Row>[],
  state: Record<string, (row: Row) => string>,
  show: (row: Row) => Shown,
) {
  // Without a company `all` isn't called: the list is empty and `sinEmpresa` tells the page why.
  const company = user.crm_empresa_id
  // Turns each entry of `state` into a filter of the same name. It compares the word that
  // `stateOf` gives, not the stored field, so customers filter by what they read: "pagado" finds
  // invoices stored as "cobrado".
  const filters = Object.entries(state).map(([name, stateOf]) => ({
    [name]: (row: Row, wanted: string) => isOr(stateOf(row), wanted),
  }))
  const rows = filtered(company ? all(company) : [], { search, filters })
  // `show` runs on the rows of this page alone, after searching and filtering, which therefore
  // work on full records.
  const { data, ...place } = linked(rows)
  return page(screen, {
    [prop]: { ...place, data: data.map(show) },
    filters: sentFilters(),
    sinEmpresa: !company,
  })
}

const newestFirst = <Row extends { created_at: string; fecha_emision?: string }>(rows: Row[]) => {
  // Records without an issue day, such as proposals, are placed by when they were created.
  const day = ({ fecha_emision, created_at }: Row) => fecha_emision ?? created_at
  // Sorts the given array itself and returns it. The later day comes first because the operands
  // are swapped.
  return rows.sort((one, other) => day(other).localeCompare(day(one)))
}

/** Customers read "pagado" where the company's books say that the money came in, and not where a note took it all back. */
function collection(invoice: Invoice) {
  const { estado_cobro } = invoice
  // Collected money reads "pagado" only while notes leave a charge above 0. An invoice whose whole
  // amount was credited has 0 left and reads "Anulada".
  if (estado_cobro === 'cobrado') return balanceOf(invoice).cargado > 0 ? 'pagado' : 'Anulada'
  // Lateness isn't a state of its own for customers: "vencida" becomes "pendiente", and
  // `shownInvoice` reports the delay in a separate field. Others, such as "parcial", pass
  // unchanged.
  return estado_cobro === 'vencida' ? 'pendiente' : estado_cobro
}

/**
 * An invoice that isn't approved stays hidden, from the list as well as from the page and the PDF.
 */
const issuedTo = (company: number) =>
  newestFirst(
    invoices.where(
      ({ crm_empresa_id, estado_aprobacion }) =>
        crm_empresa_id === company && estado_aprobacion === 'aprobado',
    ),
  )

/**
 * Used for rows of the list and as the base of the single page, so a field added here appears in
 * both.
 */
const shownInvoice = (invoice: Saved<Invoice>) => ({
  id: invoice.id,
  numero_factura: invoice.numero_factura,
  estado_cobro: collection(invoice),
  vencida: collectionState(invoice) === 'vencida',
  // What credit and debit notes have left of it.
  total: balanceOf(invoice).cargado,
  moneda: invoice.moneda,
  tipo_comprobante: invoice.tipo_comprobante,
  fecha_emision: shownDay(invoice.fecha_emision),
  fecha_vencimiento: shownDay(dueDay(invoice)),
  items_count: invoice.items.length,
  tiene_pdf: true,
})

function askedInvoice(user: PortalCustomer, id: unknown) {
  // Searches only the company's own issued invoices. An account without a company looks under -1
  // and finds none, and an id that is no number becomes NaN, which equals nothing.
  const invoice = issuedTo(user.crm_empresa_id ?? -1).find(one => one.id === Number(id))
  if (!invoice) throw notFound()
  // The customer data comes last, so where both have a field, it replaces the one of the invoice.
  return { ...invoice, ...customerData(invoice) }
}

/** Nobody reads prices that his supplier turned down, or hasn't looked at yet. */
const isForCustomers = (quote: Budget) =>
  quote.estado_aprobacion === 'aprobado' ||
  (quote.estado_aprobacion === 'pendiente' && !isUnread(quote) && !isReopened(quote))

/** It was decided on before, and changed since. Where nobody decides, offers are sent as they are. */
const isReopened = ({ id }: Budget) =>
  decisions.first({ modulo: 'presupuestos', registro_id: id }) !== undefined

/**
 * A quote has to belong to the company by `offeredTo` and be ready to be read by customers.
 */
const budgetsOf = (company: number) =>
  newestFirst(budgets.where(quote => offeredTo(quote) === company && isForCustomers(quote)))
type Quote = ReturnType<typeof budgetsOf>[number]
/**
 * Either the stored state or the date is enough. The state itself isn't consulted otherwise, so an
 * accepted quote past its date counts as expired too.
 */
const quoteExpired = ({ estado, fecha_vencimiento }: Quote) =>
  estado === 'vencido' || isPast(fecha_vencimiento)

const shownQuote = (quote: Quote) => ({
  id: quote.id,
  numero: quote.numero,
  titulo: quote.titulo,
  estado: quote.estado,
  vencida: quoteExpired(quote),
  convertido: quote.convertido,
  moneda: quote.moneda,
  total: quote.total,
  fecha_emision: shownDay(quote.fecha_emision),
  fecha_vencimiento: shownDay(quote.fecha_vencimiento),
})

/**
 * Proposals have no approval check as quotes do; being unread is what holds one back.
 */
export const proposalsOf = (company: number) =>
  newestFirst(proposals.where(offer => !isUnread(offer) && offeredTo(offer) === company))
type Offer = ReturnType<typeof proposalsOf>[number]

/**
 * Tells only whether there is a file, not where it is. A proposal without a currency is shown in
 * CLP.
 */
const shownProposal = (offer: Offer) => ({
  id: offer.id,
  numero_propuesta: offer.numero_propuesta,
  titulo: offer.titulo,
  estado: offer.estado,
  vencida: isPast(offer.fecha_vencimiento),
  valor_total: offer.valor_total ?? null,
  moneda: offer.moneda ?? 'CLP',
  tiene_archivo: !!offer.documento_id,
  fecha_creacion: shownDay(offer.created_at),
})

/**
 * The discount is a percentage and the result isn't rounded: 2 at 189,000 with 10 % off give
 * 340,200.
 */
const lineTotal = (cantidad: number, price: number, discount: number) =>
  cantidad * price * (1 - discount / 100)

export default [
  get('soporte.cliente.facturas.index', section('mis-facturas', 'facturas'), visit =>
    documentList(
      'support/portal/documents/Facturas',
      'facturas',
      visit,
      issuedTo,
      ['numero_factura', 'contacto', 'rut'],
      { estado_cobro: collection },
      shownInvoice,
    ),
  ),

  get('soporte.cliente.facturas.show', section('mis-facturas', 'facturas/{factura}'), ({ user, params }) => {
    const invoice = askedInvoice(user, params.factura)
    // `total` and `por_pagar` take the notes into account, while subtotal and tax stay as issued.
    // The notes are listed between them, credit as a negative amount and debit as a positive one,
    // so the reader can follow the difference. Lines are numbered by position.
    return page('support/portal/documents/Factura', {
      factura: {
        ...shownInvoice(invoice),
        rut: invoice.rut,
        contacto: invoice.contacto,
        direccion: [invoice.direccion, invoice.comuna, invoice.ciudad].filter(Boolean).join(', '),
        items: invoice.items.map((line, id) => ({
          id,
          descripcion: line.descripcion,
          cantidad: line.cantidad,
          precio_unitario: line.precio_unitario,
          valor: lineNet(line),
        })),
        subtotal: invoice.subtotal,
        descuento_global_monto: invoice.descuento_global_monto,
        impuesto_porcentaje: invoice.impuesto_porcentaje ?? 19,
        impuesto_monto: invoice.impuesto_monto,
        otros_impuestos: otherTaxes(invoice),
        notas: issuedNotes(invoice).map(({ tipo, numero_documento, total }) => ({
          nombre: `Nota de ${tipo === 'credito' ? 'Crédito' : 'Débito'} ${numero_documento}`,
          monto: tipo === 'credito' ? -total : total,
        })),
        por_pagar: balanceOf(invoice).por_cobrar,
        observaciones: invoice.observaciones,
      },
    })
  }),

  get(
    'soporte.cliente.facturas.pdf',
    section('mis-facturas', 'facturas/{factura}/pdf'),
    ({ user, params }) => {
      const invoice = askedInvoice(user, params.factura)
      const { numero_factura, fecha_emision, fecha_vencimiento, rut, items } = invoice
      // Binds the invoice's currency, so that the amounts in the table and in the totals are
      // written alike.
      const money = (amount: number) => formatPortalMoney(amount, invoice.moneda)
      // Prints the invoice as it was issued: its total is the invoice's own, without later notes,
      // and may differ from the page. A missing due date or discount drops its row instead of
      // leaving an empty one, and a discount is printed as negative.
      const content = pdf({
        title: `Factura ${numero_factura}`,
        facts: [
          ['Emitida', shownDay(fecha_emision) ?? ''],
          ...(fecha_vencimiento ? [['Vence', shownDay(fecha_vencimiento)!] as [string, string]] : []),
          ['RUT', rut ?? ''],
        ],
        table: {
          columns: [
            { title: 'Descripción', share: 2 },
            { title: 'Cantidad', right: true },
            { title: 'Precio', right: true },
            { title: 'Total', right: true },
          ],
          rows: items.map(line => [
            line.descripcion,
            formatNumber(line.cantidad),
            money(line.precio_unitario),
            money(lineNet(line)),
          ]),
        },
        totals: [
          ['Subtotal', money(invoice.subtotal)],
          ...(invoice.descuento_global_monto > 0
            ? [['Descuento', money(-invoice.descuento_global_monto)] as [string, string]]
            : []),
          [`Impuesto (${invoice.impuesto_porcentaje ?? 19}%)`, money(invoice.impuesto_monto)],
          ...otherTaxes(invoice).map(({ nombre, monto }): [string, string] => [nombre, money(monto)]),
          ['Total', money(invoice.total)],
        ],
      })
      // The file name keeps only letters, digits, underscores and hyphens, so nothing in the
      // number can end the quoted name early: "F-1199" stays whole, "F 12/3" becomes "F123".
      // `no-store` keeps the document out of caches.
      return new Response(content as BodyInit, {
        headers: {
          'Content-Type': 'application/pdf',
          'Content-Disposition': `attachment; filename="factura_${numero_factura.replace(/[^\w-]/g, '')}.pdf"`,
          'Cache-Control': 'no-store',
        },
      })
    },
  ),

  get('soporte.cliente.cotizaciones.index', section('mis-cotizaciones', 'cotizaciones'), visit =>
    documentList(
      'support/portal/documents/Cotizaciones',
      'cotizaciones',
      visit,
      budgetsOf,
      ['numero', 'titulo'],
      { estado: quote => quote.estado },
      shownQuote,
    ),
  ),

  get(
    'soporte.cliente.cotizaciones.show',
    section('mis-cotizaciones', 'cotizaciones/{cotizacion}'),
    ({ user, params }) => {
      // Looks in the quotes the company may see, so one that is hidden or another company's is
      // answered like one that doesn't exist.
      const quote = budgetsOf(user.crm_empresa_id ?? -1).find(({ id }) => id === Number(params.cotizacion))
      if (!quote) throw notFound()
      // Older position counts from 0 where a line has no id of its own.
      const items = quote.items.map((line, index) => ({
        id: line.id ?? index,
        descripcion: line.descripcion,
        cantidad: line.cantidad,
        precio_unitario: line.precio_unitario,
        descuento: line.descuento_porcentaje,
        valor: lineTotal(line.cantidad, line.precio_unitario, line.descuento_porcentaje),
      }))
      // `storedTerms` is spread last and wins over fields of the same name above it, the overall
      // discount included if it returns one.
      return page('support/portal/documents/Cotizacion', {
        cotizacion: {
          ...shownQuote(quote),
          dias_validez: quote.dias_validez,
          items,
          creador: personName(quote.creador_id),
          descripcion: quote.descripcion,
          condiciones_comerciales: quote.condiciones_comerciales,
          observaciones: quote.observaciones,
          descuento_global_porcentaje: quote.descuento_global_porcentaje ?? 0,
          ...storedTerms(quote),
        },
      })
    },
  ),

  get('soporte.cliente.propuestas.index', section('mis-propuestas', 'propuestas'), visit =>
    documentList(
      'support/portal/documents/Propuestas',
      'propuestas',
      visit,
      proposalsOf,
      ['numero_propuesta', 'titulo'],
      { estado: offer => offer.estado },
      shownProposal,
    ),
  ),

  get(
    'soporte.cliente.propuestas.show',
    section('mis-propuestas', 'propuestas/{propuesta}'),
    ({ user, params }) => {
      // The same lookup as for quotes, over the proposals that the company may see.
      const offer = proposalsOf(user.crm_empresa_id ?? -1).find(({ id }) => id === Number(params.propuesta))
      if (!offer) throw notFound()
      const deal = deals.find(offer.crm_deal_id)
      // The expiry day is added here because the rows of the list carry only `vencida`, not the
      // date itself.
      return page('support/portal/documents/Propuesta', {
        propuesta: {
          ...shownProposal(offer),
          fecha_vencimiento: shownDay(offer.fecha_vencimiento),
          fecha_envio: shownDay(offer.fecha_envio),
          descripcion: offer.descripcion,
          contenido_propuesta: offer.contenido_propuesta,
          terminos_condiciones: offer.terminos_condiciones,
          observaciones: offer.observaciones,
          creador: personName(offer.creador_id),
          // It may be another company's by now.
          deal: deal?.crm_empresa_id === user.crm_empresa_id ? deal.titulo : null,
        },
      })
    },
  ),
]
