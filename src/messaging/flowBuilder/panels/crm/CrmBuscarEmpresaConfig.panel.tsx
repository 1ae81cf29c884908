/*
 * Edits a node that looks up a CRM company by one of several criteria and can have the AI
 * summarise what it finds. The fields name their keys, but the AI checkbox is a plain control, so
 * the panel reads and writes `usar_tovix` itself. The preview is built from the same configuration
 * and follows each change.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { CheckboxField } from '@/ui/Checkbox'

/**
 * The preview takes what stands before the first space of a label as its icon, so "📄 RUT" with
 * value `rut` becomes "📄 rut"; a new entry needs the same shape.
 */
const CRITERIA = [
  { value: 'nombre', label: '🏢 Nombre' },
  { value: 'rut', label: '📄 RUT' },
  { value: 'email', label: '📧 Email' },
  { value: 'telefono', label: '📞 Teléfono' },
  { value: 'id', label: '🔑 ID' },
]

export default function CrmBuscarEmpresaConfig(props: ConfiguratorProps) {
  const { config, onChange } = props
  // An empty criterion is searched as `nombre`, but a stored value outside the list finds nothing
  // and leaves this undefined. That is why the preview uses `?.` and `??`, which leave its
  // criterion blank instead of throwing.
  const criterion = CRITERIA.find(({ value }) => value === (config.criterio || 'nombre'))
  // Used only in the hint, with the same default as the field's `usual`: an empty key gives
  // "Objeto completo en {{crm_empresa}}."
  const name = textOf(config.guardar_en) || 'crm_empresa'
  // The checkbox merges its key into the configuration of that moment, so ticking it keeps the
  // criterion, the value and the result name. Passing `{ usar_tovix }` alone would replace the
  // whole configuration.
  return (
    <Panel
      of={props}
      title="🏢 Buscar Empresa CRM"
      help={{
        title: '🏢 Buscar Empresa CRM',
        text: 'Busca una empresa en el CRM por diferentes criterios.',
        lines: [
          ['Criterios:', 'nombre, RUT, email, teléfono o ID'],
          ['Multi-empresa:', 'Filtra automáticamente por tenant'],
          ['Tovix:', 'Opcionalmente usa IA para resumir datos'],
        ],
        variables: ['crm_empresa_id', 'crm_empresa_nombre', 'crm_empresa_encontrada'],
      }}
      target="valor"
    >
      <ChoiceKey name="criterio" usual="nombre" label="🔍 Buscar por" options={CRITERIA} columns={3} />
      <TextKey
        name="valor"
        label="📝 Valor a buscar"
        required
        placeholder="Ej: {{nombre_empresa}} o valor directo"
        inserts
      />
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="crm_empresa"
        placeholder="crm_empresa"
        hint={`Objeto completo en {{${name}}}.`}
      />
      <CheckboxField
        label="🤖 Usar IA (Tovix) para resumir resultado"
        checked={Boolean(config.usar_tovix)}
        onCheckedChange={usar_tovix => onChange(now => ({ ...now, usar_tovix }))}
      />
      <Preview>
        <Line label="🔍 Criterio:">{`${criterion?.label.split(' ')[0] ?? ''} ${criterion?.value ?? ''}`}</Line>
        <Line label="📝 Valor:">{textOf(config.valor) || '(sin valor)'}</Line>
        <Line label="💾 Resultado:">{'{{crm_empresa_encontrada}}'}</Line>
        {Boolean(config.usar_tovix) && <Line>🤖 Resumen con IA activado</Line>}
      </Preview>
    </Panel>
  )
}

registerConfigurator('crm_buscar_empresa', CrmBuscarEmpresaConfig)
