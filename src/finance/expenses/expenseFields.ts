/*
 * Holds the form side of an expense: `fieldsOf` turns a stored or new one into fields, and
 * `sentExpense` turns the fields into what is sent. In between, `withRows` and `perceptionsOf`
 * derive amounts from rows, and `missingFrom` says what is still to be filled in. None of them
 * alters the fields it is given; they return new values for the caller to apply.
 */
import type { CategoriaGasto } from '@/finance/model/categories'
import type { ArgentineVoucher, Gasto } from '@/finance/model/expenses'
import { roundMoney } from '@/finance/model/money'
import { listedTotal } from '@/finance/model/rowTotal'
import { voucherTotal } from '@/finance/model/voucher'
import { round, sum } from '@/lib/amounts'
import { today } from '@/lib/format'
import type { FieldErrors } from '@/shell/forms/useWriteForm'

/** Evidence and paid invoices. */
export const EXPENSE_FILES = {
  accept: '.jpg,.jpeg,.png,.pdf,.doc,.docx,.xls,.xlsx,.zip',
  maxMB: 10,
}

/**
 * Zero becomes an empty field, just like null, so an amount of 0 starts out blank.
 */
const text = (value: unknown) => (value === null || value === undefined || value === 0 ? '' : String(value))

/**
 * `as const` lets the field types be derived from these names, and `fieldsOf` fills the fields
 * from the same lists, so a name is added in one place.
 */
const VOUCHER_TEXTS = [
  'condicion_iva_proveedor',
  'tipo_comprobante_fiscal',
  'punto_venta',
  'numero_comprobante',
] as const
/**
 * These names also go into `EXPENSE_TOGETHER`, which ties each of them to `monto`.
 */
const VOUCHER_AMOUNTS = [
  'subtotal_gravado',
  'subtotal_no_gravado',
  'subtotal_exento',
  'iva_21',
  'iva_10_5',
  'iva_27',
  'iva_5',
  'percepciones_iva',
  'percepciones_iibb',
  'percepcion_ganancias',
  'percepcion_suss',
  'imp_internos',
  'descuento_porcentaje',
  'descuento_monto',
] as const
type VoucherText = (typeof VOUCHER_TEXTS)[number]
export type VoucherAmount = (typeof VOUCHER_AMOUNTS)[number]
type VoucherFields = Record<VoucherText | VoucherAmount, string>

export type PerceptionRow = { provincia: string; jurisdiccion_codigo: string; monto: string }

/** Amounts are texts, as `AmountInput` holds them. */
export function fieldsOf(gasto?: Gasto, currency = 'CLP') {
  // The cast allows reading voucher fields from any expense; those it lacks come out as empty
  // texts.
  const voucher = (gasto ?? {}) as Partial<ArgentineVoucher>
  // `currency` and today's date are for new expenses only. A stored one without a currency becomes
  // CLP, and one without a date stays empty, so that opening it doesn't invent a day.
  return {
    nombre_gasto_id: text(gasto?.nombre_gasto_id),
    nombre_item: gasto?.nombre_item ?? '',
    categoria_id: text(gasto?.categoria_id),
    centro_costo_id: text(gasto?.centro_costo_id),
    monto: text(gasto?.monto),
    moneda: gasto?.moneda || (gasto ? 'CLP' : currency),
    tipo_cambio: String(gasto?.tipo_cambio || 1),
    fecha: gasto ? (gasto.fecha ?? '').slice(0, 10) : today(),
    tipo_gasto_id: text(gasto?.tipo_gasto_id),
    cuenta_gasto_id: text(gasto?.cuenta_gasto_id),
    proveedor_id: text(gasto?.proveedor_id),
    recurrente: gasto?.recurrente ?? false,
    frecuencia: gasto?.frecuencia_recurrencia || 'mensual',
    meses_recurrencia: String(gasto?.meses_recurrencia || 12),
    observaciones: gasto?.observaciones ?? '',
    evidencias: [] as File[],
    datos_adicionales: (gasto?.datos_adicionales ?? {}) as Record<string, never>,
    percepciones_iibb_detalle: (voucher.percepciones_iibb_detalle ?? []).map(
      (row): PerceptionRow => ({ ...row, monto: text(row.monto) }),
    ),
    ...(Object.fromEntries(
      [...VOUCHER_TEXTS, ...VOUCHER_AMOUNTS].map(name => [name, text(voucher[name])]),
    ) as VoucherFields),
  }
}

/**
 * Taken from the function itself, so a field added there is known to every user of the type.
 */
export type ExpenseFields = ReturnType<typeof fieldsOf>

/** An amount is no use with the discount and taxes of another one. */
export const EXPENSE_TOGETHER = [
  ['monto', 'percepciones_iibb_detalle', ...VOUCHER_AMOUNTS],
  ['moneda', 'tipo_cambio'],
]

/** Lists and records go out as JSON text. */
export const sentExpense = ({ datos_adicionales, percepciones_iibb_detalle, ...fields }: ExpenseFields) => ({
  ...fields,
  datos_adicionales: Object.keys(datos_adicionales).length ? JSON.stringify(datos_adicionales) : '',
  percepciones_iibb_detalle: JSON.stringify(percepciones_iibb_detalle),
})

/**
 * Must keep `mensual`, which `fieldsOf` uses when an expense has no frequency.
 */
export const FREQUENCIES = [
  { value: 'semanal', label: 'Semanal' },
  { value: 'quincenal', label: 'Quincenal' },
  { value: 'mensual', label: 'Mensual' },
  { value: 'trimestral', label: 'Trimestral' },
  { value: 'anual', label: 'Anual' },
]

/** The amount follows what the category's rows add up to, and only when that changed: else it stays as typed. */
export function withRows(fields: ExpenseFields, datos: Record<string, unknown>): Partial<ExpenseFields> {
  // Say the rows go from 300 to 500: `monto` becomes `'500'`. If the user then types 450 and edits
  // a row without moving the total, 450 stays. A total of zero or less leaves the amount alone
  // too, so emptying the rows doesn't clear it.
  const total = listedTotal(datos)
  const changes = { datos_adicionales: datos as ExpenseFields['datos_adicionales'] }
  if (total <= 0 || total === listedTotal(fields.datos_adicionales)) return changes
  return { ...changes, monto: String(roundMoney(total, fields.moneda)) }
}

/**
 * Rows of `'100.10'` and `'50.05'` give `'150.15'`. A total of zero gives an empty text, the same
 * form in which `fieldsOf` holds a zero.
 */
export const perceptionsOf = (rows: readonly PerceptionRow[]) => {
  const total = round(sum(rows.map(({ monto }) => monto)), 2)
  return total ? String(total) : ''
}

/** What a new expense can't do without, in the order of the form. Rows and vouchers give the amount themselves. */
export function missingFrom(fields: ExpenseFields): FieldErrors<ExpenseFields> {
  // A positive total from the rows or from the voucher stands in for a typed `monto`; the other
  // three fields are required regardless.
  const hasOwnTotal =
    listedTotal(fields.datos_adicionales) > 0 || voucherTotal(fields.subtotal_gravado, fields) > 0
  // Spreading `false` adds nothing, so a complete form yields an empty object.
  return {
    ...(!fields.nombre_gasto_id && { nombre_gasto_id: 'Nombre del Gasto es requerido' }),
    ...(!fields.categoria_id && { categoria_id: 'Categoría es requerida' }),
    ...(!fields.centro_costo_id && { centro_costo_id: 'Centro de Costo es requerido' }),
    ...(!fields.monto && !hasOwnTotal && { monto: 'Monto es requerido' }),
  }
}

/**
 * Form fields hold ids as text, hence the conversion. An empty id finds no category and gives
 * `undefined`.
 */
export const categoryOf = (categorias: readonly CategoriaGasto[], id: string) =>
  categorias.find(category => String(category.id) === id)
