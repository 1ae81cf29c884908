/*
 * Edits a node that has the AI write a reply: a tone, free instructions and the variable that
 * receives the text. The outputs box reads `guardar_en` from the same configuration, so it follows
 * a renamed variable.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Outputs } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * `profesional` has to stay among these values, because the panel passes it as the usual tone.
 */
const TONOS_RESPUESTA = [
  { value: 'profesional', label: '👔 Profesional' },
  { value: 'amigable', label: '😊 Amigable' },
  { value: 'formal', label: '📋 Formal' },
  { value: 'casual', label: '💬 Casual' },
  { value: 'empatico', label: '💝 Empático' },
]

export default function TovixGenerarRespuestaConfig(props: ConfiguratorProps) {
  // `respuesta_ia` stands both as the field's `usual` and as the fallback of the outputs row; if
  // they differed, the box would announce another variable than the field suggests. The braces in
  // the placeholder are plain text, since a quoted JSX attribute is not evaluated.
  return (
    <Panel
      of={props}
      title="✨ Generar Respuesta IA"
      help={{
        title: '✨ Generar Respuesta IA',
        text: 'Escribe una respuesta al último mensaje del usuario con el tono elegido.',
        notes: ['Requiere que Tovix esté habilitado en Admin → Configuraciones.'],
      }}
      target="instrucciones"
    >
      <ChoiceKey name="tono" usual="profesional" label="Tono" options={TONOS_RESPUESTA} />
      <TextKey
        name="instrucciones"
        label="📝 Instrucciones"
        rows={4}
        placeholder="Ej: Responde en dos frases y agradece a {{nombre}}."
        inserts
      />
      <TextKey
        name="guardar_en"
        label="💾 Guardar respuesta en"
        mono
        usual="respuesta_ia"
        placeholder="respuesta_ia"
      />
      <Outputs rows={[[textOf(props.config.guardar_en) || 'respuesta_ia', 'el texto escrito por la IA']]} />
    </Panel>
  )
}

registerConfigurator('tovix_generar_respuesta', TovixGenerarRespuestaConfig)
