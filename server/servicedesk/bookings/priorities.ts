/*
 * Serves the calendar that places open incidents on their agreed day. Closed ones are left out
 * first, then the filters of the request apply, and last the incidents without a date drop out.
 * The page also gets the choices for those filters.
 */
import { priorities } from '@/lib/priorities'
import { countsAsClosed } from '@/servicedesk/model/closedStates'
import { WINDOW_NUMBERS } from '@/servicedesk/model/incident'
import { estadosIncidente } from '@/servicedesk/model/QPLEstados'
import { filtered, sentFilters } from '../../core/lists'
import { page } from '../../core/replies'
import { get } from '../../core/routes'
import { technicians } from '../../core/staff'
import { type Incident, incidents, merchantName } from '../incidents/records'
import { MAY } from '../permissions'

/** An open incident on the day that was agreed last; weekdays have none. */
function itemOf(incident: Incident) {
  // The number found here also picks the hours, so day and hours come from the same window. If the
  // last filled window names weekdays, the incident is left out even when an earlier one had a
  // date.
  const window = WINDOW_NUMBERS.findLast(number => incident[`fecha_agendamiento_${number}`])
  const day = window && /^\d{4}-\d\d-\d\d/.exec(incident[`fecha_agendamiento_${window}`] ?? '')?.[0]
  // The empty list makes flatMap() drop the incident.
  if (!window || !day) return []
  return {
    id: incident.id,
    numero: incident.incidente,
    comercio: merchantName(incident),
    prioridad: incident.prioridad,
    fecha: day,
    hora_inicio: incident[`hora_inicio_${window}`]?.slice(0, 5) ?? null,
    hora_fin: incident[`hora_fin_${window}`]?.slice(0, 5) ?? null,
  }
}

/**
 * Closed states are not offered as a filter, since the list can hold no incident in them.
 */
export default get('qpl.calendario.prioridades', { permission: MAY.seePriorities }, () =>
  page('servicedesk/bookings/PriorityCalendar', {
    incidentes: filtered(
      incidents.all().filter(({ estado }) => !countsAsClosed(estado)),
      { filters: ['prioridad', 'estado', 'tecnico_qpl_id'] },
    ).flatMap(itemOf),
    filters: sentFilters(),
    prioridades: priorities.options,
    estados: Object.entries(estadosIncidente)
      .filter(([value]) => !countsAsClosed(value))
      .map(([value, { label }]) => ({ value, label })),
    tecnicos: technicians().map(({ id, name }) => ({ value: id, label: name })),
  }),
)
