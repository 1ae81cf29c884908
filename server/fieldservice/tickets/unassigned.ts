import { isFinished } from '@/fieldservice/model/tickets'
import { technicians } from '../../core/staff'
import type { FieldTicket } from '../records'

/** Nobody has the ticket, or somebody who goes to no customers any more: it would wait for ever. */
export function unassigned() {
  const present = new Set<unknown>(technicians().map(({ id }) => id))
  return (ticket: Pick<FieldTicket, 'tecnico_id' | 'estado'>): boolean =>
    !ticket.tecnico_id || (!isFinished(ticket) && !present.has(ticket.tecnico_id))
}
