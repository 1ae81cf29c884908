import type { AjusteInventario } from '@/finance/model/stock'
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

/** `otro`: the number of the count that has changed the same product since. */
export type Change = { producto_id: number; cantidad: number; otro?: string }

/**
 * By how much each line would change the stock now. Two people may have counted the same shelf: what one count has put
 * right isn't put right again by the other, and the newer one holds.
 */
export function changesOf(count: Count): Change[] {
  const others = adjustments.where(
    ({ id, almacen_id, estado }) =>
      id !== count.id && almacen_id === count.almacen_id && estado === 'aplicado',
  )
  const applied = new Map<number, { by: Count; cantidad: number }[]>()
  for (const by of others)
    for (const { producto_id, aplicado = 0 } of by.items)
      applied.set(producto_id, [...(applied.get(producto_id) ?? []), { by, cantidad: aplicado }])

  return count.items.map(({ producto_id, cantidad_contada, cantidad_sistema }) => {
    const same = applied.get(producto_id) ?? []
    const newer = same.find(({ by }) => isNewer(by, count))
    if (newer) return { producto_id, cantidad: 0, otro: newer.by.numero }
    const since = same.filter(({ by }) => (by.aplicado_el ?? '') > countedAt(count))
    const known = since.map(({ cantidad }) => -cantidad)
    return {
      producto_id,
      cantidad: sum([cantidad_contada, -cantidad_sistema, ...known]),
      otro: since.at(-1)?.by.numero,
    }
  })
}

/** Books the differences, not the totals: goods may have come and gone since the count. */
export function apply(count: Count, revisor_id: number): void {
  const changes = changesOf(count)
  const lines = count.items.map((line, index) => ({ ...line, aplicado: changes[index]!.cantidad }))
  const costs = new Map<number, number | null | undefined>()
  transaction(() => {
    for (const isMore of [true, false]) {
      const items = lines
        .filter(({ aplicado }) => (isMore ? aplicado > 0 : aplicado < 0))
        .map(({ producto_id, costo_unitario, aplicado }) => ({
          producto_id,
          costo_unitario,
          cantidad: Math.abs(aplicado),
        }))
      if (items.length === 0) continue
      const entry = {
        tipo: isMore ? 'ajuste_positivo' : 'ajuste_negativo',
        fecha: count.fecha,
        motivo: `Ajuste ${count.numero}`,
        almacen_origen_id: isMore ? null : count.almacen_id,
        almacen_destino_id: isMore ? count.almacen_id : null,
        items,
        creador_id: revisor_id,
        ajuste_id: count.id,
      }
      for (const line of book(entry, { isCount: true }).items)
        costs.set(line.producto_id, line.costo_unitario)
    }
    const items = lines.map(line => ({
      ...line,
      costo_unitario: costs.get(line.producto_id) ?? line.costo_unitario,
    }))
    adjustments.update(count.id, { estado: 'aplicado', aplicado_el: nowIso(), revisor_id, items })
  })
}

/** An applied count that was wrong: the stock is again what it would be without it. */
export function undo(count: Count, motivo: string, revisor_id: number): void {
  transaction(() => {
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
