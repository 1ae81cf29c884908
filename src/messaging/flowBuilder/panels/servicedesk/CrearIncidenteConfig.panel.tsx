/*
 * Draws the settings of the step that opens a new incident for a merchant: the merchant code, a
 * priority, an optional agent and the variable that receives the new id. The fields edit config by
 * key, and the preview reads the same keys back, putting in the usual value where one is empty.
 * The component is registered under two step types as the module loads.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * The values are what config stores and the labels are what the buttons say, so renaming a value
 * changes what flows hold: pressing 'Critica' stores 'critica'. 'media' is also written in the
 * field's `usual` and in the preview's fallback.
 */
const PRIORITIES = [
  { value: 'baja', label: 'Baja' },
  { value: 'media', label: 'Media' },
  { value: 'alta', label: 'Alta' },
  { value: 'critica', label: 'Critica' },
]

export default function CrearIncidenteConfig(props: ConfiguratorProps) {
  const { config } = props
  // Without an agent the preview leaves the line out, because the step may run unassigned; the
  // merchant line stays and says '(requerido)' when empty.
  const agent = textOf(config.agente_id)
  return (
    <Panel
      of={props}
      title="Crear Incidente QPL"
      help={{
        title: 'Crear Incidente',
        text: 'Crea un nuevo ticket copiando datos del comercio. Valida que no exista un ticket abierto previo.',
        lines: [
          ['Comercio:', 'Se copian categoria, nombre, RUT, direccion, serie, etc.'],
          ['Numero KVR:', 'Se auto-genera para empresa 1 (KVR1, KVR2...)'],
          ['Validacion:', 'No permite crear si ya hay ticket abierto'],
        ],
        variables: ['incidente_id', 'incidente_numero', 'incidente_creado'],
      }}
      target="codigo_comercio"
    >
      <TextKey
        name="codigo_comercio"
        label="Codigo Comercio"
        placeholder="Ej: {{comercio_codigo}} o codigo fijo"
        hint="Requerido. Usa {{comercio_codigo}} si viene de un nodo previo."
        inserts
      />
      <ChoiceKey name="prioridad" usual="media" label="Prioridad" options={PRIORITIES} columns={4} />
      <TextKey
        name="agente_id"
        label="Agente asignado (opcional)"
        placeholder="Ej: {{agente_id}} o ID numerico"
        hint="ID del usuario agente. Si se omite, se crea sin asignar."
      />
      <TextKey
        name="guardar_en"
        label="Guardar ID en variable"
        mono
        usual="incidente_id"
        placeholder="incidente_id"
      />
      <Note title="Datos copiados del comercio">
        categoria, nombre fantasia, razon social, comuna, ciudad, direccion, region, correo, contacto, RUT,
        serie ajustada
      </Note>
      <Preview>
        <Line label="Comercio:">{textOf(config.codigo_comercio) || '(requerido)'}</Line>
        <Line label="Prioridad:">{textOf(config.prioridad) || 'media'}</Line>
        {agent && <Line label="Agente:">{agent}</Line>}
        <Line label="Resultado">{`{{${textOf(config.guardar_en) || 'incidente_id'}}}`}</Line>
      </Preview>
    </Panel>
  )
}

// Flows may hold either type key, and both share this one set of config keys.
registerConfigurator('qpl_crear_incidente', CrearIncidenteConfig)
registerConfigurator('accion_crear_incidente', CrearIncidenteConfig)
