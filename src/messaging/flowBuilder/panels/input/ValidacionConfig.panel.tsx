/*
 * Draws the settings panel of the validacion node, where one choice, tipo_validacion, says how the
 * user's last message is checked. The same table feeds the choice and the example below it, so a
 * new type needs just one entry here to appear in both.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The preview prints ejemplo as a sample of input for the chosen type.
 */
const TIPOS_VALIDACION = [
  { value: 'texto', label: '📝 Texto', note: 'Cualquier texto que no esté vacío', ejemplo: 'Hola' },
  { value: 'numero', label: '🔢 Número', note: 'Solo valores numéricos', ejemplo: '12500' },
  { value: 'email', label: '📧 Email', note: 'Formato email válido', ejemplo: 'ana@ejemplo.cl' },
  { value: 'telefono', label: '📱 Teléfono', note: '8-15 dígitos', ejemplo: '+56912345678' },
  { value: 'fecha', label: '📅 Fecha', note: 'dd/mm/yyyy o yyyy-mm-dd', ejemplo: '15/01/2025' },
  { value: 'rut', label: '🪪 RUT', note: 'Con su dígito verificador', ejemplo: '12.345.678-5' },
]

export default function ValidacionConfig(props: ConfiguratorProps) {
  // An unset or empty type counts as 'texto', which must agree with the usual value of the choice.
  // A stored type that is not in the table gives undefined, and the example is then left out.
  const current = TIPOS_VALIDACION.find(({ value }) => value === (props.config.tipo_validacion || 'texto'))
  // The result line is written as a string because double braces placed directly in JSX would be
  // parsed as an expression.
  return (
    <Panel
      of={props}
      title="✔️ Validación de Datos"
      help={{
        title: '✔️ Validación',
        text: 'Valida el último mensaje recibido del usuario según el tipo seleccionado.',
        notes: [
          'Resultado: {{validacion_resultado}} = **valido** o **invalido**',
          'Usa un nodo de condición después para evaluar el resultado y bifurcar el flujo.',
        ],
      }}
    >
      <ChoiceKey
        name="tipo_validacion"
        usual="texto"
        label="Tipo de validación"
        options={TIPOS_VALIDACION}
        columns={1}
      />
      {current && (
        <Preview title="Ejemplo">
          <p className="border-border border-b pb-2 font-mono">{current.ejemplo}</p>
          <Line>{'Resultado → {{validacion_resultado}} = **valido** | **invalido**'}</Line>
        </Preview>
      )}
    </Panel>
  )
}

registerConfigurator('validacion', ValidacionConfig)
