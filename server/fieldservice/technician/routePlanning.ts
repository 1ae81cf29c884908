import { isFinished } from '../../../src/fieldservice/model/tickets'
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
import { inOwnCompany, PANEL } from '../addresses'
import { WORKS } from '../permissions'
import { dayOf, dayTicket } from './dayQueue'

const PLANNING = [WORKS, 'ver rutas field service']

const text = [optional, max(500)] as const

export default [
  get(
    'fieldservice.tecnico.optimizar-rutas',
    { path: `${PANEL}/optimizar-rutas`, permission: PLANNING },
    visit => {
      inOwnCompany(visit)
      const open = dayOf(visit.user).filter(({ ticket }) => !isFinished(ticket))
      return page('fieldservice/technician/FieldServiceOptimizarRutas', {
        tickets: open.map(({ ticket }) => dayTicket(ticket)),
      })
    },
  ),

  post(
    'fieldservice.tecnico.optimizar-rutas.calcular',
    { path: `${PANEL}/optimizar-rutas/calcular`, permission: PLANNING },
    visit => {
      inOwnCompany(visit)
      const { origen, destinos, modo } = validate({
        origen: [required, record],
        'origen.lat': [required, number],
        'origen.lng': [required, number],
        destinos: [required, list, max(200)],
        'destinos.*.id': [required, integer],
        'destinos.*.direccion': [required, max(500)],
        'destinos.*.numero_ticket': text,
        'destinos.*.punto_servicio_nombre': text,
        'destinos.*.latitud': [optional, number],
        'destinos.*.longitud': [optional, number],
        modo: [required, oneOf('driving', 'walking', 'bicycling')],
      })
      return planRoute(origen, destinos, modo)
    },
  ),
]
