/*
 * Serves the two pages on which a technician closes a visit, one for an incident and one for a
 * field task. Each handler loads its record and redirects to that record's own page if it belongs
 * to another technician or is at another stage. Showing a form changes nothing: the incident's
 * closing is a separate post, which accepts only 'en_sitio'.
 */
import { getEtapaVisita } from '../../src/servicedesk/model/visitStage'
import type { Visit } from '../core/context'
import { page, redirect } from '../core/replies'
import { get } from '../core/routes'
import { fieldTasks, TASK_PATH } from './fieldTasks'
import { incidents, stageOf } from './incidents'
import { screenProps } from './technicianPages'
import { PANEL } from './visitSteps'

/** On the way, too: the phone may have an arrival that the server hasn't heard of. */
const MAY_CLOSE = ['tomar_ticket', 'en_sitio']

function showIncidentCloser({ user, params }: Visit) {
  const incident = incidents.findOrFail(params.incidente)
  if (incident.tecnico_qpl_id !== user.id || !MAY_CLOSE.includes(stageOf(incident))) {
    return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id })
  }
  return page('servicedesk/visit/CerrarIncidente', screenProps(incident, user))
}

function showTaskCloser({ user, params }: Visit) {
  const tarea = fieldTasks.findOrFail(params.tarea)
  // The stage is worked out from the task's own estado, so the incident's stage plays no part
  // here.
  if (tarea.tecnico_id !== user.id || !MAY_CLOSE.includes(getEtapaVisita(tarea.estado, []))) {
    return redirect('qpl.mi-panel.mis-tareas.show', { tarea: tarea.id })
  }
  const incident = incidents.findOrFail(tarea.qpl_incidente_id)
  return page('servicedesk/visit/CerrarTarea', { ...screenProps(incident, user), tarea })
}

export default [
  get(
    'qpl.mi-panel.cierre-incidente',
    { path: '/qpl/mi-panel/incidentes/{incidente}/cerrar', permission: PANEL },
    showIncidentCloser,
  ),
  get('qpl.mi-panel.mis-tareas.cierre', { path: `${TASK_PATH}/cierre`, permission: PANEL }, showTaskCloser),
]
