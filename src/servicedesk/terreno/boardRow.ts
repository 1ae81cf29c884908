/*
 * Reads from an incident what the board's views need, and settles what stands in for missing
 * values, so that the views that use these functions agree.
 */
import { fullName } from '@/lib/people'
import { joined } from '@/servicedesk/model/address'
import type { IncidentRecord, VisitResult } from '@/servicedesk/model/incident'
import { bareState } from '@/servicedesk/model/visitStage'

/** An incident in the hands of a field technician. */
export type BoardRow = IncidentRecord & { region_display?: string | null; comuna_display?: string | null }

export const technicianState = ({ estado_tecnico }: Pick<BoardRow, 'estado_tecnico'>) =>
  bareState(estado_tecnico)

/**
 * `||` lets an empty name fall through as well as a missing one, which `??` wouldn't.
 */
export const merchantOf = ({ nombre_fantasia, razon_social }: BoardRow) =>
  nombre_fantasia || razon_social || 'N/A'

export const placeOf = ({ comuna_display, region_display }: BoardRow) =>
  joined([comuna_display, region_display])

export const technicianOf = ({ tecnico_qpl }: BoardRow) => fullName(tecnico_qpl)

export const visitsOf = ({ historial_visitas }: Pick<BoardRow, 'historial_visitas'>) =>
  historial_visitas?.visitas ?? []

type LastVisit = {
  numeroVisita: number
  totalVisitas: number
  fechaCierre: string | null
  resultado: VisitResult | null
}

/**
 * The last element counts as the last visit; dates aren't compared, so the order of the list
 * matters. Without a `numero_visita` its place stands in: the last of three becomes number 3 of 3.
 * No visits give null.
 */
export function lastVisit(row: Pick<BoardRow, 'historial_visitas'>): LastVisit | null {
  const visits = visitsOf(row)
  const last = visits.at(-1)
  if (!last) return null
  return {
    numeroVisita: last.numero_visita ?? visits.length,
    totalVisitas: visits.length,
    fechaCierre: last.fecha_cierre || null,
    resultado: last.resultado || null,
  }
}
