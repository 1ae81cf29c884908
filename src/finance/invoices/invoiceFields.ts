/*
 * Converts invoices between three shapes: the stored record, the text that the form's inputs hold,
 * and the body that is sent. invoiceFields makes the text form, pricedTerms reads it for
 * calculating, sentInvoice makes the body, and fieldsFrom turns such a body back into fields.
 * chooseCustomer fills in a company's data and returns a record of what it filled, which the
 * caller must keep and pass in at the next choice.
 */
import type { RequestPayload } from '@inertiajs/core'
import type { CrmCompany } from '@/crm/model/companies'
import { INVOICE_TEXTS, type InvoiceText, isFiscalName, isInvoiceText } from '@/finance/model/fiscal'
import type { Invoice, InvoiceLine, PaisFiscalConfig } from '@/finance/model/invoices'
import { sentAmount } from '@/finance/sentAmount'
import { enteredAmount } from '@/lib/amounts'
import { today } from '@/lib/format'

/** A line as it is typed; amounts as their fields hold them: "1500.5". */
export type TypedLine = Record<
  | 'codigo'
  | 'descripcion'
  | 'unidad_medida'
  | 'cantidad'
  | 'precio_unitario'
  | 'descuento_porcentaje'
  | 'descuento_monto'
  | 'impuesto_adicional_porcentaje'
  | 'alicuota_iva'
  | 'codigo_operacion',
  string
>

/**
 * A function and not a constant, so that each line is an object of its own and editing one can't
 * change another.
 */
export const emptyLine = (): TypedLine => ({
  codigo: '',
  descripcion: '',
  unidad_medida: '',
  cantidad: '1',
  precio_unitario: '',
  descuento_porcentaje: '',
  descuento_monto: '',
  impuesto_adicional_porcentaje: '',
  alicuota_iva: '',
  codigo_operacion: '',
})

const typed = (value: number | string | null | undefined) => String(value ?? '')
/**
 * Zero shows as an empty input: 0, null and "0.00" all give "", while 10.5 gives "10.5". typed, by
 * contrast, keeps a zero as "0".
 */
const typedOrNothing = (value: number | string | null | undefined) => (Number(value) ? typed(value) : '')

/**
 * Quantity and price keep a stored zero visible; discounts and the additional tax of zero become
 * empty.
 */
const typedLine = (line: Partial<InvoiceLine>): TypedLine => ({
  ...emptyLine(),
  codigo: line.codigo ?? '',
  descripcion: line.descripcion ?? '',
  unidad_medida: line.unidad_medida ?? '',
  cantidad: typed(line.cantidad),
  precio_unitario: typed(line.precio_unitario),
  descuento_porcentaje: typedOrNothing(line.descuento_porcentaje),
  descuento_monto: typedOrNothing(line.descuento_monto),
  impuesto_adicional_porcentaje: typedOrNothing(line.impuesto_adicional_porcentaje),
  alicuota_iva: line.alicuota_iva ?? '',
  codigo_operacion: line.codigo_operacion ?? '',
})

type Stored = Invoice & Record<string, unknown>

/** What any of the countries asks for besides. */
export const fiscalNamesOf = (configs: readonly PaisFiscalConfig[] = []) =>
  configs.flatMap(({ campos_adicionales }) => campos_adicionales.map(({ nombre }) => nombre))

/** `fiscales` holds what a country's own fields ask for; it goes out beside the others. */
export function invoiceFields(invoice?: Stored, fiscalNames: string[] = []) {
  // Cuts a timestamp to its day without parsing it, so no time zone can shift it:
  // "2024-03-05T00:00:00" gives "2024-03-05".
  const day = (value?: string | null) => value?.slice(0, 10) ?? ''
  // Only a new invoice is dated today; a stored one without a date stays empty. The tax rate falls
  // back to 19 just when it is missing, so a stored 0 stays "0". Where there is a percentage
  // discount, the amount is left out: 10 percent with an amount of 500 shows only "10". There is
  // always at least one line.
  return {
    pais_id: String(invoice?.pais_id ?? ''),
    numero_factura: invoice?.numero_factura ?? '',
    fecha_emision: invoice ? day(invoice.fecha_emision) : today(),
    fecha_vencimiento: day(invoice?.fecha_vencimiento),
    rut: invoice?.rut ?? '',
    giro: invoice?.giro ?? '',
    direccion: invoice?.direccion ?? '',
    comuna: invoice?.comuna ?? '',
    ciudad: invoice?.ciudad ?? '',
    email: invoice?.email ?? '',
    contacto: invoice?.contacto ?? '',
    condicion_iva: invoice?.condicion_iva ?? '',
    tipo_comprobante: invoice?.tipo_comprobante ?? '',
    tipo_compra: invoice?.tipo_compra ?? 'contado',
    numero_cuotas: typedOrNothing(invoice?.numero_cuotas),
    moneda: invoice?.moneda ?? 'CLP',
    tipo_cambio: typedOrNothing(invoice?.tipo_cambio),
    moneda_local: invoice?.moneda_local ?? '',
    descuento_global_porcentaje: typedOrNothing(invoice?.descuento_global_porcentaje),
    descuento_global_monto: Number(invoice?.descuento_global_porcentaje)
      ? ''
      : typedOrNothing(invoice?.descuento_global_monto),
    impuesto_porcentaje: typed(invoice?.impuesto_porcentaje ?? 19),
    link_documento: invoice?.link_documento ?? '',
    observaciones: invoice?.observaciones ?? '',
    archivo_pdf: null as File | null,
    crm_empresa_id: String(invoice?.crm_empresa_id ?? ''),
    crm_deal_id: String(invoice?.crm_deal_id ?? ''),
    items: invoice?.items?.length ? invoice.items.map(typedLine) : [emptyLine()],
    fiscales: Object.fromEntries(fiscalNames.map(name => [name, String(invoice?.[name] ?? '')])) as Record<
      string,
      string
    >,
  }
}

export type InvoiceFields = ReturnType<typeof invoiceFields>

/** One person's discount doesn't go with another one's rate. */
export const INVOICE_TOGETHER = [
  ['descuento_global_porcentaje', 'descuento_global_monto'],
  ['moneda', 'tipo_cambio', 'moneda_local'],
]

/** What a line is worth as it stands; what can't be read yet counts as nothing. */
export const pricedLine = (line: TypedLine) => ({
  cantidad: enteredAmount(line.cantidad),
  precio_unitario: enteredAmount(line.precio_unitario),
  descuento_porcentaje: enteredAmount(line.descuento_porcentaje),
  descuento_monto: enteredAmount(line.descuento_monto),
  impuesto_adicional_porcentaje: enteredAmount(line.impuesto_adicional_porcentaje),
})

/**
 * A tax rate that can't be read counts as 0 here.
 */
export const pricedTerms = (fields: InvoiceFields) => ({
  items: fields.items.map(pricedLine),
  descuento_global_porcentaje: enteredAmount(fields.descuento_global_porcentaje),
  descuento_global_monto: enteredAmount(fields.descuento_global_monto),
  impuesto_porcentaje: enteredAmount(fields.impuesto_porcentaje) ?? 0,
})

/** Amounts go out as numbers; the server works the totals out itself. */
export function sentInvoice({ fiscales, archivo_pdf, ...fields }: InvoiceFields) {
  // The order of the spreads matters: the country's own fields come first, so one that shares a
  // name with an invoice field is overwritten by it. The file's key is present only when there is
  // a file. "?? 0" replaces a missing amount, but text that isn't a number still goes out as
  // typed.
  return {
    ...fiscales,
    ...fields,
    ...(archivo_pdf && { archivo_pdf }),
    descuento_global_porcentaje: sentAmount(fields.descuento_global_porcentaje),
    descuento_global_monto: sentAmount(fields.descuento_global_monto),
    impuesto_porcentaje: sentAmount(fields.impuesto_porcentaje) ?? 0,
    tipo_cambio: sentAmount(fields.tipo_cambio),
    numero_cuotas: sentAmount(fields.numero_cuotas),
    items: fields.items.map(line => ({
      ...line,
      cantidad: sentAmount(line.cantidad) ?? 0,
      precio_unitario: sentAmount(line.precio_unitario) ?? 0,
      descuento_porcentaje: sentAmount(line.descuento_porcentaje) ?? 0,
      descuento_monto: sentAmount(line.descuento_monto) ?? 0,
      impuesto_adicional_porcentaje: sentAmount(line.impuesto_adicional_porcentaje) ?? 0,
    })),
  }
}

/** The form as it was when this body was made, to be put right after a refusal. */
export function fieldsFrom(body: RequestPayload, fiscalNames: string[]): InvoiceFields {
  // A body with a file is form data, whose values must be gathered first; a plain one is copied.
  const sent: Record<string, unknown> = body instanceof FormData ? valuesIn(body) : { ...(body as object) }
  const archivo_pdf = sent.archivo_pdf instanceof File ? sent.archivo_pdf : null
  // invoiceFields always starts without a file, so the one from the body is put back afterwards.
  return { ...invoiceFields(sent as Stored, fiscalNames), archivo_pdf }
}

/** With a file among them, lines go out as `items[0][cantidad]`. */
function valuesIn(form: FormData): Record<string, unknown> {
  // The same array already sits in values, so lines added in the loop appear there too.
  const items: Record<string, FormDataEntryValue>[] = []
  const values: Record<string, unknown> = { items }
  for (const [name, value] of form) {
    // "items[0][cantidad]" gives line "0" and field "cantidad"; other names give undefined for
    // both and are stored as they are. The line is still text when tested, so "0" is truthy and
    // the first line isn't lost.
    const [, line, field] = /^items\[(\d+)\]\[(\w+)\]$/.exec(name) ?? []
    if (line && field) items[Number(line)] = { ...items[Number(line)], [field]: value }
    else values[name] = value
  }
  return values
}

/** What a chosen company filled in, so that the next one can take its place. */
export type FilledIn = {
  texts: Partial<Record<InvoiceText, string>>
  fiscales: Record<string, string>
  /**
   * Set only when the company supplied the country, not when the user had chosen one.
   */
  pais_id?: string
}

/**
 * Looking up any name here gives undefined, which equals no text, so everything in the form counts
 * as typed by hand.
 */
export const NOTHING_FILLED: FilledIn = { texts: {}, fiscales: {} }

type Customer = CrmCompany & { ciudad?: { nombre_ciudad?: string } | null }

/**
 * Another customer: what the one before had filled in and nobody changed by hand goes first. What was typed stays,
 * unless the company says otherwise.
 */
export function chooseCustomer(
  fields: InvoiceFields,
  filled: FilledIn,
  company: Customer | undefined,
): { changes: Partial<InvoiceFields>; filled: FilledIn } {
  // Compares values, not who typed them: an email still equal to the one filled in is emptied, an
  // edited one stays.
  const left = (name: InvoiceText) => (fields[name] === filled.texts[name] ? '' : fields[name])
  const texts = Object.fromEntries(INVOICE_TEXTS.map(name => [name, left(name)])) as Record<
    InvoiceText,
    string
  >
  // The same rule for the country's fields; their names stay, with empty text.
  const fiscales = Object.fromEntries(
    Object.entries(fields.fiscales).map(([name, value]) => [
      name,
      value === filled.fiscales[name] ? '' : value,
    ]),
  )
  const pais_id = filled.pais_id && fields.pais_id === filled.pais_id ? '' : fields.pais_id
  const base = { ...texts, fiscales, pais_id, crm_empresa_id: company ? String(company.id) : '' }
  // Without a company the former one's data still goes, and there is nothing to remember for the
  // next choice.
  if (!company) return { changes: base, filled: NOTHING_FILLED }

  const own: Partial<Record<InvoiceText, string | null>> = {
    rut: company.rut,
    giro: company.giro,
    direccion: company.direccion,
    comuna: company.comuna,
    ciudad: company.ciudad_texto || company.ciudad?.nombre_ciudad,
    email: company.email,
    contacto: company.contacto_facturacion || company.nombre_empresa,
  }
  // Leaves out what the company lacks, so that an empty value can't wipe out something typed.
  const given = Object.fromEntries(Object.entries(own).filter(([, text]) => text))
  const saved: Record<string, string> = {}
  // Custom data comes after the company's own columns and overrides them for the same name. It
  // also lands in the record of what was filled in. Names of neither kind are dropped.
  for (const [name, value] of Object.entries(company.datos_fiscales_custom ?? {})) {
    if (isInvoiceText(name)) given[name] = String(value)
    else if (isFiscalName(name)) saved[name] = String(value)
  }
  // The company's country is used only when none is left: a country chosen by hand stays, one from
  // the former customer was emptied above.
  const country = !pais_id && company.id_pais ? String(company.id_pais) : undefined
  // Later spreads win, so the company's data replaces even typed text where it has a value.
  return {
    changes: { ...base, ...given, fiscales: { ...fiscales, ...saved }, ...(country && { pais_id: country }) },
    filled: { texts: given, fiscales: saved, pais_id: country },
  }
}
