/*
 * Edits the closing message of a flow, kept under mensaje, and previews it as it is typed. The
 * field stays empty when nothing was written; the default text appears in the hint and the preview
 * but is not written into the config here.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The hint and the preview share this text, so they cannot come to promise different messages.
 */
const USUAL = '✅ Proceso completado'

/**
 * The preview goes through textOf and then falls back on an empty result, so clearing the field
 * brings USUAL back at once.
 */
export default function FinConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="🏁 Configuración Fin del Flujo"
      help={{
        title: '🏁 Fin del Flujo',
        text: 'Marca la finalización del flujo. Opcionalmente envía un mensaje de despedida.',
        lines: [
          ['Mensaje:', 'Texto final al usuario'],
          ['Variables:', 'Puedes usar {{variable}}'],
        ],
      }}
      target="mensaje"
    >
      <TextKey
        name="mensaje"
        label="💬 Mensaje de cierre"
        rows={3}
        placeholder="✅ Proceso completado. ¡Gracias por usar nuestro servicio!"
        hint={`Vacío envía "${USUAL}".`}
        inserts="{{ Variables }}"
      />
      <Preview>
        <p className="text-2xl" aria-hidden>
          🏁
        </p>
        <p className="whitespace-pre-wrap break-words">{textOf(props.config.mensaje) || USUAL}</p>
        <p className="text-muted-foreground">El flujo terminará aquí</p>
      </Preview>
    </Panel>
  )
}

registerConfigurator('fin', FinConfig)
