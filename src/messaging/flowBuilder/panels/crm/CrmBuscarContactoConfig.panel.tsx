/*
 * Edits a node that looks up a CRM contact by one criterion, optionally within one company. The
 * configuration is read once per render into the criterion, the result name and the company, and
 * these feed the placeholder, the hint and the preview. The preview therefore follows the fields
 * as they change.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * Each label must be an emoji, a space and a text, because the preview cuts at the first space: "📧
 * Email" with value `email` shows as "📧 email". The first entry doubles as the fallback criterion.
 */
const CRITERIA = [
  { value: 'nombre', label: '👤 Nombre' },
  { value: 'email', label: '📧 Email' },
  { value: 'telefono', label: '📞 Teléfono' },
  { value: 'whatsapp', label: '📱 WhatsApp' },
]

export default function CrmBuscarContactoConfig(props: ConfiguratorProps) {
  const { config } = props
  // An unset or unknown criterion falls back to `nombre`. The `!` tells TypeScript that the first
  // entry exists, which holds as long as the list is not empty.
  const criterion = CRITERIA.find(({ value }) => value === config.criterio) ?? CRITERIA[0]!
  const name = textOf(config.guardar_en) || 'crm_contacto'
  // When empty, the preview leaves the company line out, as React draws nothing for an empty
  // string.
  const company = textOf(config.empresa_id)
  // The criterion shapes the example: `email` suggests `{{email}}` or a direct value, while
  // `whatsapp` has its own text because its variable is `whatsapp_remitente`. In the preview the
  // result name is a quoted string, since bare braces in JSX would be taken as an expression.
  return (
    <Panel
      of={props}
      title="🔎 Buscar Contacto CRM"
      help={{
        title: '🔎 Buscar Contacto CRM',
        text: 'Busca un contacto dentro del módulo CRM.',
        lines: [
          ['Criterios:', 'nombre, email, teléfono o WhatsApp'],
          ['Filtro empresa:', 'Opcionalmente filtra por empresa CRM'],
          ['Tip:', 'Usa {{whatsapp_remitente}} para buscar automáticamente'],
        ],
        variables: ['crm_contacto_id', 'crm_contacto_nombre', 'crm_contacto_encontrado'],
      }}
      target="valor"
    >
      <ChoiceKey name="criterio" usual="nombre" label="🔍 Buscar por" options={CRITERIA} />
      <TextKey
        name="valor"
        label="📝 Valor a buscar"
        required
        placeholder={
          criterion.value === 'whatsapp'
            ? 'Ej: {{whatsapp_remitente}}'
            : `Ej: {{${criterion.value}}} o valor directo`
        }
        inserts
      />
      <TextKey
        name="empresa_id"
        label="🏢 Filtrar por empresa (opcional)"
        placeholder="Ej: {{crm_empresa_id}} (dejar vacío para buscar en todas)"
        hint="Si se indica, solo busca contactos de esa empresa CRM."
        inserts
      />
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="crm_contacto"
        placeholder="crm_contacto"
        hint={`Objeto completo en {{${name}}}.`}
      />
      <Preview>
        <Line label="🔍 Criterio:">{`${criterion.label.split(' ')[0]} ${criterion.value}`}</Line>
        <Line label="📝 Valor:">{textOf(config.valor) || '(sin valor)'}</Line>
        {company && <Line label="🏢 Empresa:">{company}</Line>}
        <Line label="💾 Resultado:">{'{{crm_contacto_encontrado}}'}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('crm_buscar_contacto', CrmBuscarContactoConfig)
