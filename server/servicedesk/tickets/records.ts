import type { CueReceipt, IncidentChangeEntry } from '@/servicedesk/model/incident'
import type { ProviderTicketRecord } from '@/servicedesk/model/providerTicket'
import { collection, type Stored } from '../../core/records'

/** An incident's pick-up that a subcontractor's technician does. */
export type ProviderTicket = Omit<ProviderTicketRecord, 'incidente_velora' | 'id_incidente_velora'> & {
  qpl_incidente_id: number
  /** Whose people work on it. */
  id_proveedor?: number | null
  tecnico_id?: number | null
  estado_tecnico: string
  /** What its technician did, which says how far the visit has come. */
  cambios: IncidentChangeEntry[]
  cue?: CueReceipt | null
}

export const providerTickets = collection<ProviderTicket>('qpl_tickets_proveedor', {
  defaults: { estado: 'pendiente_confirmacion', estado_tecnico: 'asignado', cambios: [] },
})

/** A subcontractor, and who of its people signs in. */
type Provider = Stored & { nombre: string; usuarios: number[] }

export const providers = collection<Provider>('qpl_proveedores', { defaults: { usuarios: [] } })

export const isProvidersOwn = ({ id_proveedor }: ProviderTicket, user: { id: number }): boolean =>
  providers.find(id_proveedor)?.usuarios.includes(user.id) === true
