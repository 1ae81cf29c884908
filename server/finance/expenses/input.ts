/*
 * Turns a submitted expense form into values ready to store, plus the uploaded files, without
 * saving either. The fixed fields go through RULES first, then the extra fields are checked
 * against what the chosen category asks for, and finally the amount and the exchange rate are
 * worked out from the results. That order matters, since each step relies on values the one before
 * has accepted. Failures are thrown as errors keyed by field name, so the form can show them in
 * place.
 */
import type { ArgentineVoucher, Gasto } from '@/finance/model/expenses'
import { roundMoney } from '@/finance/model/money'
import { listedTotal } from '@/finance/model/rowTotal'
import { isUntaxed, voucherTotal } from '@/finance/model/voucher'
import { round, sum } from '@/lib/amounts'
import { today } from '../../core/days'
import type { Fields } from '../../core/fields'
import { type FieldErrors, invalid } from '../../core/refusals'
import {
  date,
  file,
  fileOf,
  flag,
  idOf,
  integer,
  max,
  min,
  number,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { usableCurrency } from '../../crm/currencies/usableCurrency'
import { amount } from '../amount'
import { nearDay } from '../days'
import { rateOf } from '../rates'
import {
  costCentres,
  expenseAccounts,
  expenseCategories,
  expenseKinds,
  expenseNames,
  suppliers,
} from '../records'

/**
 * Used for the supporting files here and for the invoice sent when an expense is marked as paid.
 */
export const FILES = fileOf('jpg', 'jpeg', 'png', 'pdf', 'doc', 'docx', 'xls', 'xlsx', 'zip')
export const KILOBYTES = 10_240

/**
 * Optional but never negative; the spread of money fields below shares it, so a change here
 * reaches all of them.
 */
const figure = [optional, amount, min(0)] as const

/** Forms with files send lists and records as JSON text. */
const json = <Value>(isRight: (value: unknown) => boolean): Rule<Value> => ({
  // Text that is not valid JSON, or JSON of the wrong shape, reads as undefined instead of
  // throwing. A value that is no string skips the parsing.
  read: sent => {
    try {
      const value = typeof sent === 'string' ? JSON.parse(sent) : sent
      // The cast promises more than was tested: isRight looks at the outer shape, so the cells
      // inside still have to be converted where they are used.
      return isRight(value) ? (value as Value) : undefined
    } catch {
      return undefined
    }
  },
})
/**
 * typeof also says "object" for null and for arrays, so both are excluded by hand.
 */
const fields = json<Fields>(value => typeof value === 'object' && value !== null && !Array.isArray(value))
const rows = json<Fields[]>(Array.isArray)

/**
 * The amount and the exchange rate are optional here because sentExpense can derive them; it
 * refuses the form later if it ends up without one. The key frecuencia is the form's name for what
 * is stored as frecuencia_recurrencia.
 */
const RULES = {
  nombre_gasto_id: [required, idOf(expenseNames)],
  nombre_item: [optional, max(255)],
  categoria_id: [required, idOf(expenseCategories)],
  centro_costo_id: [required, idOf(costCentres)],
  monto: figure,
  moneda: [required, max(10), usableCurrency],
  tipo_cambio: [optional, number, min(0)],
  fecha: [optional, date, nearDay],
  tipo_gasto_id: [optional, idOf(expenseKinds)],
  cuenta_gasto_id: [optional, idOf(expenseAccounts)],
  proveedor_id: [optional, idOf(suppliers)],
  recurrente: [flag],
  frecuencia: [optional, max(30)],
  meses_recurrencia: [optional, integer, min(1), max(120)],
  observaciones: [optional, max(2000)],
  datos_adicionales: [optional, fields],
  'evidencias.*': [file, FILES, max(KILOBYTES)],
  condicion_iva_proveedor: [optional, max(50)],
  tipo_comprobante_fiscal: [optional, max(100)],
  punto_venta: [optional, max(10)],
  numero_comprobante: [optional, max(20)],
  subtotal_gravado: figure,
  subtotal_no_gravado: figure,
  subtotal_exento: figure,
  iva_21: figure,
  iva_10_5: figure,
  iva_27: figure,
  iva_5: figure,
  percepciones_iva: figure,
  percepciones_iibb_detalle: [optional, rows],
  percepcion_ganancias: figure,
  percepcion_suss: figure,
  imp_internos: figure,
  descuento_porcentaje: [optional, number, min(0), max(100)],
  descuento_monto: figure,
} as const

const LABELS = {
  nombre_gasto_id: 'nombre del gasto',
  categoria_id: 'categoría',
  centro_costo_id: 'centro de costo',
  'evidencias.*': 'respaldo',
  meses_recurrencia: 'meses',
}

/** What was written while the category still asked for it. Nobody sees it meanwhile, and nobody means to delete it. */
function formerData(expense: Gasto | undefined, categoryId: number): Fields {
  // A new expense, or one moved to another category, carries nothing over.
  if (expense?.categoria_id !== categoryId) return {}
  const asked = new Set(expenseCategories.find(categoryId)?.campos_adicionales.map(({ nombre }) => nombre))
  // If a and b are stored and the category now asks for b alone, this keeps a; the value of b has
  // to come from the form.
  return Object.fromEntries(Object.entries(expense.datos_adicionales).filter(([name]) => !asked.has(name)))
}

/** What the category asks for and nothing else. */
function checkedData(categoryId: number, sent: Fields, expense?: Gasto): Fields {
  // Errors are gathered over all fields, so people see them together and not one per attempt.
  const errors: FieldErrors = {}
  const data = formerData(expense, categoryId)
  // Going through the category's fields, and not through what was sent, is what drops unknown
  // names.
  for (const field of expenseCategories.findOrFail(categoryId).campos_adicionales) {
    const { nombre, label, tipo, requerido } = field
    const value = sent[nombre]
    // These two depend on another answer. While hidden they are neither demanded nor stored, and
    // tiene_peaje has to be the boolean true, not text.
    const isHidden =
      (nombre === 'monto_peaje' && sent.tiene_peaje !== true) ||
      (nombre === 'servicio_otro_descripcion' && sent.tipo_servicio !== 'Otro')
    // For a required field 0 counts as unanswered; in an optional one it is stored like any other
    // value.
    const isEmpty = value === undefined || value === null || value === '' || value === 0
    const hasNoRows = Array.isArray(value) && value.length === 0
    // Booleans are exempt because an unticked box is an answer. The length is measured on the JSON
    // text, which covers lists of rows as well as plain text.
    if (requerido && tipo !== 'boolean' && !isHidden && (isEmpty || hasNoRows))
      errors[`datos_adicionales.${nombre}`] = `El campo ${label || nombre} es obligatorio.`
    else if (JSON.stringify(value ?? '').length > 50_000)
      errors[`datos_adicionales.${nombre}`] = `El campo ${label || nombre} es demasiado largo.`
    else if (value !== undefined && !isHidden) data[nombre] = value
  }
  if (Object.keys(errors).length > 0) throw invalid(errors)
  return data
}

/** As the form received it, for edits that leave fields alone. */
const shownForm = (expense: Gasto) => ({ ...expense, frecuencia: expense.frecuencia_recurrencia })

/** The expense that was sent; an amount that nobody typed is what its rows or its voucher add up to. */
export function sentExpense(expense?: Gasto) {
  // The four fields named here are taken out because they are not stored as sent; each comes back
  // below in another form. On an edit, shownForm supplies the stored frequency under its form
  // name.
  const { evidencias, frecuencia, datos_adicionales, percepciones_iibb_detalle, ...values } = validate(
    RULES,
    {
      labels: LABELS,
      record: expense,
      shown: expense && shownForm(expense),
    },
  )
  const datos = checkedData(values.categoria_id, datos_adicionales ?? {}, expense)
  // Cells arrive unchecked, so texts are cut to length and an amount that is no number becomes 0:
  // "12.5" gives 12.5, "abc" gives 0.
  const perceptions = (percepciones_iibb_detalle ?? []).map(row => ({
    provincia: String(row.provincia ?? '').slice(0, 50),
    jurisdiccion_codigo: String(row.jurisdiccion_codigo ?? '').slice(0, 10),
    monto: Number(row.monto) || 0,
  }))
  // The total comes from the rows and not from the form: 10.1 and 20.25 give 30.35. No rows give
  // null, which differs from rows that add up to 0.
  const percepciones_iibb = perceptions.length ? round(sum(perceptions.map(({ monto }) => monto)), 2) : null
  const voucher = { ...values, percepciones_iibb } as Partial<ArgentineVoucher>
  // For an untaxed voucher its own total replaces a typed amount. Otherwise the first source that
  // is not 0 wins: the typed amount, the category's rows, then subtotal plus discount, so 900
  // taxed with 100 off gives 1000.
  const monto = isUntaxed(voucher)
    ? voucherTotal(0, voucher)
    : values.monto ||
      listedTotal(datos) ||
      // The amount of a voucher is its taxed part before the discount.
      (values.subtotal_gravado ? sum([values.subtotal_gravado, values.descuento_monto]) : 0)
  // Reached with 0 when no source had an amount, so an expense of zero is refused as well.
  if (!monto) throw invalid({ monto: 'El campo monto es obligatorio.' })
  // What was typed for another currency, before the form went back to this one, counts for nothing.
  const tipo_cambio = rateOf(values)
  // A missing or zero rate is refused here, since RULES lets both through.
  if (!tipo_cambio) throw invalid({ tipo_cambio: `Escribe cuánto vale 1 ${values.moneda}.` })
  // The derived fields follow the spread and replace what was typed. A date is cut to its day, a
  // missing one becomes today, and the frequency is cleared unless the expense recurs, in which
  // case it defaults to "mensual".
  return {
    files: (evidencias ?? []) as File[],
    values: {
      ...values,
      monto: roundMoney(monto, values.moneda),
      fecha: values.fecha?.slice(0, 10) ?? today(),
      tipo_cambio,
      recurrente: values.recurrente ?? false,
      frecuencia_recurrencia: values.recurrente ? (frecuencia ?? 'mensual') : null,
      datos_adicionales: datos,
      percepciones_iibb,
      percepciones_iibb_detalle: perceptions,
    },
  }
}
