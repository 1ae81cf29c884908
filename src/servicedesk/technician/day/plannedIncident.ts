import type { IncidentRecord } from '@/servicedesk/model/incident'

/** An incident that can be a stop of the day's route. */
export type PlannedIncident = Pick<
  IncidentRecord,
  'id' | 'incidente' | 'nombre_fantasia' | 'latitud' | 'longitud'
> & { direccion_completa?: string | null }
