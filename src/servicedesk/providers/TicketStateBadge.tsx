import { providerTicketStates } from '@/servicedesk/model/providerTicket'
import { Badge } from '@/ui/Badge'
import { StatusBadge } from '@/ui/StatusBadge'

/** How far a provider's ticket has come. Technicians never see those that were refused. */
export const TicketStateBadge = ({ estado }: { estado: string | null | undefined }) =>
  estado === 'rechazado' ? (
    <Badge tone="error">Rechazado</Badge>
  ) : (
    <StatusBadge of={providerTicketStates} value={estado} />
  )
