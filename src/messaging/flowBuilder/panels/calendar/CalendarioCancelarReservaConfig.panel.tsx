/*
 * Edits a node that cancels a reservation, found by an ID that may come from a variable. The
 * `reprogramar` switch steers two parts of the panel, the listed output and the quoted user
 * message, through one flag computed on each render.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Note, Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SwitchKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function CalendarioCancelarReservaConfig(props: ConfiguratorProps) {
  // A missing key becomes a real `false`, so the output row below reads "false" and not
  // "undefined".
  const offersAnother = Boolean(props.config.reprogramar)
  // Chosen from the same flag as the `ofrecer_reprogramacion` row, so the two cannot disagree:
  // with the switch on, the row says "true" and the message asks about a new date.
  const message = offersAnother
    ? '✅ Reserva cancelada. ¿Deseas agendar una nueva fecha?'
    : '✅ Reserva cancelada correctamente.'
  return (
    <Panel
      of={props}
      title="❌ Cancelar Reserva"
      help={{
        title: '❌ Cancelar Reserva',
        text: 'Cancela una reserva existente y opcionalmente ofrece reprogramar.',
        notes: ['Se registra en el historial con el motivo indicado.'],
      }}
    >
      <TextKey name="reserva_id" label="ID de la reserva" placeholder="{{reserva_id}}" />
      <TextKey
        name="motivo"
        label="Motivo de cancelación"
        placeholder="Cancelado por el cliente vía WhatsApp"
        hint="Puedes usar {{variable}} para motivo dinámico"
      />
      <SwitchKey
        name="reprogramar"
        label="Ofrecer reprogramación"
        description="Pregunta si desea agendar nueva fecha"
      />
      <SwitchKey
        name="usar_qpl"
        label="Modo QPL (Retiro)"
        description="Cancelar retiro QPL en lugar de cita genérica"
      />
      <Outputs
        rows={[
          ['reserva_cancelada', 'true'],
          ['ofrecer_reprogramacion', String(offersAnother)],
        ]}
      />
      <Note>{`El usuario recibirá: "${message}"`}</Note>
    </Panel>
  )
}

// Without this entry `getConfigurator` returns null for the type.
registerConfigurator('calendario_cancelar_reserva', CalendarioCancelarReservaConfig)
