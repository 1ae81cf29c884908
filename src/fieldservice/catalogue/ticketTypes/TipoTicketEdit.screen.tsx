/*
 * Opens the shared ticket type form on an existing record, keyed by its id so that moving to
 * another type starts a fresh form instead of keeping typed values.
 */
import { TicketTypeForm } from '@/fieldservice/catalogue/ticketTypes/TicketTypeForm'
import type { TicketTypeRecord } from '@/fieldservice/model/catalogue'

type TipoTicketEditProps = { servicio: { id: number; nombre: string }; tipoTicket: TicketTypeRecord }

export default function TipoTicketEdit({ servicio, tipoTicket }: TipoTicketEditProps) {
  return (
    <TicketTypeForm
      key={tipoTicket.id}
      service={servicio}
      type={tipoTicket}
      title="Editar Tipo de Ticket"
      submitText="Guardar Cambios"
    />
  )
}
