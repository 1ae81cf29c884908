/*
 * Draws the settings panel of the crm_crear_empresa node and registers it under that name. Fields
 * are tied to config by key: nombre is the one marked as required, rut, industria and sitio_web
 * sit behind the MoreFields toggle, and origen is picked from a fixed list. The preview reads the
 * same config and fills the gaps with '(requerido)' for the name and 'whatsapp' for the origin.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { MoreFields } from '@/messaging/flowBuilder/panels/crm/MoreFields'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SelectKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * Choices for config.origen. Keep 'whatsapp' among the values, since the select names it as its
 * usual one.
 */
const ORIGINS = [
  { value: 'whatsapp', label: '📱 WhatsApp' },
  { value: 'web', label: '🌐 Web' },
  { value: 'telefono', label: '📞 Teléfono' },
  { value: 'referido', label: '🤝 Referido' },
  { value: 'otro', label: '📌 Otro' },
]
/**
 * Keys the preview shows once they hold text. The fields industria and sitio_web can be edited but
 * are not listed here, so filling them adds no line.
 */
const SHOWN: [name: string, label: string][] = [
  ['email', '📧 Email:'],
  ['telefono', '📞 Tel:'],
  ['rut', '📄 RUT:'],
]

/**
 * The default origin stands twice, as the usual value of the select and as the fallback in the
 * preview. Change both together, or an empty config.origen would read differently in the two
 * places.
 */
export default function CrmCrearEmpresaConfig(props: ConfiguratorProps) {
  const { config } = props
  return (
    <Panel
      of={props}
      title="🏗️ Crear Empresa CRM"
      help={{
        title: '🏗️ Crear Empresa CRM',
        text: 'Crea una nueva empresa en el módulo CRM.',
        lines: [
          ['Solo nombre es requerido,', 'los demás campos son opcionales.'],
          ['Origen:', "Se registra como 'whatsapp' por defecto."],
          ['Multi-tenant:', 'Se asocia automáticamente a la empresa del flujo.'],
        ],
        variables: ['crm_empresa_id', 'crm_empresa_creada', 'crm_empresa_nombre'],
      }}
      target="nombre"
      followsFocus
    >
      <TextKey
        name="nombre"
        label="🏢 Nombre de la Empresa"
        required
        placeholder="Ej: {{nombre_empresa}} o Acme Corp"
        inserts
      />
      <TextKey name="email" label="📧 Email" placeholder="Ej: {{email}} o contacto@empresa.cl" inserts />
      <TextKey name="telefono" label="📞 Teléfono" placeholder="Ej: {{telefono}} o +56912345678" inserts />
      <MoreFields names={['rut', 'industria', 'sitio_web']}>
        <TextKey name="rut" label="📄 RUT / NIT / CUIT" placeholder="Ej: {{rut}} o 12.345.678-9" inserts />
        <TextKey name="industria" label="🏭 Industria" placeholder="Ej: Tecnología, Retail, etc." inserts />
        <TextKey name="sitio_web" label="Sitio Web" placeholder="Ej: https://www.empresa.cl" inserts />
      </MoreFields>
      <SelectKey name="origen" label="📌 Origen" usual="whatsapp" options={ORIGINS} />
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="crm_empresa"
        placeholder="crm_empresa"
      />
      <Preview>
        <Line label="🏢 Nombre:">{textOf(config.nombre) || '(requerido)'}</Line>
        {SHOWN.map(
          ([name, label]) =>
            textOf(config[name]) && (
              <Line key={name} label={label}>
                {textOf(config[name])}
              </Line>
            ),
        )}
        <Line label="📌 Origen:">{`**${textOf(config.origen) || 'whatsapp'}**`}</Line>
      </Preview>
    </Panel>
  )
}

registerConfigurator('crm_crear_empresa', CrmCrearEmpresaConfig)
