import type { OrdenCompra } from '@/finance/model/orders'
import { product, round } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { fold } from '../../core/text'
import { rateOf } from '../rates'
import { expenses, movements, products, purchaseOrders } from '../records'

type Ordered = { producto?: unknown; cantidad?: unknown; precio_unitario?: unknown }

/** The entry by which an order came into stock; one that was annulled never happened. */
export const entryOf = ({ id }: Pick<Saved<OrdenCompra>, 'id'>) =>
  movements.first(({ orden_id, estado }) => orden_id === id && estado !== 'cancelado')

/** What a received order brings, as its expense lists it: lines for a stock entry, and what no product is called. */
export function deliveryOf(id: unknown) {
  const order = purchaseOrders.find(Number(id))
  const expense = expenses.find(order?.gasto_id)
  if (order?.estado !== 'recibida' || !expense || entryOf(order)) return null
  const known = new Map(
    products
      .where(({ tipo }) => tipo !== 'servicio')
      .flatMap(({ id, codigo, nombre }) => [codigo, nombre].map(name => [fold(name), id] as const)),
  )
  const rows = Object.values(expense.datos_adicionales)
    .filter(value => Array.isArray(value))
    .flat()
    .filter((row: Ordered) => row?.producto && Number(row.cantidad) > 0) as Ordered[]
  const lines = rows.map(({ producto, cantidad, precio_unitario }) => ({
    nombre: String(producto),
    producto_id: known.get(fold(String(producto))) ?? null,
    cantidad: Number(cantidad),
    costo_unitario: round(product(Number(precio_unitario) || 0, rateOf(expense) ?? 1), 2) || null,
  }))
  return { id: order.id, numero_oc: order.numero_oc, lines }
}
