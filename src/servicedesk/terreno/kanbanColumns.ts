/*
 * Sorts a board row into one of six Kanban columns by its technician state, with the closing
 * result choosing between the two finished columns. The column ids form a union type taken from
 * the list, so a lookup target that no column has fails to compile.
 */
import { type BoardRow, technicianState } from '@/servicedesk/terreno/boardRow'
import type { Tone } from '@/ui/Badge'

export const KANBAN_COLUMNS = [
  { id: 'asignado', label: 'Asignado', icon: '📋', tone: 'info' },
  { id: 'en_ruta', label: 'En Ruta', icon: '🚗', tone: 'warning' },
  { id: 'en_sitio', label: 'En Sitio', icon: '📍', tone: 'primary' },
  { id: 'en_espera', label: 'En Espera', icon: '⏳', tone: 'warning' },
  { id: 'finalizado_exito', label: 'Cerrado Éxito', icon: '✅', tone: 'success' },
  { id: 'finalizado_sin_exito', label: 'Cerrado Sin Éxito', icon: '❌', tone: 'error' },
] as const satisfies { id: string; label: string; icon: string; tone: Tone }[]

type KanbanColumn = (typeof KANBAN_COLUMNS)[number]['id']

const BY_STATE = new Map<string, KanbanColumn>([
  ['en_ruta', 'en_ruta'],
  ['en_camino', 'en_ruta'],
  ['en_sitio', 'en_sitio'],
  ['diagnostico', 'en_sitio'],
  ['reparacion', 'en_sitio'],
  ['en_espera', 'en_espera'],
  ['cancelado', 'finalizado_sin_exito'],
])

export function columnOf(row: Pick<BoardRow, 'estado_tecnico' | 'resultado_cierre'>): KanbanColumn {
  const state = technicianState(row)
  if (state === 'finalizado') {
    // Any other result, null included, lands among those closed without success.
    return row.resultado_cierre === 'exitoso' ? 'finalizado_exito' : 'finalizado_sin_exito'
  }
  // A state without an entry, such as 'pendiente_asignacion', falls back to the first column.
  return BY_STATE.get(state) ?? 'asignado'
}
