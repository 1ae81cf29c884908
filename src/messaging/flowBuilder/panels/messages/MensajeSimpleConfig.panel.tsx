/*
 * Edits the text and the delay of one step. Both fields write through the surrounding Panel into
 * the configuration, and the preview is built again from `config.mensaje` on each render, so it
 * follows typing and inserted variables alike. Chosen variables go to `mensaje` from the start.
 * TextKey tells the panel about the 4096 characters, so a variable that would exceed them is
 * refused with a toast and the text stays as it was.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { buildMessagePreview } from '@/messaging/flowBuilder/panels/messages/messagePreview'
import { NumberKey, TextKey, VariableButton } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { VariablesHelp } from '@/messaging/flowBuilder/panels/parts/VariablesHelp'

export default function MensajeSimpleConfig(props: ConfiguratorProps) {
  const { config, variablesPorCategoria } = props
  return (
    <Panel of={props} target="mensaje">
      <TextKey
        name="mensaje"
        label="📝 Texto del mensaje"
        rows={4}
        max={4096}
        placeholder="Escribe el mensaje aquí. Puedes usar variables como {{nombre}}, {{numero_incidente}}"
        hint="💡 Los saltos de línea se respetan. Usa {{variable}} para insertar valores dinámicos."
      />
      <NumberKey
        name="delay_segundos"
        label="⏱️ Delay antes de enviar (segundos)"
        hint="Opcional: esperar antes de enviar. Simula escritura humana."
        min={0}
        max={60}
        usual={0}
        read={text => Number.parseInt(text, 10) || 0}
      />
      <section className="relative flex flex-col gap-1.5">
        <h4 className="flex items-center gap-1 font-medium text-muted-foreground text-sm">
          🔎 Previsualización
          <VariablesHelp />
        </h4>
        <VariableButton name="mensaje">+ Insertar Variable</VariableButton>
        <p className="whitespace-pre-wrap break-words rounded-md bg-muted p-3 text-sm">
          {buildMessagePreview(textOf(config.mensaje), variablesPorCategoria)}
        </p>
      </section>
    </Panel>
  )
}

// Runs when the module is imported: without that import the registry doesn't learn of this panel.
registerConfigurator('mensaje_simple', MensajeSimpleConfig)
