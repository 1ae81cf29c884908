/*
 * Edits the ordered list of questions of the formulario node, stored as rows under config.campos.
 * FormularioConfig supplies the panel and its help, while Fields takes the rows and the functions
 * that alter them from useRows and draws one card for each. Every edit goes back by row index, so
 * the order on screen is the order in the list.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { Panel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { bareName } from '@/messaging/model/flowVariables'
import { Field, Input, NativeSelect } from '@/ui/Field'

const TIPOS_CAMPO_FORMULARIO = [
  { value: 'texto', label: '📝 Texto' },
  { value: 'numero', label: '🔢 Número' },
  { value: 'email', label: '📧 Email' },
  { value: 'telefono', label: '📱 Teléfono' },
  { value: 'fecha', label: '📅 Fecha' },
]
/**
 * Reaching the limit disables the add button and does nothing else; a list that is already longer
 * is still shown whole.
 */
const MAX_CAMPOS_FORMULARIO = 10

/**
 * A new row starts with two empty strings and the type 'texto', so its inputs have a value from
 * the first render.
 */
type FormField = { variable: string; etiqueta: string; tipo: string }

export default function FormularioConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="📝 Formulario"
      help={{
        title: '📝 Formulario',
        text: 'Pregunta varios datos, uno tras otro, y guarda cada respuesta en su variable.',
        lines: [
          ['Campos:', 'Hasta 10, en el orden en que se preguntan'],
          ['Tipo:', 'Una respuesta que no calza se pregunta de nuevo'],
        ],
      }}
    >
      <Fields />
    </Panel>
  )
}

/**
 * The variable name passes through bareName on every keystroke, so config holds what that returns
 * and not the raw input. The first and last cards are told apart by index, and a single row is
 * both at once.
 */
function Fields() {
  // Edits hand change only the property that differs, together with the row's index.
  const { rows, add, change, remove, move } = useRows<FormField>('campos')
  // Rows carry no id, and with the index as key React would hand the focus and inner state of one
  // card to another after a removal or a move. The keys are looked up by position, so they must
  // come from the same rows array that is mapped below.
  const keys = useLineKeys(rows)
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">
        Campos ({rows.length} de {MAX_CAMPOS_FORMULARIO})
      </h4>
      {rows.length === 0 && <p className="text-muted-foreground text-sm">El formulario no tiene campos.</p>}
      <ul className="flex flex-col gap-2">
        {rows.map(({ variable, etiqueta, tipo }, at) => (
          <RowCard
            key={keys[at]}
            title={`Campo ${at + 1}`}
            removeText="Eliminar campo"
            onRemove={() => remove(at)}
            onMove={by => move(at, by)}
            isFirst={at === 0}
            isLast={at === rows.length - 1}
          >
            <Field label="Pregunta">
              <Input
                value={etiqueta}
                placeholder="Ej: ¿Cuál es tu nombre?"
                onChange={event => change(at, { etiqueta: event.target.value })}
              />
            </Field>
            <div className="grid grid-cols-2 gap-3">
              <Field label="Guardar en">
                <Input
                  className="font-mono"
                  value={variable}
                  placeholder="nombre"
                  onChange={event => change(at, { variable: bareName(event.target.value) })}
                />
              </Field>
              <Field label="Tipo">
                <NativeSelect
                  value={tipo}
                  options={TIPOS_CAMPO_FORMULARIO}
                  onChange={event => change(at, { tipo: event.target.value })}
                />
              </Field>
            </div>
          </RowCard>
        ))}
      </ul>
      <AddButton
        disabled={rows.length >= MAX_CAMPOS_FORMULARIO}
        onClick={() => add({ variable: '', etiqueta: '', tipo: 'texto' })}
      >
        ➕ Agregar campo
      </AddButton>
    </section>
  )
}

registerConfigurator('formulario', FormularioConfig)
