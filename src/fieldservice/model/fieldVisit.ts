import type { FieldServiceTicketRecord } from '@/fieldservice/model/tickets'
import { joined } from '@/servicedesk/model/address'
import type { VisitedRecord } from '@/shell/visits/visitedRecord'

/** Who ends a visit: each has pages and addresses of its own. */
export type ClosingMode = 'coordinador' | 'tecnico'

const ROUTES = {
  coordinador: { page: 'fieldservice.coordinador.tickets.show', close: 'fieldservice.coordinador.cerrar' },
  tecnico: { page: 'fieldservice.tecnico.ver-ticket', close: 'fieldservice.tecnico.cerrar-ticket.submit' },
} as const satisfies Record<ClosingMode, { page: string; close: string }>

type Visited = Pick<FieldServiceTicketRecord, 'id' | 'numero_ticket' | 'punto_servicio'>

/** A ticket as `queuedVisit` takes it: tells whether its closing waits on this device. */
export function visitedFieldTicket(ticket: Visited, mode: ClosingMode, empresa: number): VisitedRecord {
  const { page, close } = ROUTES[mode]
  const place = { empresa, ticket: ticket.id }
  return {
    name: joined([ticket.numero_ticket, ticket.punto_servicio?.nombre], ' · '),
    page: route(page, place),
    steps: { close: route(close, place) },
  }
}
