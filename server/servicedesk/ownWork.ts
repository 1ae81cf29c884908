import type { Saved } from '../core/records'
import { forbidden } from '../core/refusals'
import { permissionsOf, type StaffUser } from '../core/staff'
import { type Incident, incidents } from './incidents/records'
import { merchants } from './merchants/records'
import { MAY } from './permissions'
import { type FieldTask, fieldTasks } from './tasks/fieldTasks'
import { isProvidersOwn, providerTickets } from './tickets/records'
import { hadOnce } from './visit/formerHands'

/** At a desk, or on the boards of the field. */
const FOLLOWS: string[] = [MAY.seeIncidents, MAY.followField]

/** Whoever follows the work of all sees every incident; the others see their own alone. */
export const followsAll = (user: StaffUser) => permissionsOf(user).some(name => FOLLOWS.includes(name))

/**
 * Which incidents are somebody's own, now or formerly: given to them, visited by them, or with a task or a provider's
 * ticket of theirs.
 */
export function isOwnOf(user: StaffUser): (incident: Incident) => boolean {
  const { id } = user
  const others = [
    ...fieldTasks.where({ tecnico_id: id }),
    ...providerTickets.where(ticket => ticket.tecnico_id === id || isProvidersOwn(ticket, user)),
  ]
  const named = new Set(others.map(({ qpl_incidente_id }) => qpl_incidente_id))
  return incident =>
    incident.tecnico_qpl_id === id ||
    named.has(incident.id) ||
    incident.historial_visitas.visitas.some(({ cerrado_por_id }) => cerrado_por_id === id)
}

/** Which merchants they know by these incidents. */
export function ownMerchants(user: StaffUser) {
  const codes = new Set(incidents.where(isOwnOf(user)).map(({ codigo_comercio }) => codigo_comercio))
  return merchants.where(({ codigo_comercio }) => codes.has(codigo_comercio))
}

/**
 * Who reads an incident, its files and its news. Also somebody from whom it was taken: the end of that visit may still
 * be on the way, and has to be corrected if it is refused.
 */
export const mayRead = (user: StaffUser, incident: Incident): boolean =>
  followsAll(user) || isOwnOf(user)(incident) || hadOnce('qpl_incidentes', incident, user)

export function readIncident(user: StaffUser, id: string | undefined): Saved<Incident> {
  const incident = incidents.findOrFail(id)
  if (mayRead(user, incident)) return incident
  throw forbidden(`El incidente ${incident.incidente} está asignado a otro técnico.`)
}

/** Who reads a task: those who follow all, and whoever has it or had it. */
export const mayReadTask = (user: StaffUser, task: FieldTask): boolean =>
  task.tecnico_id === user.id ||
  followsAll(user) ||
  permissionsOf(user).includes(MAY.seeTasks) ||
  hadOnce('qpl_tareas', task, user)
