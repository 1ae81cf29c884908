/*
 * Edits a message whose button opens a list of options grouped in sections. Sections are rows of
 * the config key secciones, and the options are nested in each section under filas, so a change to
 * one option is written as a change to its section. The limit on options runs across the sections,
 * which is why they are counted together. The bubble shows the button that opens the list, not the
 * options.
 */
import { useLineKeys } from '@/lib/useLineKeys'
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { BodyKeys, BubblePreview, PreviewButton } from '@/messaging/flowBuilder/panels/messages/BodyKeys'
import { TextKey } from '@/messaging/flowBuilder/panels/parts/fields'
import { Panel, textOf } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { rowsOf } from '@/messaging/model/flowLinks'
import { newRowId } from '@/messaging/rowId'
import { Field, Input } from '@/ui/Field'

/**
 * The id is made when the option is added and later edits keep it; it also serves as the React
 * key, so it must be unique within its section.
 */
type Row = { id: string; titulo: string; descripcion: string }
/**
 * filas is left unknown because it comes from stored config; reading it through optionsOf gives
 * the rest of the code one place where it becomes a list.
 */
type Section = { titulo: string; filas?: unknown }
const optionsOf = ({ filas }: Section) => rowsOf(filas) as Row[]
/**
 * Serves two limits: the number of sections, and the number of options in all sections together.
 */
const MOST = 10

export default function MensajeListaConfig(props: ConfiguratorProps) {
  const { config } = props
  return (
    <Panel
      of={props}
      title="📋 Mensaje con Lista"
      help={{
        title: '📋 Mensaje con Lista',
        text: 'Envía un texto con un botón que abre una lista de opciones.',
        lines: [
          ['Secciones:', 'Hasta 10, cada una con su título'],
          ['Opciones:', 'Hasta 10 entre todas las secciones'],
        ],
      }}
      target="texto"
      followsFocus
    >
      <BodyKeys max={4096} />
      <TextKey
        name="boton_texto"
        label="Botón que abre la lista"
        required
        max={20}
        placeholder="Ver opciones"
      />
      <Sections />
      <BubblePreview config={config}>
        <PreviewButton>{`☰ ${textOf(config.boton_texto) || 'Ver opciones'}`}</PreviewButton>
      </BubblePreview>
    </Panel>
  )
}

function Sections() {
  const { rows: sections, add, change, remove } = useRows<Section>('secciones')
  const keys = useLineKeys(sections)
  // Two sections with 4 and 6 options make 10, which disables the add button in both, though
  // neither holds ten by itself.
  const count = sections.reduce((sum, section) => sum + optionsOf(section).length, 0)
  // A function and not a constant, so that each added option gets its own id. A new section starts
  // with one such option while there is room; at the limit it starts empty, so adding it cannot
  // push the count to 11.
  const newRow = (): Row => ({ id: newRowId(), titulo: '', descripcion: '' })
  return (
    <section className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-sm">
        Opciones ({count} de {MOST})
      </h4>
      <ul className="flex flex-col gap-3">
        {sections.map((section, at) => {
          const filas = optionsOf(section)
          // The section's change function takes new values for its fields, so the complete option
          // list has to be passed even for one letter. The option at place is copied with the
          // changes on top and the others are handed on as they are. Passing just the edited
          // option would lose its neighbours.
          const edit = (place: number, changes: Partial<Row>) =>
            change(at, { filas: filas.map((row, other) => (other === place ? { ...row, ...changes } : row)) })
          return (
            <RowCard
              key={keys[at]}
              title={`Sección ${at + 1}`}
              removeText="Eliminar sección"
              onRemove={() => remove(at)}
            >
              <Field label="Título de la sección">
                <Input
                  value={section.titulo ?? ''}
                  maxLength={24}
                  onChange={event => change(at, { titulo: event.target.value })}
                />
              </Field>
              <ul className="flex flex-col gap-2">
                {filas.map((row, place) => (
                  <RowCard
                    key={row.id}
                    title={`Opción ${place + 1}`}
                    removeText="Eliminar opción"
                    onRemove={() => change(at, { filas: filas.filter(one => one !== row) })}
                  >
                    <Field label="Título">
                      <Input
                        value={row.titulo}
                        maxLength={24}
                        onChange={event => edit(place, { titulo: event.target.value })}
                      />
                    </Field>
                    <Field label="Descripción">
                      <Input
                        value={row.descripcion}
                        maxLength={72}
                        onChange={event => edit(place, { descripcion: event.target.value })}
                      />
                    </Field>
                  </RowCard>
                ))}
              </ul>
              <AddButton disabled={count >= MOST} onClick={() => change(at, { filas: [...filas, newRow()] })}>
                ➕ Agregar opción
              </AddButton>
            </RowCard>
          )
        })}
      </ul>
      <AddButton
        disabled={sections.length >= MOST}
        onClick={() => add({ titulo: '', filas: count < MOST ? [newRow()] : [] })}
      >
        ➕ Agregar sección
      </AddButton>
    </section>
  )
}

registerConfigurator('mensaje_interactivo_lista', MensajeListaConfig)
