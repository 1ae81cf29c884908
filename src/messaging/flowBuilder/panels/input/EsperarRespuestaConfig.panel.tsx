/*
 * Draws the settings panel of the esperar_respuesta node: the question, the variable for the
 * answer, the check on it and the longest wait. The fields edit config by key, and the panel
 * reacts to config in turn: the pattern field is there only while the validation is 'regex', and
 * the preview shows the question and the variable.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, NumberKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The value 'regex' is also compared literally in the panel to show the pattern field, so rename
 * it in both places.
 */
const TIPOS_VALIDACION_RESPUESTA = [
  { value: 'texto', label: '📝 Texto libre', note: 'Cualquier texto sin validación' },
  { value: 'numero', label: '🔢 Número', note: 'Solo valores numéricos' },
  { value: 'email', label: '📧 Email', note: 'Formato email válido' },
  { value: 'telefono', label: '📱 Teléfono', note: '8-15 dígitos' },
  { value: 'fecha', label: '📅 Fecha', note: 'dd/mm/yyyy o yyyy-mm-dd' },
  { value: 'regex', label: '🔣 Regex (avanzado)', note: 'Patrón personalizado' },
]
const MAX_LONGITUD_MENSAJE = 4096

/**
 * The read function of the timeout turns typed text into whole minutes from 0 to 1440: '90' gives
 * 90, '2000' gives 1440 and '-5' gives 0. Text without a leading number parses to NaN, which also
 * becomes 0, the value the hint describes as waiting without limit.
 */
export default function EsperarRespuestaConfig(props: ConfiguratorProps) {
  const { config } = props
  // In the preview's variable line the first of the three closing braces ends the template
  // placeholder and the other two are text, so 'codigo' appears as {{codigo}}.
  return (
    <Panel
      of={props}
      title="⏸️ Esperar Respuesta"
      help={{
        title: '⏸️ Esperar Respuesta',
        text: 'Envía una pregunta, espera la respuesta del usuario y la guarda en una variable.',
        lines: [
          ['Validación:', 'Lo que la respuesta debe cumplir'],
          ['Timeout:', 'Si nadie responde, sigue por la conexión “Timeout”'],
        ],
      }}
      target="mensaje"
    >
      <TextKey
        name="mensaje"
        label="💬 Pregunta"
        rows={3}
        max={MAX_LONGITUD_MENSAJE}
        placeholder="Ej: ¿Cuál es tu código de comercio?"
        inserts
      />
      <TextKey
        name="variable"
        label="💾 Guardar respuesta en"
        mono
        placeholder="codigo_comercio"
        hint="Nombre sin llaves. Los nodos siguientes la leen como {{nombre}}."
      />
      <ChoiceKey
        name="validacion"
        usual="texto"
        label="Validación de la respuesta"
        options={TIPOS_VALIDACION_RESPUESTA}
      />
      {config.validacion === 'regex' && (
        <TextKey name="patron" label="Patrón" mono placeholder="^[0-9]{8}$" />
      )}
      <NumberKey
        name="timeout_minutos"
        label="⏱️ Esperar como máximo (minutos)"
        hint="0 espera sin límite."
        min={0}
        max={1440}
        usual={0}
        read={text => Math.min(Math.max(Number.parseInt(text, 10) || 0, 0), 1440)}
      />
      <Preview>
        <Line>{textOf(config.mensaje) || '(sin pregunta)'}</Line>
        {textOf(config.variable) && <Line label="💾 Variable:">{`{{${textOf(config.variable)}}}`}</Line>}
      </Preview>
    </Panel>
  )
}

registerConfigurator('esperar_respuesta', EsperarRespuestaConfig)
