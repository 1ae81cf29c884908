/*
 * Edits a node that marks an existing reservation as confirmed; it takes only an ID and the QPL
 * switch, and its output row and note are fixed texts.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Note, Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SwitchKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function CalendarioConfirmarReservaConfig(props: ConfiguratorProps) {
  // The component reads nothing from the configuration itself and passes `props` whole to `Panel`;
  // the fields name just their keys. `{{reserva_id}}` in the hint is literal text, and its single
  // quotes allow the double quotes around the node's name. That name is also what the panel for
  // creating reservations uses by default for its ID.
  return (
    <Panel
      of={props}
      title="✅ Confirmar Reserva"
      help={{
        title: '✅ Confirmar Reserva',
        text: 'Cambia el estado de una reserva a "confirmada". Requiere el ID de una reserva previamente creada.',
        notes: ['Típicamente se usa después de un nodo "Crear Reserva" que guarda el ID en una variable.'],
      }}
    >
      <TextKey
        name="reserva_id"
        label="ID de la reserva"
        placeholder="{{reserva_id}}"
        hint='Usa {{reserva_id}} si fue guardado por el nodo "Crear Reserva"'
      />
      <SwitchKey
        name="usar_qpl"
        label="Modo QPL (Retiro)"
        description="Confirmar retiro QPL en lugar de cita genérica"
      />
      <Outputs rows={[['reserva_confirmada', 'true']]} />
      <Note>El usuario recibirá un mensaje con la fecha y horario confirmados.</Note>
    </Panel>
  )
}

registerConfigurator('calendario_confirmar_reserva', CalendarioConfirmarReservaConfig)
