/*
 * Serves the warehouse's inventory of terminals: lists and single entries, booking in by hand or
 * by scan, and moving many at once from a selection or a workbook. Serials pass through `asStored`
 * before they are compared. Moves are checked first, then made by `moveTo`, and afterwards
 * `touchAll` marks the incidents concerned. The bulk routes move what can be moved and report the
 * rest with reasons, so one bad entry doesn't stop the others.
 */
import { counted } from '@/lib/format'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { filtered, type ListOptions, paginated, sentFilters } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { personName } from '../../core/staff'
import { fold } from '../../core/text'
import {
  fileOf,
  idOf,
  integer,
  list,
  matches,
  max,
  min,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { readWorkbook } from '../../core/workbooks'
import { recordActivity } from '../incidents/activities'
import { incidents, merchantName, touch } from '../incidents/records'
import { merchantOf } from '../merchants/records'
import { MAY } from '../permissions'
import { entryOf, inventoryFigures, inventorySerials } from '../serials/inventory'
import { asStored, terminalSerials } from '../serials/serials'
import { type Entry, hindrance, movable, moveTo, requireGuide, stepsOf } from './states'
import { expectTerminal, RECEIVED } from './whereabouts'

/**
 * Gives undefined when the incident isn't found, which `shown` turns into null. An incident
 * without an internal ticket is shown under its own number.
 */
const ticketOf = ({ id_incidente }: Entry) => {
  const incident = incidents.find(id_incidente)
  return (
    incident && { id: incident.id, ticket_qpl_interno: incident.ticket_qpl_interno || incident.incidente }
  )
}

/**
 * The history is left out because list rows don't need it; the page of a single entry adds it back
 * through `stepsOf`.
 */
const shown = ({ historial: _steps, ...entry }: Entry) => ({
  ...entry,
  incidente: ticketOf(entry) ?? null,
  comercio: merchantOf(entry) ?? null,
})

/**
 * Shared by the list and by the route that returns ids, so selecting everything matches exactly
 * what the filters show, across its pages.
 */
const LIST: ListOptions<Entry> = {
  search: [
    'serie',
    'ddll',
    'codigo_comercio',
    'numero_guia_despacho',
    entry => merchantOf(entry)?.nombre_fantasia,
    entry => ticketOf(entry)?.ticket_qpl_interno,
  ],
  filters: ['estado'],
  days: { fecha_retiro: ['retiro_desde', 'retiro_hasta'] },
  sort: '-updated_at',
  sortable: { comercio: entry => merchantOf(entry)?.nombre_fantasia },
  fields: ['serie', 'fecha_retiro', 'valorizado'],
}

/** Pages that show an incident follow the terminals that belong to it. */
function touchAll(entries: Entry[]) {
  // The set makes sure that an incident with several of the moved terminals is touched once.
  for (const id of new Set(entries.map(({ id_incidente }) => id_incidente))) {
    const incident = incidents.find(id)
    if (incident) touch(incident)
  }
}

const note = { observaciones: [optional, max(1000)], numero_guia_despacho: [optional, max(50)] } as const
const labels = { nuevo_estado: 'estado', numero_guia_despacho: 'guía de despacho', id_incidente: 'ticket' }

function scan() {
  const { serie: sent } = validate({ serie: [required, max(100)] })
  // The lookup compares exact text, so the scanned serial has to be in its stored form first.
  const serie = asStored(sent)
  const entry = entryOf(serie)
  if (!entry)
    return { success: false, tipo: 'no_encontrada', message: `La serie ${serie} no está en el inventario.` }
  // `RECEIVED` has a text for the states in which a terminal has already arrived. Scanning such a
  // terminal again changes nothing and is answered with that text; the answer is a plain result,
  // not a thrown refusal.
  const why = RECEIVED[entry.estado]
  if (why) return { success: false, tipo: entry.estado, message: `La serie ${serie} ${why}.` }
  moveTo(entry, 'retirada')
  touchAll([entry])
  return { success: true, tipo: 'retirada', message: `Serie ${serie} recibida en bodega` }
}

/** A list of what arrived, or went back, takes nothing from what had gone back before under another guide. */
function settled({ estado, numero_guia_despacho }: Entry, next: string, guide?: string | null) {
  // A terminal already at 'retirada' passes, since it merely stays there, but one at 'devuelta'
  // isn't pulled back into the warehouse by a list.
  const why = next === 'retirada' && estado !== next && RECEIVED[estado]
  if (why) return `La serie ${why}`
  // Repeating a return under the same guide is harmless and passes; 'devuelta' under GD-5 is
  // refused when the list says GD-9.
  const isReturned = estado === 'devuelta' && next === estado && numero_guia_despacho !== guide
  return isReturned ? `Ya fue devuelta con la guía ${numero_guia_despacho}` : undefined
}

export default [
  get('qpl.inventario.index', { permission: MAY.seeInventory }, () => {
    // Filters before paginating, and only the rows of the page in hand are joined with their
    // incident and merchant.
    const { data, meta } = paginated(filtered(inventorySerials.all(), LIST))
    return page('servicedesk/inventory/InventarioSeriesIndex', {
      series: { data: data.map(shown), meta },
      stats: inventoryFigures(),
      filters: sentFilters(),
    })
  }),

  get('qpl.inventario.ids', { permission: MAY.seeInventory }, () =>
    filtered(inventorySerials.all(), LIST).map(({ id }) => id),
  ),

  /** Open incidents, for whoever registers a terminal by hand. */
  get('qpl.inventario.tickets', { permission: MAY.editInventory }, ({ query }) => {
    // Both sides are folded, so they are compared in the same form. An empty search is contained
    // in any text and thus offers the last thirty open incidents, the latest in the collection on
    // top.
    const words = fold(query.search ?? '')
    return incidents
      .where(incident => {
        const { estado, incidente, ticket_qpl_interno, codigo_comercio } = incident
        const text = [incidente, ticket_qpl_interno, codigo_comercio, merchantName(incident)].join(' ')
        return !countsAsClosed(estado) && fold(text).includes(words)
      })
      .slice(-30)
      .reverse()
      .map(incident => ({
        id: incident.id,
        name: `${incident.ticket_qpl_interno || incident.incidente} · ${merchantName(incident)}`,
      }))
  }),

  get('qpl.inventario.show', { permission: MAY.seeInventory }, ({ params }) => {
    const entry = inventorySerials.findOrFail(params.inventario)
    return page('servicedesk/inventory/InventarioSerieShow', {
      serie: { ...shown(entry), historial: stepsOf(entry), tecnico: personName(entry.tecnico_id) },
    })
  }),

  post('qpl.inventario.scan-retirar', { permission: MAY.editInventory }, scan),

  post('qpl.inventario.store', { permission: MAY.editInventory }, ({ user }) => {
    const sent = validate(
      {
        serie: [required, max(100)],
        id_incidente: [required, idOf(incidents)],
        observaciones: note.observaciones,
      },
      { labels },
    )
    const serie = asStored(sent.serie)
    // The incident keeps its serials in one text separated by commas, where such a serial would
    // later be read as two.
    if (serie.includes(',')) throw invalid({ serie: 'Registra las series de a una, sin comas.' })
    const incident = incidents.findOrFail(sent.id_incidente)
    // Comes before the incident's list is changed, so an error thrown here leaves that list as it
    // was.
    expectTerminal(serie, incident, { observaciones: sent.observaciones ?? null })
    // Splitting an empty text gives one empty piece, which the filter drops; otherwise the joined
    // list would begin with a comma.
    const expected = (incident.series_validadas ?? '').split(',').filter(Boolean)
    // Older serials may be written differently, so each is brought to its stored form for the
    // comparison. One that is listed already isn't appended again.
    if (!expected.some(other => asStored(other) === serie)) {
      incidents.update(incident.id, { series_validadas: [...expected, serie].join(',') })
    }
    recordActivity(incident, user, 'serie', `Serie ${serie} agregada`)
    return back().with({ success: `Serie ${serie} registrada` })
  }),

  post('qpl.inventario.cambio-estado-masivo', { permission: MAY.editInventory }, ({ input }) => {
    const { serie_ids, nuevo_estado, ...sent } = validate(
      {
        serie_ids: [required, list],
        'serie_ids.*': [required, integer],
        nuevo_estado: [required, oneOf(...inventoryStates.values)],
        ...note,
      },
      { labels },
    )
    // Checked once for the whole request, before any entry is looked at.
    requireGuide(nuevo_estado, sent)
    // Sorts the ids into entries that can move and those that can't, the latter with their
    // reasons, so the loop below needs no checks of its own.
    const { ready, sin_cambios } = movable(serie_ids, nuevo_estado, sent)
    for (const entry of ready) moveTo(entry, nuevo_estado, sent)
    touchAll(ready)
    // Of one terminal that changes by a press its page says so itself.
    if (serie_ids.length === 1 && input.observaciones === undefined) return back()
    // Counts what has moved, not what was asked for: three ids of which one can move read as '1
    // serie pasó'.
    const what = counted(ready.length, 'serie pasó', 'series pasaron')
    return back().with({ success: `${what} a ${inventoryStates.label(nuevo_estado)}`, sin_cambios })
  }),

  post('qpl.inventario.importar-excel', { permission: MAY.editInventory }, async () => {
    const { archivo, columna_serie, estado_destino, fila_inicio, ...sent } = validate(
      {
        archivo: [required, fileOf('xlsx', 'xls', 'csv')],
        columna_serie: [required, matches(/^[a-z]{1,2}$/i)],
        estado_destino: [required, oneOf(...inventoryStates.values)],
        fila_inicio: [required, integer, min(1)],
        ...note,
      },
      { labels: { ...labels, columna_serie: 'columna', fila_inicio: 'primera fila' } },
    )
    // Asked before the file is read, so a missing guide is reported without working through up to
    // 20,000 rows.
    requireGuide(estado_destino, sent)
    const { rows } = await readWorkbook(archivo, { most: 20_000, fromLine: fila_inicio, field: 'archivo' })
    const column = columna_serie.toUpperCase()
    // Rows without a value in the chosen column are ignored, neither counted in `total` nor
    // reported as errors.
    const filled = rows.filter(({ cells }) => cells[column] !== null && cells[column] !== undefined)
    if (filled.length === 0)
      throw refused(`La columna ${column} no tiene series desde la fila ${fila_inicio}.`)

    // The line number of the file travels with each serial, because the errors must point to it
    // after the empty rows have been dropped. A cell may hold a number, hence `String`.
    const listed = filled.map(({ line, cells }) => ({ line, serie: asStored(String(cells[column])) }))
    const wanted = new Set(listed.map(({ serie }) => serie))
    // Builds an index of just the records that the file mentions. Each row then finds its entry by
    // key instead of searching the whole collection, which matters with thousands of rows.
    const bySerial = <Known extends { serie: string }>(records: readonly Known[]) =>
      new Map(records.filter(({ serie }) => wanted.has(serie)).map(record => [record.serie, record]))
    const known = bySerial(inventorySerials.all())
    const terminals = bySerial(terminalSerials.all())
    // Takes the place of the terminals' collection in `moveTo`, answering `first` from the index.
    // It has no other method, which the cast below hides from the type checker, so `moveTo` may
    // use nothing else of it.
    const atMerchants = { first: ({ serie }: { serie?: string }) => terminals.get(serie ?? '') }
    const errores: { fila: number; motivo: string; datos: { serie: string } }[] = []
    const moved: Entry[] = []
    const seen = new Set<string>()
    for (const { line, serie } of listed) {
      const entry = known.get(serie)
      // The first reason found is the one reported: a repeat in the file, then an unknown serial,
      // then what hinders the move, then an earlier return. A repeated serial is refused even if
      // its first line failed too.
      const motivo = seen.has(serie)
        ? 'Está dos veces en el archivo'
        : !entry
          ? 'No está en el inventario'
          : (hindrance(entry, estado_destino) ?? settled(entry, estado_destino, sent.numero_guia_despacho))
      // Must follow the check above; added earlier, each serial would count as its own repeat.
      seen.add(serie)
      if (motivo || !entry) errores.push({ fila: line, motivo: motivo ?? '', datos: { serie } })
      else {
        // Entries are moved as the loop goes on, so a later line with an error doesn't undo them.
        moveTo(entry, estado_destino, sent, atMerchants as never)
        moved.push(entry)
      }
    }
    // Left until the loop is over, so an incident with many terminals in the file is touched once
    // instead of once for each line.
    touchAll(moved)
    // Each filled row ends up either moved or among the errors, so `total` is the sum of the two:
    // ten rows with three errors give seven in `actualizadas`.
    return { success: true, total: filled.length, actualizadas: moved.length, errores }
  }),
]
