/*
 * Keeps the register of terminals that stand at merchants or were taken away from them: listing,
 * showing, correcting, deleting, and importing from a workbook those that have left. The inventory
 * and the incidents refer to a terminal by its serial rather than by its id, so a correction goes
 * through `correct`, which carries the new serial to both, and a deletion is refused while the
 * inventory holds the serial. Typed and imported serials pass through `asStored` before they are
 * compared, because the lookups match the exact stored text. Phones get the same records through
 * `syncTable`, in a row shape of their own.
 */
import { nowIso } from '../../core/clock'
import { filtered, paginated, sentFilters } from '../../core/lists'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { backToList, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { fileOf, max, optional, required, validate } from '../../core/validation'
import { type Cell, readWorkbook } from '../../core/workbooks'
import { syncTable } from '../../offline/syncSources'
import { incidents } from '../incidents/records'
import { knownMerchant, merchantOf, merchants } from '../merchants/records'
import { MAY } from '../permissions'
import { inventorySerials } from '../serials/inventory'
import { asStored, isSerial, type TerminalSerial, terminalSerials } from '../serials/serials'

const shown = (terminal: Saved<TerminalSerial>) => ({ ...terminal, comercio: merchantOf(terminal) ?? null })

const merchantChoices = () =>
  merchants.all().map(({ codigo_comercio, nombre_fantasia }) => ({ codigo_comercio, nombre_fantasia }))

/** Phones know a terminal by its merchant's number. */
syncTable('qpl_series', {
  records: terminalSerials,
  permission: [MAY.seeSerials],
  // `comercio_id` is looked up by the merchant's code for each row and is null where no merchant
  // has that code, so the terminal still reaches the phone.
  toRow: ({ id, serie, modelo, codigo_comercio, retirada, updated_at }) => ({
    id,
    comercio_id: merchantOf({ codigo_comercio })?.id ?? null,
    numero_serie: serie,
    modelo: modelo ?? null,
    estado: retirada ? 'retirada' : 'activa',
    updated_at,
  }),
})

/**
 * Null and undefined give `['']`, one empty name instead of no list, so callers can go through the
 * result without a check of their own.
 */
const listed = (serials: string | null | undefined) => (serials ?? '').split(',')
/**
 * Compares whole serials after `asStored`, not parts of the text: 'AB12' isn't found in
 * 'AB123,CD4'.
 */
const names = (serials: string | null | undefined, serie: string) =>
  listed(serials).some(other => asStored(other) === serie)

/** What was misread at first is corrected wherever the terminal is expected or on its way back. */
function correct(
  { serie: before }: TerminalSerial,
  now: Pick<TerminalSerial, 'serie' | 'ddll' | 'codigo_comercio'>,
) {
  const { serie } = now
  const entries = inventorySerials.where({ serie: before })
  // A clash matters only if there are entries to rename. It is looked for before the first write,
  // so a refused correction leaves inventory and incidents as they were.
  if (serie !== before && entries.length && inventorySerials.first({ serie }))
    throw invalid({ serie: `La serie ${serie} ya está en el inventario.` })
  // Runs even when the serial stays the same, since a new merchant or DDLL has to reach the
  // entries too; only the incidents can be skipped then, as they hold nothing but the serial.
  for (const { id } of entries) inventorySerials.update(id, now)
  if (serie === before) return
  for (const { id, series_validadas } of incidents.where(one => names(one.series_validadas, before))) {
    // Replaces just the matching name and keeps the others as they were written, in their order:
    // with B2 corrected to B7, 'A1,B2,C3' becomes 'A1,B7,C3'.
    const corrected = listed(series_validadas).map(other => (asStored(other) === before ? serie : other))
    incidents.update(id, { series_validadas: corrected.join(',') })
  }
}

/** Incidents that expect the terminal, or took it away. */
function incidentsOf({ serie }: TerminalSerial) {
  // An incident counts if any of three places ties it to the terminal: an inventory entry that
  // points to it, its validated serials, or the serials of one of its visits. The visits hold
  // arrays, which `join()` turns into the comma list that `names` reads.
  const ids = new Set(inventorySerials.where({ serie }).map(({ id_incidente }) => id_incidente))
  const isNamed = (serials?: string | null) => names(serials, serie)
  return incidents
    .where(
      ({ id, series_validadas, historial_visitas: { visitas } }) =>
        ids.has(id) || isNamed(series_validadas) || visitas.some(({ series }) => isNamed(series?.join())),
    )
    .map(({ id, incidente, categoria, created_at }) => ({
      id,
      numero_incidente: incidente,
      descripcion: categoria || 'Retiro de equipo',
      created_at,
    }))
}

const cellOf = (cells: Record<string, Cell>, names: string[]) => {
  // The first heading in the order of `names` that has a value wins, not the first column of the
  // sheet. Only null and undefined are passed over, so a 0 is kept as '0', and a numeric serial
  // such as 4021 becomes the text '4021'.
  const value = names.map(name => cells[name]).find(cell => cell !== null && cell !== undefined)
  return value === undefined ? '' : String(value).trim()
}

const SERIAL = ['serie', 'numero_serie', 'número de serie', 'numero de serie', 'n° serie', 'serial']
const MERCHANT = ['codigo_comercio', 'código comercio', 'codigo comercio', 'código de comercio', 'comercio']

export default [
  get('qpl.series.index', { permission: MAY.seeSerials }, () => {
    const rows = filtered(terminalSerials.all(), {
      search: ['serie', 'ddll', 'codigo_comercio', terminal => merchantOf(terminal)?.nombre_fantasia],
      filters: ['retirada'],
      sort: 'serie',
      sortable: { comercio: terminal => merchantOf(terminal)?.nombre_fantasia },
      fields: ['ddll', 'created_at'],
    })
    // The merchant is attached after the page is cut, so `shown` runs for the rows that are sent
    // and not for the whole register.
    const { data, meta } = paginated(rows)
    return page('servicedesk/merchantSerials/SeriesIndex', {
      series: { data: data.map(shown), meta },
      filters: sentFilters(),
    })
  }),

  get('qpl.series.create', { permission: MAY.editSerials }, () =>
    page('servicedesk/merchantSerials/SerieCreate', { comercios: merchantChoices() }),
  ),

  get('qpl.series.show', { permission: MAY.seeSerials }, ({ params }) => {
    const terminal = terminalSerials.findOrFail(params.serie)
    return page('servicedesk/merchantSerials/SerieShow', {
      serie: { ...shown(terminal), incidentes: incidentsOf(terminal) },
    })
  }),

  get('qpl.series.edit', { permission: MAY.editSerials }, ({ params }) =>
    page('servicedesk/merchantSerials/SerieEdit', {
      serie: terminalSerials.findOrFail(params.serie),
      comercios: merchantChoices(),
    }),
  ),

  put('qpl.series.update', { permission: MAY.editSerials }, ({ params }) => {
    const terminal = terminalSerials.findOrFail(params.serie)
    const sent = validate(
      { codigo_comercio: knownMerchant, serie: [required, max(100)], ddll: [optional, max(100)] },
      { record: terminal, labels: { codigo_comercio: 'comercio', ddll: 'DDLL' } },
    )
    const serie = asStored(sent.serie)
    const ddll = sent.ddll ?? null
    // The terminal's own id is left out, or saving a form with an unchanged serial would be
    // refused as a duplicate of itself.
    const isTaken = (other: { id: number; serie: string }) =>
      other.serie === serie && other.id !== terminal.id
    const twin = terminalSerials.first(isTaken)
    if (twin) throw invalid({ serie: `La serie ya está registrada en el comercio ${twin.codigo_comercio}.` })
    const corrected = { codigo_comercio: sent.codigo_comercio, serie, ddll }
    // Comes before the terminal's own update because it can throw: if the inventory already has
    // the new serial, the register must keep the old one as well.
    correct(terminal, corrected)
    terminalSerials.update(terminal.id, corrected)
    return backToList('qpl.series.index').with({ success: 'Serie actualizada exitosamente' })
  }),

  del('qpl.series.destroy', { permission: MAY.editSerials }, ({ params }) => {
    const { id, serie } = terminalSerials.findOrFail(params.serie)
    // Any entry blocks the deletion, whatever its state, because the entry finds its terminal by
    // this serial.
    if (inventorySerials.first({ serie })) {
      throw refused(`La serie ${serie} está en el inventario y no se puede eliminar.`)
    }
    terminalSerials.remove(id)
    return backToList('qpl.series.index').with({ success: 'Serie eliminada exitosamente' })
  }),

  post('qpl.series.importar-retiradas', { permission: MAY.editSerials }, async () => {
    const { archivo } = validate({ archivo: [required, fileOf('xlsx', 'xls', 'csv')] })
    const { rows, columns } = await readWorkbook(archivo, { most: 20_000, field: 'archivo' })
    if (!columns.some(name => SERIAL.includes(name.toLowerCase()))) {
      throw refused('El archivo necesita una columna "Serie".')
    }
    // Loaded once and kept up to date by the loop, so a serial that comes twice in the workbook
    // meets its own first row: that one counts in `procesadas` or `creadas`, the second in
    // `ya_retiradas`, and no second terminal is created.
    const known = new Map(terminalSerials.all().map(terminal => [terminal.serie, terminal]))
    const counts = {
      procesadas: 0,
      creadas: 0,
      ya_retiradas: 0,
      comercios_no_encontrados: 0,
      omitidos: 0,
    }
    const rechazadas: { fila: number; motivo: string; datos: object }[] = []
    // One moment for the whole import, so the terminals of one workbook share the same
    // `retirada_at`.
    const gone = { retirada: true, retirada_at: nowIso() }
    for (const { line, cells } of rows) {
      const refuse = (count: 'omitidos' | 'comercios_no_encontrados', motivo: string) => {
        counts[count]++
        rechazadas.push({ fila: line, motivo, datos: cells })
      }
      const serie = asStored(cellOf(cells, SERIAL))
      const codigo_comercio = cellOf(cells, MERCHANT)
      const terminal = known.get(serie)
      // Each row ends in exactly one branch, so the five counts add up to the number of rows. The
      // order matters: `isSerial` is asked only about unknown serials, so a terminal that is
      // already registered is accepted even if its serial wouldn't pass as a new one.
      if (!serie) refuse('omitidos', 'Falta la serie')
      else if (serie.length > 100) refuse('omitidos', 'La serie es demasiado larga')
      else if (!terminal && !isSerial(serie)) refuse('omitidos', `"${serie}" no es una serie`)
      else if (terminal?.retirada) counts.ya_retiradas++
      else if (terminal) {
        // The merchant column isn't read for a known terminal: it keeps its `codigo_comercio`, and
        // a wrong or empty code in the row doesn't hold it back.
        known.set(serie, terminalSerials.update(terminal.id, gone))
        counts.procesadas++
      } else if (merchantOf({ codigo_comercio })) {
        known.set(serie, terminalSerials.create({ serie, codigo_comercio, valorizado: 0, ...gone }))
        counts.creadas++
      } else {
        const motivo = codigo_comercio
          ? `La serie es nueva y el comercio "${codigo_comercio}" no existe`
          : 'La serie es nueva y falta el código de su comercio'
        refuse('comercios_no_encontrados', motivo)
      }
    }
    return { ...counts, rechazadas }
  }),
]
