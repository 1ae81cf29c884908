import type { Gasto } from '@/finance/model/expenses'
import type { OrdenCompra, OrderedLine } from '@/finance/model/orders'
import { product, round, sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { fold } from '../../core/text'
import { rateOf } from '../rates'
import { expenses, movements, products, purchaseOrders } from '../records'

type Ordered = { producto?: unknown; cantidad?: unknown; precio_unitario?: unknown }

/** The entries by which an order came into stock, part by part. One that was annulled, or was no delivery, doesn't count. */
export const entriesOf = ({ id }: Pick<Saved<OrdenCompra>, 'id'>) =>
  movements.where(
    ({ orden_id, estado, tipo }) => orden_id === id && estado !== 'cancelado' && tipo === 'entrada',
  )

const goodsByName = () =>
  new Map(
    products
      .where(({ tipo }) => tipo !== 'servicio')
      .flatMap(({ id, codigo, nombre }) => [codigo, nombre].map(name => [fold(name), id] as const)),
  )

/** What an expense orders, in its words. Products that `former` lines have found stay theirs, whatever they are called now. */
export function orderedIn(expense: Gasto, former: readonly OrderedLine[] = []): OrderedLine[] {
  const known = goodsByName()
  const found = new Map(former.map(({ producto, producto_id }) => [producto, producto_id]))
  const rate = rateOf(expense)
  return Object.values(expense.datos_adicionales)
    .filter(value => Array.isArray(value))
    .flat()
    .filter((row: Ordered) => row?.producto && Number(row.cantidad) > 0)
    .map((row: Ordered) => {
      const producto = String(row.producto)
      const precio_unitario = Number(row.precio_unitario) || 0
      return {
        producto,
        producto_id: found.get(producto) ?? known.get(fold(producto)) ?? null,
        cantidad: Number(row.cantidad),
        precio_unitario,
        costo_unitario: (rate && round(product(precio_unitario, rate), 2)) || null,
      }
    })
}

/** The lines of an order as they were approved, with the products that are there by now. */
export function linesOf({ lineas, gasto_id }: OrdenCompra): OrderedLine[] {
  const expense = expenses.find(gasto_id)
  if (!lineas) return expense ? orderedIn(expense) : []
  const known = goodsByName()
  return lineas.map(line => ({
    ...line,
    producto_id: products.find(line.producto_id)?.id ?? known.get(fold(line.producto)) ?? null,
  }))
}

/** Once a part has come in, the rest belongs to the same products, also when they get another name. */
export const keepProducts = (id: number) =>
  purchaseOrders.update(id, { lineas: linesOf(purchaseOrders.findOrFail(id)) })

/** All that was ordered of each product in one line, at its cost on average: some of it may be cheaper, or free. */
function byProduct(lines: readonly OrderedLine[]): OrderedLine[] {
  const merged = new Map<number | OrderedLine, OrderedLine>()
  for (const line of lines) {
    const key = line.producto_id ?? line
    const known = merged.get(key)
    const cantidad = sum([known?.cantidad, line.cantidad])
    const worth = sum([known, line].map(one => product(one?.cantidad, one?.costo_unitario)))
    merged.set(key, known ? { ...known, cantidad, costo_unitario: round(worth / cantidad, 2) || null } : line)
  }
  return [...merged.values()]
}

/** What of a received order is still to come into stock: lines for an entry, and what no product is called. */
export function deliveryOf(id: unknown) {
  const order = purchaseOrders.find(Number(id))
  if (order?.estado !== 'recibida') return null
  const entries = entriesOf(order)
  const arrived = new Map<number | null, number>()
  for (const { producto_id, cantidad } of entries.flatMap(({ items }) => items))
    arrived.set(producto_id, sum([arrived.get(producto_id), cantidad]))
  const lines = byProduct(linesOf(order)).flatMap(({ producto, producto_id, cantidad, costo_unitario }) => {
    const left = sum([cantidad, -(arrived.get(producto_id) ?? 0)])
    return left > 0 ? [{ nombre: producto, producto_id, cantidad: left, costo_unitario }] : []
  })
  return {
    id: order.id,
    numero_oc: order.numero_oc,
    lines,
    ingresos: entries.map(({ numero }) => numero),
    // What no product is called may never lie in a warehouse: it asks for no second entry.
    por_ingresar: lines.some(({ producto_id }) => producto_id) || (entries.length === 0 && lines.length > 0),
  }
}
