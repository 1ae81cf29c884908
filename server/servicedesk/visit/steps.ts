/*
 * Records the two steps that precede the end of a visit, taking an incident and arriving at it,
 * and finds an incident for the person who asks. Both routes go the same way: a step from before a
 * change of hands is acknowledged without being written, then ownership and stage are checked, and
 * `goOn` stores the change and announces it. The stage is read from the incident through
 * `stageOf`, so the checks have to run before `goOn` changes it.
 */
import type { Visit } from '../../core/context'
import { madeAt } from '../../core/headers/madeAt'
import { sentPosition } from '../../core/headers/position'
import { refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import { permissionsOf, type StaffUser } from '../../core/staff'
import { announce } from '../incidents/announce'
import { type Incident, incidents, stageOf } from '../incidents/records'
import { MAY } from '../permissions'
import { formerHand, otherTechnician, visitor } from './formerHands'
import { outlivesAccount } from './lastVisits'

/** The incident, for the technician who has it. */
export function ownIncident(user: StaffUser, id: string | undefined): Incident {
  // An unknown id fails before ownership is looked at, so the refusal below can name the incident.
  const incident = incidents.findOrFail(id)
  if (incident.tecnico_qpl_id === user.id) return incident
  const other = otherTechnician('qpl_incidentes', incident, user, incident.tecnico_qpl_id)
  throw refused(`El incidente ${incident.incidente} está asignado a ${other}.`)
}

/** The same, also for whoever follows the technicians' work from a desk. */
export function followedIncident(user: StaffUser, id: string | undefined): Incident {
  // Whoever may see incidents gets past the check of ownership; others fall back to `ownIncident`
  // and its refusal.
  return permissionsOf(user).includes(MAY.seeIncidents) ? incidents.findOrFail(id) : ownIncident(user, id)
}

/**
 * `estado_tecnico` is written on the incident, `tipo_cambio` goes into its list of changes and is
 * compared with the stage, and `label` is what the announcement carries.
 */
type Step = {
  estado_tecnico: 'en_ruta' | 'en_sitio'
  tipo_cambio: 'tomar_ticket' | 'en_sitio'
  label: string
}

const TAKE: Step = { estado_tecnico: 'en_ruta', tipo_cambio: 'tomar_ticket', label: 'En Ruta' }
const ARRIVAL: Step = { estado_tecnico: 'en_sitio', tipo_cambio: 'en_sitio', label: 'En Sitio' }

/** A step that was already made is no second one: the phone may not have heard of it. */
function goOn(incident: Incident, { estado_tecnico, tipo_cambio, label }: Step, at: string): void {
  // A repeated step adds no change and no announcement, and the time of the first one stands.
  if (stageOf(incident) === tipo_cambio) return
  const { latitud, longitud } = sentPosition()
  // Numbered by position: after two changes the new one gets 3. This stays unique as long as no
  // entry is taken out of `cambios`.
  const change = { id: incident.cambios.length + 1, tipo_cambio, created_at: at, latitud, longitud }
  const changed = incidents.update(incident.id, { estado_tecnico, cambios: [...incident.cambios, change] })
  announce(changed, '.ticket.actualizado', { estado: label })
}

/** Made before the incident changed hands, and kept by a phone: the end of that visit is still to come. */
function isOver(visit: Visit): boolean {
  // Judged by the time at which the step was made, not by when it came in.
  const incident = incidents.findOrFail(visit.params.incidente)
  return formerHand('qpl_incidentes', incident, visit.user, madeAt(visit, incident)) !== undefined
}

/**
 * Arrival is wrapped in `outlivesAccount`, so it can still come in after the account was closed.
 * Taking an incident is not, since it begins a visit instead of carrying one on.
 */
export default [
  post('qpl.mi-panel.tomar-ticket', { path: '{incidente}', permission: MAY.work, guard: visitor }, visit => {
    // Has to come before `ownIncident`, which would refuse a technician who no longer has the
    // incident.
    if (isOver(visit)) return back()
    const incident = ownIncident(visit.user, visit.params.incidente)
    const stage = stageOf(incident)
    if (stage === 'cerrado') throw refused(`El incidente ${incident.incidente} ya está cerrado.`)
    // `goOn` compares with its own step alone, so without this a late take would set an arrived
    // technician back to `en_ruta`.
    if (stage === 'en_sitio') throw refused(`Ya registraste tu llegada al incidente ${incident.incidente}.`)
    goOn(incident, TAKE, madeAt(visit, incident))
    return back()
  }),

  outlivesAccount(
    post('qpl.mi-panel.en-sitio', { path: '{incidente}', permission: MAY.work }, visit => {
      if (isOver(visit)) return back()
      const incident = ownIncident(visit.user, visit.params.incidente)
      const stage = stageOf(incident)
      if (stage === 'cerrado') throw refused(`El incidente ${incident.incidente} ya está cerrado.`)
      // `en_sitio` is let through so that a repeated arrival reaches `goOn` and ends there quietly
      // instead of in an error.
      if (stage !== 'tomar_ticket' && stage !== 'en_sitio') {
        throw refused(`Para registrar tu llegada, primero toma el incidente ${incident.incidente}.`)
      }
      goOn(incident, ARRIVAL, madeAt(visit, incident))
      return back()
    }),
    incidents.name,
  ),
]
