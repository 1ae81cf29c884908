import { type MovimientoInventario, movementKinds } from '@/finance/model/stock'
import { filtered, linked, sentFilters } from '../../core/lists'
import { type FieldErrors, invalid } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import {
  date,
  idOf,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rule,
  required,
  validate,
} from '../../core/validation'
import { MAY } from '../permissions'
import { movements, products, warehouses } from '../records'
import { book } from '../stock/book'
import { shownMovement, withProducts } from '../stock/shown'
import { warehouseChoices } from '../stock/stock'

const MOST_LINES = 1000
const MOST = 999_999_999

const quantity: Rule<number> = {
  read: number.read,
  check: value =>
    (!((value as number) > 0) && 'La cantidad debe ser mayor que 0.') ||
    ((value as number) > MOST && 'La cantidad es demasiado grande.'),
}

const KINDS = ['entrada', 'salida', 'transferencia'] as const
type Kind = (typeof KINDS)[number]
const kindOf = (sent: unknown): Kind => KINDS.find(kind => kind === sent) ?? 'entrada'

const productChoices = () =>
  products
    .where(({ tipo }) => tipo !== 'servicio')
    .map(({ id, codigo, codigo_barras, nombre, precio_unitario, precio_compra }) => ({
      id,
      codigo,
      codigo_barras: codigo_barras ?? null,
      nombre,
      precio_unitario: precio_unitario ?? null,
      precio_compra: precio_compra ?? null,
    }))

/** Goods come from somewhere, go somewhere, or both. */
function checkedWarehouses(kind: Kind, from: number | null, to: number | null) {
  const errors: FieldErrors = {}
  if (kind !== 'entrada' && !from) errors.almacen_origen_id = 'Elige de qué almacén sale.'
  if (kind !== 'salida' && !to) errors.almacen_destino_id = 'Elige a qué almacén llega.'
  if (kind === 'transferencia' && from && from === to)
    errors.almacen_destino_id = 'Elige un almacén distinto al de origen.'
  if (Object.keys(errors).length > 0) throw invalid(errors)
  return {
    almacen_origen_id: kind === 'entrada' ? null : from,
    almacen_destino_id: kind === 'salida' ? null : to,
  }
}

export default [
  get('inventario.movimientos.index', { permission: MAY.seeMovements }, () => {
    const rows = filtered<MovimientoInventario & { id: number }>(movements.all(), {
      search: ['numero', 'motivo'],
      filters: [
        'tipo',
        'estado',
        {
          almacen_id: ({ almacen_origen_id, almacen_destino_id }, id) =>
            [almacen_origen_id, almacen_destino_id].includes(Number(id)),
        },
      ],
      sort: '-id',
    })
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
      productos: productChoices(),
      almacenes: warehouseChoices(),
    }),
  ),

  post('inventario.movimientos.store', { permission: MAY.writeStock }, ({ user }) => {
    const sent = validate(
      {
        tipo: [required, oneOf(...KINDS)],
        fecha: [required, date],
        almacen_origen_id: [optional, idOf(warehouses)],
        almacen_destino_id: [optional, idOf(warehouses)],
        motivo: [optional, max(500)],
        'items.*.producto_id': [required, idOf(products)],
        'items.*.cantidad': [required, quantity],
        'items.*.costo_unitario': [optional, number, min(0)],
      },
      { labels: { 'items.*.producto_id': 'producto', 'items.*.costo_unitario': 'costo' } },
    )
    if (!sent.items?.length) throw invalid({ items: 'Agrega al menos un producto.' })
    if (sent.items.length > MOST_LINES)
      throw invalid({ items: `Un movimiento lleva ${MOST_LINES} líneas a lo más.` })
    const movement = book({
      tipo: sent.tipo,
      fecha: sent.fecha.slice(0, 10),
      motivo: sent.motivo ?? null,
      ...checkedWarehouses(sent.tipo, sent.almacen_origen_id ?? null, sent.almacen_destino_id ?? null),
      items: sent.items,
      creador_id: user.id,
    })
    return redirect('inventario.movimientos.show', { movimiento: movement.id }).with({
      success: `${movementKinds.label(movement.tipo)} ${movement.numero} registrada`,
    })
  }),

  get(
    'inventario.movimientos.show',
    { path: '/inventario/movimientos/{movimiento}', permission: MAY.seeMovements },
    ({ params }) => {
      const movement = movements.findOrFail(params.movimiento)
      return page('finance/movements/MovimientoShow', {
        movimiento: { ...shownMovement(movement), items: withProducts(movement.items) },
      })
    },
  ),
]
