/*
 * Draws the settings panel of the crm_crear_contacto node and registers it under that name. The
 * component passes its props whole to Panel and holds no state; each field names the config key it
 * edits. The preview at the bottom reads the same keys from config through textOf, so it shows the
 * node as it is configured at that render, with '(requerido)' where a required key is still empty.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { MoreFields } from '@/messaging/flowBuilder/panels/crm/MoreFields'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * Optional keys in the order the preview lists them, each with its short label. A key without text
 * gets no line, so a contact with only an email shows one line below Empresa and Nombre.
 */
const SHOWN: [name: string, label: string][] = [
  ['email', '📧 Email:'],
  ['telefono', '📞 Tel:'],
  ['whatsapp', '📱 WA:'],
  ['cargo', '💼 Cargo:'],
]

export default function CrmCrearContactoConfig(props: ConfiguratorProps) {
  const { config } = props
  const name = [textOf(config.nombre) || '(requerido)', textOf(config.apellido)].filter(Boolean).join(' ')
  return (
    <Panel
      of={props}
      title="👤 Crear Contacto CRM"
      help={{
        title: '👤 Crear Contacto CRM',
        text: 'Crea un nuevo contacto asociado a una empresa CRM.',
        lines: [
          ['Empresa:', 'Usa {{crm_empresa_id}} de un nodo anterior'],
          ['WhatsApp:', 'Se detecta automáticamente con {{whatsapp_remitente}}'],
          ['Multi-tenant:', 'Se asocia a la empresa del flujo automáticamente'],
        ],
        notes: ['Flujo típico: Buscar Empresa → (Crear si no existe) → Crear Contacto'],
        variables: ['crm_contacto_id', 'crm_contacto_creado', 'crm_contacto_nombre'],
      }}
      target="nombre"
      followsFocus
    >
      <TextKey
        name="empresa_id"
        label="🏢 Empresa CRM"
        required
        placeholder="Ej: {{crm_empresa_id}}"
        hint='Usa la variable de un nodo "Buscar Empresa" anterior.'
        inserts
      />
      <div className="grid grid-cols-2 gap-3">
        <TextKey name="nombre" label="👤 Nombre" required placeholder="Ej: {{nombre}}" inserts="+ Var" />
        <TextKey name="apellido" label="👤 Apellido" placeholder="Ej: {{apellido}}" inserts="+ Var" />
      </div>
      <TextKey name="email" label="📧 Email" placeholder="Ej: {{email}} o ana@correo.cl" inserts />
      <TextKey name="telefono" label="📞 Teléfono" placeholder="Ej: {{telefono}} o +56912345678" inserts />
      <MoreFields names={['whatsapp', 'cargo']}>
        <TextKey name="whatsapp" label="📱 WhatsApp" placeholder="Ej: {{whatsapp_remitente}}" inserts />
        <TextKey name="cargo" label="💼 Cargo" placeholder="Ej: Gerente de Operaciones" inserts />
      </MoreFields>
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="crm_contacto"
        placeholder="crm_contacto"
      />
      <Preview>
        <Line label="🏢 Empresa:">{textOf(config.empresa_id) || '(requerido)'}</Line>
        <Line label="👤 Nombre:">{name}</Line>
        {SHOWN.map(
          ([name, label]) =>
            textOf(config[name]) && (
              <Line key={name} label={label}>
                {textOf(config[name])}
              </Line>
            ),
        )}
      </Preview>
    </Panel>
  )
}

// Runs as a side effect of loading the module; importing the component is what makes the node type
// known to the registry.
registerConfigurator('crm_crear_contacto', CrmCrearContactoConfig)
