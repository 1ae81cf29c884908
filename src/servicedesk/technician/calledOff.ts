import type { IncidentChangeEntry, IncidentRecord, IncidentVisitRecord } from '@/servicedesk/model/incident'
import { bareState } from '@/servicedesk/model/visitStage'

/** The desk closed the incident before its technician's visit was over. */
export const isCalledOff = ({ estado_tecnico }: Pick<IncidentRecord, 'estado_tecnico'>): boolean =>
  bareState(estado_tecnico) === 'cancelado'

/** The visit that was under way then: none took place, but its technician had travelled and reports that trip. */
export function brokenOff(
  incidente: IncidentRecord,
  cambios: IncidentChangeEntry[],
  technician: number | undefined,
): IncidentVisitRecord[] {
  const { fecha_cierre, fecha_asignacion_tecnico, tecnico_qpl_id, latitud, longitud } = incidente
  const last = cambios.at(-1)
  const isOwn = tecnico_qpl_id === technician
  const hadSetOut = last && ['tomar_ticket', 'en_sitio'].includes(last.tipo_cambio)
  if (!isCalledOff(incidente) || !isOwn || !hadSetOut) return []
  // Somebody else had it then.
  if (Date.parse(last.created_at ?? '') < Date.parse(fecha_asignacion_tecnico ?? '')) return []
  const observaciones = 'La mesa cerró el incidente cuando ya ibas en camino.'
  return [{ fecha_cierre, observaciones, cerrado_por_id: technician, latitud, longitud }]
}
