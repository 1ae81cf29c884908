/*
 * Reads a warehouse's stock through useLookup and falls back to the device's tables when the
 * request fails without an HTTP error. A fallback answer carries isCopy, and the effect asks again
 * for it when the database becomes ready or the connection changes. An answer from the server is
 * left alone by that effect.
 */
import { useEffect, useEffectEvent } from 'react'
import type { StockItem } from '@/finance/model/stock'
import { call, HttpError } from '@/lib/http'
import { useLookup } from '@/lib/useLookup'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'

export type Held = Pick<StockItem, 'producto_id' | 'cantidad'> & {
  costo_promedio?: number | null
  producto: { codigo: string; codigo_barras?: string | null; nombre: string }
}
/** `isCopy`: as this device knows it, and perhaps not as it is now. */
type Answer = { data: Held[]; isCopy?: true }

/** What a warehouse holds. Between shelves there may be no reception: then the device's own copy has to do. */
export function useWarehouseStock(almacen_id: string) {
  const { db, isReady, isOnline } = useOfflineDatabase()
  const address = almacen_id ? route('inventario.stock.index', { almacen_id }) : null

  const copy = async (): Promise<Held[]> => {
    const [rows = [], goods = []] = await Promise.all([
      db?.table('inv_stock')?.find({ where: { almacen_id: Number(almacen_id) } }),
      db?.table('inv_productos')?.find({ orderBy: { nombre: 'ASC' } }),
    ])
    // Ids pass through Number on both sides so that text and numeric ids still match; a repeated
    // producto_id keeps its last row.
    const quantities = new Map(rows.map(row => [Number(row.producto_id), Number(row.cantidad)]))
    return goods.flatMap(product => {
      const producto_id = Number(product.id)
      const cantidad = quantities.get(producto_id)
      // A quantity of 0 stays listed; only products without a stock row drop out.
      return cantidad === undefined ? [] : { producto_id, cantidad, producto: product as Held['producto'] }
    })
  }
  const stock = useLookup<Answer>(address, {
    read: async signal => {
      try {
        return await call<Answer>('GET', address!, { signal })
      } catch (error) {
        // An HttpError or an aborted read skips the copy, and an empty or failing copy lets the
        // original error through.
        const data = signal.aborted || error instanceof HttpError ? [] : await copy().catch(() => [])
        if (data.length === 0) throw error
        return { data, isCopy: true }
      }
    },
  })

  // As an effect event this sees the current stock without making it a dependency, so a new answer
  // does not itself cause another reload.
  const renew = useEffectEvent(() => {
    if (address && (!stock.data || stock.data.isCopy)) stock.reload()
  })
  useEffect(() => {
    if (isReady) renew()
  }, [isReady, isOnline])
  return stock
}
