/*
 * Narrows the duplicates and log entries of an import in memory. Both filters first pass their
 * rows through within, for code and days, then apply their own kind and a search over several
 * fields. An empty filter lets every row pass.
 */
import type { ImportDuplicateRecord, ImportLogRecord } from '@/servicedesk/imports/merchantImport'

export const NO_FILTERS = { search: '', tipo: '', accion: '', codigo: '', desde: '', hasta: '' }
export type ImportFilters = typeof NO_FILTERS

/**
 * Finds part of a text in any case: '123' fits '1234'. Null never matches, so callers skip an
 * empty filter instead of asking.
 */
const holds = (text: string) => {
  const wanted = text.toLowerCase()
  return (value: string | null | undefined) => Boolean(value?.toLowerCase().includes(wanted))
}

type Row = { codigo_comercio?: string | null; created_at: string }

/** The rows that pass what both lists are filtered by. Days count only as a whole span. */
function within<T extends Row>(rows: T[], { codigo, desde, hasta }: ImportFilters): T[] {
  const hasCode = holds(codigo)
  const isSpan = desde !== '' && hasta !== ''
  // Local time, both ends included. Without both days this may be NaN, but isSpan returns before
  // it is used.
  const from = Date.parse(`${desde}T00:00:00`)
  const until = Date.parse(`${hasta}T23:59:59.999`)
  return rows.filter(row => {
    if (codigo && !hasCode(row.codigo_comercio)) return false
    if (!isSpan) return true
    // Turns "2025-03-07 10:00:00" into the ISO form Date.parse must understand.
    const time = Date.parse(row.created_at.replace(' ', 'T'))
    return time >= from && time <= until
  })
}

export function filterDuplicates(rows: ImportDuplicateRecord[], filters: ImportFilters) {
  const { search, tipo } = filters
  const found = holds(search)
  return within(rows, filters).filter(
    row =>
      (!tipo || row.tipo === tipo) &&
      (!search || found(row.codigo_comercio) || found(row.serie) || found(row.tipo)),
  )
}

export function filterLogs(rows: ImportLogRecord[], filters: ImportFilters) {
  const { search, accion } = filters
  const found = holds(search)
  return within(rows, filters).filter(
    row =>
      (!accion || row.accion === accion) &&
      (!search ||
        found(row.codigo_comercio) ||
        found(row.descripcion) ||
        found(row.comercio?.nombre_fantasia)),
  )
}

/** What there is to choose from, in plain order. */
export const distinct = (values: (string | null | undefined)[]): string[] =>
  [...new Set(values)].filter((value): value is string => Boolean(value)).sort()
