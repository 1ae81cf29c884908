/*
 * Sets one variable of the flow's session from a name and a value. Both fields write to config by
 * their key, and the component reads them back for the hint and the preview.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The tidy pattern leaves only unaccented letters, digits and underscores, so 'resumen cliente-1'
 * becomes 'resumencliente1' and 'año' becomes 'ao'. This keeps braces and spaces out of a name
 * that is later written between {{ and }}.
 */
export default function GuardarVariableConfig(props: ConfiguratorProps) {
  // An empty name hides the preview and makes the hint fall back to {{nombre}}. With the name
  // total and no value, the preview reads '{{total}} = (vacío)'.
  const name = textOf(props.config.variable)
  return (
    <Panel
      of={props}
      title="🧮 Guardar Variable"
      help={{
        title: '🧮 Guardar Variable',
        text: 'Crea o modifica una variable en la sesión del flujo.',
        lines: [
          ['Nombre:', 'El identificador sin {{ }}'],
          ['Valor:', 'Puede combinar texto + variables existentes'],
          ['Uso:', 'La variable queda disponible como {{nombre}} en nodos siguientes'],
        ],
        notes: [
          '**Ejemplos:**',
          'resumen = {{nombre}} - {{empresa}}',
          'es_vip = true',
          'fecha_contacto = {{fecha_actual}}',
        ],
      }}
      target="valor"
    >
      <TextKey
        name="variable"
        label="📌 Nombre de la variable"
        required
        mono
        placeholder="Ej: resumen_cliente"
        tidy={text => text.replace(/[^A-Za-z0-9_]/g, '')}
        hint={`Solo letras, números y guiones bajos. Será accesible como {{${name || 'nombre'}}}.`}
      />
      <TextKey
        name="valor"
        label="📝 Valor"
        required
        rows={2}
        placeholder="Ej: {{nombre}} - {{empresa}} o un valor fijo"
        inserts
      />
      {name && (
        <Preview title="Resultado">
          <Line>{`{{${name}}} = ${textOf(props.config.valor) || '(vacío)'}`}</Line>
        </Preview>
      )}
    </Panel>
  )
}

registerConfigurator('accion_variable', GuardarVariableConfig)
registerConfigurator('variable_guardar', GuardarVariableConfig)
