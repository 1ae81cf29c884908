/*
 * Collects what a support ticket needs: subject, description, priority, category and the variable
 * that receives its id. The fields are given the names of their keys in config and do the writing,
 * so the component itself only reads, for the preview.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, idOrNull, SelectKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The value goes into config.prioridad. 'media' must stay among them, since the panel names it as
 * the usual one.
 */
const TICKET_PRIORITIES = [
  { value: 'baja', label: '🟢 Baja' },
  { value: 'media', label: '🟡 Media' },
  { value: 'alta', label: '🟠 Alta' },
  { value: 'critica', label: '🔴 Crítica' },
]

/**
 * The usual values 'media' and 'ticket_id' stand both at the field and in the preview; change them
 * together, or the preview shows something other than the field. With guardar_en empty the preview
 * reads {{ticket_id}}. The priority appears there as its stored value, 'critica' and not its
 * label.
 */
export default function CrearTicketSoporteConfig(props: ConfiguratorProps) {
  const { config, soporteCategorias = [] } = props
  return (
    <Panel
      of={props}
      title="🎫 Crear Ticket Soporte"
      help={{
        title: '🎫 Crear Ticket Soporte',
        text: 'Abre un ticket de soporte interno con los datos de la conversación.',
        lines: [['Requeridos:', 'asunto y descripción']],
        variables: ['ticket_id'],
      }}
      target="asunto"
      followsFocus
    >
      <TextKey name="asunto" label="📝 Asunto" required placeholder="Ej: {{nombre}} necesita ayuda" inserts />
      <TextKey
        name="descripcion"
        label="📄 Descripción"
        required
        rows={3}
        placeholder="Ej: {{ultimo_mensaje}}"
        inserts
      />
      <ChoiceKey name="prioridad" usual="media" label="Prioridad" options={TICKET_PRIORITIES} />
      <SelectKey
        name="categoria_id"
        label="📂 Categoría"
        placeholder="Sin categoría"
        read={idOrNull}
        options={soporteCategorias.map(({ id, nombre }) => ({ value: id, label: nombre }))}
      />
      <TextKey name="guardar_en" label="💾 Guardar ID en" mono usual="ticket_id" placeholder="ticket_id" />
      <Preview>
        <Line label="📝 Asunto:">{textOf(config.asunto) || '(requerido)'}</Line>
        <Line label="Prioridad:">{textOf(config.prioridad) || 'media'}</Line>
        <Line label="💾 Resultado:">{`{{${textOf(config.guardar_en) || 'ticket_id'}}}`}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('accion_crear_ticket_soporte', CrearTicketSoporteConfig)
