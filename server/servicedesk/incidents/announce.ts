import { TICKET_EVENTS, ticketNotification } from '@/shell/notifications/ticketEvents'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import type { StaffUser } from '../../core/staff'
import { keepForAbsent } from '../../shell/absent'
import { mayRead } from '../ownWork'
import { type Incident, incidents } from './records'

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

/** Tells the bells of those who may open the incident, and of the provider that has it, that it went on. */
export function announce(incident: Incident, event: TicketEvent, words: Record<string, unknown>): void {
  if (isBulk) return
  const { id, incidente } = incident
  const news = { incidente_id: id, numero_ticket: incidente, ...words }
  broadcast(`empresa.${currentTenant()}`, event, news, { only: readersOf(incident), on: 'public' })
  if (TICKET_EVENTS.includes(event)) keepForAbsent(ticketNotification(event, news), readersOf(incident))
}

const readersOf = (incident: Incident) => (user: StaffUser) => mayRead(user, incident)

type Shows = (user: StaffUser, incident: Incident) => boolean
const elsewhere: Shows[] = []

/** For pages that show an incident beside something of their own, such as a conversation about it. */
export const shownElsewhere = (shows: Shows) => void elsewhere.push(shows)

/** Whoever has an incident open sees it as it now is, whatever changed it. */
incidents.whenSaved(({ action, record }) => {
  if (action === 'removed') return
  const { id, incidente, estado, prioridad, updated_at } = record
  const changed = { id, incidente, estado, prioridad, updated_at }
  broadcast(
    `empresa.${currentTenant()}`,
    '.incidente.actualizado',
    { incidente: changed },
    { only: user => mayRead(user, record) || elsewhere.some(shows => shows(user, record)), on: 'both' },
  )
})
