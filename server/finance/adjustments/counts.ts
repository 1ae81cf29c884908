import type { AjusteInventario, CountLine } from '@/finance/model/stock'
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

/** The other counts of a warehouse that hold, the newest last. */
const appliedBeside = (count: Count) =>
  adjustments
    .where(
      ({ id, almacen_id, estado }) =>
        id !== count.id && almacen_id === count.almacen_id && estado === 'aplicado',
    )
    .sort((one, other) => (isNewer(one, other) ? 1 : -1))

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

/**
 * An applied count that was wrong: the stock is again what it would be without it. Of goods that another count holds, that
 * is what was counted there: its difference was reckoned with this one.
 */
export function undo(count: Count, motivo: string, revisor_id: number): void {
  const effects = effectsIn(count.almacen_id, count.id)
  const others = appliedBeside(count)
  const due = new Map<Count, CountLine[]>()
  for (const { producto_id } of count.items) {
    const holder = others.findLast(other => lineOf(other, producto_id))
    if (!holder) continue
    const line = lineOf(holder, producto_id)!
    const own = (effects.get(producto_id) ?? []).filter(({ by, until }) => by === holder.id && !until)
    const aplicado = sum([
      differenceOf(line, changedSince(holder, effects.get(producto_id))),
      ...own.map(({ cantidad }) => -cantidad),
    ])
    if (aplicado !== 0) due.set(holder, [...(due.get(holder) ?? []), { ...line, aplicado }])
  }
  transaction(() => {
    // First: what is taken back may have left by now.
    for (const [holder, lines] of due) {
      bookChanges(holder, lines, `Ajuste ${holder.numero}, sin ${count.numero}`, revisor_id)
      const more = new Map(lines.map(({ producto_id, aplicado = 0 }) => [producto_id, aplicado]))
      adjustments.update(holder.id, {
        items: holder.items.map(line => ({
          ...line,
          aplicado: sum([line.aplicado ?? 0, more.get(line.producto_id) ?? 0]),
        })),
      })
    }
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
