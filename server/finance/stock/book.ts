import { isDeepStrictEqual } from 'node:util'
import type { MovementLine, MovimientoInventario, StockItem } from '@/finance/model/stock'
import { product, round, sum } from '@/lib/amounts'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { transaction } from '../../core/transaction'
import { movements, products, stock, warehouses } from '../records'

type Movement = Saved<MovimientoInventario>
export type Entry = Omit<MovimientoInventario, 'id' | 'numero' | 'estado'>

type Held = Pick<StockItem, 'cantidad' | 'costo_promedio'>
/** What a line does to the stock of its product in one warehouse. Without a cost it leaves the average as it is. */
type Step = { cantidad: number; costo?: number | null }

const NOTHING: Held = { cantidad: 0, costo_promedio: 0 }
const DECIMALS = 6

/** What comes in weighs into the average cost, and begins it anew where nothing was left. */
function after({ cantidad, costo_promedio }: Held, { cantidad: more, costo = null }: Step): Held {
  const total = sum([cantidad, more])
  if (more <= 0 || costo === null) return { cantidad: total, costo_promedio }
  const before = Math.max(0, cantidad)
  const worth = sum([product(before, costo_promedio), product(more, costo)])
  return { cantidad: total, costo_promedio: round(worth / sum([before, more]), DECIMALS) }
}

/** The way back. What the average was before it began anew nobody knows, and nothing depends on it. */
function before({ cantidad, costo_promedio }: Held, { cantidad: more, costo = null }: Step): Held {
  const rest = sum([cantidad, -more])
  if (more <= 0 || costo === null || rest <= 0) return { cantidad: rest, costo_promedio }
  const worth = sum([product(cantidad, costo_promedio), -product(more, costo)])
  return { cantidad: rest, costo_promedio: Math.max(0, round(worth / rest, DECIMALS)) }
}

const placeOf = (producto_id: number, almacen_id: number) => `${producto_id} ${almacen_id}`

/** By place: a product in a warehouse. */
function stepsOf(moved: readonly Entry[]): Map<string, Step[]> {
  const steps = new Map<string, Step[]>()
  const note = (producto_id: number, almacen_id: number | null | undefined, step: Step) => {
    if (!almacen_id) return
    const place = placeOf(producto_id, almacen_id)
    const known = steps.get(place)
    if (known) known.push(step)
    else steps.set(place, [step])
  }
  for (const { items, almacen_origen_id, almacen_destino_id } of moved)
    for (const { producto_id, cantidad, costo_unitario } of items) {
      note(producto_id, almacen_origen_id, { cantidad: -cantidad })
      note(producto_id, almacen_destino_id, { cantidad, costo: costo_unitario })
    }
  return steps
}

const rowsByPlace = () =>
  new Map(stock.all().map(row => [placeOf(row.producto_id, row.almacen_id), row] as const))

type Shortage = { producto_id: number; almacen_id: number; cantidad: number }

/**
 * Puts one movement in the place of another, as if it had been booked then: what came later weighs in anew, so that
 * quantity and average cost are those of now. Tells what would be missing.
 */
function settle(former: Movement | undefined, next: Entry | undefined): Shortage[] {
  const old = stepsOf(former ? [former] : [])
  const fresh = stepsOf(next ? [next] : [])
  const isLater = ({ id, estado }: MovimientoInventario) => id > former!.id && estado === 'completado'
  const later = stepsOf(former ? movements.where(isLater) : [])
  const rows = rowsByPlace()
  const missing: Shortage[] = []
  for (const place of new Set([...old.keys(), ...fresh.keys()])) {
    const at = (steps: Map<string, Step[]>) => steps.get(place) ?? []
    if (isDeepStrictEqual(at(old), at(fresh))) continue
    const [producto_id = 0, almacen_id = 0] = place.split(' ').map(Number)
    if (!warehouses.find(almacen_id)) throw refused('Su almacén ya no existe, ni el stock que tenía.')
    const row = rows.get(place)
    const then = [...at(old), ...at(later)].reduceRight(before, row ?? NOTHING)
    const now = [...at(fresh), ...at(later)].reduce(after, then)
    if (now.cantidad < Math.min(0, row?.cantidad ?? 0))
      missing.push({ producto_id, almacen_id, cantidad: -now.cantidad })
    if (row) stock.update(row.id, now)
    else stock.create({ producto_id, almacen_id, cantidad_reservada: 0, ...now })
  }
  return missing
}

/** Nobody takes out more than there is, counted over all lines of a product. */
function refuseShortages(missing: readonly Shortage[], next?: Entry): void {
  const errors: FieldErrors = {}
  for (const { producto_id, almacen_id, cantidad } of missing) {
    const name = products.find(producto_id)?.nombre ?? 'Un producto'
    const place = warehouses.find(almacen_id)?.nombre
    const own = next?.items.filter(line => line.producto_id === producto_id) ?? []
    const line = next ? next.items.findLastIndex(line => line.producto_id === producto_id) : -1
    if (line < 0) throw refused(`${name} ya salió de ${place}: faltarían ${cantidad}.`)
    const asked = sum(own.map(line => line.cantidad))
    errors[`items.${line}.cantidad`] =
      almacen_id === next!.almacen_origen_id
        ? `Hay ${sum([asked, -cantidad])} de ${name} en ${place}.`
        : `Llegaron al menos ${sum([asked, cantidad])} de ${name}: ya salieron de ${place}.`
  }
  if (Object.keys(errors).length > 0) throw invalid(errors)
}

/** Goods keep what they cost when they change their warehouse. */
function carried({ items, almacen_origen_id, almacen_destino_id }: Entry, former?: Movement): MovementLine[] {
  if (!almacen_origen_id || !almacen_destino_id) return items
  const rows = rowsByPlace()
  const known = new Map(former?.items.map(line => [line.producto_id, line.costo_unitario]))
  return items.map(line => {
    const cost = rows.get(placeOf(line.producto_id, almacen_origen_id))?.costo_promedio
    return { ...line, costo_unitario: known.get(line.producto_id) ?? cost ?? line.costo_unitario }
  })
}

const nextNumber = () => {
  const highest = movements
    .all()
    .reduce((most, { numero }) => Math.max(most, Number(numero.slice(4)) || 0), 0)
  return `MOV-${String(highest + 1).padStart(5, '0')}`
}

// Stock changes in the three functions below and nowhere else: all lines or none, with the movement that explains them.

export function book(entry: Entry, { isCount = false } = {}): Movement {
  return transaction(() => {
    const next = { ...entry, items: carried(entry) }
    const missing = settle(undefined, next)
    // What a count didn't find is gone, whatever the books say.
    if (!isCount) refuseShortages(missing, next)
    return movements.create({ ...next, numero: nextNumber(), estado: 'completado' })
  })
}

/** A delivery that was written down wrong. */
export function correct(movement: Movement, entry: Partial<Entry>): Movement {
  return transaction(() => {
    const changed = { ...movement, ...entry }
    const next = { ...changed, items: carried(changed, movement) }
    refuseShortages(settle(movement, next), next)
    return movements.update(movement.id, { ...entry, items: next.items })
  })
}

/** One that never happened. */
export function takeBack(movement: Movement, motivo_anulacion: string): Movement {
  return transaction(() => {
    refuseShortages(settle(movement, undefined))
    return movements.update(movement.id, { estado: 'cancelado', motivo_anulacion })
  })
}
