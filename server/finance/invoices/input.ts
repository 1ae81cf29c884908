/*
 * Turns a sent invoice form into the values to store. The fixed fields pass a table of rules and
 * the country's own fields pass rules built from their definitions; then number, dates and totals
 * are checked against each other, and the first conflict throws. Totals are computed here from the
 * lines, except that an edit which leaves the charge as it was keeps the stored figures. The PDF
 * goes back to the caller apart from the values, to be written by keptPdf before the invoice is.
 */
import { isDeepStrictEqual } from 'node:util'
import { fiscalComplaint, isFiscalName } from '@/finance/model/fiscal'
import type { FiscalFieldDefinition, Invoice, PaisFiscalConfig } from '@/finance/model/invoices'
import { billedTotals, followingTaxes, isRounding } from '@/finance/model/invoiceTotals'
import { roundMoney } from '@/finance/model/money'
import { sum } from '@/lib/amounts'
import { customFieldRule } from '../../core/customFields'
import { invalid, refused } from '../../core/refusals'
import { storePrivate } from '../../core/storage'
import {
  date,
  email,
  file,
  fileOf,
  idOf,
  integer,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { usableCurrency } from '../../crm/currencies/usableCurrency'
import { companies, currencies, deals } from '../../crm/records'
import { amount } from '../amount'
import { nearDay } from '../days'
import { homeCurrency, sentRate } from '../rates'
import { fiscalSettings, invoices } from '../records'
import { nextInvoiceNumber } from './records'

const share = [optional, number, min(0), max(100)] as const

const address: Rule = {
  check: value =>
    !/^https?:\/\/[^\s/]+/i.test(String(value)) &&
    'Escribe una dirección que comience con http:// o https://.',
}

/**
 * Yields the id from the company's own fiscal settings, so a country without a setting reads as
 * undefined, as if none had been sent.
 */
const knownCountry: Rule<number> = { read: sent => fiscalSettings.first({ pais_id: Number(sent) })?.pais_id }

/** Nobody could say what is owed in any other. */
const knownCurrency: Rule = {
  // The home currency passes even when it is not in the list of currencies. Codes are compared in
  // capitals, so "usd" finds USD.
  check: value => {
    const codigo = String(value).toUpperCase()
    return (
      codigo !== homeCurrency() && !currencies.first({ codigo }) && `${codigo} no está entre tus monedas.`
    )
  },
}

const RULES = {
  pais_id: [required, knownCountry],
  numero_factura: [optional, max(50)],
  fecha_emision: [required, date, nearDay],
  fecha_vencimiento: [optional, date, nearDay],
  crm_empresa_id: [optional, idOf(companies)],
  crm_deal_id: [optional, idOf(deals)],
  rut: [optional, max(50)],
  giro: [optional, max(255)],
  direccion: [optional, max(255)],
  comuna: [optional, max(150)],
  ciudad: [optional, max(150)],
  email: [optional, email, max(255)],
  contacto: [optional, max(255)],
  condicion_iva: [optional, max(100)],
  tipo_comprobante: [optional, max(100)],
  tipo_compra: [required, oneOf('contado', 'credito', 'cuotas')],
  numero_cuotas: [optional, integer, min(1), max(360)],
  moneda: [required, max(10), usableCurrency],
  tipo_cambio: [optional, number, min(0)],
  moneda_local: [optional, max(10), knownCurrency],
  descuento_global_porcentaje: share,
  descuento_global_monto: [optional, amount],
  impuesto_porcentaje: share,
  link_documento: [optional, max(500), address],
  observaciones: [optional, max(2000)],
  archivo_pdf: [optional, file, fileOf('pdf'), max(10_000)],
  'items.*.codigo': [optional, max(50)],
  'items.*.descripcion': [required, max(500)],
  'items.*.unidad_medida': [optional, max(50)],
  'items.*.cantidad': [required, amount],
  'items.*.precio_unitario': [required, amount],
  'items.*.descuento_porcentaje': share,
  'items.*.descuento_monto': [optional, amount],
  'items.*.impuesto_adicional_porcentaje': share,
  'items.*.alicuota_iva': [optional, max(20)],
  'items.*.codigo_operacion': [optional, max(20)],
} as const

const LABELS = {
  pais_id: 'país',
  numero_factura: 'número',
  fecha_emision: 'emisión',
  archivo_pdf: 'PDF',
  'items.*.descripcion': 'descripción',
  'items.*.precio_unitario': 'precio',
}

/** Country fields come at the top level, under the names that their definitions give. */
function fiscalValues(
  definitions: readonly FiscalFieldDefinition[],
  invoice?: Invoice,
): Record<string, string> {
  // Definitions whose name isFiscalName turns down are skipped. The rest are reshaped for
  // customFieldRule, which is given the field name as id and the label as nombre.
  const fields = definitions
    .filter(({ nombre }) => isFiscalName(nombre))
    .map(({ nombre, etiqueta, requerido, ...field }) => ({
      ...field,
      id: nombre,
      nombre: etiqueta,
      es_requerido: requerido,
    }))
  const held = (_: object, { id }: { id: number | string }) =>
    (invoice as Record<string, unknown> | undefined)?.[id] as string | undefined
  const sent = validate(Object.fromEntries(fields.map(field => [field.id, customFieldRule(field, held)])), {
    labels: Object.fromEntries(fields.map(({ id, nombre }) => [id, nombre])),
    record: invoice,
  })
  // Empty answers are dropped. Since formerFiscales also leaves out the names still asked for,
  // emptying a field removes its old value.
  return Object.fromEntries(Object.entries(sent).filter(([, value]) => value)) as Record<string, string>
}

/** What its country asked for when it was written: the invoice goes on saying it. */
function formerFiscales(invoice: Invoice | undefined, country: PaisFiscalConfig | undefined) {
  // A new invoice, or one moved to another country, carries nothing over.
  if (!country || invoice?.pais_id !== country.pais_id) return {}
  // Names still asked for are left to the form. If the country stops asking for orden_compra but
  // keeps hes, the old orden_compra stays and hes comes from what was sent.
  const asked = new Set(country.campos_adicionales.map(({ nombre }) => nombre))
  return Object.fromEntries(Object.entries(invoice.fiscales ?? {}).filter(([name]) => !asked.has(name)))
}

/** Written before the invoice is: what others change meanwhile has to be read after it. */
export async function keptPdf(sent: unknown): Promise<Pick<Invoice, 'archivo_pdf'>> {
  // Without a new file the result has no archivo_pdf key at all, so spreading it overwrites
  // nothing.
  return sent instanceof File ? { archivo_pdf: await storePrivate(sent, 'facturas') } : {}
}

/** What an invoice comes to by now. One that charges for the same keeps its totals, however another system rounded them. */
function chargedFor(terms: Parameters<typeof billedTotals>[0], invoice?: Invoice) {
  const now = billedTotals(terms)
  const tributos = followingTaxes(invoice, now)
  // The invoice's further taxes, adjusted to the new totals, are added on top and the sum is
  // rounded to its currency.
  const total = roundMoney(sum([now.total, ...tributos.map(({ total }) => total)]), terms.moneda)
  // Compares what the old and the new terms compute to, not the stored figures, which may have
  // been rounded elsewhere.
  const isSame = invoice && isDeepStrictEqual(now, billedTotals(invoice))
  // One line of 50,000 comes to 59,500 with tax, but an import may have stored 59,502. Changing
  // just the mail address then keeps 59,502 and its tax of 9,502.
  if (isSame && isRounding(invoice.total - total, terms.moneda)) {
    const { subtotal, impuesto_monto, total } = invoice
    return { ...now, subtotal, impuesto_monto, total }
  }
  return { ...now, ...(invoice?.tributos && { tributos }), total }
}

/** The invoice that was sent, with totals worked out here: what somebody typed in their place doesn't count. */
export function sentInvoice(invoice?: Invoice) {
  const { archivo_pdf, items, ...values } = validate(RULES, { labels: LABELS, record: invoice })
  if (!items?.length) throw invalid({ items: 'La factura necesita al menos una línea.' })
  // A new one that names no number takes the next.
  const numero_factura = values.numero_factura || (invoice ? '' : nextInvoiceNumber())
  if (!numero_factura) throw invalid({ numero_factura: 'El campo número es obligatorio.' })
  // An invoice being edited doesn't clash with itself. For a new one the id is undefined, so every
  // holder of the number counts.
  const same = invoices.first(one => one.numero_factura === numero_factura && one.id !== invoice?.id)
  if (same) throw invalid({ numero_factura: 'Ya existe una factura con este número.' })
  // "2026" in January: its customer would be reminded of it at once.
  if (values.fecha_vencimiento && values.fecha_vencimiento.slice(0, 10) < values.fecha_emision.slice(0, 10))
    throw invalid({ fecha_vencimiento: 'Vence antes de emitirse: revisa las fechas.' })
  const country = fiscalSettings.first({ pais_id: values.pais_id })
  const fiscales = {
    ...formerFiscales(invoice, country),
    ...fiscalValues(country?.campos_adicionales ?? [], invoice),
  }
  // Gaps become empty text or zero, so that stored lines all have the same keys.
  const lines = items.map(line => ({
    codigo: line.codigo ?? '',
    descripcion: line.descripcion,
    unidad_medida: line.unidad_medida ?? '',
    cantidad: line.cantidad,
    precio_unitario: line.precio_unitario,
    descuento_porcentaje: line.descuento_porcentaje ?? 0,
    descuento_monto: line.descuento_monto ?? 0,
    impuesto_adicional_porcentaje: line.impuesto_adicional_porcentaje ?? 0,
    alicuota_iva: line.alicuota_iva ?? '',
    codigo_operacion: line.codigo_operacion ?? '',
  }))
  const totals = chargedFor({ ...values, items: lines }, invoice)
  // Checked after further taxes are added. A total of exactly zero passes, as with a discount of
  // 100%.
  if (totals.total < 0) throw refused('Los descuentos son mayores que lo que se factura.')
  // The order of the spreads matters: the rate from sentRate replaces the one that was typed, and
  // the computed totals come last so that nothing sent can override them. Dates keep their first
  // ten characters, the day.
  const stored = {
    ...values,
    numero_factura,
    ...sentRate(values),
    fecha_emision: values.fecha_emision.slice(0, 10),
    fecha_vencimiento: values.fecha_vencimiento?.slice(0, 10) ?? null,
    fiscales,
    items: lines,
    descuento_global_porcentaje: values.descuento_global_porcentaje ?? 0,
    impuesto_porcentaje: values.impuesto_porcentaje ?? 19,
    ...totals,
  }
  return { archivo_pdf, values: stored }
}

export function checkFiscalFields(fields: FiscalFieldDefinition[]) {
  // Returns quietly when there is no complaint; otherwise the refusal is filed under
  // campos_adicionales, the name under which the list is sent.
  const complaint = fiscalComplaint(fields)
  if (complaint) throw invalid({ campos_adicionales: complaint })
}
