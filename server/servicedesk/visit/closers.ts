/*
 * Opens the two forms with which a technician ends a visit, one for an incident and one for a
 * field task. Each handler finds the record, asks whether it is or once was this user's and
 * whether its stage allows a closing, and otherwise redirects to the record's page. The handlers
 * only read; the closing checks the stage again when the form comes in.
 */
import { getEtapaVisita, type VisitStage } from '@/servicedesk/model/visitStage'
import type { Visit } from '../../core/context'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { incidents, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { fieldTasks, TASK_PATH } from '../tasks/fieldTasks'
import { hadOnce, visitor } from './formerHands'
import { screenProps } from './technicianPages'

/**
 * On the way, too: the phone may have an arrival that the server hasn't heard of. And phones keep the page ahead for
 * visits in basements.
 */
function mayClose(stage: VisitStage, { headers, query }: Visit): boolean {
  // Somebody corrects what was refused, whatever became of the record since.
  if (query.corregir === '1') return true
  if (stage === 'tomar_ticket' || stage === 'en_sitio') return true
  // Before the visit has begun only a prefetch gets the form; an ordinary request at that stage is
  // redirected.
  return headers.get('Purpose') === 'prefetch' && stage !== 'cerrado'
}

function showIncidentCloser(visit: Visit) {
  const { user, params } = visit
  const incident = incidents.findOrFail(params.incidente)
  // hadOnce sets no limit of days, unlike the formerHand that the closing asks, so the form may
  // open for a visit that is refused later.
  const isTheirs = incident.tecnico_qpl_id === user.id || hadOnce('qpl_incidentes', incident, user)
  if (!isTheirs || !mayClose(stageOf(incident), visit)) {
    return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id })
  }
  return page('servicedesk/visit/CerrarIncidente', screenProps(incident, user))
}

function showTaskCloser(visit: Visit) {
  const { user, params } = visit
  const tarea = fieldTasks.findOrFail(params.tarea)
  const isTheirs = tarea.tecnico_id === user.id || hadOnce('qpl_tareas', tarea, user)
  // A task's stage is read from its estado alone, so the list of changes stays empty.
  if (!isTheirs || !mayClose(getEtapaVisita(tarea.estado, []), visit)) {
    return redirect('qpl.mi-panel.mis-tareas.show', { tarea: tarea.id })
  }
  const incident = incidents.findOrFail(tarea.qpl_incidente_id)
  return page('servicedesk/visit/CerrarTarea', { ...screenProps(incident, user), tarea })
}

export default [
  get(
    'qpl.mi-panel.cierre-incidente',
    { path: '/qpl/mi-panel/incidentes/{incidente}/cerrar', permission: MAY.work, guard: visitor },
    showIncidentCloser,
  ),
  get(
    'qpl.mi-panel.mis-tareas.cierre',
    { path: `${TASK_PATH}/cierre`, permission: MAY.work, guard: visitor },
    showTaskCloser,
  ),
]
