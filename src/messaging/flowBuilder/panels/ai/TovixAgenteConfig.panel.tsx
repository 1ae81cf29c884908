/*
 * Edits the instructions and the allowed tools of an agent node, and registers one panel for two
 * node types when the module loads.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { ToolChoice } from '@/messaging/flowBuilder/panels/ai/ToolChoice'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

export default function TovixAgenteConfig(props: ConfiguratorProps) {
  const { config, onChange } = props
  // Anything but an array under `herramientas` counts as no tools chosen, so a new node starts
  // with every box empty. The function form of `onChange` spreads the configuration of that
  // moment, which keeps `instrucciones` and the other keys while the list is replaced.
  return (
    <Panel
      of={props}
      title="🤖 Agente IA (Tovix)"
      help={{
        title: '🤖 Agente IA (Tovix)',
        text: 'Conversa con el usuario según tus instrucciones y usa las herramientas que le permitas.',
        notes: ['Requiere que Tovix esté habilitado en Admin → Configuraciones.'],
      }}
      target="instrucciones"
    >
      <TextKey
        name="instrucciones"
        label="📝 Instrucciones"
        rows={5}
        placeholder="Ej: Atiende consultas sobre equipos. Si el cliente pide una persona, derívalo."
        inserts
      />
      <ToolChoice
        chosen={Array.isArray(config.herramientas) ? (config.herramientas as string[]) : []}
        onChange={herramientas => onChange(now => ({ ...now, herramientas }))}
      />
    </Panel>
  )
}

registerConfigurator('tovix_agente', TovixAgenteConfig)
// The registry looks a panel up by exact type, so this second name needs its own entry.
registerConfigurator('tovix', TovixAgenteConfig)
