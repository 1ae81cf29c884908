/*
 * Edits the comparisons of the condicion node and the two nodes it leads to. The main condition
 * lies directly in config as variable, operador and valor, while further ones are rows under
 * condiciones_extra. ConditionFields draws either kind and only reports changes; Conditions
 * decides where they are written. ConditionPreview joins them all into one line of text, using the
 * single logical operator that applies between every pair.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { SelectKey, TargetKey, targetWords } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { rowsOf } from '@/messaging/model/flowLinks'
import type { NodeConfig } from '@/messaging/model/flows'
import { Input, NativeSelect } from '@/ui/Field'

/**
 * The values are stored in operador and also printed as they are in the preview, so 'contiene'
 * appears there as that word and not as its label.
 */
const OPERATORS = [
  { value: '==', label: 'Igual a (==)' },
  { value: '!=', label: 'Diferente de (!=)' },
  { value: '>', label: 'Mayor que (>)' },
  { value: '<', label: 'Menor que (<)' },
  { value: '>=', label: 'Mayor o igual (>=)' },
  { value: '<=', label: 'Menor o igual (<=)' },
  { value: 'contiene', label: 'Contiene texto' },
  { value: 'no_contiene', label: 'No contiene texto' },
  { value: 'empieza_con', label: 'Empieza con' },
  { value: 'termina_con', label: 'Termina con' },
  { value: 'vacio', label: 'Está vacío' },
  { value: 'no_vacio', label: 'No está vacío' },
  { value: 'regex', label: 'Coincide con regex' },
]
/**
 * These two operators test the variable alone. The answer decides both whether the value input is
 * shown and whether the preview prints a value.
 */
const takesValue = (operator: string) => operator !== 'vacio' && operator !== 'no_vacio'

/**
 * All properties are optional because the type serves two ends: a stored condition that may be
 * incomplete, and a set of changes that carries just what was edited.
 */
type Condition = { variable?: string; operador?: string; valor?: string }

/**
 * Gaps show as question marks: variable 'edad' with '>' and '18' gives edad > "18", and an empty
 * condition gives ??? == "???". For 'vacio' the third part is false and is filtered out, so
 * 'email' gives email vacio.
 */
const inWords = ({ variable, operador, valor }: Condition) => {
  const operator = operador || '=='
  return [variable || '???', operator, takesValue(operator) && `"${valor || '???'}"`]
    .filter(Boolean)
    .join(' ')
}

export default function CondicionConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="⚙️ Configuración de Condición"
      help={{
        title: '🔀 Nodo Condición',
        text: 'Evalúa una o más condiciones sobre variables del flujo y dirige el camino según el resultado.',
        lines: [
          ['Variable:', 'Nombre sin llaves (ej: calificacion)'],
          ['Valor:', 'Texto, número o {{otra_variable}}'],
          ['AND:', 'Todas deben cumplirse'],
          ['OR:', 'Al menos una debe cumplirse'],
        ],
        notes: ['Los nodos destino se conectan en el canvas con los handles "Verdadero" y "Falso".'],
      }}
    >
      <Conditions />
      <TargetKey name="nodo_si_verdadero" label="✅ Si verdadero → Nodo" />
      <TargetKey name="nodo_si_falso" label="❌ Si falso → Nodo" />
      <ConditionPreview config={props.config} />
    </Panel>
  )
}

/**
 * Extra cards are numbered from 2, because the main condition above them is the first: with AND,
 * the row at index 0 is titled 'AND — Condición 2'. The operator select appears only once there is
 * an extra row, as a lone condition has nothing to be joined to.
 */
function Conditions() {
  const { config, set } = usePanel()
  const { rows, add, change, remove } = useRows<Condition>('condiciones_extra')
  // Keys that stay with their row let the inputs of the remaining cards keep their state when one
  // is removed.
  const keys = useLineKeys(rows)
  // An unset operator means AND here, in the select and in the preview; the three defaults have to
  // agree.
  const joined = textOf(config.operador_logico) || 'AND'
  return (
    <>
      <section className="flex flex-col gap-2">
        <h4 className="font-medium text-muted-foreground text-sm">Condición principal</h4>
        <ConditionFields
          condition={config as Condition}
          onChange={changes => {
            // The main condition has no row to patch, so each changed property is written to
            // config under its own name. ConditionFields sends one property per edit, which makes
            // this a single set call each time.
            for (const [name, value] of Object.entries(changes)) set(name, value)
          }}
        />
      </section>
      <ul className="flex flex-col gap-2 empty:hidden">
        {rows.map((condition, at) => (
          <RowCard
            key={keys[at]}
            title={`${joined} — Condición ${at + 2}`}
            removeText="Eliminar condición"
            onRemove={() => remove(at)}
          >
            <ConditionFields condition={condition} onChange={changes => change(at, changes)} />
          </RowCard>
        ))}
      </ul>
      <AddButton onClick={() => add({ variable: '', operador: '==', valor: '' })}>
        ➕ Agregar condición
      </AddButton>
      {rows.length > 0 && (
        <SelectKey
          name="operador_logico"
          label="Operador lógico"
          usual="AND"
          options={[
            { value: 'AND', label: 'AND (todas)' },
            { value: 'OR', label: 'OR (alguna)' },
          ]}
        />
      )}
    </>
  )
}

type ConditionFieldsProps = { condition: Condition; onChange: (changes: Condition) => void }

/**
 * Holds no state: every input shows what condition says and reports its one property through
 * onChange. Switching to 'vacio' hides the value input but reports only operador, so no change to
 * valor is sent along with it.
 */
function ConditionFields({ condition, onChange }: ConditionFieldsProps) {
  // The defaults give the inputs an empty string where a property is missing, which keeps them
  // controlled by React from the start.
  const { variable = '', operador, valor = '' } = condition
  // Unlike the defaults above, this also turns an empty string into '==', so the select and
  // takesValue work with a real operator.
  const operator = operador || '=='
  return (
    <div className="grid grid-cols-1 gap-2">
      <Input
        aria-label="Variable"
        className="font-mono"
        value={variable}
        placeholder="nombre_variable"
        onChange={event => onChange({ variable: event.target.value })}
      />
      <NativeSelect
        aria-label="Operador"
        value={operator}
        options={OPERATORS}
        onChange={event => onChange({ operador: event.target.value })}
      />
      {takesValue(operator) && (
        <Input
          aria-label="Valor"
          value={valor}
          placeholder="valor o {{variable}}"
          onChange={event => onChange({ valor: event.target.value })}
        />
      )}
    </div>
  )
}

function ConditionPreview({ config }: { config: NodeConfig }) {
  // Extra conditions follow the main one, in the order of their cards.
  const extra: Condition[] = rowsOf(config.condiciones_extra)
  // The spaces belong to the separator: two conditions read as IF edad > "18" AND pais == "CL",
  // while a single one shows no operator at all.
  const joined = ` ${textOf(config.operador_logico) || 'AND'} `
  return (
    <Preview>
      <p className="break-words font-mono text-xs">
        IF {[config as Condition, ...extra].map(inWords).join(joined)}
      </p>
      <Line>{`✅ Verdadero → ${targetWords(config.nodo_si_verdadero)}`}</Line>
      <Line>{`❌ Falso → ${targetWords(config.nodo_si_falso)}`}</Line>
    </Preview>
  )
}

// Loading the module is enough to register the panel, so it has to be imported even where the
// component itself is not used.
registerConfigurator('condicion', CondicionConfig)
