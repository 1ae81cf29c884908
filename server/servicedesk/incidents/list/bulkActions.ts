/*
 * Carries out what is done to many incidents at once from the list, and the removal of a single
 * one. Each bulk action validates its own values first, then has the chosen ids sorted into
 * incidents it can take and those it can't, with reasons, and changes the former within one
 * transaction. The reply names how many were changed and passes the rest on as `sin_cambios`.
 * Assignments share `assign`, while changes of state go through the same `changeState` that the
 * page of an incident offers.
 */
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { closesTicket } from '@/servicedesk/model/stateChange'
import { chosenOf } from '../../../core/chosen'
import { refused } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { del, post, urlOf } from '../../../core/routes'
import { type StaffUser, technicians, users } from '../../../core/staff'
import { transaction } from '../../../core/transaction'
import { flag, idOf, integer, list, optional, required, validate } from '../../../core/validation'
import { notify } from '../../../shell/notify'
import { MAY } from '../../permissions'
import { callBack } from '../../visit/calledBack'
import { recordActivity } from '../activities'
import { agents } from '../agents'
import { announce, withoutNotices } from '../announce'
import { givenTo, givenToNobody } from '../page/assignment'
import { changeState, complaintsOf, demandDetails, readStateChange } from '../page/stateChange'
import { type Incident, incidents, stageOf } from '../records'

const PREFIX = 'qpl.incidentes.bulk'
const EDIT = { permission: MAY.editIncidents }
const DELETE = { permission: MAY.removeIncidents }

/** The chosen incidents of this company that an action can take, and the others with their reasons. */
function chosenIncidents(hindrance?: (incident: Incident) => string | undefined) {
  // A hindrance returns the reason why an incident can't be taken, or undefined when it can.
  const { incidente_ids } = validate({ incidente_ids: [required, list], 'incidente_ids.*': [integer] })
  const { ready, sin_cambios } = chosenOf(incidents, incidente_ids, {
    name: ({ incidente }) => incidente,
    hindrance,
  })
  // Refused only when none of the ids exists. If some exist but all of them are hindered, `chosen`
  // comes back empty, and the caller has to deal with that.
  if (!incidente_ids.some(id => incidents.find(id))) throw refused('Estos incidentes ya no existen.')
  return { chosen: ready, sin_cambios }
}

/** Given to the same technician again, the visit would begin anew, and its end be refused. */
const isUnderWay = (incident: Incident, technician: { id: number }) =>
  incident.tecnico_qpl_id === technician.id && ['tomar_ticket', 'en_sitio'].includes(stageOf(incident))

/** All of them or none. */
function assign(
  chosen: Incident[],
  author: StaffUser,
  changesOf: (incident: Incident) => Partial<Incident>,
  description: string,
): void {
  // `changesOf` is asked for each incident, as what a technician's assignment changes can depend
  // on the incident.
  transaction(() => {
    for (const incident of chosen) {
      incidents.update(incident.id, changesOf(incident))
      recordActivity(incident, author, 'cambio_asignacion', description)
    }
    // `chosen` holds the incidents as they were read before the loop, so comparing them with a
    // fresh lookup leaves those whose technician changed. From 5 to 6 counts, from 5 to 5 doesn't,
    // and a change of agent alone passes an empty list. Before the loop the comparison would find
    // nothing.
    callBack(
      author,
      chosen.filter(({ id, tecnico_qpl_id }) => incidents.find(id)?.tecnico_qpl_id !== tecnico_qpl_id),
    )
  })
}

export default [
  del('qpl.incidentes.destroy', DELETE, ({ params, user }) => {
    // The removed record is kept, since the message and `callBack` need it after it has left the
    // collection.
    const removed = incidents.remove(params.incidente!)
    callBack(user, [removed])
    return back().with({ success: `Incidente ${removed.incidente} eliminado.` })
  }),

  post(`${PREFIX}.eliminar`, DELETE, ({ user }) => {
    const { chosen, sin_cambios } = chosenIncidents()
    // `callBack` works from the records read earlier, as the incidents can no longer be looked up
    // by then. Within the transaction, a failure there also undoes the removals.
    transaction(() => {
      for (const { id } of chosen) incidents.remove(id)
      callBack(user, chosen)
    })
    const what = counted(chosen.length, 'incidente eliminado', 'incidentes eliminados')
    return back().with({ success: `${what}.`, sin_cambios })
  }),

  post(`${PREFIX}.marcar-rendido`, EDIT, () => {
    const { rendido } = validate({ rendido: [required, flag] })
    const { chosen, sin_cambios } = chosenIncidents()
    transaction(() => {
      for (const { id } of chosen) incidents.update(id, { rendido })
    })
    const state = rendido ? 'Rendidos' : 'No rendidos'
    return back().with({ success: `${state}: ${counted(chosen.length, 'incidente')}.`, sin_cambios })
  }),

  post(`${PREFIX}.asignar-agente`, EDIT, ({ user }) => {
    const { agente_id } = validate({ agente_id: [required, idOf(users)] })
    const name = fullName(users.findOrFail(agente_id))
    // Being a user isn't enough: an agent must also be among those who may see incidents.
    if (!agents().some(({ id }) => id === agente_id)) throw refused(`${name} no puede ver incidentes.`)
    const { chosen, sin_cambios } = chosenIncidents()
    const what = counted(chosen.length, 'incidente')
    assign(chosen, user, () => ({ agente_id }), `Asignado a ${name}`)
    // One notice for the whole lot, and none for somebody who took the incidents over personally.
    // It comes after `assign`, so an assignment that fails sends nothing.
    if (agente_id !== user.id) {
      notify({
        tipo: 'asignacion',
        titulo: 'Incidentes asignados',
        mensaje: `${fullName(user)} te asignó ${what}`,
        url: urlOf('qpl.incidentes.index'),
        usuario_id: agente_id,
      })
    }
    return back().with({ success: `${name} quedó a cargo de ${what}.`, sin_cambios })
  }),

  post(`${PREFIX}.asignar-tecnico`, EDIT, ({ user }) => {
    // A missing value and null mean the same: the technician is taken away.
    const { tecnico_qpl_id = null } = validate({ tecnico_qpl_id: [optional, idOf(users)] })
    const technician = technicians().find(({ id }) => id === tecnico_qpl_id)
    // Null passes here with `technician` undefined, which the rest of the action reads as nobody.
    // An id that belongs to a user who isn't a technician stops.
    if (tecnico_qpl_id !== null && !technician) throw refused('Esta persona no es técnico de terreno.')
    // Only the technician who is already on the visit is a hindrance. Another one, or none, can
    // still be set while it is under way.
    const { chosen, sin_cambios } = chosenIncidents(incident =>
      technician && isUnderWay(incident, technician)
        ? `${technician.name} ya está haciendo esta visita.`
        : undefined,
    )
    // Also a precondition for the notice below, which is sent for the first chosen incident.
    if (!chosen.length) return back().with({ warning: 'Ningún incidente cambió de técnico.', sin_cambios })
    const what = counted(chosen.length, 'incidente')
    if (!technician) {
      assign(chosen, user, givenToNobody, 'Sin técnico')
      return back().with({ success: `Sin técnico: ${what}.`, sin_cambios })
    }
    assign(chosen, user, incident => givenTo(technician, incident), `Técnico asignado: ${technician.name}`)
    // One notice for all of them: nobody reads two hundred.
    announce(chosen[0]!, '.tecnico.asignado', {
      tecnico: { id: technician.id, name: technician.name },
      ...(chosen.length > 1 && { mensaje: `Técnico ${technician.name} asignado a ${what}` }),
    })
    return back().with({ success: `${technician.name} quedó a cargo de ${what}.`, sin_cambios })
  }),

  post(`${PREFIX}.cambiar-estado`, EDIT, ({ user }) => {
    // The change is read and its details are demanded once, before any incident is looked at,
    // since the same change applies to all of them.
    const change = readStateChange()
    demandDetails(change)
    const { chosen, sin_cambios } = chosenIncidents(incident => complaintsOf(incident, change).estado)
    const label = getEstadoLabel(change.estado)
    if (!chosen.length) return back().with({ warning: `Ningún incidente pasó a ${label}.`, sin_cambios })
    const changeAll = () => {
      for (const incident of chosen) changeState(incident, user, change)
    }
    // A single incident changes with its usual notices. For several, `announce` is silenced while
    // they change, and the technicians are called back in one go afterwards if the new state
    // closes the incidents. Pages that are open follow in both cases, as saving broadcasts by
    // itself.
    transaction(() => {
      if (chosen.length === 1) return changeAll()
      withoutNotices(changeAll)
      if (closesTicket(change.estado)) callBack(user, chosen)
    })
    return back().with({ success: `${label}: ${counted(chosen.length, 'incidente')}.`, sin_cambios })
  }),
]
