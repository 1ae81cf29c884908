/*
 * Serves the pages on which a technician reads an incident or a field task. Both routes gather
 * their props through `screenProps` and `tripsTo`, and an open task is shown on the same screen as
 * an incident. A closed task gets a page of its own with fewer props. Reading rights are settled
 * before the props are gathered.
 */
import type { Visit } from '../../core/context'
import { forbidden } from '../../core/refusals'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { personOf, type StaffUser } from '../../core/staff'
import { expenseReports, type StoredReport, withPeople } from '../expenses/reports'
import { type Incident, incidents, shownIncident } from '../incidents/records'
import { merchantContacts } from '../merchants/records'
import { followsAll, mayReadTask, readIncident } from '../ownWork'
import { MAY } from '../permissions'
import { fieldTasks, taskIsOpen } from '../tasks/fieldTasks'
import { visitor } from './formerHands'
import { savedSignatures } from './savedSignatures'

/**
 * Shared by the incident and the open task; the task's page adds the prop `tarea`.
 */
const SCREEN = 'servicedesk/technician/VerIncidente'

/** What the pages of an incident's visit have in common. */
export function screenProps({ cambios, multimedia, ...incidente }: Incident, user: StaffUser) {
  // `cambios` and `multimedia` were taken out of the incident by the signature, so they travel as
  // props of their own and not a second time inside `incidente`.
  const { id, codigo_comercio } = incidente
  return {
    incidente: { ...incidente, tecnico_qpl: personOf(incidente.tecnico_qpl_id) },
    cambios,
    rendiciones: tripsTo({ qpl_incidente_id: id }, user),
    multimediaWhatsApp: multimedia,
    contactosComercio: merchantContacts.where({ codigo_comercio }),
    firmaUsuario: savedSignatures.find(user.id)?.url ?? null,
  }
}

/** Colleagues' money is shown to those who follow all. */
const tripsTo = (place: Partial<StoredReport>, user: StaffUser) =>
  expenseReports
    .where(place)
    .filter(({ user_id }) => user_id === user.id || followsAll(user))
    .map(withPeople)

function showIncident({ user, params, query }: Visit) {
  const incident = readIncident(user, params.incidente)
  // Somebody else's incident opens for reading alone. The redirect adds the very `readonly` that
  // is tested here, so the second request passes instead of being redirected again.
  if (incident.tecnico_qpl_id !== user.id && query.readonly !== '1') {
    return redirect('qpl.mi-panel.ver-incidente', { incidente: incident.id, readonly: 1 })
  }
  return page(SCREEN, screenProps(incident, user))
}

export default [
  get(
    'qpl.mi-panel.ver-incidente',
    {
      path: '/qpl/mi-panel/incidentes/{incidente}',
      permission: [MAY.work, MAY.seeIncidents],
      guard: visitor,
    },
    showIncident,
  ),

  get(
    'qpl.mi-panel.mis-tareas.show',
    { path: '/qpl/mi-panel/mis-tareas/{tarea}', permission: MAY.work, guard: visitor },
    ({ user, params }) => {
      const tarea = fieldTasks.findOrFail(params.tarea)
      // Checked before the incident is fetched, so a stranger to the task gets this refusal
      // whatever became of the incident.
      if (!mayReadTask(user, tarea)) throw forbidden('La tarea está asignada a otro técnico.')
      const incident = incidents.findOrFail(tarea.qpl_incidente_id)
      const rendiciones = tripsTo({ qpl_tarea_id: tarea.id }, user)
      // `rendiciones` comes after the spread on purpose: the trips of the task replace those of
      // the incident that `screenProps` put there. In the other order the page would list the
      // wrong ones.
      if (taskIsOpen(tarea)) return page(SCREEN, { ...screenProps(incident, user), tarea, rendiciones })
      return page('servicedesk/technician/task/MiTareaShow', {
        tarea: { ...tarea, incidente: shownIncident(incident) },
        rendiciones,
      })
    },
  ),
]
