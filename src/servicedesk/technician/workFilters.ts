/*
 * Narrows the list of work by day, technician's state and search words; a row has to pass all
 * three, and an empty filter lets everything through. The cheap tests come first, so the
 * searchable text is put together only for rows that are still in.
 */
import { bareState } from '@/servicedesk/model/visitStage'
import type { WorkListRow } from '@/servicedesk/technician/workListRow'
import { addressOf, nameOfRow, plannedDate } from '@/servicedesk/technician/workRowTexts'
import { type DayFilter, fitsDay } from '@/shell/visits/dayFilter'

export type WorkFilters = { search: string; filtro: DayFilter | ''; estado_tecnico: string }

export const NO_FILTERS: WorkFilters = { search: '', filtro: '', estado_tecnico: '' }

export const STATE_FILTERS = [
  { value: 'asignado', label: '🆕 Asignado' },
  { value: 'en_ruta', label: '🚗 En Ruta' },
  { value: 'en_sitio', label: '📍 En Sitio' },
  { value: 'en_espera', label: '⏳ En Espera' },
]

/**
 * NFD splits an accented letter into letter and mark, and the marks are dropped: "Ñuñoa" becomes
 * "nunoa". Search and row are both folded, so either may lack accents.
 */
const fold = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

export function filterWork(
  rows: WorkListRow[],
  { search, filtro, estado_tecnico }: WorkFilters,
  today: Date,
) {
  const words = fold(search).split(/\s+/).filter(Boolean)
  return rows.filter(row => {
    if (filtro && !fitsDay(plannedDate(row), filtro, today)) return false
    if (
      estado_tecnico &&
      bareState(row._tipo === 'tarea' ? row.estado : row.estado_tecnico) !== estado_tecnico
    )
      return false
    const { main, area } = addressOf(row)
    const text = fold(
      [
        row.incidente,
        row.ticket_qpl_interno,
        nameOfRow(row),
        row.razon_social,
        row.codigo_comercio,
        main,
        area,
      ].join(' '),
    )
    // Words may match in any order and in different fields; a blank search has no words and keeps
    // the row.
    return words.every(word => text.includes(word))
  })
}
