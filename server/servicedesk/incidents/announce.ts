import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { permissionsOf, users } from '../../core/staff'
import { MAY } from '../permissions'
import { providersPeople } from '../tickets/records'
import type { Incident } from './records'

type TicketEvent =
  | '.ticket.creado'
  | '.ticket.cerrado'
  | '.ticket.actualizado'
  | '.tecnico.asignado'
  | '.fechas.actualizadas'
  | '.ticket.qpl.registrado'
  | '.cliente.aprobo.horario'
  | '.proveedor.confirmo'
  | '.proveedor.retiro.equipo'

let isBulk = false

/** For what changes many incidents at once: nobody reads two hundred notices. Open pages follow all the same. */
export function withoutNotices<Result>(work: () => Result): Result {
  const wasBulk = isBulk
  isBulk = true
  try {
    return work()
  } finally {
    isBulk = wasBulk
  }
}

const FOLLOWS: string[] = [MAY.seeIncidents, MAY.work, MAY.followField]

/** Tells the bells of those who may open incidents, and of the provider that has it, that one went on. */
export function announce(incident: Incident, event: TicketEvent, words: Record<string, unknown>): void {
  if (isBulk) return
  const { id, incidente } = incident
  const listeners = users.where(user => permissionsOf(user).some(name => FOLLOWS.includes(name)))
  const news = { incidente_id: id, numero_ticket: incidente, ...words }
  const people = new Set([...listeners.map(user => user.id), ...providersPeople(incident)])
  broadcast(`empresa.${currentTenant()}`, event, news, { only: [...people], on: 'public' })
}
