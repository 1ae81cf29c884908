/*
 * Edits the validated data of an incident and previews the fields that are filled in. One table
 * drives both the inputs and the preview, so they share their order and labels. Chosen variables
 * go to `region_validada` until another of the table's fields gets the focus. Panel remembers that
 * target, which lets a single button serve all of them.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { IncidentKey } from '@/messaging/flowBuilder/panels/servicedesk/IncidentKey'

/**
 * The first entry of each tuple is the key in the stored configuration: after renaming one, values
 * under the old key would no longer be shown. The variable appears in the placeholder alone and is
 * not inserted by itself. `required` just marks the label, so an empty required field can still be
 * stored.
 */
const FIELDS: [name: string, label: string, variable: string, required?: boolean][] = [
  ['region_validada', 'Region', 'region', true],
  ['comuna_validada', 'Comuna', 'comuna', true],
  ['ciudad_validada', 'Ciudad', 'ciudad'],
  ['direccion_validada', 'Direccion', 'direccion', true],
  ['numero_validado', 'Numero', 'numero', true],
  ['local_validado', 'Local', 'local'],
  ['telefono_validado', 'Telefono', 'telefono'],
  ['contacto_validado', 'Contacto', 'contacto'],
  ['correo_validado', 'Correo', 'correo'],
]

export default function ActualizarIncidenteConfig(props: ConfiguratorProps) {
  const { config } = props
  // Tests the text and not the raw value: null, undefined, an empty string and objects drop out,
  // while the number 0 stays because it becomes the text `0`.
  const filled = FIELDS.filter(([name]) => textOf(config[name]))
  return (
    <Panel
      of={props}
      title="Validar Datos Incidente"
      help={{
        title: 'Validar Datos',
        text: 'Actualiza los campos de validacion de un incidente (misma logica que el modal "Validar datos" en la UI).',
        lines: [
          ['Sincroniza:', 'Direccion y numero se actualizan tambien en el comercio'],
          ['Solo campos de validacion:', 'No permite modificar otros campos del incidente'],
        ],
        variables: ['incidente_actualizado'],
      }}
      target="region_validada"
      followsFocus
    >
      <IncidentKey />
      <section className="relative flex flex-col gap-3">
        <h4 className="font-medium text-muted-foreground text-sm">Campos de validacion</h4>
        <InsertIntoLast />
        {FIELDS.map(([name, label, variable, required]) => (
          <TextKey
            key={name}
            name={name}
            label={label}
            required={required}
            placeholder={`{{${variable}}} o texto fijo`}
            aims
          />
        ))}
      </section>
      <Note title="Sincronizacion automatica">
        Direccion, numero y local validados se actualizan tambien en el comercio asociado.
      </Note>
      <Preview>
        <Line label="Incidente:">{textOf(config.incidente_id) || '{{incidente_id}}'}</Line>
        {filled.map(([name, label]) => (
          <Line key={name} label={`${label}:`}>
            {textOf(config[name])}
          </Line>
        ))}
        {filled.length === 0 && <Line>Sin campos configurados</Line>}
      </Preview>
    </Panel>
  )
}

/** One button for nine fields: the variable goes where the last one was written. */
function InsertIntoLast() {
  // Unlike VariableButton it doesn't call `aim`: the field's `onFocus` has done so already, and
  // moving the focus to this button leaves the target as it was.
  const { openVariables } = usePanel()
  return (
    <button
      type="button"
      className="absolute top-0 right-0 px-1 font-medium text-primary-ink text-xs hover:underline max-phone:py-1"
      onClick={openVariables}
    >
      + Variable
    </button>
  )
}

// Both type names get the same component, so a change to FIELDS affects the steps of both, and
// they store the same keys.
registerConfigurator('qpl_actualizar_incidente', ActualizarIncidenteConfig)
registerConfigurator('accion_actualizar_incidente', ActualizarIncidenteConfig)
