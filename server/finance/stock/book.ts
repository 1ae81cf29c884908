import type { MovementLine, MovimientoInventario } from '@/finance/model/stock'
import { product, round, sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid } from '../../core/refusals'
import { transaction } from '../../core/transaction'
import { movements, products, stock, warehouses } from '../records'

type Entry = Omit<MovimientoInventario, 'id' | 'numero' | 'estado' | 'created_at'>

const rowOf = (producto_id: number, almacen_id: number) => stock.first({ producto_id, almacen_id })

const nextNumber = () => {
  const highest = movements
    .all()
    .reduce((most, { numero }) => Math.max(most, Number(numero.slice(4)) || 0), 0)
  return `MOV-${String(highest + 1).padStart(5, '0')}`
}

/** More comes in: the average cost is weighted by it, and starts anew where nothing was left. */
function add(line: MovementLine, almacen_id: number): void {
  const row = rowOf(line.producto_id, almacen_id)
  const before = Math.max(0, row?.cantidad ?? 0)
  const cost = line.costo_unitario ?? row?.costo_promedio ?? 0
  const worth = sum([product(before, row?.costo_promedio), product(line.cantidad, cost)])
  const costo_promedio = round(worth / sum([before, line.cantidad]), 4)
  const cantidad = sum([row?.cantidad, line.cantidad])
  if (row) stock.update(row.id, { cantidad, costo_promedio })
  else
    stock.create({
      producto_id: line.producto_id,
      almacen_id,
      cantidad,
      cantidad_reservada: 0,
      costo_promedio,
    })
}

function take(line: MovementLine, almacen_id: number): void {
  const row = rowOf(line.producto_id, almacen_id)
  if (row) stock.update(row.id, { cantidad: sum([row.cantidad, -line.cantidad]) })
  else
    stock.create({
      producto_id: line.producto_id,
      almacen_id,
      cantidad: -line.cantidad,
      cantidad_reservada: 0,
      costo_promedio: line.costo_unitario ?? 0,
    })
}

/** Every line that asks for more than there is, counted over all lines of its product. */
function shortages({ items, almacen_origen_id }: Entry): FieldErrors {
  const errors: FieldErrors = {}
  const asked = new Map<number, number>()
  for (const [index, { producto_id, cantidad }] of items.entries()) {
    const total = sum([asked.get(producto_id), cantidad])
    asked.set(producto_id, total)
    const held = rowOf(producto_id, almacen_origen_id!)?.cantidad ?? 0
    if (total > held) {
      const name = products.find(producto_id)?.nombre ?? 'este producto'
      errors[`items.${index}.cantidad`] =
        `Hay ${held} de ${name} en ${warehouses.find(almacen_origen_id)?.nombre}.`
    }
  }
  return errors
}

/** The only place where stock changes: all lines or none, with the movement that explains them. */
export function book(entry: Entry, { isCount = false } = {}): Saved<MovimientoInventario> {
  const { items, almacen_origen_id, almacen_destino_id } = entry
  return transaction(() => {
    // What a count didn't find is gone, whatever the books say.
    const errors = almacen_origen_id && !isCount ? shortages(entry) : {}
    if (Object.keys(errors).length > 0) throw invalid(errors)
    for (const line of items) {
      const cost = almacen_origen_id ? rowOf(line.producto_id, almacen_origen_id)?.costo_promedio : undefined
      if (almacen_origen_id) take(line, almacen_origen_id)
      // Goods keep what they cost when they change their warehouse.
      if (almacen_destino_id)
        add({ ...line, costo_unitario: cost ?? line.costo_unitario }, almacen_destino_id)
    }
    return movements.create({ ...entry, numero: nextNumber(), estado: 'completado' })
  })
}
