/*
 * Opens the shared ticket form filled with an existing ticket. The ticket is split off from the
 * page's props, and what remains are the choices for the fields. Saving goes out as a PUT, and the
 * way back leads to the ticket itself, not to the list.
 */
import type { TicketChoices } from '@/fieldservice/tickets/TicketFields'
import { TicketFormPage } from '@/fieldservice/tickets/TicketFormPage'
import type { TicketToEdit } from '@/fieldservice/tickets/ticketForm'
import { useTenantId } from '@/lib/useTenantId'

type CoordinadorTicketEditProps = TicketChoices & { ticket: TicketToEdit }

export default function CoordinadorTicketEdit({ ticket, ...choices }: CoordinadorTicketEditProps) {
  // Both routes below need the same two parameters, the tenant and the ticket.
  const place = { empresa: useTenantId(), ticket: ticket.id }
  return (
    <TicketFormPage
      // Another ticket brings fields of its own.
      key={ticket.id}
      title={`Editar Ticket #${ticket.numero_ticket}`}
      subtitle={ticket.titulo}
      ticket={ticket}
      choices={choices}
      method="PUT"
      address={route('fieldservice.coordinador.tickets.update', place)}
      backHref={route('fieldservice.coordinador.tickets.show', place)}
      submitText="Guardar Cambios"
    />
  )
}
