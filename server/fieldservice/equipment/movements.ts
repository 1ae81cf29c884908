/*
 * Records movements of equipment between stock locations, lists and shows them, and undoes them.
 * Storing one checks the places, then the pieces, and writes the movement together with the
 * pieces' new place and state in one transaction. The movement's items keep the place and state
 * that a piece had before, and undoing puts exactly these back. Undoing has to go backwards
 * through a piece's history: a later completed movement must be annulled first, so that the piece
 * is found as this one left it.
 */
import { localDay, shownDay } from '../../core/days'
import { madeAt } from '../../core/headers/madeAt'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { type FieldErrors, invalid, refused } from '../../core/refusals'
import { back, page, redirect } from '../../core/replies'
import { get, post } from '../../core/routes'
import { permissionsOf, personName } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { idOf, integer, max, oneOf, optional, required, validate } from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY, READS_INVENTORY } from '../permissions'
import { byName, equipment, type StoredMovement, stockLocations, stockMovements } from '../records'
import { note } from './equipment'
import { locationName, shownEquipment } from './shown'

const BASE = '/fieldservice/{empresa}/inventario/movimientos'
const seeing = (path = '') => ({ path: `${BASE}${path}`, permission: READS_INVENTORY })
const writing = (path = '') => ({ path: `${BASE}${path}`, permission: MAY.editInventory })

/**
 * Kind is derived from this list, so a new kind fails to compile until LABELS has a text for it.
 * AFTER is partial and checkedPlaces compares plain strings, so both need a look by hand.
 */
const KINDS = ['ingreso', 'egreso', 'transferencia', 'devolucion'] as const
type Kind = (typeof KINDS)[number]
const LABELS: Record<Kind, string> = {
  ingreso: 'Ingreso',
  egreso: 'Egreso',
  transferencia: 'Transferencia',
  devolucion: 'Devolución',
}
/** How a piece stands after it; a transfer changes its place alone. */
const AFTER: Partial<Record<Kind, string>> = {
  ingreso: 'disponible',
  egreso: 'enviado',
  devolucion: 'devuelto',
}
/**
 * Checked before the pieces are looked up, and quoted in the message to the user.
 */
const MOST = 1000

/**
 * Replaces the items by their count, so that the list doesn't carry the pieces of its movements;
 * the show route adds items of its own to this.
 */
const shown = ({ items, ...movement }: StoredMovement) => ({
  ...movement,
  fecha: shownDay(movement.fecha) ?? '',
  items_count: items.length,
  origen: locationName(movement.origen_id),
  destino: locationName(movement.destino_id),
})

/**
 * An ingreso or devolucion needs a destination, an egreso an origin, and a transferencia both,
 * which must differ. Errors of both fields are gathered before throwing. The place that a kind
 * doesn't need may still be sent; an egreso without a destination leaves its pieces with no
 * location.
 */
function checkedPlaces(kind: Kind, from: number | null, to: number | null) {
  const errors: FieldErrors = {}
  if ((kind === 'ingreso' || kind === 'devolucion') && !to) errors.destino_id = 'Elige adónde llega.'
  if (kind === 'egreso' && !from) errors.origen_id = 'Elige de dónde sale.'
  if (kind === 'transferencia') {
    if (!from) errors.origen_id = 'Elige de dónde sale.'
    if (!to) errors.destino_id = 'Elige adónde llega.'
    else if (from === to) errors.destino_id = 'Elige una ubicación distinta a la de origen.'
  }
  if (Object.keys(errors).length > 0) throw invalid(errors)
}

/**
 * Goes by the highest number, not by how many movements there are, and counts annulled ones too.
 * slice(4) cuts off "MEQ-", and a rest that is no number counts as 0. With MEQ-000009 and
 * MEQ-000012 stored the next is MEQ-000013; with none it is MEQ-000001.
 */
const nextNumber = () => {
  const highest = stockMovements
    .all()
    .reduce((most, { numero_documento }) => Math.max(most, Number(numero_documento.slice(4)) || 0), 0)
  return `MEQ-${String(highest + 1).padStart(6, '0')}`
}

/** The last one of a piece that still holds, if it isn't this one: a way back leads through it. */
const movementAfter = ({ id }: Pick<StoredMovement, 'id'>, piece: number) =>
  stockMovements
    .where(({ estado, items }) => estado === 'completado' && items.some(item => item.equipo_id === piece))
    .findLast(other => other.id > id)

export default [
  get('fieldservice.inventario.movimientos.index', seeing(), visit => {
    ownCompany(visit)
    const rows = filtered(stockMovements.all(), {
      search: ['numero_documento', 'guia_despacho_numero'],
      filters: ['tipo', 'estado'],
      sort: '-id',
    })
    // Paging comes before shaping, so locations are looked up just for the rows that are sent.
    const { data, meta } = paginated(rows)
    return page('fieldservice/equipment/MovimientosIndex', {
      movimientos: { data: data.map(shown), meta },
      filters: sentFilters(),
    })
  }),

  get('fieldservice.inventario.movimientos.create', writing('/create'), visit => {
    ownCompany(visit)
    // What stands in a place that was given up has to get out of it.
    const holdsPieces = (ubicacion_id: number) => equipment.count({ ubicacion_id }) > 0
    return page('fieldservice/equipment/MovimientoCreate', {
      ubicaciones: stockLocations
        .where(({ id, activo }) => activo || holdsPieces(id))
        .map(({ id, nombre, activo }) => ({ id, nombre, activo }))
        .sort(byName),
    })
  }),

  post('fieldservice.inventario.movimientos.store', writing(), visit => {
    ownCompany(visit)
    // An item brings along the place where the sender believes its piece stands. That value isn't
    // stored; it is compared with the record further down.
    const sent = validate(
      {
        tipo: [required, oneOf(...KINDS)],
        origen_id: [optional, idOf(stockLocations)],
        destino_id: [optional, idOf(stockLocations)],
        guia_despacho_numero: [optional, max(50)],
        observaciones: [optional, max(1000)],
        'items.*.equipo_id': [required, integer],
        'items.*.ubicacion_id': [optional, integer],
      },
      { labels: { origen_id: 'origen', destino_id: 'destino', 'items.*.equipo_id': 'equipo' } },
    )
    const { tipo, items = [] } = sent
    // A missing place becomes null here, the form in which it is stored and compared below.
    const [from, to] = [sent.origen_id ?? null, sent.destino_id ?? null]
    checkedPlaces(tipo, from, to)
    // The default above covers a list that wasn't sent; the optional chaining also covers null.
    if (!items?.length) throw invalid({ items: 'Agrega al menos un equipo.' })
    if (items.length > MOST) throw invalid({ items: `Un movimiento lleva ${MOST} equipos a lo más.` })
    const errors: FieldErrors = {}
    const seen = new Set<number>()
    // The first check that fails decides the message of a row: unknown piece, repeated piece, then
    // changed place. With origin 3, a piece that stands in 5 fails even if the sender also said 5.
    // Unknown pieces drop out of the result, but their errors stop the request before it is used,
    // so what goes on holds one record per row.
    const pieces = items.flatMap((item, index) => {
      const at = `items.${index}.equipo_id`
      const piece = equipment.find(item.equipo_id)
      if (!piece) errors[at] = 'Este equipo ya no existe.'
      else if (seen.has(piece.id)) errors[at] = 'Este equipo ya está en la lista.'
      // Somebody has moved it since it was scanned.
      else if (
        (piece.ubicacion_id ?? null) !== (item.ubicacion_id ?? null) ||
        (from && piece.ubicacion_id !== from)
      )
        errors[at] = piece.ubicacion_id
          ? `Ahora está en ${locationName(piece.ubicacion_id)?.nombre}.`
          : 'Ahora no está en ninguna ubicación.'
      // Added for failing rows too: if piece 7 is sent twice and has been moved, the first row
      // tells its place and the second that it is repeated.
      seen.add(item.equipo_id)
      return piece ? [piece] : []
    })
    if (Object.keys(errors).length > 0) throw invalid(errors)
    // The movement, the pieces and their notes belong together; a failure halfway must not leave a
    // movement whose pieces never changed.
    const movement = transaction(() => {
      // Has to come before the loop that updates the pieces, because the items record place and
      // state as they were. The code is copied too, so it can be shown after the piece is gone.
      const made = stockMovements.create({
        tipo,
        estado: 'completado',
        numero_documento: nextNumber(),
        origen_id: from,
        destino_id: to,
        guia_despacho_numero: sent.guia_despacho_numero ?? null,
        observaciones: sent.observaciones ?? null,
        fecha: localDay(madeAt(visit)),
        usuario_id: visit.user.id,
        items: pieces.map(({ id, codigo_interno, ubicacion_id, estado }) => ({
          equipo_id: id,
          codigo: codigo_interno,
          ubicacion_id: ubicacion_id ?? null,
          estado,
        })),
      })
      for (const piece of pieces) {
        // A transferencia has no entry in AFTER, so a piece that was "enviado" stays so; an
        // ingreso makes it "disponible" whatever it was.
        const estado = AFTER[tipo] ?? piece.estado
        equipment.update(piece.id, { ubicacion_id: to, estado })
        note(visit.user, piece.id, {
          accion: LABELS[tipo],
          de_id: piece.ubicacion_id,
          a_id: to,
          observacion: made.numero_documento,
        })
      }
      return made
    })
    return redirect('fieldservice.inventario.movimientos.show', {
      empresa: visit.params.empresa!,
      movimiento: movement.id,
    }).with({ success: `Movimiento ${movement.numero_documento} registrado` })
  }),

  get('fieldservice.inventario.movimientos.show', seeing('/{movimiento}'), visit => {
    ownCompany(visit)
    const movement = stockMovements.findOrFail(visit.params.movimiento)
    return page('fieldservice/equipment/MovimientoShow', {
      movimiento: {
        ...shown(movement),
        usuario: personName(movement.usuario_id),
        // A piece that is gone keeps its code.
        items: movement.items.map(({ equipo_id, codigo }) => {
          const piece = equipment.find(equipo_id)
          return { codigo, equipo: piece ? shownEquipment(piece) : null }
        }),
      },
      canUndo: movement.estado === 'completado' && permissionsOf(visit.user).includes(MAY.editInventory),
    })
  }),

  post('fieldservice.inventario.movimientos.anular', writing('/{movimiento}/anular'), visit => {
    ownCompany(visit)
    const movement = stockMovements.findOrFail(visit.params.movimiento)
    // A second undo would put back places and states that may have changed since the first.
    if (movement.estado !== 'completado') throw refused('El movimiento ya está anulado.')
    const after = AFTER[movement.tipo as Kind]
    // Goes through the whole list before anything is written, so a refusal at the last piece
    // leaves the first ones untouched. Pieces that no longer exist don't block the undo; the
    // writing loop skips them as well.
    for (const { equipo_id, codigo, estado } of movement.items) {
      const piece = equipment.find(equipo_id)
      if (!piece) continue
      const next = movementAfter(movement, equipo_id)
      // If movements 4 and 7 both hold the piece, undoing 4 is refused and names 7. Once 7 is
      // annulled, movementAfter no longer finds it and 4 can follow.
      if (next) throw refused(`${codigo} se movió después: anula primero ${next.numero_documento}.`)
      // Null on both sides counts as the same place, as after an egreso without a destination. A
      // destination deleted since then counts as a change, because deleting a location clears the
      // place of its pieces.
      const isThere = (piece.ubicacion_id ?? null) === (movement.destino_id ?? null)
      // For a transferencia there is no state in AFTER, so the piece must still have the state
      // noted in the item.
      if (!isThere || piece.estado !== (after ?? estado))
        throw refused(`${codigo} ya no está como lo dejó este movimiento.`)
    }
    transaction(() => {
      for (const { equipo_id, ubicacion_id: before, estado } of movement.items) {
        if (!equipment.find(equipo_id)) continue
        // The place that it came from may be gone.
        const ubicacion_id = stockLocations.find(before)?.id ?? null
        // The state is put back even if the former place no longer exists; the piece then stands
        // nowhere.
        equipment.update(equipo_id, { ubicacion_id, estado })
        note(visit.user, equipo_id, {
          accion: 'Anulación',
          de_id: movement.destino_id,
          a_id: ubicacion_id,
          observacion: movement.numero_documento,
        })
      }
      // The movement stays on record with its number, so nextNumber won't give that number out
      // again, and movementAfter passes over it from here on.
      stockMovements.update(movement.id, { estado: 'anulado' })
    })
    return back().with({ success: `${movement.numero_documento} anulado: los equipos vuelven a su lugar` })
  }),
]
