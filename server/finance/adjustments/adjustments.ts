/*
 * Handles stock counts from the first draft to their effect on the warehouse. sentCount turns the
 * form into a stored count awaiting review, comparing each line with present stock, or with what
 * untouched() works out when an earlier count is corrected. A reviewer then applies or rejects it,
 * and an applied one can be undone; stock itself is changed through apply and undo. The states
 * decide what is allowed: open counts can be applied or rejected, open and rejected ones
 * corrected, and only applied ones undone.
 */
import { type AjusteInventario, adjustmentReasons, type CountLine } from '@/finance/model/stock'
import { sum } from '@/lib/amounts'
import { formatNumber } from '@/lib/format'
import { nowIso } from '../../core/clock'
import { requireRead } from '../../core/headers/edits'
import { filtered, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post, put } from '../../core/routes'
import { permissionsOf } from '../../core/staff'
import { date, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { tellAuthor } from '../approvals/approvals'
import { pastDay } from '../days'
import { MAY } from '../permissions'
import { adjustments, stock } from '../records'
import { presentWarehouse, someLines, stocked } from '../stock/lines'
import { nameOf, shownAdjustment, withProducts } from '../stock/shown'
import { warehouseChoices } from '../stock/stock'
import { apply, changesOf, undo } from './counts'

const REASONS = adjustmentReasons.options.map(({ value }) => value)
const one = '/inventario/ajustes/{ajuste}'
/**
 * Path and permission shared by the three decisions on a count, which ask for a stronger right
 * than writing one does.
 */
const decision = (name: string) => ({ path: `${one}/${name}`, permission: MAY.applyAdjustments })

const nextNumber = () => {
  // Takes the highest number in use rather than how many counts there are, so a gap in the series
  // can't lead to a repeated number. From AJU-00012 the slice gives 12 and the next is AJU-00013;
  // text that isn't a number counts as 0, and the first of all is AJU-00001.
  const highest = adjustments
    .all()
    .reduce((most, { numero }) => Math.max(most, Number(numero.slice(4)) || 0), 0)
  return `AJU-${String(highest + 1).padStart(5, '0')}`
}

/**
 * Not yet decided: neither applied, rejected nor undone. The form also uses it to warn of counts
 * in progress.
 */
const isOpen = ({ estado }: { estado: string }) => ['borrador', 'en_revision', 'aprobado'].includes(estado)
/** Whoever counted may go on with it until it has changed the stock. */
const isCorrectable = (count: { estado: string }) => isOpen(count) || count.estado === 'rechazado'

/**
 * What a count that is put right says of the lines that nobody touched: goods that have come and gone since were counted
 * then. As if they were compared now, so that each of them still makes the same difference.
 */
function untouched(record: Saved<AjusteInventario> | undefined, almacen_id: number): Map<number, CountLine> {
  // A new count, or one moved to another warehouse, has no earlier lines to go by; every line is
  // then compared with present stock.
  if (record?.almacen_id !== almacen_id) return new Map()
  // changesOf answers in the order of the items, so the index pairs each line with its change.
  // Counted 8 with a change of -2 gives a cantidad_sistema of 8 - (-2) = 10, and the line still
  // means two missing.
  const changes = changesOf(record)
  return new Map(
    record.items.map((line, index) => [
      line.producto_id,
      { ...line, cantidad_sistema: sum([line.cantidad_contada, -changes[index]!.cantidad]) },
    ]),
  )
}

/** Counts are compared with what the warehouse holds at this moment. */
function sentCount(record?: Saved<AjusteInventario>) {
  // The form sends cantidad_sistema, what it showed as held, so that a change in stock since then
  // can be noticed below. cantidad_contada is optional here only to give its absence a clearer
  // message later.
  const { items, ...sent } = validate(
    {
      almacen_id: [required, presentWarehouse],
      tipo: [required, oneOf(...REASONS)],
      fecha: [required, date, pastDay],
      descripcion: [optional, max(500)],
      'items.*.producto_id': [required, stocked],
      'items.*.cantidad_sistema': [required, number],
      'items.*.cantidad_contada': [optional, number, min(0), max(999_999_999)],
      'items.*.costo_unitario': [optional, number, min(0), max(999_999_999)],
    },
    { record, labels: { 'items.*.producto_id': 'producto' } },
  )
  // Gathered over all lines and thrown together, so the form can mark every faulty line at once.
  const errors: FieldErrors = {}
  // One lookup by product for the chosen warehouse. A product with no row there counts as 0 held.
  const held = new Map(
    stock.where({ almacen_id: sent.almacen_id }).map(row => [row.producto_id, row] as const),
  )
  const seen = new Set<number>()
  const before = untouched(record, sent.almacen_id)
  const lines = someLines(items).map((line, index) => {
    const at = `items.${index}.producto_id`
    const row = held.get(line.producto_id)
    const present = row?.cantidad ?? 0
    const same = before.get(line.producto_id)
    // A line whose count is unchanged skips the comparison with present stock: it was counted
    // earlier, and movements since then are no error. Only its first appearance qualifies; a
    // repeat falls through and is reported as a duplicate.
    if (same && same.cantidad_contada === line.cantidad_contada && !seen.has(line.producto_id)) {
      seen.add(line.producto_id)
      // The cost may still be corrected without counting again; left empty, it keeps the former
      // one.
      return { ...same, costo_unitario: line.costo_unitario ?? same.costo_unitario }
    }
    // The 0 stands in just for a missing count, which is refused below. A count of 0 that was
    // really entered is valid and means that nothing was found.
    const cantidad_contada = line.cantidad_contada ?? 0
    // What is missing is worth what it cost there.
    const costo = cantidad_contada < present ? undefined : line.costo_unitario
    // One message for each line, the first that applies: repeated, not counted, or compared with a
    // stock that is no longer there. If the form showed 10 and 7 are held now, the last one asks
    // for another look.
    if (seen.has(line.producto_id)) errors[at] = 'Este producto ya está en otra línea.'
    else if (line.cantidad_contada === null || line.cantidad_contada === undefined)
      errors[at] = 'Falta contar este producto.'
    // It was booked while somebody counted: the difference would be taken off twice.
    else if (present !== line.cantidad_sistema)
      errors[at] =
        `Mientras contabas, el stock cambió: ahora hay ${formatNumber(present, '0', [0, 3])}. Revisa la diferencia.`
    seen.add(line.producto_id)
    // With 10 held and 7 counted, the sent cost is ignored and the warehouse's average is used.
    // With 12 counted, the sent cost is taken, then the average, or null if the product has no row
    // there.
    return {
      ...line,
      cantidad_contada,
      costo_unitario: costo ?? row?.costo_promedio ?? null,
    }
  })
  if (Object.keys(errors).length > 0) throw invalid(errors)
  // Another reason or date makes no newer count.
  const isRecount = lines.some(
    line => before.get(line.producto_id)?.cantidad_contada !== line.cantidad_contada,
  )
  // Any saved count goes to review, a rejected one that was corrected included. A recount replaces
  // the lines and the moment of counting together, as the one is only meaningful with the other.
  return {
    ...sent,
    fecha: sent.fecha.slice(0, 10),
    descripcion: sent.descripcion ?? null,
    estado: 'en_revision',
    ...(isRecount || !record
      ? { items: lines, contado_el: nowIso() }
      : {
          items: record.items.flatMap(line => {
            // Without a recount the stored lines keep their own cantidad_sistema, not the one from
            // untouched(), and contado_el stays as it was, so both still describe the same moment.
            // Only costs are taken over, and lines removed in the form are dropped.
            const sent = lines.find(({ producto_id }) => producto_id === line.producto_id)
            return sent ? { ...line, costo_unitario: sent.costo_unitario } : []
          }),
        }),
  }
}

/** Two people needn't count the same shelf. */
const formProps = (own?: { id: number }) => ({
  almacenes: warehouseChoices(),
  enRevision: adjustments
    .where(count => isOpen(count) && count.id !== own?.id)
    .map(({ id, numero, almacen_id, creador_id }) => ({
      id,
      numero,
      almacen_id,
      creador: nameOf(creador_id)?.name ?? null,
    })),
})

const show = (ajuste: number) => redirect('inventario.ajustes.show', { ajuste })

export default [
  get('inventario.ajustes.index', { permission: MAY.seeAdjustments }, () => {
    // Newest first, by id.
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
    page('finance/adjustments/StockAdjustmentCreate', formProps()),
  ),

  post('inventario.ajustes.store', { permission: MAY.writeStock }, ({ user }) => {
    // sentCount runs first, so a count that is refused creates nothing.
    const count = adjustments.create({ ...sentCount(), numero: nextNumber(), creador_id: user.id })
    return show(count.id).with({ success: `Ajuste ${count.numero} guardado: queda en revisión.` })
  }),

  get(
    'inventario.ajustes.show',
    { path: one, permission: [MAY.seeAdjustments, MAY.writeStock] },
    ({ params, user }) => {
      const count = adjustments.findOrFail(params.ajuste)
      // Worked out only while the count is open, to show what applying it now would do; decided
      // ones show their lines as stored.
      const changes = isOpen(count) ? changesOf(count) : []
      const may = (permission: string) => permissionsOf(user).includes(permission)
      // The changes are matched by index, so withProducts has to keep the order of the items. The
      // three flags repeat the conditions of the routes below, so that the page offers only what
      // they would accept.
      return page('finance/adjustments/AjusteShow', {
        ajuste: {
          ...shownAdjustment(count),
          items: withProducts(count.items).map((line, index) => ({
            ...line,
            ...(changes[index] && { aplicado: changes[index].cantidad, otro: changes[index].otro ?? null }),
          })),
          revisor: nameOf(count.revisor_id),
        },
        canApply: isOpen(count) && may(MAY.applyAdjustments),
        canUndo: count.estado === 'aplicado' && may(MAY.applyAdjustments),
        canCorrect: isCorrectable(count) && may(MAY.writeStock),
      })
    },
  ),

  get('inventario.ajustes.edit', { path: `${one}/edit`, permission: MAY.writeStock }, ({ params }) => {
    const count = adjustments.findOrFail(params.ajuste)
    // An opened page is sent back to the count with a message, while the update below refuses
    // outright.
    if (!isCorrectable(count)) return show(count.id).with({ error: 'Este ajuste ya se aplicó.' })
    // Passing the count leaves it out of enRevision, or the form would warn about the very count
    // being corrected.
    return page('finance/adjustments/StockAdjustmentCreate', { ajuste: count, ...formProps(count) })
  }),

  put('inventario.ajustes.update', { path: one, permission: MAY.writeStock }, ({ params }) => {
    const count = adjustments.findOrFail(params.ajuste)
    if (!isCorrectable(count)) throw refused('Este ajuste ya se aplicó.')
    // The earlier rejection and its reviewer are cleared, since they judged figures that have now
    // been replaced.
    adjustments.update(count.id, { ...sentCount(count), motivo_rechazo: null, revisor_id: null })
    return show(count.id).with({ success: `Ajuste ${count.numero} corregido: queda en revisión.` })
  }),

  post('inventario.ajustes.aplicar', decision('aplicar'), ({ params, user }) => {
    const count = adjustments.findOrFail(params.ajuste)
    // Checked on the record as it is now: a second click, or a colleague's earlier decision, finds
    // the count closed and can't change the stock twice.
    if (!isOpen(count)) throw refused('Este ajuste ya se aplicó o se rechazó.')
    requireRead(count)
    apply(count, user.id)
    return back().with({ success: `Ajuste ${count.numero} aplicado al stock` })
  }),

  post('inventario.ajustes.rechazar', decision('rechazar'), ({ params, user }) => {
    const count = adjustments.findOrFail(params.ajuste)
    if (!isOpen(count)) throw refused('Este ajuste ya se aplicó o se rechazó.')
    requireRead(count)
    const { motivo } = validate({ motivo: [required, max(500)] })
    // Stock isn't touched. The count keeps its lines and stays correctable, so its author can fix
    // it and send it back to review.
    const next = adjustments.update(count.id, {
      estado: 'rechazado',
      motivo_rechazo: motivo,
      revisor_id: user.id,
    })
    const url = `/inventario/ajustes/${count.id}`
    // Sent after the update, with the reason and a link to the count.
    tellAuthor(user, ['Ajuste', 'o'], next, { mensaje: `${count.numero}: ${motivo}`, url })
    return back().with({ success: `Ajuste ${count.numero} rechazado` })
  }),

  post('inventario.ajustes.anular', decision('anular'), ({ params, user }) => {
    const count = adjustments.findOrFail(params.ajuste)
    // Only an applied count has changed the stock, so there is nothing to take back from any
    // other. Once undone it is neither open nor rejected, and can't be corrected.
    if (count.estado !== 'aplicado') throw refused('Este ajuste no está aplicado.')
    const { motivo } = validate({ motivo: [required, max(500)] })
    undo(count, motivo, user.id)
    return back().with({ success: `Ajuste ${count.numero} anulado: el stock es el de antes` })
  }),
]
