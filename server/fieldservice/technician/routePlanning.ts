/*
 * Offers the technician's day for planning a route and hands the calculation to askedRoute. The
 * stops come from dayOf and dayTicket, so they have the same order and form as in the day's list.
 */
import { isFinished } from '@/fieldservice/model/tickets'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { askedRoute } from '../../shell/places/routeRequest'
import { inOwnCompany, PANEL } from '../addresses'
import { MAY } from '../permissions'
import { dayOf, dayTicket } from './dayQueue'

const PLANNING = [MAY.work, MAY.planRoutes]

export default [
  get(
    'fieldservice.tecnico.optimizar-rutas',
    { path: `${PANEL}/optimizar-rutas`, permission: PLANNING },
    visit => {
      inOwnCompany(visit)
      // Finished visits need no trip: a day of 2, 5 and 10 with 10 done gives 2 and 5.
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
      return askedRoute('numero_ticket', 'punto_servicio_nombre')
    },
  ),
]
