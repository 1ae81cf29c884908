/*
 * Serves the import of merchants: upload, processing in pieces, results, download and export. The
 * upload reads the workbook, stores it and creates a record with its number of rows; the client
 * then asks for one chunk after another until `completed` comes back true. Parsed rows wait in
 * `memories`, in this process only, and are read again from the stored file when they are not
 * there. How far an import has come stands in the record's `procesados`, and its `estado` ends as
 * "completado" or "error". The remaining routes just read what the chunks left behind.
 */
import { duplicateKinds, importActions } from '@/servicedesk/imports/importWords'
import type { ImportDuplicateRecord, ImportLogRecord } from '@/servicedesk/imports/merchantImport'
import { linked } from '../../core/lists'
import { readRows } from '../../core/readRows'
import { invalid, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { storePrivate } from '../../core/storage'
import { inAnyCase, transaction } from '../../core/transaction'
import { privateFile } from '../../core/uploads'
import { fileOf, idOf, integer, max, min, oneOf, type Rule, required, validate } from '../../core/validation'
import { type SheetColumn, workbook } from '../../core/workbooks'
import { merchantOf } from '../merchants/records'
import { MAY } from '../permissions'
import { importDuplicates, importLogs, merchantImports, shownImport } from './merchantImports'
import { type ImportMemory, MERCHANT_TITLES, type MerchantRow, remember, takeRows } from './merchantRows'

const PREFIX = '/qpl/import'
const MOST_ROWS = 20_000

/** Read once and kept while their import goes on. */
const memories = new Map<number, ImportMemory>()
/**
 * The most imports held at once. One that is pushed out is not lost, merely slower at its next
 * chunk.
 */
const KEPT = 10

/**
 * Used for the upload and for reading again alike, so both give the same rows in the same order,
 * on which the positions in `procesados` depend.
 */
const rowsIn = (file: File): Promise<MerchantRow[]> =>
  readRows(file, MERCHANT_TITLES, { needs: ['codigo'], most: MOST_ROWS })

/**
 * A Map lists its keys in the order they were added, so the first is the one kept longest, even if
 * it was used a moment ago. With ten held, an eleventh pushes that one out.
 */
function keep(id: number, rows: MerchantRow[]): ImportMemory {
  const [oldest] = memories.keys()
  if (memories.size >= KEPT) memories.delete(oldest!)
  const memory = remember(rows)
  memories.set(id, memory)
  return memory
}

/** After a restart the workbook is read again. */
async function memoryOf({
  id,
  archivo,
  nombre_archivo,
}: {
  id: number
  archivo: string
  nombre_archivo: string
}) {
  const known = memories.get(id)
  if (known) return known
  // The copy gets back the name it was uploaded under, extension included.
  const stored = await privateFile(archivo)
  return keep(id, await rowsIn(new File([await stored.arrayBuffer()], nombre_archivo)))
}

async function processChunk(id: string | undefined) {
  const { chunk_start, chunk_size } = validate({
    chunk_start: [required, integer, min(0)],
    chunk_size: [required, integer, min(1), max(50)],
  })
  // Looks the import up before anything else, so an unknown id fails here without a file being
  // read.
  const memory = await memoryOf(merchantImports.findOrFail(id))
  // Nothing may wait from here on: two requests for the same rows would both take them.
  const record = merchantImports.findOrFail(id)
  // Taken from the record as it is now, since another request may have moved the import on while
  // the workbook was being read.
  const { procesados, total_registros } = record
  if (record.estado === 'error') throw refused('Esta importación falló. Sube el archivo otra vez.')
  // A start beyond `procesados` would leave a gap of rows never taken; an earlier one does no
  // harm. At 100 rows done, a start of 120 is refused, while 80 with a size of 20 ends at 100 and
  // just repeats the answer.
  if (chunk_start > procesados) throw refused(`La importación va en la fila ${procesados}.`)
  // The last chunk is cut to what is left: with 48 rows, a start of 40 and a size of 50 end at 48.
  const end = Math.min(chunk_start + chunk_size, total_registros)
  // An answer that got lost is asked for again; its rows are done.
  const now = end <= procesados ? record : advance(record, memory, end)
  const { comercios_nuevos, comercios_actualizados, duplicados_detectados } = now
  const completed = now.estado === 'completado'
  // No chunk needs the rows any more; a repeated last request would read the file again and still
  // get its answer.
  if (completed) memories.delete(now.id)
  // Progress is a percentage of all rows, so 150 of 312 gives 48. The upload refuses a file
  // without rows, which keeps the divisor above zero.
  return {
    success: true,
    progress: Math.round((now.procesados / total_registros) * 100),
    processed: now.procesados,
    completed,
    stats: { comercios_nuevos, comercios_actualizados, duplicados_detectados },
  }
}

/**
 * Starts from `record.procesados` and not from the start that was asked for. A request for rows 80
 * to 130 when 100 are done takes just 100 to 130, so no row is taken twice.
 */
function advance(record: ReturnType<typeof merchantImports.findOrFail>, memory: ImportMemory, end: number) {
  try {
    // The rows and the new `procesados` belong in one transaction: if one were kept without the
    // other, the next chunk would repeat rows or skip them.
    return transaction(() => {
      const counts = takeRows(record, memory, record.procesados, end)
      const estado = end >= record.total_registros ? 'completado' : 'procesando'
      return merchantImports.update(record.id, { ...counts, procesados: end, estado })
    })
  } catch (error) {
    // The state has to be kept although the chunk failed, because later chunks are refused on
    // account of it. The error is thrown on, so this request fails as well.
    inAnyCase(() => merchantImports.update(record.id, { estado: 'error' }))
    throw error
  }
}

/** Longer lists serve nobody on a screen; it says how many there are. */
const SENT = 10_000

const duplicatesOf = (importacion_id: number) => importDuplicates.where({ importacion_id })
const logsOf = (importacion_id: number) => importLogs.where({ importacion_id })
/**
 * The merchant is looked up at the time of showing, and `comercio` is null when none is found for
 * the code.
 */
const named = (log: ReturnType<typeof importLogs.findOrFail>): ImportLogRecord => {
  const merchant = merchantOf(log)
  return { ...log, comercio: merchant ? { nombre_fantasia: merchant.nombre_fantasia } : null }
}

/**
 * Reads rows sent as JSON text. Text that does not parse, something other than a list, or a list
 * with a null or a plain value in it all give undefined, so bad text is handled as a bad field and
 * not as a crash. What the objects contain is not looked at.
 */
const rowsInText: Rule<unknown[]> = {
  read: sent => {
    try {
      const rows = JSON.parse(String(sent))
      return Array.isArray(rows) && rows.every(row => typeof row === 'object' && row !== null)
        ? rows
        : undefined
    } catch {
      return undefined
    }
  },
}

/**
 * `detailText` is defined further down; that works because the column calls it only once a
 * workbook is being made.
 */
const duplicateColumns: SheetColumn<ImportDuplicateRecord>[] = [
  { title: 'Código de comercio', value: row => row.codigo_comercio },
  { title: 'Serie', value: row => row.serie },
  { title: 'Tipo', value: row => duplicateKinds.label(row.tipo) },
  { title: 'Detalle', value: row => detailText(row.datos_originales) },
  { title: 'Fecha', value: row => row.created_at },
]
const logColumns: SheetColumn<ImportLogRecord>[] = [
  { title: 'Código de comercio', value: row => row.codigo_comercio },
  { title: 'Comercio', value: row => row.comercio?.nombre_fantasia },
  { title: 'Acción', value: row => importActions.label(row.accion) },
  { title: 'Descripción', value: row => row.descripcion },
  { title: 'Fecha', value: row => row.created_at },
]
/**
 * Details come as text or as an object. Text is kept as it is and an object becomes JSON; missing
 * or empty details, in either form, give a blank cell.
 */
const detailText = (details: unknown) => {
  const text = typeof details === 'string' ? details : JSON.stringify(details ?? {})
  return text === '{}' ? null : text
}

export default [
  get('qpl.import.index', { permission: MAY.importMerchants }, () => {
    // Shows the last created first; `toReversed` makes a copy, so the list it came from keeps its
    // order.
    const { data, ...place } = linked(merchantImports.all().toReversed())
    return page('servicedesk/imports/ImportIndex', {
      importaciones: { data: data.map(shownImport), ...place },
    })
  }),

  get('qpl.import.create', { permission: MAY.importMerchants }, () =>
    page('servicedesk/imports/ImportCreate'),
  ),

  post('qpl.import.store-chunked', { permission: MAY.importMerchants }, async ({ user }) => {
    const { archivo } = validate({ archivo: [required, fileOf('xlsx', 'xls', 'csv'), max(10_240)] })
    const rows = await rowsIn(archivo)
    // Refused before anything is stored or recorded.
    if (!rows.length) throw invalid({ archivo: 'El archivo no tiene filas.' })
    const record = merchantImports.create({
      usuario_id: user.id,
      total_registros: rows.length,
      archivo: await storePrivate(archivo, 'importaciones'),
      nombre_archivo: archivo.name,
    } as Parameters<typeof merchantImports.create>[0])
    // Spares the first chunk from reading the workbook a second time.
    keep(record.id, rows)
    return { success: true, importacion: shownImport(record) }
  }),

  post(
    'qpl.import.process-chunk',
    { path: `${PREFIX}/{importacion}/process-chunk`, permission: MAY.importMerchants },
    ({ params }) => processChunk(params.importacion),
  ),

  get(
    'qpl.import.show',
    { path: `${PREFIX}/{importacion}`, permission: MAY.importMerchants },
    ({ params }) => {
      const record = merchantImports.findOrFail(params.importacion)
      // The page asks for the rows once it stands.
      return page('servicedesk/imports/ImportShow', {
        importacion: shownImport(record),
        duplicados: { data: [], total: duplicatesOf(record.id).length },
        logs: { data: [], total: logsOf(record.id).length },
      })
    },
  ),

  get(
    'qpl.import.duplicados',
    { path: `${PREFIX}/{importacion}/duplicados`, permission: MAY.importMerchants },
    ({ params }) => {
      // An unknown import fails instead of looking like one without duplicates. `total` counts
      // them all, also when `data` stops at SENT.
      const rows = duplicatesOf(merchantImports.findOrFail(params.importacion).id)
      return { data: rows.slice(0, SENT), total: rows.length }
    },
  ),

  get(
    'qpl.import.logs',
    { path: `${PREFIX}/{importacion}/logs`, permission: MAY.importMerchants },
    ({ params }) => {
      const rows = logsOf(merchantImports.findOrFail(params.importacion).id)
      // Cut first and named after, so merchants are looked up just for the rows that are sent.
      return { data: rows.slice(0, SENT).map(named), total: rows.length }
    },
  ),

  get(
    'qpl.import.download',
    { path: `${PREFIX}/{importacion}/download`, permission: MAY.importMerchants },
    ({ params }) => {
      const { archivo, nombre_archivo } = merchantImports.findOrFail(params.importacion)
      return privateFile(archivo, nombre_archivo)
    },
  ),

  post('qpl.import.export', { permission: MAY.importMerchants }, () => {
    // The workbook is made from the rows in the request and not from the stored ones, so it holds
    // what the page sent. `importacion_id` must exist but serves only to name the file.
    const { tipo, importacion_id, data } = validate({
      tipo: [required, oneOf('duplicados', 'logs')],
      importacion_id: [required, idOf(merchantImports)],
      data: [required, rowsInText],
    })
    return tipo === 'duplicados'
      ? workbook(`duplicados_${importacion_id}`, duplicateColumns, data as ImportDuplicateRecord[])
      : workbook(`registro_${importacion_id}`, logColumns, data as ImportLogRecord[])
  }),
]
