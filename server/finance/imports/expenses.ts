/*
 * Takes expenses from a spreadsheet, stores the rows that pass as pending expenses of whoever sent
 * them, and answers with their count and the refused rows. The upload route reads the file and
 * hands its rows to importRows, which builds the lookup maps once and then works through the rows
 * in portions. A row has to pass complaintOf before it becomes a record, because the record leans
 * on those checks for a readable amount and a known rate. A refused row doesn't hold up the
 * others.
 */
import { ImportColumnsGastos } from '@/finance/model/importColumns'
import { supplierName } from '@/finance/model/suppliers'
import { today } from '../../core/days'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { fold } from '../../core/text'
import { file, fileOf, max, required, validate } from '../../core/validation'
import { readWorkbook, type SheetRow, workbook } from '../../core/workbooks'
import { MOST } from '../amount'
import { wrongYear } from '../days'
import { MAY } from '../permissions'
import { lastRate } from '../rates'
import { costCentres, expenseCategories, expenseKinds, expenses, suppliers } from '../records'
import { cellsOf, inPortions, taxIdDigits } from './cells'

type Named = { id: number; nombre: string }
/**
 * Where two records share a folded name the later one wins, as a Map keeps the last value of a
 * key.
 */
const byName = (records: readonly Named[]) => new Map(records.map(({ id, nombre }) => [fold(nombre), id]))

/** Names and tax ids that rows may speak of, looked up once for the whole file: what is out of use takes no expenses. */
const directory = () => ({
  categoria: byName(expenseCategories.where({ activa: true })),
  tipo_gasto: byName(expenseKinds.all()),
  centro_costo: new Map(
    costCentres.where({ activo: true }).flatMap(({ id, codigo, nombre }) => [
      [fold(codigo), id],
      [fold(nombre), id],
    ]),
  ),
  proveedor: new Map(
    suppliers.all().flatMap(supplier => [
      [fold(supplier.razon_social), supplier.id],
      [fold(supplierName(supplier)), supplier.id],
    ]),
  ),
  rates: new Map(
    (ImportColumnsGastos.find(({ name }) => name === 'moneda')?.values ?? []).map(
      currency => [currency, lastRate(currency)] as const,
    ),
  ),
  rut: new Map(suppliers.all().flatMap(({ id, rut }) => (rut ? [[taxIdDigits(rut), id] as const] : []))),
})

type Known = ReturnType<typeof directory>
type Cells = ReturnType<typeof cellsOf>

/**
 * An empty currency means pesos. "usd" becomes "USD" because the rates are looked up by this exact
 * text, not by a folded one.
 */
const currencyIn = (cells: Cells) => cells.text('moneda').toUpperCase() || 'CLP'

/**
 * Each name is both a column of the sheet and a key of directory(), so a new one is needed in both
 * places.
 */
const LINKS = ['categoria', 'tipo_gasto', 'centro_costo'] as const

/**
 * Gives the first complaint it finds, or undefined for a row that may be stored. importRows
 * asserts with `!` that the amount isn't null on the strength of this check, so the two have to
 * change together.
 */
function complaintOf(cells: Cells, known: Known): string | undefined {
  for (const { name, required, values } of ImportColumnsGastos) {
    const value = cells.text(name)
    if (required && !value) return `Falta ${name}`
    if (value && values && !values.some(one => fold(one) === fold(value)))
      return `${name}: "${value}" no es un valor permitido`
  }
  // An empty amount counts as 0 and is refused along with negatives; null is text that can't be
  // read as a number. MOST itself still passes.
  const amount = cells.number('monto', 0)
  if (amount === null || amount <= 0 || amount > MOST) return `monto: "${cells.text('monto')}" no es un monto`
  // An empty date is fine and becomes today on storing. Text such as "pronto" stops here, so the
  // year check below gets a day and not null.
  if (cells.text('fecha') && !cells.day('fecha')) return `fecha: "${cells.text('fecha')}" no es una fecha`
  const wrong = cells.text('fecha') && wrongYear(cells.day('fecha')!)
  if (wrong) return `fecha: ${wrong}`
  const currency = currencyIn(cells)
  if (!known.rates.get(currency))
    return `moneda: todavía no se sabe cuánto vale 1 ${currency}. Registra antes un gasto con su tipo de cambio`
  // An empty link is stored as null, but a name that finds nothing refuses the row, unlike an
  // unknown supplier.
  for (const name of LINKS) {
    const value = cells.text(name)
    if (value && !known[name].has(fold(value))) return `${name}: "${value}" no está configurado`
  }
  return undefined
}

async function importRows(sheet: SheetRow[], userId: number) {
  const known = directory()
  const rechazadas: { row: number; reason: string; data: SheetRow['cells'] }[] = []
  let creados = 0
  // The callback has to stay synchronous, because inPortions doesn't wait for what it returns. 250
  // rows go in portions of 100, 100 and 50.
  await inPortions(sheet, portion => {
    for (const row of portion) {
      const cells = cellsOf(row)
      const reason = complaintOf(cells, known)
      if (reason) {
        rechazadas.push({ row: row.line, reason, data: row.cells })
        continue
      }
      const idOf = (name: (typeof LINKS)[number]) => known[name].get(fold(cells.text(name))) ?? null
      const supplier = cells.text('proveedor')
      // The tax id decides; the name counts when the id finds nobody. If both fail the row is
      // still stored, with a null id and the supplier's name kept in the notes.
      const proveedor_id =
        known.rut.get(taxIdDigits(cells.text('rut_proveedor'))) ?? known.proveedor.get(fold(supplier)) ?? null
      const notes = [
        cells.text('observaciones'),
        supplier && !proveedor_id && `Proveedor: ${supplier}`,
        cells.text('numero_factura') && `Factura o comprobante: ${cells.text('numero_factura')}`,
      ]
      const moneda = currencyIn(cells)
      expenses.create({
        nombre_item: cells.text('nombre_item'),
        monto: cells.number('monto', 0)!,
        moneda,
        tipo_cambio: known.rates.get(moneda),
        fecha: cells.day('fecha') ?? today(),
        proveedor_id,
        categoria_id: idOf('categoria'),
        tipo_gasto_id: idOf('tipo_gasto'),
        centro_costo_id: idOf('centro_costo'),
        observaciones: notes.filter(Boolean).join('\n') || null,
        creador_id: userId,
        recurrente: false,
        media: [],
        facturas_pago: [],
        datos_adicionales: {},
        estado: 'pendiente',
        estado_pago: 'pendiente',
      })
      creados++
    }
  })
  return { creados, rechazadas }
}

const permission = MAY.writeExpenses

export default [
  get('finanzas.gastos.importar', { permission }, () => page('finance/imports/ExpenseImport')),
  get('finanzas.gastos.importar.template', { permission }, () =>
    workbook(
      'plantilla_gastos',
      ImportColumnsGastos.map(({ name, example }) => ({ title: name, value: () => example })),
      [{}],
    ),
  ),
  post('finanzas.gastos.importar.store', { permission }, async ({ user }) => {
    const { archivo } = validate({ archivo: [required, file, fileOf('xlsx', 'xls', 'csv'), max(10_000)] })
    const { rows } = await readWorkbook(archivo, { most: 5000, field: 'archivo' })
    // `success` says that the file was read, not that anything was stored: it is true even with
    // every row refused and `creados` at 0.
    return { success: true, ...(await importRows(rows, user.id)) }
  }),
]
