import type { Visit } from '../../core/context'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { expenseReports, withPeople } from '../expenses/reports'
import { type Incident, incidents, shownIncident } from '../incidents/records'
import { merchantContacts } from '../merchants/records'
import { MAY } from '../permissions'
import { fieldTasks, taskIsOpen } from '../tasks/fieldTasks'
import { savedSignatures } from './savedSignatures'

const SCREEN = 'servicedesk/technician/VerIncidente'

/** What the pages of an incident's visit have in common. */
export function screenProps({ cambios, multimedia, ...incidente }: Incident, user: StaffUser) {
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
  if (incident.tecnico_qpl_id !== user.id && query.readonly !== '1') {
    return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id, readonly: 1 })
  }
  return page(SCREEN, screenProps(incident, user))
}

export default [
  get(
    'qpl.mi-panel.ver-incidente',
    { path: '/qpl/mi-panel/incidentes/{incidente}', permission: [MAY.work, MAY.seeIncidents] },
    showIncident,
  ),

  get(
    'qpl.mi-panel.mis-tareas.show',
    { path: '/qpl/mi-panel/mis-tareas/{tarea}', permission: MAY.work },
    ({ user, params }) => {
      const tarea = fieldTasks.findOrFail(params.tarea)
      const incident = incidents.findOrFail(tarea.qpl_incidente_id)
      const rendiciones = expenseReports.where({ qpl_tarea_id: tarea.id }).map(withPeople)
      if (taskIsOpen(tarea)) return page(SCREEN, { ...screenProps(incident, user), tarea, rendiciones })
      return page('servicedesk/technician/task/MiTareaShow', {
        tarea: { ...tarea, incidente: shownIncident(incident) },
        rendiciones,
      })
    },
  ),
]
