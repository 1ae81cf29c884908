/*
 * Draws the settings of the step that searches incidents by one of several criteria, narrowed by
 * open or closed state. The chosen criterion drives the rest of the panel: it sets the placeholder
 * of the value and decides whether the field for the user's selection appears at all. Both choices
 * are looked up in the tables below, which feed the option buttons and the preview alike.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Note, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { ChoiceKey, TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'

/**
 * These two texts are shown as notes and also work as a flag: the panel compares a criterion's
 * note with SEVERAL. An entry that spelled out its own wording would lose the selection field.
 */
const ONE = 'Resultado unico'
const SEVERAL = 'Puede dar multiples'
/**
 * The first entry doubles as the fallback, so its place matters and it has to agree with the
 * `usual` of the criterion field.
 */
const CRITERIA = [
  { value: 'numero_kvr', label: 'Numero KVR', note: ONE, placeholder: '{{numero_kvr}} o KVR123' },
  { value: 'numero_qpl', label: 'Numero QPL', note: ONE, placeholder: '{{numero_qpl}} o 1234567' },
  {
    value: 'codigo_comercio',
    label: 'Codigo Comercio',
    note: SEVERAL,
    placeholder: '{{codigo_comercio}} o 12345678',
  },
  { value: 'rut', label: 'RUT', note: SEVERAL, placeholder: '{{rut}} o 12345678-9' },
]
/**
 * `short` is the wording of the preview; the first entry is again the fallback.
 */
const STATES = [
  { value: 'todos', label: 'Todos', note: 'Abiertos y cerrados', short: 'Todos' },
  { value: 'abiertos', label: 'Abiertos', note: 'Solo tickets activos', short: 'Solo abiertos' },
  { value: 'cerrados', label: 'Cerrados', note: 'Solo tickets cerrados', short: 'Solo cerrados' },
]

export default function BuscarIncidenteConfig(props: ConfiguratorProps) {
  const { config } = props
  // A missing or unknown criterion is drawn as 'numero_kvr', so the placeholder and the preview
  // have an entry to read. The stored value itself stays as it is.
  const criterion = CRITERIA.find(({ value }) => value === config.criterio) ?? CRITERIA[0]!
  const state = STATES.find(({ value }) => value === config.estado_filtro) ?? STATES[0]!
  const mayFindSeveral = criterion.note === SEVERAL
  // The preview names this variable only when it is filled in and the criterion may find several:
  // 'rut' with 'caso' gives {{caso}}, while 'numero_kvr' with 'caso' gives no line.
  const chosen = textOf(config.guardar_seleccion)
  return (
    <Panel
      of={props}
      title="Buscar Incidente"
      help={{
        title: 'Buscar Incidente',
        text: 'Busca incidentes por diferentes criterios del sistema QPL.',
        lines: [
          ['Numero KVR:', 'Unico, busca por campo incidente'],
          ['Numero QPL:', 'Unico, busca por ticket_qpl_interno'],
          ['Codigo Comercio:', 'Puede dar multiples incidentes'],
          ['RUT:', 'Puede dar multiples incidentes'],
        ],
        notes: ['Si hay multiples resultados, se lista y el usuario elige.'],
      }}
      target="valor"
    >
      <ChoiceKey name="criterio" usual="numero_kvr" label="Criterio de busqueda" options={CRITERIA} />
      <ChoiceKey
        name="estado_filtro"
        usual="todos"
        label="📊 Filtrar por estado"
        options={STATES}
        columns={3}
      />
      <TextKey
        name="valor"
        label="Valor a buscar"
        required
        mono
        placeholder={criterion.placeholder}
        inserts
      />
      {mayFindSeveral && (
        <>
          <TextKey
            name="guardar_seleccion"
            label="Variable para guardar seleccion"
            mono
            usual="incidente_seleccionado"
            placeholder="incidente_seleccionado"
            hint="Si hay multiples resultados, el usuario elige y se guarda en esta variable."
          />
          <Note title="? Multiples resultados:">
            {`Al buscar por ${criterion.label} puede encontrar mas de un incidente. Se le mostrara una lista numerada al usuario para que elija.`}
          </Note>
        </>
      )}
      <Preview>
        <Line label="Criterio:">{criterion.label}</Line>
        <Line label="📊 Estado:">{state.short}</Line>
        <Line label="Valor:">{textOf(config.valor) || '(sin valor)'}</Line>
        {mayFindSeveral && chosen && <Line label="Seleccion en:">{`{{${chosen}}}`}</Line>}
      </Preview>
    </Panel>
  )
}

registerConfigurator('qpl_buscar_incidente', BuscarIncidenteConfig)
