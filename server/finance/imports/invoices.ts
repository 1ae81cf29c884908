/*
 * Turns a spreadsheet into invoices, where rows with the same number are the lines of one invoice.
 * importRows groups the rows, has complaintOf check each one, and lets invoiceOf build an invoice
 * only from a group without complaints. hindrance then judges the result as a whole: its total,
 * its rate and whether this user may bring it in as paid. A group that fails at any point is
 * refused with all its rows, each with a reason, while the other invoices go on.
 */
import { ImportColumnsFacturaciones } from '@/finance/model/importColumns'
import type { Invoice, InvoiceLine, Payment } from '@/finance/model/invoices'
import { billedTotals, isRounding } from '@/finance/model/invoiceTotals'
import { formatMonto, roundMoney } from '@/finance/model/money'
import { worthInWords } from '@/finance/model/rates'
import { sum } from '@/lib/amounts'
import { dayIn, today } from '../../core/days'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { file, fileOf, max, required, validate } from '../../core/validation'
import { readWorkbook, type SheetRow, workbook } from '../../core/workbooks'
import { companies } from '../../crm/records'
import { MOST } from '../amount'
import { notYet, wrongYear } from '../days'
import { collectedIn, invoiceApprovals, localTotal, pesosOf } from '../invoices/records'
import { MAY } from '../permissions'
import { sentRate, worthAtHome } from '../rates'
import { fiscalSettings, invoices } from '../records'
import { cellsOf, inPortions, taxIdDigits } from './cells'

type Refused = { row: number; reason: string; data: SheetRow['cells'] }
/**
 * The raw row stays beside its reader, because a refusal gives back the line number and the cells
 * as they came.
 */
type Row = { sheet: SheetRow; cells: ReturnType<typeof cellsOf> }

/** With the least and the most that the invoice form takes. */
const FIGURES: [name: string, least: number, most: number][] = [
  ['cantidad', -MOST, MOST],
  ['precio_unitario', -MOST, MOST],
  ['descuento_porcentaje', 0, 100],
  ['descuento_global_porcentaje', 0, 100],
  ['impuesto_porcentaje', 0, 100],
  ['total_factura', 0, MOST],
  ['tipo_cambio', 0, MOST],
  ['numero_cuotas', 0, 360],
]

/** What is wrong with one row, if anything. */
function complaintOf({ cells }: Row): string | undefined {
  // Units of measure may differ from the listed values; in the other columns with a list, a filled
  // cell has to match one of them.
  for (const { name, required, values } of ImportColumnsFacturaciones) {
    const value = cells.text(name)
    if (required && !value) return `Falta ${name}`
    if (value && values && name !== 'unidad_medida' && !values.some(one => fold(one) === fold(value)))
      return `${name}: "${value}" no es un valor permitido`
  }
  for (const name of ['fecha_emision', 'fecha_vencimiento', 'fecha_cobro']) {
    const day = cells.day(name)
    if (cells.text(name) && !day) return `${name}: "${cells.text(name)}" no es una fecha`
    // Only the collection date is also put to notYet: a due date may well lie ahead.
    const wrong = day && (wrongYear(day) || (name === 'fecha_cobro' && notYet(day)))
    if (wrong) return `${name}: ${wrong}`
  }
  const due = cells.day('fecha_vencimiento')
  // Days are YYYY-MM-DD here, so comparing them as text compares them as dates: "2024-12-15" comes
  // before "2025-01-10". The `!` holds as long as the issue date is a required column.
  if (due && due < cells.day('fecha_emision')!) return 'fecha_vencimiento: vence antes de emitirse'
  for (const [name, least, most] of FIGURES) {
    // The 0 for an empty cell is there just to pass, as it lies within every range of FIGURES. The
    // values that empty cells really get, such as a quantity of 1 or a tax of 19, are set in
    // lineOf and invoiceOf.
    const figure = cells.number(name, 0)
    if (figure === null) return `${name}: "${cells.text(name)}" no es un número`
    if (figure < least || figure > most) return `${name}: "${cells.text(name)}" no es un valor permitido`
  }
  const country = cells.text('pais')
  if (country && !countryOf(country)) return `El país "${country}" no está configurado para facturar`
  return undefined
}

/**
 * Finds a country by its name or its code.
 */
const countryOf = (name: string) =>
  fiscalSettings.first(({ pais_nombre, pais_codigo }) =>
    [pais_nombre, pais_codigo].some(one => fold(one) === fold(name)),
  )

/**
 * Discounts of a line come in as percentages, so the fixed amount stays 0. The `!` rely on
 * complaintOf having refused figures that can't be read.
 */
const lineOf = ({ cells }: Row): InvoiceLine => ({
  codigo: cells.text('codigo_item'),
  descripcion: cells.text('descripcion_item'),
  unidad_medida: cells.text('unidad_medida'),
  cantidad: cells.number('cantidad', 1)!,
  precio_unitario: cells.number('precio_unitario', 0)!,
  descuento_porcentaje: cells.number('descuento_porcentaje', 0)!,
  descuento_monto: 0,
  alicuota_iva: '',
  codigo_operacion: '',
})

type Totals = ReturnType<typeof billedTotals>

/** What a total is apart by belongs to the tax, where that is a matter of rounding. */
function asTyped(lines: Totals, typed: number, moneda: string): Totals {
  // With a subtotal of 10.000, a tax of 1.900 and a typed total of 11.901, `apart` is 1. If that
  // passes as rounding, the tax becomes 1.901 and the parts add up to the total again; without tax
  // the subtotal takes it. A larger gap leaves the parts alone, and hindrance refuses the invoice
  // for it.
  const apart = sum([typed, -lines.total])
  const rounded = lines.impuesto_monto ? 'impuesto_monto' : 'subtotal'
  return {
    ...lines,
    ...(isRounding(apart, moneda) && { [rounded]: sum([lines[rounded], apart]) }),
    total: typed,
  }
}

function invoiceOf(rows: Row[], byRut: Map<string, number>): Omit<Invoice, 'id' | 'created_at'> {
  // The first row speaks for the whole invoice: currency, dates, client, tax and state are read
  // from it alone. The later rows add just their lines.
  const { text, day, number } = rows[0]!.cells
  const items = rows.map(lineOf)
  const impuesto_porcentaje = number('impuesto_porcentaje', 19)!
  const descuento_global_porcentaje = number('descuento_global_porcentaje', 0)!
  const moneda = text('moneda').toUpperCase() || 'CLP'
  const lines = billedTotals({ moneda, items, impuesto_porcentaje, descuento_global_porcentaje })
  // An empty or zero total means that none was typed, and the sum of the lines stands.
  const typed = roundMoney(number('total_factura', 0), moneda)
  const totals = typed ? asTyped(lines, typed, moneda) : lines
  const { tipo_cambio } = sentRate({ moneda, tipo_cambio: number('tipo_cambio', 0) })
  const isVoid = fold(text('estado_cobro')) === 'anulada'
  // A collection date is enough to make an invoice paid, whatever other state is written, except
  // for a void one, which drops the date. One marked paid without a date counts as collected
  // today.
  const isPaid = !isVoid && (fold(text('estado_cobro')) === 'cobrado' || text('fecha_cobro') !== '')
  const fecha_cobro = isPaid ? (day('fecha_cobro') ?? today()) : null
  const cuotas = number('numero_cuotas', 0) || null
  return {
    numero_factura: text('numero_factura'),
    pais_id: (countryOf(text('pais') || 'Chile') ?? fiscalSettings.all()[0])?.pais_id ?? 1,
    fecha_emision: day('fecha_emision')!,
    fecha_vencimiento: day('fecha_vencimiento'),
    crm_empresa_id: byRut.get(taxIdDigits(text('rut'))) ?? null,
    rut: text('rut') || null,
    giro: text('giro') || null,
    direccion: text('direccion') || null,
    comuna: text('comuna') || null,
    ciudad: text('region') || null,
    email: text('email') || null,
    contacto: text('contacto') || text('razon_social') || text('nombre_empresa') || null,
    // "compra" and "servicio" say what was sold, not when it is paid.
    tipo_compra: cuotas ? 'cuotas' : 'contado',
    numero_cuotas: cuotas,
    moneda,
    tipo_cambio,
    descuento_global_porcentaje,
    impuesto_porcentaje,
    ...totals,
    items,
    link_documento: /^https?:\/\//i.test(text('link_documento')) ? text('link_documento') : null,
    observaciones: text('observaciones') || null,
    // A void one waits for nobody's approval.
    estado_aprobacion: isVoid ? 'rechazado' : isPaid ? 'aprobado' : 'pendiente',
    estado_cobro: isVoid ? 'anulada' : isPaid ? 'cobrado' : 'pendiente',
    fecha_cobro,
    pagos: fecha_cobro ? [paymentOf({ total: totals.total, moneda, tipo_cambio }, fecha_cobro)] : [],
  }
}

/**
 * Stands for the whole collection of an invoice that comes in as paid, so that its state and its
 * payments agree. Its id can be fixed at 1 because it is the only payment of a new invoice.
 */
const paymentOf = (
  invoice: Pick<Invoice, 'total' | 'moneda' | 'tipo_cambio'>,
  fecha_pago: string,
): Payment => ({
  id: 1,
  comentario: 'Importado',
  fecha_pago,
  tipo_pago: 'total',
  metodo_pago: '',
  monto_pagado: localTotal(invoice),
  moneda_pago: collectedIn(invoice),
  monto_pago: null,
})

/** What is wrong with an invoice as a whole, if anything. A file gives nobody the word of others. */
function hindrance(invoice: Omit<Invoice, 'id' | 'created_at'>, user: StaffUser): string | undefined {
  const { total, moneda } = invoice
  if (total < 0) return 'El total de la factura queda bajo cero'
  const lines = sum([invoice.subtotal, -invoice.descuento_global_monto, invoice.impuesto_monto])
  // The comparison can be exact because asTyped has already moved any rounding into the parts.
  // What still differs is a real gap between the typed total and the lines.
  if (total !== lines)
    return `total_factura: las líneas suman ${formatMonto(lines, moneda)} con impuestos, no ${formatMonto(total, moneda)}`
  // Long ago a currency may have been worth anything.
  const worth = invoice.fecha_emision > dayIn(-365) ? worthAtHome(total, invoice) : null
  if (worth?.habitual) return `tipo_cambio: ${worthInWords(moneda, worth)}`
  // Pending and void invoices need no more than the permission to import. One that comes in as
  // paid is stored as approved and collected in one go, so the user must be entitled to both steps
  // for its worth in pesos.
  if (invoice.estado_cobro !== 'cobrado') return undefined
  const pesos = pesosOf(invoice)
  return invoiceApprovals.decidesAlone(user, pesos) && invoiceApprovals.mayMark(user, { pesos })
    ? undefined
    : 'Una factura cobrada de este monto la importa quien puede aprobarla y cobrarla: impórtala como pendiente'
}

/** Rows with one number are one invoice; it is stored whole or not at all. */
async function importRows(sheet: SheetRow[], user: StaffUser) {
  const rows = sheet.map(one => ({ sheet: one, cells: cellsOf(one) }))
  const byNumber = new Map<string, Row[]>()
  for (const row of rows) {
    const number = row.cells.text('numero_factura')
    byNumber.set(number, [...(byNumber.get(number) ?? []), row])
  }
  const byRut = new Map(
    companies.all().flatMap(({ id, rut }) => (rut ? [[taxIdDigits(rut), id] as const] : [])),
  )
  const rechazadas: Refused[] = []
  let creadas = 0
  // A portion counts invoices, not rows, so the lines of one invoice are never split between two
  // portions.
  await inPortions([...byNumber], portion => {
    // Read again for each portion, since others may store invoices in the pauses between them.
    // Numbers created within a portion needn't be added, because byNumber holds each number once.
    const known = new Set(invoices.all().map(({ numero_factura }) => numero_factura))
    for (const [number, group] of portion) {
      const reasons = group.map(row => complaintOf(row))
      const invoice = reasons.some(Boolean) ? undefined : invoiceOf(group, byRut)
      const trouble = invoice && hindrance(invoice, user)
      if (known.has(number) || !invoice || trouble) {
        for (const [index, { sheet }] of group.entries()) {
          const other = trouble ?? `Otra fila de la factura ${number} tiene un error`
          // An existing number outranks all other reasons. Otherwise a row shows its own
          // complaint, and rows without one show the trouble of the whole invoice or point to the
          // faulty row beside them.
          const reason = known.has(number) ? `La factura ${number} ya existe` : (reasons[index] ?? other)
          rechazadas.push({ row: sheet.line, reason, data: sheet.cells })
        }
        continue
      }
      const { id, estado_cobro } = invoices.create({ ...invoice, creador_id: user.id })
      // The invoice skipped the usual approval, so the decision is noted here under the user who
      // imported it.
      if (estado_cobro === 'cobrado') invoiceApprovals.note(user, id, 'aprobado', 'Importada como cobrada')
      creadas++
    }
  })
  return { creadas, rechazadas: rechazadas.sort((a, b) => a.row - b.row) }
}

const permission = MAY.writeInvoices

export default [
  get('finanzas.facturaciones.importar', { permission }, () => page('finance/imports/InvoiceImport')),
  get('finanzas.facturaciones.importar.template', { permission }, () =>
    workbook(
      'plantilla_facturas',
      // The example of a total belongs to other lines than that of a price.
      ImportColumnsFacturaciones.map(({ name, example }) => ({
        title: name,
        value: () => (name === 'total_factura' ? '' : example),
      })),
      [{}],
    ),
  ),
  post('finanzas.facturaciones.importar.store', { permission }, async ({ user }) => {
    const { archivo } = validate({ archivo: [required, file, fileOf('xlsx', 'xls', 'csv'), max(10_000)] })
    const { rows } = await readWorkbook(archivo, { most: 5000, field: 'archivo' })
    return { success: true, ...(await importRows(rows, user)) }
  }),
]
