import type { Product } from '@/finance/model/products'
import {
  type AjusteInventario,
  type MovimientoInventario,
  type StockItem,
  stockState,
} from '@/finance/model/stock'
import { sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { personName } from '../../core/staff'
import { products, stock, stockCategories, warehouses } from '../records'

const named = (id: number | null | undefined) => {
  if (!id) return null
  return { nombre: warehouses.find(id)?.nombre ?? 'Almacén eliminado' }
}

const productOf = (id: number) => {
  const found = products.find(id)
  return found
    ? {
        codigo: found.codigo,
        codigo_barras: found.codigo_barras ?? null,
        nombre: found.nombre,
        unidad_medida: found.unidad_medida ?? '',
      }
    : { codigo: '', codigo_barras: null, nombre: 'Producto eliminado', unidad_medida: '' }
}

/** A product's limits hold in each warehouse that has none of its own. */
export const withLimits = (row: Saved<StockItem>) => {
  const product = products.find(row.producto_id)
  return {
    ...row,
    stock_minimo: row.stock_minimo ?? product?.stock_minimo ?? null,
    stock_maximo: row.stock_maximo ?? product?.stock_maximo ?? null,
  }
}

export const stateOf = (row: Saved<StockItem>) => stockState(withLimits(row))

/** Thousands of them go out at once: nothing that no screen shows goes with them. */
export function shownStock(row: Saved<StockItem>) {
  const { created_at: _created, updated_at: _updated, ...shown } = withLimits(row)
  return { ...shown, producto: productOf(row.producto_id), almacen: named(row.almacen_id) }
}

/** Of a whole list, which lies in the browser's history too: without barcodes, which counts alone need, and empty limits. */
export function listedStock(row: Saved<StockItem>) {
  const { stock_minimo, stock_maximo, producto, ...shown } = shownStock(row)
  const { codigo_barras: _, ...listed } = producto
  return {
    ...shown,
    ...(stock_minimo && { stock_minimo }),
    ...(stock_maximo && { stock_maximo }),
    producto: listed,
  }
}

export const nameOf = (id: number | null | undefined) => {
  const name = personName(id)
  return name ? { name } : null
}

export const shownMovement = ({ items, ...movement }: Saved<MovimientoInventario>) => ({
  ...movement,
  items_count: items.length,
  origen: named(movement.almacen_origen_id),
  destino: named(movement.almacen_destino_id),
  creador: nameOf(movement.creador_id),
})

export const shownAdjustment = ({ items, ...adjustment }: Saved<AjusteInventario>) => ({
  ...adjustment,
  items_count: items.length,
  almacen: named(adjustment.almacen_id),
  creador: nameOf(adjustment.creador_id),
})

export const withProducts = <Line extends { producto_id: number }>(items: readonly Line[]) =>
  items.map(line => ({ ...line, producto: productOf(line.producto_id) }))

export const categoryOf = (id: number | null | undefined) => {
  const category = stockCategories.find(id)
  return category ? { nombre: category.nombre, color: category.color } : null
}

/**
 * Products as lists and searches show them. `stock_total` is what lies in all warehouses together; what was typed at the
 * variants says it only of goods that never came into one.
 */
export function withStock<Row extends Product>(rows: readonly Row[]) {
  const held = new Map<number, number[]>(rows.map(({ id }) => [id, []]))
  for (const { producto_id, cantidad } of stock.all()) held.get(producto_id)?.push(cantidad)
  return rows.map(({ variantes, ...product }) => {
    const quantities = held.get(product.id)!
    return {
      ...product,
      categoria: categoryOf(product.categoria_id),
      variantes_count: variantes.length,
      stock_total: quantities.length > 0 ? sum(quantities) : product.stock_total,
    }
  })
}

/** For whoever writes offers: what goods are sold for, and not what they were bought for. */
export const offeredProducts = () =>
  withStock(products.all()).map(
    ({ precio_compra: _, campos_custom: __, accesorios: ___, codigo_barras: ____, ...offered }) => offered,
  )
