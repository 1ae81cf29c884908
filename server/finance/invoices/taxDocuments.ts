/*
 * Issues electronic tax documents for invoices and for credit and debit notes, then serves, mails
 * and logs them. Issuing checks the record, asks the simulated tax office for a folio, checks
 * again after the wait and only then stores the folio. That stored folio is what the numbering
 * counts. The PDF and mail routes build the document afresh from the issued invoice, and the log
 * ties its entries to a document by a text key such as "factura 12".
 */
import type { Invoice, NotaCreditoDebito } from '@/finance/model/invoices'
import { lineNet, otherTaxes } from '@/finance/model/invoiceTotals'
import { formatMonto } from '@/finance/model/money'
import { sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { shownDay } from '../../core/days'
import { pdf } from '../../core/documents'
import { guardedFiles, signedAddress } from '../../core/guardedFiles'
import { requireRead } from '../../core/headers/edits'
import { sendMail } from '../../core/outbox'
import { outside } from '../../core/outside'
import { collection } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { back, download } from '../../core/replies'
import { get, post } from '../../core/routes'
import { storePrivateBytes } from '../../core/storage'
import { transaction } from '../../core/transaction'
import { companies } from '../../crm/records'
import { issuer } from '../issuer'
import { MAY } from '../permissions'
import { fiscalSettings, invoices, notes } from '../records'
import { customerData, isIssued, isPaidElsewhere, issuedNotes, ownFields, settled } from './records'

/**
 * documento is the key entries are looked up by, "factura 12" or "nota 5". The text must be
 * spelled the same wherever it is written and read, or the entry won't show in the list.
 */
type LogEntry = {
  id: number
  documento: string
  accion: string
  mensaje: string
  estado: 'ok' | 'error'
  created_at: string
}

const log = collection<LogEntry>('registro_tributario')

/**
 * Writes one log entry; success is the default, so failures must pass 'error' themselves.
 */
const note = (documento: string, accion: string, mensaje: string, estado: LogEntry['estado'] = 'ok') =>
  log.create({ documento, accion, mensaje, estado })

/**
 * Keyed by country code. A country that isn't here can't issue: toIssue refuses its invoices.
 */
const PROVIDERS: Record<string, string> = { CL: 'LibreDTE', AR: 'AFIP' }

/** Who issues a country's electronic documents; undefined where nobody does. */
export const taxProviderOf = (country: string | null | undefined) =>
  country ? PROVIDERS[country] : undefined

type Asked = { rut?: string | null; tipo: string }

/** The tax office answers after a moment, and takes no document without the customer's tax id. */
const taxOffice = outside('servicio-tributario', {
  after: 600,
  // Null, undefined and an empty string are refused alike.
  refuses: ({ rut }: Asked) => (rut ? undefined : 'El servicio tributario pide el RUT del cliente.'),
  answer: ({ tipo }: Asked) => ({ folio: nextFolio(tipo) }),
})

/** Each kind of document is numbered by itself. */
function nextFolio(tipo: string): number {
  // Invoices and notes are both searched, and records without a folio count as 0. The kind is
  // worked out anew from each record, so changing the texts kindOf or noteKind return would
  // restart the numbering.
  const used = [
    ...invoices.where(invoice => kindOf(invoice) === tipo).map(({ fe_folio }) => fe_folio ?? 0),
    ...notes.where(one => noteKind(one) === tipo).map(({ fe_folio }) => fe_folio ?? 0),
  ]
  // The first document of a kind gets 1001. With 1001 and 1004 in use the next is 1005: gaps
  // aren't filled.
  return Math.max(1000, ...used) + 1
}

/**
 * The kind depends on the country first. Argentina uses the invoice's own type, or "Factura B"
 * when that is empty; elsewhere the tax rate decides. Only an exact 0 is exempt: a null rate gives
 * the ordinary invoice (33).
 */
const kindOf = ({ pais_id, tipo_comprobante, impuesto_porcentaje }: Invoice) => {
  const country = fiscalSettings.first({ pais_id })?.pais_codigo
  if (country === 'AR') return tipo_comprobante || 'Factura B'
  return impuesto_porcentaje === 0 ? 'Factura Exenta (34)' : 'Factura Electrónica (33)'
}
/**
 * Anything other than 'credito' is treated as a debit note.
 */
const noteKind = ({ tipo }: Pick<NotaCreditoDebito, 'tipo'>) =>
  tipo === 'credito' ? 'Nota de Crédito (61)' : 'Nota de Débito (56)'

/**
 * Shared path and permission for the invoice routes. Reading routes must pass their own
 * permission, since the default is the one for writing.
 */
const at = (name: string, permission: string = MAY.writeInvoices) => ({
  path: `/finanzas/facturacion-electronica/{facturacion}/${name}`,
  permission,
})

/**
 * Asks for a folio and logs the outcome either way. It stores nothing on the document: the caller
 * has to save the folio, because nextFolio counts saved ones.
 */
async function issue(documento: string, asked: Asked): Promise<number> {
  try {
    const { folio } = await taxOffice.ask(asked)
    note(documento, 'Emisión', `${asked.tipo}, folio ${folio}`)
    return folio
  } catch (failure) {
    note(documento, 'Emisión', (failure as Error).message, 'error')
    // Thrown on, so the caller stops before it marks the document as issued.
    throw failure
  }
}

/**
 * Holds the conditions for issuing an invoice: a country with a provider, approval, and no earlier
 * issue. It returns a copy in which customerData overrides the invoice's own values; nothing is
 * saved until the caller does so.
 */
function toIssue(id: string | undefined) {
  const invoice = invoices.findOrFail(id)
  const country = fiscalSettings.first({ pais_id: invoice.pais_id })
  if (!taxProviderOf(country?.pais_codigo)) throw refused('Este país no tiene factura electrónica.')
  if (invoice.estado_aprobacion !== 'aprobado') throw refused('Solo se emiten facturas aprobadas.')
  if (isIssued(invoice)) throw refused('La factura ya se emitió.')
  return { ...invoice, ...customerData(invoice) }
}

/**
 * The opposite guard to toIssue, for routes that need a document that already has been issued.
 */
const issued = (id: string | undefined) => {
  const invoice = invoices.findOrFail(id)
  if (!isIssued(invoice)) throw refused('La factura todavía no se ha emitido.')
  return invoice
}

/** What customers get by mail: it opens with its link alone. */
const FOLDER = 'documentos-tributarios'
/**
 * 90 days in hours, 2160, the life of the signed link in the mail.
 */
const HOURS_TO_READ = 90 * 24

/**
 * Lays out the PDF from the invoice's stored totals; only the line totals are worked out here. Due
 * date and discount appear just when there is one, and the discount is negated so that it reads as
 * a deduction. A null tax rate is labelled 19%. Callers go through issued first, since the title
 * needs the folio.
 */
function document(invoice: Invoice): Uint8Array {
  const money = (amount: number) => formatMonto(amount, invoice.moneda)
  return pdf({
    title: `${kindOf(invoice)} N° ${invoice.fe_folio}`,
    subtitle: [issuer(), `Factura ${invoice.numero_factura}`].filter(Boolean).join(' · '),
    facts: [
      ['Cliente', invoice.contacto ?? ''],
      ['RUT', invoice.rut ?? ''],
      ['Emitida', shownDay(invoice.fecha_emision) ?? ''],
      ...(invoice.fecha_vencimiento
        ? [['Vence', shownDay(invoice.fecha_vencimiento) ?? ''] as [string, string]]
        : []),
      ...ownFields(invoice).map(({ etiqueta, valor }): [string, string] => [etiqueta, valor]),
    ],
    table: {
      columns: [
        { title: 'Descripción', share: 3 },
        { title: 'Cantidad', right: true },
        { title: 'Precio', right: true },
        { title: 'Total', right: true },
      ],
      rows: invoice.items.map(line => [
        line.descripcion,
        formatNumber(line.cantidad),
        money(line.precio_unitario),
        // With the line's own discount: otherwise they don't add up to the subtotal.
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
}

export default [
  guardedFiles(FOLDER, () => null),

  post('finanzas.facturacion-electronica.emitir', at('emitir'), async ({ params }) => {
    const invoice = toIssue(params.facturacion)
    // toIssue returned a merged copy, so the stored record is fetched for this check.
    requireRead(invoices.findOrFail(invoice.id))
    const folio = await issue(`factura ${invoice.id}`, { rut: invoice.rut, tipo: kindOf(invoice) })
    // Two presses at once reach the tax office, but only one document counts; nor does one that lost its approval.
    toIssue(params.facturacion)
    const { rut, giro, direccion, comuna } = invoice
    // The customer data comes from the copy made before the wait, so the invoice keeps the tax id
    // that the tax office was given. Folio and state go in the same update.
    invoices.update(invoice.id, { rut, giro, direccion, comuna, fe_folio: folio, fe_estado: 'emitida' })
    return back().with({ success: `Documento emitido con el folio ${folio}.` })
  }),

  get('finanzas.facturacion-electronica.pdf', at('pdf', MAY.seeInvoices), ({ params }) => {
    const invoice = issued(params.facturacion)
    // Keeps only unaccented letters, digits, underscores and hyphens: "F 001/23" becomes
    // factura_F00123.pdf.
    const name = `factura_${invoice.numero_factura.replace(/[^\w-]/g, '')}.pdf`
    return download(document(invoice) as Uint8Array<ArrayBuffer>, name, 'application/pdf')
  }),

  post('finanzas.facturacion-electronica.email', at('email'), ({ params }) => {
    const invoice = issued(params.facturacion)
    const company = companies.find(invoice.crm_empresa_id)
    // Nobody can write it on an issued invoice any more.
    const to = invoice.email || company?.email
    if (!to)
      throw refused(
        company
          ? `Falta el correo del cliente: escríbelo en la ficha de ${company.nombre_empresa}.`
          : 'La factura no tiene correo del cliente.',
      )
    // The PDF is stored before the mail is written, because the message carries a signed link to
    // it and not an attachment.
    const path = storePrivateBytes(document(invoice), FOLDER, 'pdf')
    sendMail(
      to,
      `Factura ${invoice.numero_factura}`,
      `Este es su documento tributario, folio ${invoice.fe_folio}, por ${formatMonto(invoice.total, invoice.moneda)}.\n\nAbrir el documento: ${signedAddress(storageUrl(path), HOURS_TO_READ)}`,
    )
    // Logged after sending, so an error thrown by sendMail leaves no entry that claims it was
    // sent.
    note(`factura ${invoice.id}`, 'Envío', to)
    return back().with({ success: `Documento enviado a ${to}.` })
  }),

  post('finanzas.facturacion-electronica.consultar-estado', at('consultar-estado'), ({ params }) => {
    const invoice = issued(params.facturacion)
    invoices.update(invoice.id, { fe_estado: 'aceptada' })
    note(`factura ${invoice.id}`, 'Consulta de estado', 'Aceptada')
    return back().with({ success: 'El servicio tributario aceptó el documento.' })
  }),

  get('finanzas.facturacion-electronica.logs', at('logs', MAY.seeInvoices), ({ params }) => {
    // An unknown invoice ends here instead of giving an empty list. The id then rebuilds the key
    // the other routes log under.
    const { id } = invoices.findOrFail(params.facturacion)
    return { success: true, data: log.where({ documento: `factura ${id}` }).reverse() }
  }),

  ...(['credito', 'debito'] as const).map(tipo =>
    post(
      `finanzas.notas-credito-debito.electronica.emitir-${tipo}`,
      {
        path: `/finanzas/notas-credito-debito/{nota}/electronica/emitir-${tipo}`,
        permission: MAY.writeInvoices,
      },
      async ({ params }) => {
        const one = notes.findOrFail(params.nota)
        // Each kind has its own address: a debit note asked for under the credit route is answered
        // as not found.
        if (one.tipo !== tipo) throw notFound()
        if (one.fe_folio) throw refused('La nota ya se emitió.')
        requireRead(one)
        const invoice = invoices.findOrFail(one.factura_id)
        // The tax id is that of the note's invoice.
        const folio = await issue(`nota ${one.id}`, { rut: invoice.rut, tipo: noteKind(one) })
        // Read again because another request may have issued the note during the wait; the later
        // one is refused and changes neither note nor invoice.
        if (notes.findOrFail(one.id).fe_folio) throw refused('La nota ya se emitió.')
        // The note's folio and the invoice's credited amount change together or not at all.
        transaction(() => {
          const now = invoices.findOrFail(invoice.id)
          // Taken before the note is marked as issued, so the answer describes the invoice without
          // this note.
          const isDone = isPaidElsewhere(now)
          notes.update(one.id, { fe_folio: folio, fe_estado: 'emitida' })
          // Runs after the note's update so that the sum can include it. Credits of 10000 and 2500
          // with a debit of 3000 give 9500.
          const acreditado = sum(
            issuedNotes(now).map(({ tipo, total }) => (tipo === 'credito' ? total : -total)),
          )
          // When the invoice was already paid elsewhere, the spread of false adds nothing and just
          // the credited amount changes.
          invoices.update(now.id, { acreditado, ...(!isDone && settled(now)) })
        })
        return back().with({ success: `Nota emitida con el folio ${folio}.` })
      },
    ),
  ),
]
