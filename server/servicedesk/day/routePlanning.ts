import type { PlannedIncident } from '@/servicedesk/technician/day/plannedIncident'
import { joined, nameOf } from '../../../src/servicedesk/model/address'
import { merchantAddress } from '../../../src/servicedesk/model/incident'
import { planRoute } from '../../accounts/places/routePlan'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import {
  integer,
  list,
  max,
  number,
  oneOf,
  optional,
  record,
  required,
  validate,
} from '../../core/validation'
import { fieldTasks } from '../fieldTasks'
import { type Incident, incidents, stageOf } from '../incidents'
import { providerTickets } from '../providerTickets'
import { PANEL } from '../visitSteps'
import type { DayEntry } from '../workList'
import { entriesOf, isClosed } from './queue'

const PLANNING = [PANEL, 'optimizar rutas']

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
  const region = incident.region_validada || nameOf(incident.region)
  const direccion_completa = address ? joined([address, region, 'Chile']) : null
  return { id, incidente, nombre_fantasia, direccion_completa, latitud, longitud }
}

const text = [optional, max(500)] as const

export default [
  get('qpl.mi-panel.optimizar-rutas', { permission: PLANNING }, ({ user }) => {
    const ofDay = entriesOf(user)
      .filter(entry => !isClosed(entry))
      .flatMap(entry => incidentOf(entry) ?? [])
    const open = incidents.where(
      incident => incident.tecnico_qpl_id === user.id && stageOf(incident) !== 'cerrado',
    )
    return page('servicedesk/technician/day/OptimizarRutas', {
      incidentes: [...new Set([...ofDay, ...open])].map(planned),
      enJornada: ofDay.map(({ id }) => id),
    })
  }),

  post('qpl.mi-panel.optimizar-rutas.calcular', { permission: PLANNING }, () => {
    const { origen, destinos, modo } = validate({
      origen: [required, record],
      'origen.lat': [required, number],
      'origen.lng': [required, number],
      destinos: [required, list, max(200)],
      'destinos.*.id': [required, integer],
      'destinos.*.direccion': [required, max(500)],
      'destinos.*.incidente': text,
      'destinos.*.nombre_fantasia': text,
      'destinos.*.latitud': [optional, number],
      'destinos.*.longitud': [optional, number],
      modo: [required, oneOf('driving', 'walking', 'bicycling')],
    })
    return planRoute(origen, destinos, modo)
  }),
]
