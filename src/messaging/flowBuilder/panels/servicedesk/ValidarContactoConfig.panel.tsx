/*
 * Draws the settings of the step that finds or creates the contact who is writing, tied to the
 * merchant of an incident. The fields come from a table of tuples and the rest is fixed text, so
 * this component reads nothing from config itself and only hands its props to the panel.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * Rows are drawn in this order. The first item of a tuple is both the config key and the React
 * key, so it has to be unique, and renaming it changes what stored steps are read by. The items
 * are told apart by position alone: label and placeholder are both strings, so swapping them would
 * still compile.
 */
const CAMPOS_VALIDAR_CONTACTO: [
  name: string,
  label: string,
  required: boolean,
  placeholder: string,
  hint: string,
][] = [
  ['incidente_id', 'ID del Incidente', true, '{{incidente_id}}', 'Para resolver el codigo_comercio'],
  ['nombre', 'Nombre del contacto', true, '{{val_contacto}}', 'Nombre de quien habla'],
  ['telefono', 'Teléfono', true, '{{val_telefono}}', 'Se usa para buscar/crear el contacto'],
  ['email', 'Email', false, '{{val_correo}}', 'Opcional'],
  ['cargo', 'Cargo', false, '{{val_cargo}}', 'Opcional'],
]

/**
 * Adding a field takes one more row in the table; it then also needs a step and an expected value
 * in the stored panel test.
 */
export default function ValidarContactoConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="✅ Validar/Crear Contacto"
      help={{
        title: '✅ Validar/Crear Contacto',
        text: 'Busca si el teléfono ya existe como contacto del comercio vinculado al incidente.',
        lines: [
          ['Si existe:', "Actualiza nombre y marca validacion = 'validado'"],
          ['Si no existe:', "Crea nuevo contacto con validacion = 'validado'"],
          ['Silencioso:', 'No envía mensaje al cliente'],
        ],
        notes: ['Solo valida 1 contacto: el que habla por WhatsApp.'],
      }}
      target={null}
      followsFocus
    >
      {CAMPOS_VALIDAR_CONTACTO.map(([name, label, required, placeholder, hint]) => (
        <TextKey key={name} {...{ name, label, required, placeholder, hint }} mono inserts />
      ))}
      <Preview title="📤 Variables de salida:">
        <Line>{"{{contacto_creado}} → 'true' si se creó nuevo, 'false' si ya existía"}</Line>
        <Line>{'{{contacto_validado_id}} → ID del registro en qpl_contactos'}</Line>
        <Line>{"{{contacto_ya_existia}} → 'true'/'false'"}</Line>
      </Preview>
      <Note>
        {
          "💡 Este nodo es silencioso (no envía mensaje al cliente). El contacto queda vinculado al comercio del incidente con **validacion = 'validado'**."
        }
      </Note>
    </Panel>
  )
}

registerConfigurator('qpl_validar_contacto', ValidarContactoConfig)
