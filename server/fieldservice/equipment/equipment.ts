/*
 * Serves the inventory pages for single pieces of equipment: the dashboard, the list, lookup by
 * code, and creating, showing, editing and deleting a piece. Both forms go through `sentPiece`,
 * which validates the request and folds the company's custom fields into `valores`. Creating a
 * piece, and changing its place or state, also writes a history entry through `note`, in the same
 * transaction as the piece. Each handler calls `ownCompany` before it touches a record, and a new
 * one has to do the same.
 */
import { randomInt } from 'node:crypto'
import { conditions, equipmentStates } from '@/fieldservice/model/equipment'
import { isYes, kindOf } from '@/shell/customFields/customField'
import { currentVisit } from '../../core/context'
import { customFieldLabels, customFieldRules } from '../../core/customFields'
import { shownMoment, today } from '../../core/days'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { refused } from '../../core/refusals'
import { backToList, page, redirect } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { personName, type StaffUser } from '../../core/staff'
import { fold } from '../../core/text'
import { transaction } from '../../core/transaction'
import { idOf, max, oneOf, optional, type Rule, type Rules, required, validate } from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY, READS_INVENTORY } from '../permissions'
import {
  choicesOf,
  equipment,
  equipmentFields,
  equipmentHistory,
  equipmentTypes,
  named,
  type StoredEquipment,
  stockLocations,
  stockMovements,
} from '../records'
import { locationName, shownEquipment } from './shown'

const BASE = '/fieldservice/{empresa}/inventario'
/**
 * Dropping empty parts lets the dashboard pass '' and get the base path without a trailing slash.
 */
const seeing = (path: string) => ({
  path: [BASE, path].filter(Boolean).join('/'),
  permission: READS_INVENTORY,
})
const writing = (path: string) => ({ path: `${BASE}/${path}`, permission: MAY.editInventory })

/**
 * Taken from the shared model, so the values the form accepts are the ones the dashboard counts.
 */
const STATES = equipmentStates.options.map(({ value }) => value)
const CONDITIONS = conditions.options.map(({ value }) => value)

/** One that comes back is moved, not registered anew. Makers of other things may use the same number. */
const ownSerial: Rule = {
  // Returns the message when the serial is refused and something falsy when it is fine. Only a
  // piece of the same type counts as a clash, and the piece being edited is skipped by its id.
  // Type ids are compared as text because a form may send them as strings.
  check: (value, { input, record }) => {
    const serial = fold(String(value).trim())
    const same = equipment.first(
      ({ id, numero_serie, tipo_equipo_id }) =>
        id !== record?.id &&
        String(tipo_equipo_id) === String(input.tipo_equipo_id) &&
        fold(numero_serie ?? '') === serial,
    )
    // A piece whose serial is sent back unchanged passes even if another one has it, so old
    // duplicates don't block editing the other fields. A new piece has no record, so any clash is
    // refused.
    return (
      same &&
      equipment.find(record?.id)?.numero_serie !== value &&
      `Ya es la serie de ${same.codigo_interno}.`
    )
  },
}

/**
 * Shared by creating and updating. `estado` is left out because only an update may choose it, and
 * that handler adds its own rule.
 */
const RULES = {
  tipo_equipo_id: [required, idOf(equipmentTypes)],
  numero_serie: [optional, max(100), ownSerial],
  marca: [optional, max(100)],
  modelo: [optional, max(100)],
  condicion: [required, oneOf(...CONDITIONS)],
  ubicacion_id: [optional, idOf(stockLocations)],
  notas: [optional, max(2000)],
} as const
const LABELS = { tipo_equipo_id: 'tipo de equipo', condicion: 'condición' }

/** What the company asks of a piece besides the usual; other types' fields may stay empty. */
const fieldsFor = (type: unknown) =>
  equipmentFields
    .where({ activo: true })
    .map(({ id, etiqueta, tipo, opciones, tipo_equipo_id, requerido }) => ({
      id,
      nombre: etiqueta,
      tipo,
      opciones,
      es_requerido:
        requerido &&
        (!tipo_equipo_id || String(tipo_equipo_id) === String(type)) &&
        // A list that has nothing to choose from can't be answered.
        !(tipo === 'select' && opciones.length === 0),
    }))

/** A ticked box reads "Sí" on the piece's page, and one that isn't says nothing. */
const TICKED = 'Sí'
const isBox = ({ tipo }: { tipo: string }) => kindOf({ tipo }) === 'boolean'

/**
 * Reads the current request, validates it and returns the columns to store. `more` adds rules for
 * one caller; `piece` is the record being edited and is left out when creating. Custom fields
 * arrive as `campos_custom`, keyed by field id, and leave as `valores`.
 */
function sentPiece<const More extends Rules>(more: More, piece?: Saved<StoredEquipment>) {
  const { input } = currentVisit()
  // The type comes from the request, not from the stored piece, so changing the type also changes
  // which fields are required.
  const fields = fieldsFor(input.tipo_equipo_id)
  // A copy, so rewriting the boxes below doesn't alter the request's own input.
  const given = { ...(input.campos_custom as Record<string, unknown> | undefined) }
  // A box may come back as a form value or as the stored "Sí"; both become '1' and anything else
  // becomes ''. A box that wasn't sent stays absent, so it isn't mistaken for one that was
  // cleared.
  for (const { id } of fields.filter(isBox))
    if (id in given) given[id] = isYes(given[id]) || given[id] === TICKED ? '1' : ''
  const rules = { ...RULES, ...more, ...customFieldRules(fields, (_, { id }) => piece?.valores[id]) }
  const { campos_custom, ...sent }: { campos_custom?: Record<string, string | null> } = validate(rules, {
    input: { ...input, campos_custom: given },
    labels: { ...LABELS, ...customFieldLabels(fields) },
    record: piece,
    shown: piece && { ...piece, campos_custom: piece.valores },
  })
  // Starting from the stored values keeps those of fields that are no longer active and so aren't
  // in `fields`.
  const valores = { ...piece?.valores }
  for (const field of fields) {
    // A value is stored, null deletes the stored one, and undefined, for a field that wasn't sent,
    // leaves it alone. With {4: 'A', 5: 'B'} stored, sending 4 as null and nothing for 5 leaves
    // {5: 'B'}.
    const value = campos_custom?.[field.id]
    if (value) valores[field.id] = isBox(field) ? TICKED : value
    else if (value === null) delete valores[field.id]
  }
  return { ...sent, valores }
}

/**
 * I, O, 0 and 1 are absent, so they can't be confused when a label is read. The letters have to
 * stay upper case, because the lookup converts what was typed to upper case.
 */
const SIGNS = 'ABCDEFGHJKLMNPQRSTUVWXYZ23456789'
/**
 * Draws again until no piece has the code. With 32 signs in 8 positions there are 2^40 codes, so a
 * second draw is rare.
 */
function newCode(): string {
  const code = `INV-${Array.from({ length: 8 }, () => SIGNS[randomInt(SIGNS.length)]).join('')}`
  return equipment.first({ codigo_interno: code }) ? newCode() : code
}

type Change = { accion: string; a_id?: number | null; de_id?: number | null; observacion?: string | null }

/**
 * Places default to null when the change names none. The piece and the user come after the spread,
 * so a change can't override them.
 */
export const note = (user: Pick<StaffUser, 'id'>, equipo_id: number, change: Change) =>
  equipmentHistory.create({ de_id: null, a_id: null, ...change, equipo_id, usuario_id: user.id })

/** Retired types and places are offered no more; a piece keeps its own. */
const formProps = (piece?: StoredEquipment) => ({
  tiposEquipo: equipmentTypes.where(({ id, activo }) => activo || id === piece?.tipo_equipo_id).map(named),
  ubicaciones: choicesOf(stockLocations.where(({ id, activo }) => activo || id === piece?.ubicacion_id)),
  camposCustom: equipmentFields
    .where({ activo: true })
    .map(field => ({ ...field, obligatorio: field.requerido })),
})

/**
 * Fails for an unknown id, so the handlers can use the piece without checking it.
 */
const asked = (id: string | undefined) => equipment.findOrFail(id)

/**
 * The fixed paths `equipos/create` and `equipos/buscar` stand before `equipos/{equipo}`, a pattern
 * that would fit them too.
 */
export default [
  get('fieldservice.inventario.dashboard', seeing(''), visit => {
    ownCompany(visit)
    const pieces = equipment.all()
    // Goes through the known values, not the pieces, so a state that no piece has still appears
    // with 0.
    const count = (field: 'estado' | 'condicion', values: readonly string[]) =>
      Object.fromEntries(values.map(value => [value, pieces.filter(piece => piece[field] === value).length]))
    // Places without pieces are dropped and the ten fullest are kept. Movements are the last six,
    // latest first: of ten, numbers 10 down to 5.
    return page('fieldservice/equipment/InventarioDashboard', {
      total: pieces.length,
      estados: count('estado', STATES),
      condiciones: count('condicion', CONDITIONS),
      sin_ubicacion: pieces.filter(({ ubicacion_id }) => !ubicacion_id).length,
      ubicaciones: stockLocations
        .all()
        .map(({ id, nombre, tipo }) => ({
          id,
          nombre,
          tipo,
          equipos: pieces.filter(({ ubicacion_id }) => ubicacion_id === id).length,
        }))
        .filter(({ equipos }) => equipos > 0)
        .sort((a, b) => b.equipos - a.equipos)
        .slice(0, 10),
      movimientos: stockMovements
        .all()
        .slice(-6)
        .reverse()
        .map(({ items, ...movement }) => ({
          ...movement,
          items_count: items.length,
          origen: locationName(movement.origen_id),
          destino: locationName(movement.destino_id),
        })),
    })
  }),

  get('fieldservice.inventario.equipos.index', seeing('equipos'), visit => {
    ownCompany(visit)
    // 'ninguna' is the filter value for pieces without a place. The ids become text because the
    // filter arrives as text.
    const rows = filtered(equipment.all(), {
      search: ['codigo_interno', 'numero_serie', 'modelo', 'marca'],
      filters: [
        'tipo_equipo_id',
        'estado',
        'condicion',
        { ubicacion_id: ({ ubicacion_id }, asked) => String(ubicacion_id ?? 'ninguna') === asked },
      ],
      sort: '-id',
    })
    // The page is cut before `shownEquipment` runs, so only the rows on it are prepared.
    const { data, meta } = paginated(rows)
    return page('fieldservice/equipment/EquiposIndex', {
      equipos: { data: data.map(shownEquipment), meta },
      // Retired ones too: their pieces have to be found.
      tiposEquipo: equipmentTypes.all().map(named),
      ubicaciones: choicesOf(stockLocations.all()),
      filters: sentFilters(),
    })
  }),

  get('fieldservice.inventario.equipos.create', writing('equipos/create'), visit => {
    ownCompany(visit)
    return page('fieldservice/equipment/EquipoCreate', formProps())
  }),

  // What a scanner read: two makers may use one serial.
  get('fieldservice.inventario.equipos.buscar', seeing('equipos/buscar'), visit => {
    ownCompany(visit)
    const code = String(visit.query.codigo ?? '')
      .trim()
      .toUpperCase()
    // An empty code matches nothing; without that check it would match pieces whose serial is an
    // empty string. Case is ignored on both sides: ' inv-ab23cdef ' finds INV-AB23CDEF.
    const is = (known: string | null | undefined) => Boolean(code) && known?.toUpperCase() === code
    return equipment
      .where(({ codigo_interno, numero_serie }) => is(codigo_interno) || is(numero_serie))
      .slice(0, 20)
      .map(shownEquipment)
  }),

  post('fieldservice.inventario.equipos.store', writing('equipos'), visit => {
    ownCompany(visit)
    // Validated before the transaction starts, so a refused form writes nothing.
    const sent = sentPiece({})
    const piece = transaction(() => {
      // These three follow the spread, so nothing sent can set the code, the first state or the
      // entry date.
      const made = equipment.create({
        ...sent,
        codigo_interno: newCode(),
        estado: 'disponible',
        fecha_ingreso: today(),
      } as never)
      note(visit.user, made.id, { accion: 'Registro', a_id: made.ubicacion_id })
      return made
    })
    return redirect('fieldservice.inventario.equipos.show', {
      empresa: visit.params.empresa!,
      equipo: piece.id,
    }).with({ success: `Equipo ${piece.codigo_interno} creado exitosamente.` })
  }),

  get('fieldservice.inventario.equipos.show', seeing('equipos/{equipo}'), visit => {
    ownCompany(visit)
    const piece = asked(visit.params.equipo)
    // The history is turned round so that the entry recorded last is read first.
    return page('fieldservice/equipment/EquipoShow', {
      equipo: shownEquipment(piece),
      historial: equipmentHistory
        .where({ equipo_id: piece.id })
        .toReversed()
        .map(({ id, accion, observacion, de_id, a_id, usuario_id, created_at }) => ({
          id,
          accion,
          observacion,
          fecha: shownMoment(created_at),
          ubicacion_anterior: locationName(de_id),
          ubicacion_nueva: locationName(a_id),
          usuario: { name: personName(usuario_id) ?? '—' },
        })),
    })
  }),

  get('fieldservice.inventario.equipos.edit', writing('equipos/{equipo}/edit'), visit => {
    ownCompany(visit)
    const piece = asked(visit.params.equipo)
    return page('fieldservice/equipment/EquipoEdit', {
      ...formProps(piece),
      equipo: shownEquipment(piece),
    })
  }),

  put('fieldservice.inventario.equipos.update', writing('equipos/{equipo}'), visit => {
    ownCompany(visit)
    const piece = asked(visit.params.equipo)
    const sent = sentPiece({ estado: [required, oneOf(...STATES)] }, piece)
    transaction(() => {
      const next = equipment.update(piece.id, sent as Partial<StoredEquipment>)
      // `piece` has to hold the values from before the update, since both the comparison and the
      // note take the old side from it.
      const isMoved = next.ubicacion_id !== piece.ubicacion_id
      // One entry covers both changes: a move names the action, and a new state goes into the
      // remark. Editing only the brand or the notes records nothing.
      if (isMoved || next.estado !== piece.estado)
        note(visit.user, piece.id, {
          accion: isMoved ? 'Cambio de ubicación' : 'Cambio de estado',
          de_id: piece.ubicacion_id,
          a_id: next.ubicacion_id,
          observacion:
            next.estado === piece.estado
              ? null
              : `${equipmentStates.label(piece.estado)} → ${equipmentStates.label(next.estado)}`,
        })
    })
    return redirect('fieldservice.inventario.equipos.show', {
      empresa: visit.params.empresa!,
      equipo: piece.id,
    }).with({ success: 'Equipo actualizado exitosamente.' })
  }),

  del('fieldservice.inventario.equipos.destroy', writing('equipos/{equipo}'), visit => {
    ownCompany(visit)
    const piece = asked(visit.params.equipo)
    // Checked before anything is removed, so a refusal leaves both the piece and its history
    // whole.
    if (piece.estado === 'enviado' || piece.estado === 'en_transito')
      throw refused(`${piece.codigo_interno} está en camino y no se puede eliminar.`)
    // The entries refer to the piece by id and would otherwise point at nothing.
    for (const { id } of equipmentHistory.where({ equipo_id: piece.id })) equipmentHistory.remove(id)
    equipment.remove(piece.id)
    return backToList('fieldservice.inventario.equipos.index', { empresa: visit.params.empresa! }).with({
      success: 'Equipo eliminado exitosamente.',
    })
  }),
]
