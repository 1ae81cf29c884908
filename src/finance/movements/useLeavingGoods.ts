import { useMemo } from 'react'
import { type Held, useWarehouseStock } from '@/finance/adjustments/useWarehouseStock'
import type { MovimientoInventario } from '@/finance/model/stock'
import { sum } from '@/lib/amounts'

const NOTHING: Held[] = []

/**
 * What lies in the warehouse that goods leave, by product: how many, and what one is worth there. Nothing until that is
 * known, and where nothing leaves. `corrected` has left already, and could stay.
 */
export function useLeavingGoods(almacen_id: string, corrected?: MovimientoInventario) {
  const stock = useWarehouseStock(almacen_id)
  const held = stock.data?.data ?? NOTHING
  const own = corrected && String(corrected.almacen_origen_id) === almacen_id ? corrected.items : undefined
  const goods = useMemo(() => {
    const known = new Map(held.map(row => [row.producto_id, { ...row }]))
    for (const { producto_id, cantidad, costo_unitario } of own ?? []) {
      const row = known.get(producto_id)
      if (row) Object.assign(row, { cantidad: sum([row.cantidad, cantidad]), costo_promedio: costo_unitario })
    }
    return known
  }, [held, own])
  return { goods: stock.data && goods, reload: stock.reload }
}
