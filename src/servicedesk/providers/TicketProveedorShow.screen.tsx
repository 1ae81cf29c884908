/*
 * Gives a summary of a provider's ticket for reading only: its basic facts beside the times under
 * discussion. The ticket's state steers the badge and the title of the slot card, while shownSlots
 * picks the times that are listed. No onChoose is passed on, so nothing can be selected.
 */
import { Head } from '@inertiajs/react'
import { Handshake } from 'lucide-react'
import { merchantName } from '@/servicedesk/model/incident'
import {
  type ProviderTicketRecord,
  providerTicketSummaryStates,
  shownSlots,
  shownState,
  visitAddress,
} from '@/servicedesk/model/providerTicket'
import { SlotList } from '@/servicedesk/providers/SlotList'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

type TicketProveedorShowProps = { ticket: ProviderTicketRecord; proveedor?: string | null }

/** How far the desk and a provider have come with their appointment. */
export default function TicketProveedorShow({ ticket, proveedor }: TicketProveedorShowProps) {
  const { incidente_velora: incident, numero_ticket, estado, motivo_rechazo } = ticket
  // Used for the heading and the browser title. An empty or missing internal number gives way to
  // numero_ticket, which is also listed among the facts.
  const number = incident?.ticket_qpl_interno || numero_ticket
  // After a refusal the slot card's title says that the times come from the provider. The raw
  // estado is compared here, while the badge goes through shownState.
  const isRejected = estado === 'rechazado'
  return (
    <AppLayout
      header={
        <PageHeader
          title={`Ticket ${number}`}
          icon={<Handshake />}
          badge={<StatusBadge of={providerTicketSummaryStates} value={shownState(ticket)} />}
          backHref={route('qpl.proveedor.tickets.index')}
        />
      }
    >
      <Head title={`Ticket ${number}`} />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-2">
        <Card title="Ticket">
          <Facts
            facts={[
              ['Número', numero_ticket],
              ['Proveedor', proveedor],
              ['Comercio', incident && merchantName(incident)],
              ['Dirección', incident ? visitAddress(incident) : ticket.direccion],
              ['Motivo del rechazo', motivo_rechazo || false],
            ]}
          />
        </Card>
        <Card title={isRejected ? 'Horarios que propone el proveedor' : 'Horarios propuestos'}>
          <SlotList slots={shownSlots(ticket)} />
        </Card>
      </div>
    </AppLayout>
  )
}
