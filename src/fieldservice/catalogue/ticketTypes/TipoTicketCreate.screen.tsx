/*
 * Opens the shared ticket type form without a record, which makes it create one.
 */
import { TicketTypeForm } from '@/fieldservice/catalogue/ticketTypes/TicketTypeForm'

export default function TipoTicketCreate({ servicio }: { servicio: { id: number; nombre: string } }) {
  return <TicketTypeForm service={servicio} title="Nuevo Tipo de Ticket" submitText="Crear Tipo de Ticket" />
}
