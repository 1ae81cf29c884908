import type { FiscalFieldDefinition, PaisFiscalConfig } from '@/finance/model/invoices'

/** Fields of the invoice itself, which no field of a country's own may take. */
const RESERVED = new Set([
  'id',
  'pais_id',
  'numero_factura',
  'fecha_emision',
  'fecha_vencimiento',
  'tipo_compra',
  'numero_cuotas',
  'moneda',
  'moneda_local',
  'tipo_cambio',
  'descuento_global_porcentaje',
  'descuento_global_monto',
  'impuesto_porcentaje',
  'impuesto_monto',
  'subtotal',
  'total',
  'items',
  'archivo_pdf',
  'crm_empresa_id',
  'crm_deal_id',
  'estado_aprobacion',
  'estado_cobro',
  'fecha_cobro',
  'pagos',
  'retenciones',
  'tributos',
  'fe_estado',
  'fe_folio',
  'creador_id',
  'created_at',
  'cliente',
  'pendiente',
  'moneda_cobro',
  '_method',
])

/** Texts of every invoice, which a company's own fiscal data may fill in, but no country's field may double. */
export const INVOICE_TEXTS = [
  'rut',
  'giro',
  'direccion',
  'comuna',
  'ciudad',
  'email',
  'contacto',
  'condicion_iva',
  'tipo_comprobante',
  'link_documento',
  'observaciones',
] as const
export type InvoiceText = (typeof INVOICE_TEXTS)[number]
export const isInvoiceText = (name: string): name is InvoiceText =>
  INVOICE_TEXTS.includes(name as InvoiceText)

export const isFiscalName = (name: string) =>
  /^[a-z][a-z0-9_]*$/i.test(name) && !RESERVED.has(name) && !isInvoiceText(name)

/** What is wrong with a country's list of fields, if anything. */
export function fiscalComplaint(fields: readonly FiscalFieldDefinition[]): string | undefined {
  if (fields.some(({ nombre, etiqueta }) => !nombre.trim() || !etiqueta.trim()))
    return 'Todos los campos deben tener un nombre y una etiqueta.'
  const bad = fields.find(({ nombre }) => !isFiscalName(nombre.trim()))
  if (bad) return `El nombre "${bad.nombre}" no se puede usar: elige otro, con letras, números y guion bajo.`
  const names = fields.map(({ nombre }) => nombre.trim().toLowerCase())
  const twice = names.find((name, index) => names.indexOf(name) !== index)
  return twice && `El nombre "${twice}" está dos veces.`
}

/** The company's own rate wins where it is set, 0 included. */
export const taxRateOf = ({ iva_personalizado, impuesto_porcentaje }: PaisFiscalConfig): number =>
  iva_personalizado ?? impuesto_porcentaje ?? 19
