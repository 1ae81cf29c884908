/*
 * Gathers the merchants a technician still has to visit for the page that plans his route, and
 * passes the calculation itself on to askedRoute. Open entries of his day come first, in the order
 * that entriesOf gives them, followed by his other open incidents. Each is cut down by planned to
 * its position and one full address.
 */
import { joined, nameOf } from '@/servicedesk/model/address'
import { merchantAddress } from '@/servicedesk/model/incident'
import type { PlannedIncident } from '@/servicedesk/technician/day/plannedIncident'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { askedRoute } from '../../shell/places/routeRequest'
import { type Incident, incidents, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { fieldTasks } from '../tasks/fieldTasks'
import { providerTickets } from '../tickets/records'
import { entriesOf, isClosed } from './queue'
import type { DayEntry } from './workList'

const PLANNING = [MAY.work, MAY.planRoutes]

/** The incident at whose merchant an entry of the day is done. */
function incidentOf({ tipo, registro_id }: DayEntry): Incident | undefined {
  if (tipo === 'incidente') return incidents.find(registro_id)
  return incidents.find(
    (tipo === 'ticket' ? providerTickets : fieldTasks).find(registro_id)?.qpl_incidente_id,
  )
}

function planned(incident: Incident): PlannedIncident {
  const { id, incidente, nombre_fantasia, latitud, longitud } = incident
  const address = merchantAddress(incident)
  // An empty validated region counts as missing, too, and gives way to the name of the unvalidated
  // one.
  const region = incident.region_validada || nameOf(incident.region)
  // Without an address the result is null; region and country alone would pass for a place to
  // drive to.
  const direccion_completa = address ? joined([address, region, 'Chile']) : null
  return { id, incidente, nombre_fantasia, direccion_completa, latitud, longitud }
}

export default [
  get('qpl.mi-panel.optimizar-rutas', { permission: PLANNING }, ({ user }) => {
    // Closed is judged by the entry's own record: an open task brings in its incident even if that
    // is closed already. Entries whose incident isn't found drop out through the empty list.
    const ofDay = entriesOf(user)
      .filter(entry => !isClosed(entry))
      .flatMap(entry => incidentOf(entry) ?? [])
    const open = incidents.where(
      incident => incident.tecnico_qpl_id === user.id && stageOf(incident) !== 'cerrado',
    )
    // The Set keeps the first of equal objects: A, B from the day and B, C from the open ones give
    // A, B, C. It compares identity, so both sources must hand out the same object for a record.
    // enJornada isn't reduced this way and repeats an id when two entries share an incident.
    return page('servicedesk/technician/day/OptimizarRutas', {
      incidentes: [...new Set([...ofDay, ...open])].map(planned),
      enJornada: ofDay.map(({ id }) => id),
    })
  }),

  post('qpl.mi-panel.optimizar-rutas.calcular', { permission: PLANNING }, () =>
    askedRoute('incidente', 'nombre_fantasia'),
  ),
]
