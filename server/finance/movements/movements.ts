/*
 * Lists, records, corrects and annuls stock movements: goods coming in, going out or moving
 * between warehouses. New and corrected movements pass through sentMovement, which validates the
 * request, checks the warehouses and fills in missing costs. The result goes to book or correct,
 * which are kept apart from the checks here. Corrections and annulments first require a movement
 * that is still correctable, and compare it with the counts in the same transaction that changes
 * the stock.
 */
import { type MovementLine, type MovimientoInventario, movementKinds } from '@/finance/model/stock'
import { requireRead } from '../../core/headers/edits'
import { filtered, linked, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post, put } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import {
  date,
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
import { compareAnew, countedSince } from '../adjustments/counts'
import { pastDay } from '../days'
import { deliveryOf, keepProducts } from '../orders/delivery'
import { MAY } from '../permissions'
import { homeCurrency } from '../rates'
import { movements, products, purchaseOrders, stock, warehouses } from '../records'
import { book, correct, takeBack } from '../stock/book'
import { presentWarehouse, someLines, stocked } from '../stock/lines'
import { nameOf, shownMovement, withProducts } from '../stock/shown'
import { warehouseChoices } from '../stock/stock'

/**
 * Upper limit for both a quantity and a unit cost.
 */
const MOST = 999_999_999

const quantity: Rule<number> = {
  read: number.read,
  // Returns a message, or false when there is nothing to object to. 0 and -1 are refused, 0.5 and
  // 999,999,999 pass. The negated comparison also catches NaN, which "<= 0" would let through.
  check: value =>
    (!((value as number) > 0) && 'La cantidad debe ser mayor que 0.') ||
    ((value as number) > MOST && 'La cantidad es demasiado grande.'),
}

const KINDS = ['entrada', 'salida', 'transferencia'] as const
type Kind = (typeof KINDS)[number]
/**
 * For the address of the form, where an unknown kind simply opens it as 'entrada'. A saved
 * movement is stricter: its kind must pass oneOf.
 */
const kindOf = (sent: unknown): Kind => KINDS.find(kind => kind === sent) ?? 'entrada'

/**
 * Can be taken off the collator because its compare is a bound function. It sorts accented names
 * in Spanish order.
 */
const { compare } = new Intl.Collator('es')

/** Stock is worth something in the company's own currency: a price in another one says nothing of its cost. */
function productChoices() {
  const own = homeCurrency()
  // Services are left out, having no stock.
  return products
    .where(({ tipo }) => tipo !== 'servicio')
    .map(({ id, codigo, codigo_barras, nombre, moneda, precio_unitario, precio_compra }) => {
      // A product without a currency counts as the company's own. One priced in another currency
      // stays in the list, with both prices null.
      const isOwn = !moneda || moneda === own
      return {
        id,
        codigo,
        codigo_barras: codigo_barras ?? null,
        nombre,
        precio_unitario: isOwn ? (precio_unitario ?? null) : null,
        precio_compra: isOwn ? (precio_compra ?? null) : null,
      }
    })
    .sort((one, other) => compare(one.nombre, other.nombre))
}

/** Goods come from somewhere, go somewhere, or both. */
function checkedWarehouses(kind: Kind, from: number | null, to: number | null, former?: number | null) {
  // Errors are gathered before throwing, so a transfer with neither warehouse reports both fields
  // at once.
  const errors: FieldErrors = {}
  if (kind !== 'entrada' && !from) errors.almacen_origen_id = 'Elige de qué almacén sale.'
  if (kind !== 'salida' && !to) errors.almacen_destino_id = 'Elige a qué almacén llega.'
  // A destination must be active, unless it is the one the movement had before: a correction may
  // keep a warehouse closed since, but not switch to another closed one. A warehouse that isn't
  // found counts as inactive. The origin isn't tested for this, so goods can still leave a closed
  // warehouse.
  if (kind === 'transferencia' && from && from === to)
    errors.almacen_destino_id = 'Elige un almacén distinto al de origen.'
  else if (kind !== 'salida' && to && to !== former && !warehouses.find(to)?.activo)
    errors.almacen_destino_id = 'Este almacén está inactivo: ya no recibe productos.'
  if (Object.keys(errors).length > 0) throw invalid(errors)
  // The side a kind doesn't use is dropped, not refused: an origin sent with an 'entrada' is
  // stored as null.
  return {
    almacen_origen_id: kind === 'entrada' ? null : from,
    almacen_destino_id: kind === 'salida' ? null : to,
  }
}

/**
 * What came without a cost costs what it did before, here or in another warehouse. Of which nobody knows that would come
 * in for nothing: whoever got it so writes 0.
 */
function withCosts(items: MovementLine[], almacen_id: number | null): MovementLine[] {
  const errors: FieldErrors = {}
  const lines = items.map((line, index) => {
    // Compared with null so that a cost of 0, meaning free goods, is kept.
    if (line.costo_unitario != null) return line
    const known = stock.where(
      ({ producto_id, costo_promedio }) => producto_id === line.producto_id && costo_promedio > 0,
    )
    // The average of the receiving warehouse goes first and is marked es_del_stock. With 1200 here
    // and 1500 elsewhere the line costs 1200; with just the 1500 it costs that, without the mark.
    const here = known.find(row => row.almacen_id === almacen_id)
    if (here) return { ...line, costo_unitario: here.costo_promedio, es_del_stock: true }
    const costo_unitario = known.at(-1)?.costo_promedio
    // Rows with an average of 0 were filtered out above, so this means no known cost in any
    // warehouse. The line returned below without a cost goes no further, since the errors are
    // thrown after the loop.
    if (!costo_unitario)
      errors[`items.${index}.costo_unitario`] = `Escribe cuánto costó en ${homeCurrency()}, o 0 si nada.`
    return { ...line, costo_unitario }
  })
  if (Object.keys(errors).length > 0) throw invalid(errors)
  return lines
}

/**
 * Reads the movement from the request, for a new one and for a correction alike. Given the record,
 * it lets the former destination through even if inactive.
 */
function sentMovement(record?: Saved<MovimientoInventario>) {
  const sent = validate(
    {
      tipo: [required, oneOf(...KINDS)],
      fecha: [required, date, pastDay],
      almacen_origen_id: [optional, presentWarehouse],
      almacen_destino_id: [optional, presentWarehouse],
      motivo: [optional, max(500)],
      'items.*.producto_id': [required, stocked],
      'items.*.cantidad': [required, quantity],
      'items.*.costo_unitario': [optional, number, min(0), max(MOST)],
    },
    { record, labels: { 'items.*.producto_id': 'producto', 'items.*.costo_unitario': 'costo' } },
  )
  const places = checkedWarehouses(
    sent.tipo,
    sent.almacen_origen_id ?? null,
    sent.almacen_destino_id ?? null,
    record?.almacen_destino_id,
  )
  const items = someLines(sent.items)
  // Only the day of the date is kept, its first ten characters. Costs are filled in for goods
  // coming in; for the other kinds the lines go on without that step.
  return {
    tipo: sent.tipo,
    fecha: sent.fecha.slice(0, 10),
    motivo: sent.motivo ?? null,
    ...places,
    items: sent.tipo === 'entrada' ? withCosts(items, places.almacen_destino_id) : items,
  }
}

/** What comes in by an order is still to come, as whoever writes it down has read. */
function requireAwaited(orden_id: number, read: number | null | undefined) {
  const delivery = deliveryOf(orden_id)
  // Without a delivery the order is fetched just to name it in the refusal.
  if (!delivery) {
    const { numero_oc } = purchaseOrders.findOrFail(orden_id)
    throw refused(`La orden ${numero_oc} ya no está recibida: revisa su estado antes de ingresarla.`)
  }
  const { ingresos, por_ingresar } = delivery
  if (!por_ingresar) throw refused(`La orden ya ingresó con ${ingresos.join(', ')}.`)
  // read is how many receipts the sender had seen. If that was 1 and there are now 2, the request
  // is refused, naming the latest, so the same goods aren't entered twice. Without a number this
  // comparison is skipped.
  if (read != null && read !== ingresos.length)
    throw refused(`Mientras tanto parte de la orden ingresó con ${ingresos.at(-1)}: revisa lo que falta.`)
}

const ALREADY = 'Este movimiento ya se anuló.'

/** What a count has booked is put right with the count, and what wasn't booked has changed nothing. */
const isCorrectable = ({ estado, ajuste_id }: MovimientoInventario) => estado === 'completado' && !ajuste_id
/**
 * Adds the user's permission to the movement's own state, for pages that people who may only look
 * can open too.
 */
const mayCorrect = (user: StaffUser, movement: MovimientoInventario) =>
  isCorrectable(movement) && permissionsOf(user).includes(MAY.writeStock)

/**
 * Guard for the routes that change a movement; it looks at the state alone, as those routes
 * already demand the permission.
 */
function correctable(id: string | undefined) {
  const movement = movements.findOrFail(id)
  if (!isCorrectable(movement)) throw refused(ALREADY)
  return movement
}

const show = (movimiento: number) => redirect('inventario.movimientos.show', { movimiento })
const one = '/inventario/movimientos/{movimiento}'

export default [
  get('inventario.movimientos.index', { permission: MAY.seeMovements }, () => {
    const rows = filtered<MovimientoInventario & { id: number }>(movements.all(), {
      search: ['numero', 'motivo'],
      filters: [
        'tipo',
        'estado',
        {
          // Matches either side, so a transfer is found under both its warehouses. The filter
          // arrives as text, hence Number.
          almacen_id: ({ almacen_origen_id, almacen_destino_id }, id) =>
            [almacen_origen_id, almacen_destino_id].includes(Number(id)),
        },
      ],
      sort: '-id',
    })
    // Cut into pages of 25 before the rows are dressed for display, so that work is done for one
    // page only.
    const { data, ...place } = linked(rows, { size: 25 })
    return page('finance/movements/MovimientosIndex', {
      movimientos: { data: data.map(row => shownMovement(row as never)), ...place },
      almacenes: warehouseChoices(),
      filters: sentFilters(),
    })
  }),

  get('inventario.movimientos.create', { permission: MAY.writeStock }, ({ query }) =>
    page('finance/movements/StockMovementCreate', {
      tipo: kindOf(query.tipo),
      pedido: deliveryOf(query.orden),
      productos: productChoices(),
      almacenes: warehouseChoices(),
    }),
  ),

  post('inventario.movimientos.store', { permission: MAY.writeStock }, ({ user }) => {
    const { orden_id, ingresos_vistos } = validate({
      orden_id: [optional, idOf(purchaseOrders)],
      ingresos_vistos: [optional, integer],
    })
    // Comes before booking, so an order with nothing left to receive leaves the stock untouched.
    if (orden_id) requireAwaited(orden_id, ingresos_vistos)
    const movement = book({ ...sentMovement(), orden_id, creador_id: user.id })
    if (orden_id) keepProducts(orden_id)
    const kind = movementKinds.label(movement.tipo)
    // A later count may already include these goods. The movement stays booked all the same; the
    // user just gets a warning naming the count.
    const count = countedSince(movement)
    return show(movement.id).with({
      success: `${kind} ${movement.numero} registrada`,
      ...(count && {
        warning: `Se contó después de esa fecha (${count.numero}): revisa que el stock no lo sume o reste dos veces.`,
      }),
    })
  }),

  get(
    'inventario.movimientos.show',
    { path: one, permission: [MAY.seeMovements, MAY.writeStock] },
    ({ params, user }) => {
      // Open to readers and writers, so canCorrect tells the page whether this user may change
      // this movement.
      const movement = movements.findOrFail(params.movimiento)
      return page('finance/movements/MovimientoShow', {
        movimiento: {
          ...shownMovement(movement),
          items: withProducts(movement.items),
          corrector: nameOf(movement.corrector_id),
        },
        canCorrect: mayCorrect(user, movement),
      })
    },
  ),

  get(
    'inventario.movimientos.edit',
    { path: `${one}/edit`, permission: MAY.writeStock },
    ({ params, user }) => {
      const movement = movements.findOrFail(params.movimiento)
      // Sends the user back to the movement with a message instead of throwing, as this is a page
      // someone opens and not a change.
      if (!mayCorrect(user, movement)) return show(movement.id).with({ error: ALREADY })
      return page('finance/movements/StockMovementCreate', {
        movimiento: movement,
        tipo: movement.tipo,
        productos: productChoices(),
        almacenes: warehouseChoices(),
      })
    },
  ),

  put('inventario.movimientos.update', { path: one, permission: MAY.writeStock }, ({ params, user }) => {
    const movement = correctable(params.movimiento)
    // Validated before the transaction begins, so bad input changes nothing.
    const next = { ...sentMovement(movement), corrector_id: user.id }
    transaction(() => {
      // Gets the movement as it was and as it will be, while the stock still reflects the old one;
      // correct then applies the change. If either throws, both are undone.
      compareAnew(movement, next, user.id)
      correct(movement, next)
    })
    return show(movement.id).with({ success: `${movement.numero} corregido: el stock es el que corresponde` })
  }),

  post(
    'inventario.movimientos.anular',
    { path: `${one}/anular`, permission: MAY.writeStock },
    ({ params, user }) => {
      const movement = correctable(params.movimiento)
      requireRead(movement)
      // A reason is required here, though it is optional when recording a movement.
      const { motivo } = validate({ motivo: [required, max(500)] })
      transaction(() => {
        // Undefined stands for the movement having no successor: it is withdrawn, not replaced.
        compareAnew(movement, undefined, user.id)
        takeBack(movement, motivo)
        // Records who annulled it in the same field a correction uses, within the transaction so
        // that the name and the reversal stay together.
        movements.update(movement.id, { corrector_id: user.id })
      })
      return back().with({ success: `${movement.numero} anulado: el stock es el de antes` })
    },
  ),
]
