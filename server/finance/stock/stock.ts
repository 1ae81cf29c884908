/*
 * Serves the read-only stock pages: the dashboard, the list by product and warehouse, and the
 * history of a single stock row. Each works from the stock records, has stateOf judge how full a
 * row is where that matters, and passes the rows through the helpers in shown before they go out.
 * Nothing here changes a quantity.
 */
import { product, round, sum } from '@/lib/amounts'
import { wantsJson } from '../../core/context'
import { today } from '../../core/days'
import { filtered, sentFilters } from '../../core/lists'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { MAY } from '../permissions'
import { adjustments, movements, products, stock, warehouses } from '../records'
import { listedStock, shownMovement, shownStock, stateOf } from './shown'

/** Those in use, and those that still hold something: it has to get out of there. */
export const warehouseChoices = () => {
  // Anything but zero counts as holding something, so a closed warehouse with a negative quantity
  // stays on offer until that is settled.
  const filled = new Set(stock.where(({ cantidad }) => cantidad !== 0).map(({ almacen_id }) => almacen_id))
  return warehouses
    .where(({ id, activo }) => activo || filled.has(id))
    .map(({ id, nombre, activo }) => ({ id, nombre, activo }))
}

const PENDING = ['borrador', 'confirmado']

export default [
  get('inventario.index', { path: '/inventario', permission: MAY.seeInventory }, () => {
    const rows = stock.all()
    // States and rows share their index, which the filter for low stock below relies on.
    const states = rows.map(stateOf)
    const low = rows.filter((_, at) => states[at] === 'bajo')
    const day = today()
    // A product in three warehouses counts once in total_productos, while the low and empty
    // figures count stock rows, one for each warehouse. Negative rows lower the valuation. The
    // latest movements are the last eight records, turned round so that the newest comes first.
    return page('finance/stock/InventoryDashboard', {
      estadisticas: {
        total_productos: new Set(
          rows.filter(({ cantidad }) => cantidad > 0).map(({ producto_id }) => producto_id),
        ).size,
        total_almacenes: warehouses.count({ activo: true }),
        productos_stock_bajo: low.length,
        productos_sin_stock: states.filter(state => state === 'sin_stock').length,
        valorizacion_total: round(
          sum(rows.map(({ cantidad, costo_promedio }) => product(cantidad, costo_promedio))),
        ),
        movimientos_hoy: movements.count(({ fecha, estado }) => fecha === day && estado !== 'cancelado'),
        movimientos_pendientes: movements.count(({ estado }) => PENDING.includes(estado)),
        ajustes_pendientes: adjustments.count(({ estado }) =>
          ['borrador', 'en_revision', 'aprobado'].includes(estado),
        ),
        ultimos_movimientos: movements.all().slice(-8).reverse().map(shownMovement),
        stock_bajo: low.slice(0, 8).map(shownStock),
      },
    })
  }),

  get('inventario.stock.index', { permission: [MAY.seeStock, MAY.writeStock] }, visit => {
    // A stock row knows its product only by id, so searching and sorting look the product up. Its
    // state isn't stored either and is worked out for each row when filtering.
    const rows = filtered(stock.all(), {
      search: [
        ({ producto_id }) => products.find(producto_id)?.nombre,
        ({ producto_id }) => products.find(producto_id)?.codigo,
        ({ producto_id }) => products.find(producto_id)?.codigo_barras,
      ],
      filters: ['almacen_id', { estado_stock: (row, state) => stateOf(row) === state }],
      sort: 'producto',
      sortable: { producto: ({ producto_id }) => products.find(producto_id)?.nombre },
    })
    // The page of a count asks for the rows of its warehouse.
    if (wantsJson(visit)) return { data: rows.map(shownStock) }
    return page('finance/stock/StockIndex', {
      stocks: rows.map(listedStock),
      almacenes: warehouseChoices(),
      filters: sentFilters(),
    })
  }),

  get(
    'inventario.stock.show',
    { path: '/inventario/stock/{stock}', permission: MAY.seeStock },
    ({ params }) => {
      const row = stock.findOrFail(params.stock)
      // A movement belongs to this row if the warehouse is at either end and the product is on at
      // least one line. Both are needed, as the same warehouse moves other goods too.
      const own = movements
        .where(
          ({ items, almacen_origen_id, almacen_destino_id }) =>
            [almacen_origen_id, almacen_destino_id].includes(row.almacen_id) &&
            items.some(({ producto_id }) => producto_id === row.producto_id),
        )
        .reverse()
      return page('finance/stock/StockShow', {
        stock: shownStock(row),
        movimientos: own.slice(0, 100).map(movement => {
          // The same product may stand on several lines of a movement, so they are added up. The
          // sign is seen from this warehouse: a transfer of 25 shows as -25 where it left and as
          // 25 where it arrived.
          const quantity = sum(
            movement.items
              .filter(({ producto_id }) => producto_id === row.producto_id)
              .map(({ cantidad }) => cantidad),
          )
          return {
            ...shownMovement(movement),
            cantidad: movement.almacen_origen_id === row.almacen_id ? -quantity : quantity,
          }
        }),
      })
    },
  ),
]
