/*
 * Derives the badge for an incident from the technician's bare state, looking at the closing
 * result only when that state is 'finalizado'.
 */
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { bareState } from '@/servicedesk/model/visitStage'
import type { Tone } from '@/ui/Badge'

const TONES = new Map<string, Tone>([
  ['asignado', 'info'],
  ['en_ruta', 'info'],
  ['en_sitio', 'primary'],
  ['diagnostico', 'warning'],
  ['reparacion', 'warning'],
  ['cancelado', 'error'],
])

type Closed = Pick<IncidentRecord, 'estado_tecnico' | 'resultado_cierre'>

/** What the technician is at and, once the visit is over, how it ended. */
export function visitState({ estado_tecnico, resultado_cierre }: Closed): { label: string; tone: Tone } {
  const state = bareState(estado_tecnico)
  if (state === 'finalizado' && resultado_cierre === 'exitoso') {
    return { label: '✅ CERRADO CON ÉXITO', tone: 'success' }
  }
  // Finished with any other result, null included, falls through to a neutral 'FINALIZADO'.
  if (state === 'finalizado' && resultado_cierre === 'sin_exito') {
    return { label: '❌ CERRADO SIN ÉXITO', tone: 'error' }
  }
  // 'en_ruta' reads 'EN RUTA' in the info tone; an empty state reads 'DESCONOCIDO' and stays
  // neutral.
  const label = state ? state.replaceAll('_', ' ').toUpperCase() : 'DESCONOCIDO'
  return { label, tone: TONES.get(state) ?? 'neutral' }
}
