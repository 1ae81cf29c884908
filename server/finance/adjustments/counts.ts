import type { AjusteInventario, CountLine, MovimientoInventario } from '@/finance/model/stock'
import { sum } from '@/lib/amounts'
import { nowIso } from '../../core/clock'
import type { Saved } from '../../core/records'
import { transaction } from '../../core/transaction'
import { adjustments, movements } from '../records'
import { book, takeBack } from '../stock/book'

type Count = Saved<AjusteInventario>

const countedAt = ({ contado_el, created_at }: Count) => contado_el ?? created_at
const isNewer = (one: Count, other: Count) =>
  countedAt(one) === countedAt(other) ? one.id > other.id : countedAt(one) > countedAt(other)

const lineOf = ({ items }: Count, producto_id: number) => items.find(line => line.producto_id === producto_id)

/** The counts of a warehouse that hold, the newest last. */
const appliedIn = (almacen_id: number) =>
  adjustments.where({ almacen_id, estado: 'aplicado' }).sort((one, other) => (isNewer(one, other) ? 1 : -1))
const appliedBeside = (count: Count) => appliedIn(count.almacen_id).filter(({ id }) => id !== count.id)

/** What a count has done to the stock of a product, and until when that held. */
type Effect = { by: number; cantidad: number; since: string; until?: string }

/** By product. `ending` is about to be taken back. */
function effectsIn(almacen_id: number, ending?: number): Map<number, Effect[]> {
  const effects = new Map<number, Effect[]>()
  for (const { ajuste_id, almacen_origen_id, almacen_destino_id, items, ...movement } of movements.all()) {
    if (!ajuste_id || ![almacen_origen_id, almacen_destino_id].includes(almacen_id)) continue
    const ended = movement.estado === 'cancelado' ? movement.updated_at : undefined
    for (const { producto_id, cantidad } of items) {
      const known = effects.get(producto_id) ?? []
      known.push({
        by: ajuste_id,
        cantidad: almacen_destino_id === almacen_id ? cantidad : -cantidad,
        since: movement.created_at,
        until: ended ?? (ajuste_id === ending ? nowIso() : undefined),
      })
      effects.set(producto_id, known)
    }
  }
  return effects
}

/** What other counts have changed since this one, or taken back: its difference was reckoned with the stock of then. */
function changedSince(count: Count, effects: readonly Effect[] = []) {
  const then = countedAt(count)
  return effects.flatMap(({ by, cantidad, since, until }) => {
    const held = since <= then && !(until && until <= then)
    const holds = !until
    return by === count.id || held === holds ? [] : { by, cantidad: holds ? cantidad : -cantidad }
  })
}

const differenceOf = (line: CountLine, changed: readonly { cantidad: number }[]) =>
  sum([line.cantidad_contada, -line.cantidad_sistema, ...changed.map(({ cantidad }) => -cantidad)])

/** `otro`: the number of the count that has changed the same product since. */
export type Change = { producto_id: number; cantidad: number; otro?: string }

/**
 * By how much each line would change the stock now. Two people may have counted the same shelf: what one count has put
 * right isn't put right again by the other, and the newer one holds.
 */
export function changesOf(count: Count): Change[] {
  const others = appliedBeside(count)
  const effects = effectsIn(count.almacen_id)
  return count.items.map(line => {
    const { producto_id } = line
    const newer = others.findLast(other => isNewer(other, count) && lineOf(other, producto_id))
    if (newer) return { producto_id, cantidad: 0, otro: newer.numero }
    const changed = changedSince(count, effects.get(producto_id))
    const last = changed.at(-1)
    return {
      producto_id,
      cantidad: differenceOf(line, changed),
      otro: last && adjustments.find(last.by)?.numero,
    }
  })
}

/** Books what lines change, more and less apart. Gives the lines with what they have cost. */
function bookChanges(count: Count, lines: readonly CountLine[], motivo: string, creador_id: number) {
  const costs = new Map<number, number | null | undefined>()
  for (const isMore of [true, false]) {
    const items = lines
      .filter(({ aplicado = 0 }) => (isMore ? aplicado > 0 : aplicado < 0))
      .map(({ producto_id, costo_unitario, aplicado = 0 }) => ({
        producto_id,
        costo_unitario,
        cantidad: Math.abs(aplicado),
      }))
    if (items.length === 0) continue
    const entry = {
      tipo: isMore ? 'ajuste_positivo' : 'ajuste_negativo',
      fecha: count.fecha,
      motivo,
      almacen_origen_id: isMore ? null : count.almacen_id,
      almacen_destino_id: isMore ? count.almacen_id : null,
      items,
      creador_id,
      ajuste_id: count.id,
    }
    for (const line of book(entry, { isCount: true }).items) costs.set(line.producto_id, line.costo_unitario)
  }
  return lines.map(line => ({ ...line, costo_unitario: costs.get(line.producto_id) ?? line.costo_unitario }))
}

/** Books the differences, not the totals: goods may have come and gone since the count. */
export function apply(count: Count, revisor_id: number): void {
  const changes = changesOf(count)
  const lines = count.items.map((line, index) => ({ ...line, aplicado: changes[index]!.cantidad }))
  transaction(() => {
    const items = bookChanges(count, lines, `Ajuste ${count.numero}`, revisor_id)
    adjustments.update(count.id, { estado: 'aplicado', aplicado_el: nowIso(), revisor_id, items })
  })
}

type Due = Map<Count, CountLine[]>

/** What the newest of these counts lacks, so that the stock of such goods is what was counted there. */
function lackingIn(applied: readonly Count[], goods: Iterable<number>, effects: Map<number, Effect[]>): Due {
  const due: Due = new Map()
  for (const producto_id of new Set(goods)) {
    const holder = applied.findLast(count => lineOf(count, producto_id))
    if (!holder) continue
    const line = lineOf(holder, producto_id)!
    const own = (effects.get(producto_id) ?? []).filter(({ by, until }) => by === holder.id && !until)
    const aplicado = sum([
      differenceOf(line, changedSince(holder, effects.get(producto_id))),
      ...own.map(({ cantidad }) => -cantidad),
    ])
    if (aplicado !== 0) due.set(holder, [...(due.get(holder) ?? []), { ...line, aplicado }])
  }
  return due
}

function bookDue(due: Due, reason: string, revisor_id: number): void {
  for (const [holder, lines] of due) {
    bookChanges(holder, lines, `Ajuste ${holder.numero}, ${reason}`, revisor_id)
    const more = new Map(lines.map(({ producto_id, aplicado = 0 }) => [producto_id, aplicado]))
    adjustments.update(holder.id, {
      items: holder.items.map(line => ({
        ...line,
        aplicado: sum([line.aplicado ?? 0, more.get(line.producto_id) ?? 0]),
      })),
    })
  }
}

/**
 * An applied count that was wrong: the stock is again what it would be without it. Of goods that another count holds, that
 * is what was counted there: its difference was reckoned with this one.
 */
export function undo(count: Count, motivo: string, revisor_id: number): void {
  const goods = count.items.map(({ producto_id }) => producto_id)
  transaction(() => {
    const effects = effectsIn(count.almacen_id, count.id)
    // First: what is taken back may have left by now.
    bookDue(lackingIn(appliedBeside(count), goods, effects), `sin ${count.numero}`, revisor_id)
    for (const movement of movements.where({ ajuste_id: count.id, estado: 'completado' }))
      takeBack(movement, motivo)
    const items = count.items.map(({ aplicado: _, ...line }) => line)
    adjustments.update(count.id, {
      estado: 'rechazado',
      motivo_rechazo: motivo,
      aplicado_el: null,
      revisor_id,
      items,
    })
  })
}

type Moved = Pick<MovimientoInventario, 'almacen_origen_id' | 'almacen_destino_id' | 'items'>

/** By how much a movement changes the stock of each product in a warehouse. */
function effectOf(moved: Moved | undefined, almacen_id: number): Map<number, number> {
  const effect = new Map<number, number>()
  for (const { producto_id, cantidad } of moved?.items ?? []) {
    const into = moved!.almacen_destino_id === almacen_id ? cantidad : 0
    const out = moved!.almacen_origen_id === almacen_id ? cantidad : 0
    effect.set(producto_id, sum([effect.get(producto_id) ?? 0, into, -out]))
  }
  return effect
}

/**
 * The last count that may have found already what somebody writes down only now, for a day before it. Nobody but whoever was
 * there knows: the day may be the one on the supplier's paper.
 */
export function countedSince({ fecha, items, ...moved }: Moved & { fecha: string }) {
  const goods = new Set(items.map(({ producto_id }) => producto_id))
  const places = [moved.almacen_origen_id, moved.almacen_destino_id]
  return adjustments
    .where(({ tipo, estado }) => tipo === 'conteo_fisico' && estado !== 'rechazado')
    .filter(count => count.fecha > fecha && places.includes(count.almacen_id))
    .filter(count => count.items.some(({ producto_id }) => goods.has(producto_id)))
    .at(-1)
}

/**
 * Before a movement is put right or taken back: what was counted since was compared with a stock that wasn't so. The shelf
 * holds what was counted all the same. Without this, a wrong delivery that a count has found would be put right twice.
 */
export function compareAnew(movement: Saved<MovimientoInventario>, next: Moved | undefined, user: number) {
  const places = [movement, next].flatMap(one => [one?.almacen_origen_id, one?.almacen_destino_id])
  for (const almacen_id of new Set(places)) {
    if (!almacen_id) continue
    const [before, after] = [effectOf(movement, almacen_id), effectOf(next, almacen_id)]
    const more = (producto_id: number) => sum([after.get(producto_id) ?? 0, -(before.get(producto_id) ?? 0)])
    const goods = [...before.keys(), ...after.keys()].filter(more)
    const later = adjustments.where({ almacen_id }).filter(count => countedAt(count) > movement.created_at)
    for (const count of later.filter(count => goods.some(id => lineOf(count, id))))
      adjustments.update(count.id, {
        items: count.items.map(line => ({
          ...line,
          cantidad_sistema: sum([
            line.cantidad_sistema,
            goods.includes(line.producto_id) ? more(line.producto_id) : 0,
          ]),
        })),
      })
    const applied = appliedIn(almacen_id)
    bookDue(lackingIn(applied, goods, effectsIn(almacen_id)), `con ${movement.numero} corregido`, user)
  }
}
