import type { OrdenCompra } from '@/finance/model/orders'
import { product, round, sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { fold } from '../../core/text'
import { rateOf } from '../rates'
import { expenses, movements, products, purchaseOrders } from '../records'

type Ordered = { producto?: unknown; cantidad?: unknown; precio_unitario?: unknown }

/** The entries by which an order came into stock, part by part; one that was annulled never happened. */
export const entriesOf = ({ id }: Pick<Saved<OrdenCompra>, 'id'>) =>
  movements.where(({ orden_id, estado }) => orden_id === id && estado !== 'cancelado')

/** What an expense lists, in its words and by the products that are called so. */
export function orderedIn({ datos_adicionales }: { datos_adicionales: Record<string, unknown> }) {
  const known = new Map(
    products
      .where(({ tipo }) => tipo !== 'servicio')
      .flatMap(({ id, codigo, nombre }) => [codigo, nombre].map(name => [fold(name), id] as const)),
  )
  return Object.values(datos_adicionales)
    .filter(value => Array.isArray(value))
    .flat()
    .filter((row: Ordered) => row?.producto && Number(row.cantidad) > 0)
    .map((row: Ordered) => ({ ...row, producto_id: known.get(fold(String(row.producto))) ?? null }))
}

/** What of a received order is still to come into stock: lines for an entry, and what no product is called. */
export function deliveryOf(id: unknown) {
  const order = purchaseOrders.find(Number(id))
  const expense = expenses.find(order?.gasto_id)
  if (order?.estado !== 'recibida' || !expense) return null
  const entries = entriesOf(order)
  const arrived = new Map<number, number>()
  for (const { producto_id, cantidad } of entries.flatMap(({ items }) => items))
    arrived.set(producto_id, sum([arrived.get(producto_id), cantidad]))
  const rate = rateOf(expense)
  const lines = orderedIn(expense).flatMap(({ producto, producto_id, cantidad, precio_unitario }) => {
    const here = producto_id ? Math.min(Number(cantidad), arrived.get(producto_id) ?? 0) : 0
    if (producto_id) arrived.set(producto_id, sum([arrived.get(producto_id), -here]))
    const left = sum([Number(cantidad), -here])
    const costo_unitario = (rate && round(product(Number(precio_unitario) || 0, rate), 2)) || null
    return left > 0 ? [{ nombre: String(producto), producto_id, cantidad: left, costo_unitario }] : []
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
