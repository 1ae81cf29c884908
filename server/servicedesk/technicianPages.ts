/*
 * Shows an incident to field staff, either by itself or through one of its tasks, on one shared
 * screen, and sends notifications to the right page. screenProps builds the data common to both
 * views, and the task route then adds its task and replaces the expense reports. The notification
 * route shows nothing itself; it finds the incident and redirects according to who is asking.
 */
import type { Visit } from '../core/context'
import { page, redirect } from '../core/replies'
import { get } from '../core/routes'
import { permissionsOf, type StaffUser } from '../core/staff'
import { expenseReports, withPeople } from './expenseReports'
import { fieldTasks } from './fieldTasks'
import { type Incident, incidents } from './incidents'
import { merchantContacts } from './merchants/records'
import { providerTickets } from './providerTickets'
import { savedSignatures } from './savedSignatures'
import { FOLLOWS, PANEL } from './visitSteps'

const SCREEN = 'servicedesk/technician/VerIncidente'

/** What the pages of an incident's visit have in common. */
export function screenProps({ cambios, multimedia, ...incidente }: Incident, user: StaffUser) {
  // cambios and multimedia were taken out of incidente above, so the page gets them once, as props
  // of their own.
  const { id, codigo_comercio } = incidente
  return {
    incidente,
    cambios,
    rendiciones: expenseReports.where({ qpl_incidente_id: id }).map(withPeople),
    multimediaWhatsApp: multimedia,
    contactosComercio: merchantContacts.where({ codigo_comercio }),
    firmaUsuario: savedSignatures.find(user.id)?.url ?? null,
  }
}

function showIncident({ user, params, query }: Visit) {
  const incident = incidents.findOrFail(params.incidente)
  // Somebody else's incident opens only as read-only. The redirect adds readonly=1, so the second
  // request passes this check and does not loop.
  if (incident.tecnico_qpl_id !== user.id && query.readonly !== '1') {
    return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id, readonly: 1 })
  }
  return page(SCREEN, screenProps(incident, user))
}

export default [
  get(
    'qpl.mi-panel.ver-incidente',
    { path: '/qpl/mi-panel/incidentes/{incidente}', permission: [PANEL, FOLLOWS] },
    showIncident,
  ),

  get(
    'qpl.mi-panel.mis-tareas.show',
    { path: '/qpl/mi-panel/mis-tareas/{tarea}', permission: PANEL },
    ({ user, params }) => {
      const tarea = fieldTasks.findOrFail(params.tarea)
      const incident = incidents.findOrFail(tarea.qpl_incidente_id)
      const rendiciones = expenseReports.where({ qpl_tarea_id: tarea.id }).map(withPeople)
      // The order matters: rendiciones after the spread puts the task's own reports in place of
      // all those of the incident.
      return page(SCREEN, { ...screenProps(incident, user), tarea, rendiciones })
    },
  ),

  /** Notifications lead here with the number of a provider's ticket or, where there is none, of an incident. */
  get(
    'qpl.mi-panel.ver-ticket',
    { path: '/qpl/mi-panel/ver-ticket/{id}', permission: [PANEL, FOLLOWS] },
    ({ user, params }) => {
      const ticket = providerTickets.find(params.id)
      // A number that matches no ticket, or a ticket without an incident, is tried as an
      // incident's number.
      const incident = incidents.findOrFail(ticket?.qpl_incidente_id ?? params.id)
      // Whoever else may see incidents goes to the incident's own page; the rest reach
      // showIncident, which adds readonly where needed.
      if (incident.tecnico_qpl_id !== user.id && permissionsOf(user).includes('ver incidentes')) {
        return redirect('qpl.incidentes.show', { incidente: incident.id })
      }
      return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id })
    },
  ),
]
