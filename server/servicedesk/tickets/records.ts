import type { CueReceipt, IncidentChangeEntry } from '@/servicedesk/model/incident'
import type { ProviderTicketRecord } from '@/servicedesk/model/providerTicket'
import { collection } from '../../core/records'

/** An incident's pick-up that a subcontractor's technician does. */
export type ProviderTicket = Omit<ProviderTicketRecord, 'incidente_velora' | 'id_incidente_velora'> & {
  qpl_incidente_id: number
  tecnico_id: number
  estado_tecnico: string
  /** What its technician did, which says how far the visit has come. */
  cambios: IncidentChangeEntry[]
  cue?: CueReceipt | null
}

export const providerTickets = collection<ProviderTicket>('qpl_tickets_proveedor', {
  defaults: { estado: 'pendiente_confirmacion', estado_tecnico: 'asignado', cambios: [] },
})
