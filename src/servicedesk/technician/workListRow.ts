import type { IncidentRecord } from '@/servicedesk/model/incident'

type Text = string | null | undefined
type Commune = string | { nombre?: string | null; region?: { nombre?: string | null } | null } | null

/** An incident, a provider's ticket or a field task in the technician's list of open work. */
export type WorkListRow = Partial<Omit<IncidentRecord, 'id' | 'comuna'>> & {
  _tipo: 'incidente' | 'ticket' | 'tarea'
  id: number
  comuna?: Commune
  direccion?: Text
  direccion_comercio?: Text
  /** The server's own words for a task's state. */
  estado_label?: Text
  /** The day of a task. */
  fecha_programada?: Text
  hora_inicio?: Text
  hora_fin?: Text
}

/** A row as it stands on this device. */
export type WorkRow = WorkListRow & {
  /** What became of a closing that was made here and that the server doesn't have yet. */
  closing?: 'waiting' | 'refused'
}

/** An incident and a task may have the same id. */
export const rowKey = ({ _tipo, id }: Pick<WorkListRow, '_tipo' | 'id'>) => `${_tipo}_${id}`
