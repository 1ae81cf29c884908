/*
 * Gives an incident to a field technician, takes it away from him, or hands it to another agent.
 * Each route loads the incident, checks the person chosen, updates the record, writes an activity
 * and then tells whoever is concerned. `givenTo` and `givenToNobody` only work out the fields to
 * change and save nothing, so the caller has to pass their result to `incidents.update`.
 */
import { fullName } from '@/lib/people'
import { bareState } from '@/servicedesk/model/visitStage'
import { invalid } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { post, urlOf } from '../../../core/routes'
import { type StaffUser, technicians, users } from '../../../core/staff'
import { idOf, optional, required, validate } from '../../../core/validation'
import { notify } from '../../../shell/notify'
import { MAY } from '../../permissions'
import { callBack } from '../../visit/calledBack'
import { recordActivity } from '../activities'
import { agents } from '../agents'
import { announce } from '../announce'
import { type Incident, incidents, merchantName, stageOf } from '../records'

/** Where a visit may begin when somebody at a desk gives it to a technician. */
const FIRST_STATES = ['asignado', 'en_ruta', 'en_sitio', 'diagnostico', 'reparacion']

/** On a closed incident the technician is written down and nothing else: no visit may come of it. */
export function givenTo(
  technician: { id: number },
  incident: Incident,
  state = 'asignado',
): Partial<Incident> {
  // `estado` and the visit's stage are separate: an incident can be closed while its visit is not
  // over yet.
  const isOver = stageOf(incident) === 'cerrado'
  // Three outcomes. An open incident takes `state`; a closed one whose visit is not over becomes
  // `finalizado`; a closed one already over gets only the technician's id, since spreading `false`
  // adds no field.
  return {
    tecnico_qpl_id: technician.id,
    ...(incident.estado === 'cerrado'
      ? !isOver && { estado_tecnico: 'finalizado' }
      : { estado_tecnico: state }),
  }
}

/**
 * A closed incident keeps its `estado_tecnico`, so removing the technician does not put it back
 * among those waiting for one.
 */
export const givenToNobody = ({ estado }: Incident): Partial<Incident> => ({
  tecnico_qpl_id: null,
  ...(estado !== 'cerrado' && { estado_tecnico: 'pendiente_asignacion' }),
})

function assignTechnician(incident: Incident, author: StaffUser, technician: StaffUser, state: string) {
  // The updated record is what gets announced, so listeners see the new technician. For a closed
  // incident the activity is still written, but nothing is announced.
  const changed = incidents.update(incident.id, givenTo(technician, incident, state))
  const name = fullName(technician)
  recordActivity(incident, author, 'cambio_asignacion', `Técnico asignado: ${name}`)
  if (incident.estado !== 'cerrado')
    announce(changed, '.tecnico.asignado', { tecnico: { id: technician.id, name } })
}

export default [
  post(
    'qpl.incidentes.asignar-tecnico',
    { path: '/qpl/incidentes/{incidente}/asignar-tecnico', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      // `idOf(users)` accepts any user; whether the person is a technician is checked further
      // down.
      const { tecnico_qpl_id, estado_tecnico } = validate(
        { tecnico_qpl_id: [required, idOf(users)], estado_tecnico: [optional] },
        {
          labels: { tecnico_qpl_id: 'técnico' },
          record: incident,
          // Each assignment begins with a state of its own.
          shown: { tecnico_qpl_id: incident.tecnico_qpl_id },
        },
      )
      // Without a usable state in the request the visit begins as `asignado`.
      const state = bareState(estado_tecnico) || 'asignado'
      // Closed incidents skip this check because `givenTo` ignores the requested state for them.
      // On an open one a state such as `finalizado` is turned down, since the visit would not
      // reach the technician.
      if (incident.estado !== 'cerrado' && !FIRST_STATES.includes(state)) {
        throw invalid({ estado_tecnico: 'Con este estado la visita no llegaría al técnico.' })
      }
      const technician = users.findOrFail(tecnico_qpl_id)
      // The user is loaded first so that the error can name the person who is not a technician.
      if (!technicians().some(({ id }) => id === tecnico_qpl_id)) {
        throw invalid({ tecnico_qpl_id: `${fullName(technician)} no es técnico de terreno.` })
      }
      assignTechnician(incident, user, technician, state)
      return back().with({ success: 'Técnico asignado' })
    },
  ),

  post(
    'qpl.incidentes.desasignar-tecnico',
    { path: '/qpl/incidentes/{incidente}/desasignar-tecnico', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      incidents.update(incident.id, givenToNobody(incident))
      recordActivity(incident, user, 'cambio_asignacion', 'Sin técnico')
      // The technician may already be on his way, so he has to learn that the visit is no longer
      // his; the list's test expects such a notification after this request.
      callBack(user, [incident])
      return back().with({ success: 'Asignación quitada' })
    },
  ),

  post(
    'qpl.incidentes.reasignar-incidente',
    { path: '/qpl/incidentes/{incidente}/reasignar', permission: MAY.editIncidents },
    ({ user, params }) => {
      const incident = incidents.findOrFail(params.incidente)
      const { agente_id } = validate(
        { agente_id: [required, idOf(users)] },
        { labels: { agente_id: 'agente' }, record: incident },
      )
      // Choosing the agent who already has the incident ends here: no update, activity,
      // notification or success message.
      if (agente_id === incident.agente_id) return back()
      const agent = users.findOrFail(agente_id)
      // Validation only proves that the user exists. An agent who cannot see incidents could not
      // work on this one.
      if (!agents().some(({ id }) => id === agente_id)) {
        throw invalid({ agente_id: `${fullName(agent)} no puede ver incidentes.` })
      }
      incidents.update(incident.id, { agente_id })
      recordActivity(incident, user, 'cambio_asignacion', `Asignado a ${fullName(agent)}`)
      // Somebody who takes an incident himself needs no notification about it.
      if (agente_id !== user.id) {
        notify({
          tipo: 'asignacion',
          titulo: 'Incidente asignado',
          mensaje: `${incident.incidente} de ${merchantName(incident)}`,
          url: urlOf('qpl.incidentes.show', { incidente: incident.id }),
          usuario_id: agente_id,
          valores: { ticket_numero: incident.incidente, contacto_nombre: merchantName(incident) },
        })
      }
      return back().with({ success: `Incidente reasignado a ${fullName(agent)}` })
    },
  ),
]
