import { adjustmentReasons } from '@/finance/model/stock'
import { sum } from '@/lib/amounts'
import { filtered, sentFilters } from '../../core/lists'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { date, idOf, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { adjustments, products, stock, warehouses } from '../records'
import { book } from '../stock/book'
import { shownAdjustment, withProducts } from '../stock/shown'
import { warehouseChoices } from '../stock/stock'

const MOST_LINES = 1000
const REASONS = adjustmentReasons.options.map(({ value }) => value)
const on = (name: string) => ({
  path: `/inventario/ajustes/{ajuste}/${name}`,
  permission: MAY.applyAdjustments,
})

const nextNumber = () => {
  const highest = adjustments
    .all()
    .reduce((most, { numero }) => Math.max(most, Number(numero.slice(4)) || 0), 0)
  return `AJU-${String(highest + 1).padStart(5, '0')}`
}

const isOpen = ({ estado }: { estado: string }) => ['borrador', 'en_revision', 'aprobado'].includes(estado)

export default [
  get('inventario.ajustes.index', { permission: MAY.seeAdjustments }, () => {
    const rows = filtered(adjustments.all(), {
      search: ['numero', 'descripcion'],
      filters: ['tipo', 'estado', 'almacen_id'],
      sort: '-id',
    })
    return page('finance/adjustments/AjustesIndex', {
      ajustes: rows.map(shownAdjustment),
      almacenes: warehouseChoices(),
      filters: sentFilters(),
    })
  }),

  get('inventario.ajustes.create', { permission: MAY.writeStock }, () =>
    page('finance/adjustments/StockAdjustmentCreate', { almacenes: warehouseChoices() }),
  ),

  post('inventario.ajustes.store', { permission: MAY.writeStock }, ({ user }) => {
    const { items, ...sent } = validate(
      {
        almacen_id: [required, idOf(warehouses)],
        tipo: [required, oneOf(...REASONS)],
        fecha: [required, date],
        descripcion: [optional, max(500)],
        'items.*.producto_id': [required, idOf(products)],
        'items.*.cantidad_sistema': [required, number],
        'items.*.cantidad_contada': [optional, number, min(0)],
        'items.*.costo_unitario': [optional, number, min(0)],
      },
      { labels: { almacen_id: 'almacén', 'items.*.producto_id': 'producto' } },
    )
    if (!items?.length) throw invalid({ items: 'Agrega al menos un producto.' })
    if (items.length > MOST_LINES) throw invalid({ items: `Un ajuste lleva ${MOST_LINES} líneas a lo más.` })
    const errors: FieldErrors = {}
    const seen = new Set<number>()
    const lines = items.map((line, index) => {
      const at = `items.${index}.producto_id`
      const held = stock.first({ producto_id: line.producto_id, almacen_id: sent.almacen_id })?.cantidad ?? 0
      if (seen.has(line.producto_id)) errors[at] = 'Este producto ya está en otra línea.'
      else if (line.cantidad_contada === null || line.cantidad_contada === undefined)
        errors[at] = 'Falta contar este producto.'
      // It was booked while somebody counted: the difference would be taken off twice.
      else if (held !== line.cantidad_sistema)
        errors[at] = `Mientras contabas, el stock cambió: ahora hay ${held}. Revisa la diferencia.`
      seen.add(line.producto_id)
      return {
        ...line,
        cantidad_contada: line.cantidad_contada ?? 0,
        costo_unitario: line.costo_unitario ?? null,
      }
    })
    if (Object.keys(errors).length > 0) throw invalid(errors)
    const adjustment = adjustments.create({
      ...sent,
      fecha: sent.fecha.slice(0, 10),
      descripcion: sent.descripcion ?? null,
      numero: nextNumber(),
      estado: 'en_revision',
      items: lines,
      creador_id: user.id,
    })
    return redirect('inventario.ajustes.show', { ajuste: adjustment.id }).with({
      success: `Ajuste ${adjustment.numero} guardado: queda en revisión.`,
    })
  }),

  get(
    'inventario.ajustes.show',
    { path: '/inventario/ajustes/{ajuste}', permission: MAY.seeAdjustments },
    ({ params, user }) => {
      const adjustment = adjustments.findOrFail(params.ajuste)
      return page('finance/adjustments/AjusteShow', {
        ajuste: { ...shownAdjustment(adjustment), items: withProducts(adjustment.items) },
        canApply: isOpen(adjustment) && permissionsOf(user).includes(MAY.applyAdjustments),
      })
    },
  ),

  post('inventario.ajustes.aplicar', on('aplicar'), ({ params, user }) => {
    const adjustment = adjustments.findOrFail(params.ajuste)
    if (!isOpen(adjustment)) throw refused('Este ajuste ya se aplicó o se rechazó.')
    const differences = adjustment.items.map(line => ({
      producto_id: line.producto_id,
      costo_unitario: line.costo_unitario,
      cantidad: sum([line.cantidad_contada, -line.cantidad_sistema]),
    }))
    transaction(() => {
      const entry = (isMore: boolean) => {
        const items = differences
          .filter(({ cantidad }) => (isMore ? cantidad > 0 : cantidad < 0))
          .map(line => ({ ...line, cantidad: Math.abs(line.cantidad) }))
        if (items.length === 0) return
        book(
          {
            tipo: isMore ? 'ajuste_positivo' : 'ajuste_negativo',
            fecha: adjustment.fecha,
            motivo: `Ajuste ${adjustment.numero}`,
            almacen_origen_id: isMore ? null : adjustment.almacen_id,
            almacen_destino_id: isMore ? adjustment.almacen_id : null,
            items,
            creador_id: user.id,
          },
          { isCount: true },
        )
      }
      entry(true)
      entry(false)
      adjustments.update(adjustment.id, { estado: 'aplicado' })
    })
    return back().with({ success: `Ajuste ${adjustment.numero} aplicado al stock` })
  }),

  post('inventario.ajustes.rechazar', on('rechazar'), ({ params }) => {
    const adjustment = adjustments.findOrFail(params.ajuste)
    if (!isOpen(adjustment)) throw refused('Este ajuste ya se aplicó o se rechazó.')
    const { motivo } = validate({ motivo: [required, max(500)] })
    adjustments.update(adjustment.id, { estado: 'rechazado', motivo_rechazo: motivo })
    return back().with({ success: `Ajuste ${adjustment.numero} rechazado` })
  }),
]
