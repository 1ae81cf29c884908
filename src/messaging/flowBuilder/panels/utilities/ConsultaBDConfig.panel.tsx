/*
 * Builds a lookup of one record: a table, filters on its fields, and the name of the variable that
 * takes the result. The tables and their fields come in as tablasConsulta, and the chosen table
 * decides which fields Filters offers. The outer panel writes the table through onChange, while
 * Filters edits the list under 'filtros' through useRows, so both work on the same config. That is
 * why a change of table also has to go over the filters.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Line, Preview } from '@/messaging/flowBuilder/panels/parts/boxes'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { rowsOf } from '@/messaging/model/flowLinks'
import { Field, Input, NativeSelect } from '@/ui/Field'

/**
 * A filter stores the value in operador; the label is only for the eye. Filters already saved hold
 * these values, so a changed one no longer matches its option.
 */
const DB_QUERY_OPERATORS = [
  { value: '=', label: '= (Igual)' },
  { value: '!=', label: '!= (Diferente)' },
  { value: '>', label: '> (Mayor)' },
  { value: '<', label: '< (Menor)' },
  { value: '>=', label: '>= (Mayor o igual)' },
  { value: '<=', label: '<= (Menor o igual)' },
  { value: 'like', label: 'LIKE (Contiene)' },
]

/**
 * The shape of a row under 'filtros'. valor is text for every operator, the comparisons by size
 * too, since it may hold a {{variable}}.
 */
type Filter = { campo: string; operador: string; valor: string }

/**
 * With filters on nombre and ciudad, a change to a table that has only nombre keeps the first and
 * drops the second. A table that is not in the list has no fields, so no filter survives. If
 * filtros is not an array, the key is left out of the new config altogether.
 */
export default function ConsultaBDConfig(props: ConfiguratorProps) {
  const { config, onChange, tablasConsulta = [] } = props
  // Takes unknown because a value from config can be anything; whatever is not the name of a
  // listed table gives undefined.
  const find = (name: unknown) => tablasConsulta.find(({ tabla }) => tabla === name)
  // A stored table that is no longer listed leaves this undefined: the select shows its
  // placeholder, Filters gets no fields, and the preview says '(sin tabla)'. Drawing the panel
  // does not change config.tabla.
  const table = find(config.tabla)
  /** Filters by a field that the other table lacks go. */
  const choose = (tabla: string) =>
    onChange(({ filtros, ...now }) => ({
      ...now,
      tabla,
      ...(Array.isArray(filtros) && {
        filtros: (rowsOf(filtros) as Filter[]).filter(({ campo }) => find(tabla)?.campos.includes(campo)),
      }),
    }))
  return (
    <Panel
      of={props}
      title="🔍 Consultar BD"
      help={{
        title: '🔍 Consultar BD',
        text: 'Busca un registro de tu empresa y guarda sus datos en una variable.',
        lines: [
          ['Tabla:', 'Dónde se busca'],
          ['Filtros:', 'Todos deben cumplirse. Los valores pueden llevar {{variables}}'],
        ],
      }}
    >
      <Field label="Tabla" required>
        <NativeSelect
          value={table?.tabla ?? ''}
          placeholder="Seleccionar tabla..."
          options={tablasConsulta.map(({ tabla, etiqueta }) => ({ value: tabla, label: etiqueta }))}
          onChange={event => choose(event.target.value)}
        />
      </Field>
      <Filters fields={table?.campos ?? []} />
      <TextKey
        name="guardar_en"
        label="💾 Guardar resultado en"
        mono
        usual="consulta"
        placeholder="consulta"
      />
      <Preview>
        <Line label="Tabla:">{table?.etiqueta ?? '(sin tabla)'}</Line>
        <Line label="Resultado:">{`{{${textOf(config.guardar_en) || 'consulta'}}}`}</Line>
      </Preview>
    </Panel>
  )
}

/**
 * Gets the fields of the table as a prop but reads config and the rows through the hooks of the
 * panel, so it has to sit inside Panel. A new filter starts with the first field and '=', or with
 * an empty field if the table has none.
 */
function Filters({ fields }: { fields: string[] }) {
  const { config } = usePanel()
  const { rows, add, change, remove } = useRows<Filter>('filtros')
  // The rows have no id of their own, so their React keys come from here. change and remove go by
  // position instead.
  const keys = useLineKeys(rows)
  // Has to stay below the hooks: React needs the same hooks in the same order on each render, with
  // or without a table.
  if (!config.tabla) return null
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">Filtros</h4>
      {rows.length === 0 && <p className="text-muted-foreground text-sm">Sin filtros: toma el primero.</p>}
      <ul className="flex flex-col gap-2">
        {rows.map(({ campo, operador, valor }, at) => (
          <RowCard
            key={keys[at]}
            title={`Filtro ${at + 1}`}
            removeText="Eliminar filtro"
            onRemove={() => remove(at)}
          >
            <div className="grid grid-cols-2 gap-2">
              <NativeSelect
                aria-label="Campo"
                value={campo}
                placeholder="Campo..."
                options={fields.map(name => ({ value: name, label: name }))}
                onChange={event => change(at, { campo: event.target.value })}
              />
              <NativeSelect
                aria-label="Operador"
                value={operador}
                options={DB_QUERY_OPERATORS}
                onChange={event => change(at, { operador: event.target.value })}
              />
            </div>
            <Input
              aria-label="Valor"
              value={valor}
              placeholder="valor o {{variable}}"
              onChange={event => change(at, { valor: event.target.value })}
            />
          </RowCard>
        ))}
      </ul>
      <AddButton onClick={() => add({ campo: fields[0] ?? '', operador: '=', valor: '' })}>
        ➕ Agregar filtro
      </AddButton>
    </section>
  )
}

registerConfigurator('accion_consulta_bd', ConsultaBDConfig)
registerConfigurator('consulta_bd_generica', ConsultaBDConfig)
