/*
 * Opens the dynamic field form on an existing field, which makes it update; the key by field id
 * discards the former form's input when another field arrives.
 */
import { DynamicFieldForm, type TicketTypeChoice } from '@/fieldservice/catalogue/fields/DynamicFieldForm'
import type { DynamicFieldRecord } from '@/fieldservice/model/dynamicFields'

type CampoDinamicoEditProps = { campo: DynamicFieldRecord; tiposTickets?: TicketTypeChoice[] }

export default function CampoDinamicoEdit({ campo, tiposTickets }: CampoDinamicoEditProps) {
  return (
    <DynamicFieldForm
      key={campo.id}
      field={campo}
      ticketTypes={tiposTickets}
      title="Editar Campo Dinámico"
      subtitle={campo.etiqueta}
      submitText="Guardar Cambios"
      busyText="Guardando..."
    />
  )
}
