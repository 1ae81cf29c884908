/*
 * Edits a message whose single button opens a link. The fields write straight into the config, and
 * the bubble is drawn from the config in the props, so there is no local state to keep in step.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { BodyKeys, BubblePreview, PreviewButton } from '@/messaging/flowBuilder/panels/messages/BodyKeys'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The body is held to 1024 characters here, against 4096 in the button and list panels. An empty
 * caption shows "Abrir enlace" in the preview alone; the stored value stays empty.
 */
export default function MensajeCTAConfig(props: ConfiguratorProps) {
  const { config } = props
  return (
    <Panel
      of={props}
      title="🔗 Mensaje CTA"
      help={{
        title: '🔗 Mensaje CTA',
        text: 'Envía un texto con un botón que abre un enlace.',
        lines: [['Enlace:', 'Una dirección fija o con {{variables}}']],
      }}
      target="texto"
      followsFocus
    >
      <BodyKeys max={1024} />
      <TextKey name="boton_texto" label="Texto del botón" required max={20} placeholder="Ver más" />
      <TextKey
        name="boton_url"
        label="Enlace del botón"
        required
        mono
        placeholder="https://ejemplo.cl/{{codigo}}"
        inserts
      />
      <BubblePreview config={config}>
        <PreviewButton>{`↗ ${textOf(config.boton_texto) || 'Abrir enlace'}`}</PreviewButton>
      </BubblePreview>
    </Panel>
  )
}

registerConfigurator('mensaje_cta', MensajeCTAConfig)
