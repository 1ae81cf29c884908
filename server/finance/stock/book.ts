import { isDeepStrictEqual } from 'node:util'
import type { MovementLine, MovimientoInventario, StockItem } from '@/finance/model/stock'
import { product, round, sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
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

const placeOf = (producto_id: number, almacen_id: number) => `${producto_id} ${almacen_id}`
const isTransfer = ({ almacen_origen_id, almacen_destino_id }: Entry) =>
  Boolean(almacen_origen_id && almacen_destino_id)

/** Without a cost of their own, goods leave the average as it is, also where that is put right later. */
const ownCost = ({ costo_unitario, es_del_stock }: MovementLine) =>
  es_del_stock ? null : (costo_unitario ?? null)

/** What a movement does, by place: a product in a warehouse. */
function stepsOf(moved: Entry | undefined): Map<string, Step[]> {
  const steps = new Map<string, Step[]>()
  if (!moved) return steps
  const note = (producto_id: number, almacen_id: number | null | undefined, step: Step) => {
    if (!almacen_id) return
    const place = placeOf(producto_id, almacen_id)
    const known = steps.get(place)
    if (known) known.push(step)
    else steps.set(place, [step])
  }
  for (const line of moved.items) {
    const { producto_id, cantidad } = line
    note(producto_id, moved.almacen_origen_id, { cantidad: -cantidad })
    note(producto_id, moved.almacen_destino_id, { cantidad, costo: ownCost(line) })
  }
  return steps
}

const rowsByPlace = () =>
  new Map(stock.all().map(row => [placeOf(row.producto_id, row.almacen_id), row] as const))

type Shortage = { producto_id: number; almacen_id: number; cantidad: number }
type Settled = { missing: Shortage[]; items: MovementLine[] }

/** Less than this is what divisions leave behind. */
const CRUMB = 0.005

/**
 * Puts one movement in the place of another, as if it had been booked then: what came later weighs in anew, so that
 * quantity and average cost are those of now. What leaves a warehouse costs what it cost there, whoever typed something
 * else. Tells what would be missing, and the lines with their costs.
 */
function settle(former: Movement | undefined, next: Entry | undefined): Settled {
  const old = stepsOf(former)
  const booked = former
    ? movements.where(({ id, estado }) => id !== former.id && estado === 'completado')
    : []
  const later = booked.filter(({ id }) => id > former!.id)
  const earlierSteps = booked.slice(0, booked.length - later.length).map(stepsOf)
  const laterSteps = later.map(stepsOf)
  const rows = rowsByPlace()
  /** How a place stood before one of the later movements; before all of them, without the former one, at -1. */
  const heldBefore = (place: string, index: number): Held => {
    const row = rows.get(place) ?? NOTHING
    if (!former) return row
    const stepsAt = (steps: Map<string, Step[]>[]) => steps.flatMap(one => one.get(place) ?? [])
    const past = stepsAt(index < 0 ? earlierSteps : [...earlierSteps, old, ...laterSteps.slice(0, index)])
    const since = stepsAt(index < 0 ? [old, ...laterSteps] : laterSteps.slice(index))
    // What no movement explains lay there from the start.
    const cantidad = sum([row.cantidad, ...[...past, ...since].map(step => -step.cantidad)])
    return past.reduce(after, { cantidad, costo_promedio: cantidad ? row.costo_promedio : 0 })
  }

  /** Places whose stock is worked out anew, as they stand in the course of it. */
  const held = new Map<string, Held>()
  /** Goods that had left before they were written down when somebody counted: owed still, and not missing anew. */
  const owed = new Map<string, number>()
  const fresh = stepsOf(next)
  const isCarried = former && next && isTransfer(former) && isTransfer(next)
  const compared = (steps: Step[] = []) => (isCarried ? steps.map(({ cantidad }) => cantidad) : steps)
  for (const place of new Set([...old.keys(), ...fresh.keys()]))
    if (!isDeepStrictEqual(compared(old.get(place)), compared(fresh.get(place)))) {
      const before = heldBefore(place, -1)
      held.set(place, before)
      if (former?.ajuste_id) owed.set(place, before.cantidad)
    }

  const replay = (moved: Entry, index: number) =>
    moved.items.map(line => {
      const { producto_id, cantidad } = line
      const [from, to] = [moved.almacen_origen_id, moved.almacen_destino_id].map(almacen_id =>
        almacen_id ? placeOf(producto_id, almacen_id) : '',
      ) as [string, string]
      const origin = held.get(from)
      const known = ownCost(line)
      const isNews = origin && !(Math.abs(origin.costo_promedio - (known ?? Number.NaN)) < CRUMB)
      const costo = isNews ? origin.costo_promedio : known
      if (isNews && to && !held.has(to)) held.set(to, heldBefore(to, index))
      const target = held.get(to)
      if (origin) held.set(from, after(origin, { cantidad: -cantidad }))
      if (target) held.set(to, after(target, { cantidad, costo }))
      if (line.es_del_stock && target && target.costo_promedio !== line.costo_unitario)
        return { ...line, costo_unitario: target.costo_promedio }
      return isNews ? { ...line, costo_unitario: costo } : line
    })
  const items = next ? replay(next, -1) : []
  for (const [index, movement] of later.entries()) {
    const lines = held.size ? replay(movement, index) : movement.items
    if (lines.some((line, at) => line !== movement.items[at])) movements.update(movement.id, { items: lines })
  }

  const missing: Shortage[] = []
  for (const [place, now] of held) {
    const [producto_id = 0, almacen_id = 0] = place.split(' ').map(Number)
    const row = rows.get(place)
    if (!warehouses.find(almacen_id)) {
      // It went with its stock: nothing is left there to be worth more or less.
      if (!old.has(place) && !fresh.has(place)) continue
      throw refused('Su almacén ya no existe, ni el stock que tenía.')
    }
    if (now.cantidad < Math.min(0, row?.cantidad ?? 0, owed.get(place) ?? 0))
      missing.push({ producto_id, almacen_id, cantidad: -now.cantidad })
    if (row) stock.update(row.id, now)
    else stock.create({ producto_id, almacen_id, cantidad_reservada: 0, ...now })
  }
  return { missing, items }
}

const inWords = (quantity: number) => formatNumber(quantity, '0', [0, 3])

/** Nobody takes out more than there is, counted over all lines of a product. */
function refuseShortages(missing: readonly Shortage[], next?: Entry): void {
  const errors: FieldErrors = {}
  for (const { producto_id, almacen_id, cantidad } of missing) {
    const name = products.find(producto_id)?.nombre ?? 'Un producto'
    const place = warehouses.find(almacen_id)?.nombre
    const own = next?.items.filter(line => line.producto_id === producto_id) ?? []
    const line = next ? next.items.findLastIndex(line => line.producto_id === producto_id) : -1
    if (line < 0) throw refused(`${name} ya salió de ${place}: faltarían ${inWords(cantidad)}.`)
    const asked = sum(own.map(line => line.cantidad))
    errors[`items.${line}.cantidad`] =
      almacen_id === next!.almacen_origen_id
        ? `Hay ${inWords(sum([asked, -cantidad]))} de ${name} en ${place}.`
        : `Llegaron al menos ${inWords(sum([asked, cantidad]))} de ${name}: ya salieron de ${place}.`
  }
  if (Object.keys(errors).length > 0) throw invalid(errors)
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
    const { missing, items } = settle(undefined, entry)
    // What a count didn't find is gone, whatever the books say.
    if (!isCount) refuseShortages(missing, entry)
    return movements.create({ ...entry, items, numero: nextNumber(), estado: 'completado' })
  })
}

/** A delivery that was written down wrong. */
export function correct(movement: Movement, entry: Partial<Entry>): Movement {
  return transaction(() => {
    const next = { ...movement, ...entry }
    if (movement.almacen_origen_id && next.almacen_origen_id) {
      const known = new Map(movement.items.map(line => [line.producto_id, line.costo_unitario]))
      next.items = next.items.map(line => ({
        ...line,
        costo_unitario: known.get(line.producto_id) ?? line.costo_unitario,
      }))
    }
    const { missing, items } = settle(movement, next)
    refuseShortages(missing, next)
    return movements.update(movement.id, { ...entry, items })
  })
}

/** One that never happened. */
export function takeBack(movement: Movement, motivo_anulacion: string): Movement {
  return transaction(() => {
    refuseShortages(settle(movement, undefined).missing)
    return movements.update(movement.id, { estado: 'cancelado', motivo_anulacion })
  })
}
