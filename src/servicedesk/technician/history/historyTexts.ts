/*
 * Turns a history row into the label, colour, dates, link and key that the cards and the table
 * show. The _tipo of a row decides which fields count: a task is judged by estado, an incident by
 * resultado_ultima_visita.
 */
import { dateAs } from '@/lib/dates'
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import { puedeRendir } from '@/shell/visits/expenses/puedeRendir'
import type { Tone } from '@/ui/Badge'

type Result = { label: string; tone: Tone }

const TASK_RESULTS = new Map<string, Result>([
  ['finalizado', { label: '✅ Exitoso', tone: 'success' }],
  ['en_espera', { label: '⏳ Debo Volver', tone: 'warning' }],
  ['cancelado', { label: 'Cancelada', tone: 'neutral' }],
])

const INCIDENT_RESULTS = new Map<string, Result>([
  ['exitoso', { label: '✅ Exitoso', tone: 'success' }],
  ['exitoso_con_observaciones', { label: '✅ Con Obs.', tone: 'success' }],
  ['sin_exito', { label: '❌ Sin Éxito', tone: 'error' }],
  ['parcial', { label: '⚠️ Parcial', tone: 'warning' }],
])

/** How the record ended for its technician. */
export function resultOf({ _tipo, estado, resultado_ultima_visita }: HistoryRow): Result {
  // A task with a missing or unlisted estado counts as failed, while an incident without a known
  // result gets a neutral dash. A new state therefore needs an entry in its map, or it falls into
  // these defaults.
  if (_tipo === 'tarea') return TASK_RESULTS.get(estado ?? '') ?? { label: '❌ Sin Éxito', tone: 'error' }
  return INCIDENT_RESULTS.get(resultado_ultima_visita ?? '') ?? { label: '-', tone: 'neutral' }
}

/** The hours that are left to report the trip of a task; nothing when there is none to report. */
export function hoursToReport(
  { _tipo, estado, tiene_rendicion, fecha_cierre }: HistoryRow,
  now = Date.now(),
) {
  // These cases never reach puedeRendir, which is asked only about a task with a closing date. A
  // caller may pass its own now, as the tests do.
  if (_tipo !== 'tarea' || estado === 'cancelado' || tiene_rendicion || !fecha_cierre) return undefined
  const { isOpen, hoursLeft } = puedeRendir({ fecha_cierre }, now)
  return isOpen ? hoursLeft : undefined
}

export function closingDate({ fecha_cierre, updated_at }: HistoryRow): string {
  // With || an empty closing date gives way to updated_at as well, not only a null one. The first
  // argument is a sample of the format: 7 March 2025 comes out as 07/03/25.
  return dateAs('05/05/25', fecha_cierre || updated_at, { empty: '-' })
}

export const merchantOf = ({ nombre_fantasia, razon_social }: HistoryRow) =>
  nombre_fantasia || razon_social || 'Sin nombre'

/**
 * A task has its own page; an incident opens with readonly set to 1.
 */
export const addressOfRecord = ({ _tipo, id }: HistoryRow) =>
  _tipo === 'tarea'
    ? route('qpl.mi-panel.mis-tareas.show', id)
    : route('qpl.mi-panel.ver-incidente', { incidente: id, readonly: 1 })

/**
 * The type is part of the key because a task and an incident can have the same id: tarea_5 and
 * incidente_5 stay apart.
 */
export const rowKey = ({ _tipo, id }: HistoryRow) => `${_tipo}_${id}`
