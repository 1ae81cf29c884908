/*
 * Keeps a purchase order in step with its expense, and serves the pages, the PDF and the changes
 * of state of orders. orderFor copies amounts, supplier and lines from the expense into the order,
 * then documentOf prints the stored order and returns the path of the file, which the caller has
 * to save on the order. Lines and stock entries come from the delivery module: entries that count
 * keep an order from leaving its received state. changeOrder moves the order of an expense from
 * one state to another without any of the checks that the route makes.
 */
import type { Gasto } from '@/finance/model/expenses'
import { formatMontoDocumento, roundMoney } from '@/finance/model/money'
import type { OrdenCompra } from '@/finance/model/orders'
import { supplierName } from '@/finance/model/suppliers'
import { payable, VAT_RATES } from '@/finance/model/voucher'
import { product, sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
import { shownDay, today } from '../../core/days'
import { pdf } from '../../core/documents'
import { requireRead } from '../../core/headers/edits'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, patch, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { removePrivate, storePrivateBytes } from '../../core/storage'
import { privateFile } from '../../core/uploads'
import { oneOf, required, validate } from '../../core/validation'
import { expenseName } from '../expenses/records'
import { issuer } from '../issuer'
import { MAY } from '../permissions'
import { expenseCategories, expenses, purchaseOrders, suppliers } from '../records'
import { deliveryOf, entriesOf, linesOf, orderedIn } from './delivery'

/** What the supplier has to bring. Whatever else the order charges or takes off stands below, so that it adds up. */
function orderedRows(order: OrdenCompra): [detail: string, quantity: string, price: string, total: number][] {
  const expense = expenses.find(order.gasto_id)
  const rows = linesOf(order).map(
    ({ producto, cantidad, precio_unitario: price }): ReturnType<typeof orderedRows>[number] => {
      // A line without a price shows a blank instead of a zero, and adds nothing to the sum below.
      const shown = price ? formatMontoDocumento(price, order.moneda) : ''
      return [producto, formatNumber(cantidad), shown, product(cantidad, price)]
    },
  )
  // Half a peso of a line is no charge of its own.
  const rest = roundMoney(sum([order.subtotal, ...rows.map(([, , , total]) => -total)]), order.moneda)
  // An order without lines goes on even when nothing is left over, so that the table has at least
  // one row.
  if (rest === 0 && rows.length > 0) return rows
  // Where the list names no prices, the whole of it has one.
  const isPriced = rows.some(([, , , total]) => total > 0)
  const whole = expense ? expenseName(expense) : 'Compra'
  // With a subtotal of 100000, lines worth 90000 get a row of 10000 as other charges, and lines
  // worth 110000 get one of -10000 as a discount. If no line has a price, the row bears the name
  // of the expense and the full subtotal.
  return [...rows, [isPriced ? (rest > 0 ? 'Otros cargos' : 'Descuento') : whole, '', '', rest]]
}

/**
 * Prints the order as it is passed in, so callers update the record first and hand over the
 * result. Each call stores a new file; removing the former one is up to the caller.
 */
function documentOf(order: OrdenCompra): string {
  const money = (amount: number) => formatMontoDocumento(amount, order.moneda)
  const bytes = pdf({
    title: `Orden de Compra ${order.numero_oc}`,
    subtitle: issuer(),
    facts: [
      ['Proveedor', order.proveedor_nombre ?? ''],
      ['RUT', order.proveedor_rut ?? ''],
      ['Emitida', shownDay(order.fecha_emision) ?? ''],
      ...(order.fecha_entrega_esperada
        ? [['Entrega', shownDay(order.fecha_entrega_esperada) ?? ''] as [string, string]]
        : []),
    ],
    table: {
      columns: [
        { title: 'Detalle', share: 3 },
        { title: 'Cantidad', right: true },
        { title: 'Precio', right: true },
        { title: 'Monto', right: true },
      ],
      rows: orderedRows(order).map(([detail, quantity, price, total]) => [
        detail,
        quantity,
        price,
        total ? money(total) : '',
      ]),
    },
    totals: [
      ['Subtotal', money(order.subtotal)],
      ...(order.impuesto > 0 ? [['Impuesto', money(order.impuesto)] as [string, string]] : []),
      ['Total', money(order.total)],
    ],
    notes: order.observaciones ? [order.observaciones] : [],
  })
  return storePrivateBytes(bytes, 'ordenes', '.pdf')
}

const vatOf = (expense: Gasto) => sum(VAT_RATES.map(({ field }) => expense[field]))

/**
 * An expense whose supplier isn't found counts as no change: the order then keeps the supplier it
 * has.
 */
const isOtherSupplier = ({ proveedor_id }: OrdenCompra, supplier: { id: number } | undefined) =>
  supplier !== undefined && supplier.id !== proveedor_id

/** The order of an approved expense: made with the approval, and following its amount and supplier after that. */
export function orderFor(expense: Saved<Gasto>, userId: number): void {
  const supplier = suppliers.find(expense.proveedor_id)
  const known = purchaseOrders.first({ gasto_id: expense.id })
  // A new order needs a supplier. One that exists is still brought up to date without it, and its
  // supplier fields stay, because the terms then leave them out.
  if (!supplier && !known) return
  const total = payable(expense)
  const impuesto = vatOf(expense)
  // The subtotal is worked back from what is payable: 119000 with 19000 of VAT gives 100000. The
  // former lines go into orderedIn so that products already found stay linked after a change of
  // name.
  const terms = {
    subtotal: sum([total, -impuesto]),
    impuesto,
    total,
    moneda: expense.moneda,
    lineas: orderedIn(expense, known?.lineas),
    ...(supplier && {
      proveedor_id: supplier.id,
      proveedor_nombre: supplierName(supplier),
      proveedor_rut: supplier.rut,
    }),
  }
  if (known) {
    // Another total, currency or supplier makes it a different order for whoever received it. New
    // lines with the same total don't count as such.
    const isOther = known.total !== total || known.moneda !== terms.moneda || isOtherSupplier(known, supplier)
    // Falls back from sent to issued, so that it has to be sent again. In other states the terms
    // change and the state stays.
    const order = purchaseOrders.update(known.id, {
      ...terms,
      // Its supplier holds another one.
      ...(isOther && known.estado === 'enviada' && { estado: 'emitida' }),
    })
    if (known.pdf_path) removePrivate(known.pdf_path)
    // Made from the updated order, since the one read at the start still has the old terms.
    purchaseOrders.update(order.id, { pdf_path: documentOf(order) })
    return
  }
  // One above the highest number in use, so OC-00041 is followed by OC-00042. With no orders yet,
  // the zero makes the first one OC-00001.
  const count =
    Math.max(0, ...purchaseOrders.all().map(({ numero_oc }) => Number(numero_oc.slice(3)) || 0)) + 1
  const order = purchaseOrders.create({
    numero_oc: `OC-${String(count).padStart(5, '0')}`,
    estado: 'emitida',
    fecha_emision: today(),
    gasto_id: expense.id,
    creador_id: userId,
    ...terms,
  })
  // The PDF comes second because it prints the number and terms of the stored order.
  purchaseOrders.update(order.id, { pdf_path: documentOf(order) })
}

/** An order that stands at `from` goes on to `to`. */
export function changeOrder(gasto_id: number, from: OrdenCompra['estado'], to: OrdenCompra['estado']): void {
  // Looks for the expected state together with the expense: if the order stands elsewhere, or
  // there is none, nothing happens.
  const order = purchaseOrders.first({ gasto_id, estado: from })
  if (order) purchaseOrders.update(order.id, { estado: to })
}

/**
 * Adds to an order what the pages show beside it. Supplier, expense and creator are looked up
 * anew, so the current supplier name may differ from the one stored on the order and printed in
 * its PDF.
 */
function shown(order: Saved<OrdenCompra>) {
  const expense = expenses.find(order.gasto_id)
  const supplier = suppliers.find(order.proveedor_id)
  const name = personName(order.creador_id)
  return {
    ...order,
    ingresos: entriesOf(order).map(({ id, numero }) => ({ id, numero })),
    proveedor_relacion: supplier ? { nombre: supplierName(supplier), email: supplier.email } : null,
    gasto: expense && {
      id: expense.id,
      nombre_item: expenseName(expense),
      monto: expense.monto,
      moneda: expense.moneda,
      categoria: expenseCategories.find(expense.categoria_id) ?? null,
    },
    creador: name ? { name } : null,
  }
}

const permission = MAY.seeOrders
/**
 * Routes below an order take the right to write expenses unless told otherwise; the PDF passes the
 * one for seeing orders.
 */
const at = (name: string, permission: string = MAY.writeExpenses) => ({
  path: `/finanzas/ordenes-compra/{orden}/${name}`,
  permission,
})

export default [
  get('finanzas.ordenes-compra.index', { permission }, () => {
    const rows = filtered(purchaseOrders.all(), {
      search: ['numero_oc', 'proveedor_nombre'],
      filters: ['estado'],
      sort: '-fecha_emision',
    })
    // The lookups in shown run on the rows that linked returns as data, not on the whole filtered
    // list.
    const { data, ...place } = linked(rows, { size: 20 })
    return page('finance/orders/PurchaseOrdersIndex', {
      ordenesCompra: { data: data.map(shown), ...place },
      filters: sentFilters(),
    })
  }),
  get(
    'finanzas.ordenes-compra.show',
    { path: '/finanzas/ordenes-compra/{orden}', permission },
    ({ params }) => {
      const order = purchaseOrders.findOrFail(params.orden)
      // deliveryOf gives null for an order that isn't received, and such an order has nothing to
      // bring into stock yet.
      const por_ingresar = deliveryOf(order.id)?.por_ingresar ?? false
      return page('finance/orders/PurchaseOrderShow', { ordenCompra: { ...shown(order), por_ingresar } })
    },
  ),
  get('finanzas.ordenes-compra.pdf', at('pdf', permission), ({ params }) => {
    const { pdf_path, numero_oc } = purchaseOrders.findOrFail(params.orden)
    if (!pdf_path) throw notFound()
    return privateFile(pdf_path, `${numero_oc}.pdf`)
  }),
  patch('finanzas.ordenes-compra.cambiar-estado', at('estado'), ({ params }) => {
    const known = purchaseOrders.findOrFail(params.orden)
    const { estado } = validate(
      { estado: [required, oneOf('emitida', 'enviada', 'recibida', 'cancelada')] },
      { record: known },
    )
    // Whoever rejected its expense has cancelled it too.
    const expense = expenses.find(known.gasto_id)
    // Only leaving the cancelled state is held back, and only while the expense is there and not
    // approved. Sending the cancelled state again passes.
    if (known.estado === 'cancelada' && estado !== 'cancelada' && expense && expense.estado !== 'aprobado')
      throw refused('Su gasto no está aprobado: la orden vuelve a emitirse cuando lo aprueben.')
    // What a supplier got is what stood on the page.
    if (estado === 'enviada') requireRead(known)
    // Goods that are in the stock were delivered, and are paid for.
    const entries = estado === 'recibida' ? [] : entriesOf(known).map(({ numero }) => numero)
    if (entries.length > 0)
      throw refused(`La orden ingresó al stock con ${entries.join(', ')}: anula eso antes.`)
    const order = purchaseOrders.update(known.id, { estado })
    return back().with({ success: `Orden ${order.numero_oc} actualizada` })
  }),
  post('finanzas.ordenes-compra.regenerar-pdf', at('regenerar-pdf'), ({ params }) => {
    const order = purchaseOrders.findOrFail(params.orden)
    // The new file is stored before the old one goes: if printing fails, the order still has its
    // former PDF.
    const pdf_path = documentOf(order)
    if (order.pdf_path) removePrivate(order.pdf_path)
    purchaseOrders.update(order.id, { pdf_path })
    return back().with({ success: 'PDF regenerado' })
  }),
]
