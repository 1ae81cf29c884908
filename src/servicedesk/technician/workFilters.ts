import { bareState } from '@/servicedesk/model/visitStage'
import type { WorkListRow } from '@/servicedesk/technician/workListRow'
import { addressOf, nameOfRow, plannedDay, plannedText } from '@/servicedesk/technician/workRowTexts'

export type QuickFilter = 'hoy' | 'manana' | 'semana' | 'sin_coordinar' | 'vencidos'
export type WorkFilters = { search: string; filtro: QuickFilter | ''; estado_tecnico: string }

export const NO_FILTERS: WorkFilters = { search: '', filtro: '', estado_tecnico: '' }

export const QUICK_FILTERS: { id: QuickFilter; label: string; icon: string }[] = [
  { id: 'hoy', label: 'Hoy', icon: '📅' },
  { id: 'manana', label: 'Mañana', icon: '📆' },
  { id: 'semana', label: 'Semana', icon: '🗓️' },
  { id: 'sin_coordinar', label: 'Sin Coord.', icon: '❓' },
  { id: 'vencidos', label: 'Vencidos', icon: '⚠️' },
]

export const STATE_FILTERS = [
  { value: 'asignado', label: '🆕 Asignado' },
  { value: 'en_ruta', label: '🚗 En Ruta' },
  { value: 'en_sitio', label: '📍 En Sitio' },
  { value: 'en_espera', label: '⏳ En Espera' },
]

/** The day that the technician's own calendar shows, so many days from today. */
function localDay(today: Date, days: number): string {
  const date = new Date(today.getFullYear(), today.getMonth(), today.getDate() + days)
  return [date.getFullYear(), date.getMonth() + 1, date.getDate()]
    .map(part => String(part).padStart(2, '0'))
    .join('-')
}

/** Which rows a chip keeps. The week runs for seven days from today. */
export function fitsQuickFilter(row: WorkListRow, filter: QuickFilter, today: Date): boolean {
  if (filter === 'sin_coordinar') return plannedText(row) === undefined
  const day = plannedDay(row)
  if (!day) return false
  const from = localDay(today, 0)
  if (filter === 'vencidos') return day < from
  if (filter === 'semana') return day >= from && day < localDay(today, 7)
  return day === (filter === 'hoy' ? from : localDay(today, 1))
}

const fold = (text: string) => text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase()

export function filterWork(
  rows: WorkListRow[],
  { search, filtro, estado_tecnico }: WorkFilters,
  today: Date,
) {
  const words = fold(search).split(/\s+/).filter(Boolean)
  return rows.filter(row => {
    if (filtro && !fitsQuickFilter(row, filtro, today)) return false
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
    return words.every(word => text.includes(word))
  })
}
