/*
 * Moves an incident from one state to another, for its own route and for whoever else calls
 * `changeState`. A change is read from the request, checked against the incident, written,
 * recorded as an activity and then announced. States that close the ticket are not stored as such:
 * the incident becomes 'cerrado' and the chosen state goes into `resultado_cierre`. Refusals are
 * thrown before the first write.
 */
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import {
  asksForMeans,
  asksForReason,
  closesTicket,
  isClosed,
  isTarget,
  missingFor,
} from '@/servicedesk/model/stateChange'
import { nowIso } from '../../../core/clock'
import { wantsJson } from '../../../core/context'
import { changedMeanwhile } from '../../../core/headers/edits'
import { type FieldErrors, invalid } from '../../../core/refusals'
import { back } from '../../../core/replies'
import { post } from '../../../core/routes'
import type { StaffUser } from '../../../core/staff'
import { max, oneOf, optional, required, validate } from '../../../core/validation'
import { MAY } from '../../permissions'
import { endTasksOf } from '../../tasks/escalation'
import { recordActivity } from '../activities'
import { announce } from '../announce'
import { type Incident, incidents, merchantName, stageOf } from '../records'

type StateChange = {
  /**
   * What was asked for, which may be a result of closing; it need not be the `estado` that ends up
   * on the incident.
   */
  estado: string
  medio_coordinacion?: 'llamada' | 'whatsapp' | 'ambas' | null
  motivo_baja?: string | null
}

/** The fields of a state change as they were sent. Some screens send the state alone. */
export const readStateChange = (): StateChange =>
  validate({
    estado: [required],
    medio_coordinacion: [optional, oneOf('llamada', 'whatsapp', 'ambas')],
    motivo_baja: [optional, max(1000)],
  })

/** Why an incident can't take the state, under the form's fields. */
export function complaintsOf(incident: Incident, { estado }: StateChange): FieldErrors {
  if (!isTarget(estado)) return { estado: 'El estado elegido no existe.' }
  // A closed incident may still swap one closing result for another. Only a target that doesn't
  // close is refused here.
  if (isClosed(incident) && !closesTicket(estado)) {
    return { estado: `El incidente ${incident.incidente} está cerrado: reábrelo para seguir trabajándolo.` }
  }
  if (Object.keys(changedMeanwhile(incident, { resultado_cierre: estado })).length) {
    // A closed incident's `estado` says no more than 'cerrado', so the result is preferred for
    // telling the sender what the colleague chose.
    const result = getEstadoLabel(incident.resultado_cierre ?? incident.estado)
    const text = `Mientras tanto alguien dejó ${incident.incidente} como «${result}».`
    return { estado: `${text} Si lo envías de nuevo, queda lo tuyo.` }
  }
  const missing = missingFor(estado, incident)
  return missing ? { estado: missing } : {}
}

/** What closes an incident becomes its result. A technician who was on his way needn't go any more. */
export function changeState(incident: Incident, author: StaffUser, change: StateChange): Incident {
  const { estado: target } = change
  // Callers needn't ask `complaintsOf` first. It runs here again, ahead of the update, so a
  // refused change leaves no activity, no announcement and no half-written state.
  const errors = complaintsOf(incident, change)
  if (Object.keys(errors).length) throw invalid(errors)
  const closes = closesTicket(target)
  // Asked of the incident as it stood before the update. A visit whose stage is already 'cerrado'
  // keeps its technician state instead of turning into 'cancelado'.
  const hasVisit = incident.tecnico_qpl_id && stageOf(incident) !== 'cerrado'
  // A closing target fills the result and the closing date; any other target clears both. Swapping
  // one result for another keeps the first `fecha_cierre`. The means of coordination survives when
  // none is sent, whereas `motivo_baja` is replaced each time, by null if need be.
  const changed = incidents.update(incident.id, {
    estado: closes ? 'cerrado' : target,
    resultado_cierre: closes ? target : null,
    medio_coordinacion: change.medio_coordinacion ?? incident.medio_coordinacion,
    motivo_baja: change.motivo_baja ?? null,
    fecha_cierre: closes ? (incident.fecha_cierre ?? nowIso()) : null,
    ...(closes && hasVisit && { estado_tecnico: 'cancelado' }),
  })
  const label = getEstadoLabel(target)
  recordActivity(changed, author, 'cambio_estado', `Estado cambiado a ${label}`)
  if (closes) {
    // Looks at `incident`, not at `changed`, which is closed by now. Tasks are ended only on the
    // step from open to closed, so correcting a result doesn't end them a second time.
    if (!isClosed(incident)) endTasksOf(changed, author, label)
    const merchant = merchantName(changed)
    announce(changed, '.ticket.cerrado', {
      resultado: target,
      comercio_nombre: merchant,
      mensaje: `${changed.incidente} de ${merchant}: ${label}`,
    })
  } else announce(changed, '.ticket.actualizado', { estado: label })
  return changed
}

export default post(
  'qpl.incidentes.cambiar-estado',
  { path: '/qpl/incidentes/{incidente}/cambiar-estado', permission: MAY.editIncidents },
  visit => {
    const change = readStateChange()
    const incident = incidents.findOrFail(visit.params.incidente)
    // Requests that want JSON skip this check, since they may carry the state alone. `changeState`
    // doesn't ask for these details either, so a caller that needs them has to call
    // `demandDetails` itself.
    if (!wantsJson(visit)) demandDetails(change)
    changeState(incident, visit.user, change)
    return back().with({ success: `Estado actualizado a ${getEstadoLabel(change.estado)}` })
  },
)

export function demandDetails({ estado, medio_coordinacion, motivo_baja }: StateChange): void {
  // Each missing detail is reported under its own field. An empty text counts as missing, just
  // like null.
  if (asksForMeans(estado) && !medio_coordinacion) {
    throw invalid({ medio_coordinacion: 'Debe seleccionar por qué medio se coordinó el caso' })
  }
  if (asksForReason(estado) && !motivo_baja) throw invalid({ motivo_baja: 'Indica el motivo de la baja.' })
}
