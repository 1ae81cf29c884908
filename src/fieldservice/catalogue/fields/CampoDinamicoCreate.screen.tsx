/*
 * Opens the dynamic field form without a field, so it will create one; the ticket type chosen
 * beforehand, if there is one, is handed on as the form's starting choice.
 */
import { DynamicFieldForm, type TicketTypeChoice } from '@/fieldservice/catalogue/fields/DynamicFieldForm'

type CampoDinamicoCreateProps = {
  tiposTickets?: TicketTypeChoice[]
  tipoTicketPreseleccionado?: number | string | null
}

export default function CampoDinamicoCreate(props: CampoDinamicoCreateProps) {
  return (
    <DynamicFieldForm
      ticketTypes={props.tiposTickets}
      chosenType={props.tipoTicketPreseleccionado}
      title="Crear Campo Dinámico"
      subtitle="Añade un nuevo campo personalizado"
      submitText="Crear Campo"
      busyText="Creando..."
    />
  )
}
