import { collection, type Stored } from '../core/records'

/** An incident's pick-up that a subcontractor's technician does. */
export type ProviderTicket = Stored & {
  numero_ticket: string
  qpl_incidente_id: number
  tecnico_id: number
  estado_tecnico: string
}

export const providerTickets = collection<ProviderTicket>('qpl_tickets_proveedor')
