/*
 * Edits a text message with up to three reply buttons. The shared body fields write the text, and
 * Buttons edits the list under botones and feeds the same rows to the preview. What matters most
 * is a button's id: connections drawn on the canvas hang on it, so it has to survive a change of
 * caption.
 */
import { type ConfiguratorProps, registerConfigurator } from '@/messaging/flowBuilder/nodeRegistry'
import { BodyKeys, BubblePreview, PreviewButton } from '@/messaging/flowBuilder/panels/messages/BodyKeys'
import { Panel, usePanel } from '@/messaging/flowBuilder/panels/parts/Panel'
import { AddButton, RowCard, useRows } from '@/messaging/flowBuilder/panels/parts/rows'
import { newRowId } from '@/messaging/rowId'
import { Field, Input } from '@/ui/Field'

/**
 * The id may be missing in stored rows. The first edit then fixes one: typing in { texto: 'Ventas'
 * } stores the id "Ventas" along with the new caption, and later edits keep it. With neither id
 * nor caption a fresh id is made.
 */
type Button = { id?: string; texto: string }
/**
 * The limit closes the add button and does not cut the list: a stored message with four buttons
 * shows "4 de 3", and each can still be edited or removed. The help text states the same number in
 * words and has to change with it.
 */
const MOST = 3

export default function MensajeBotonesConfig(props: ConfiguratorProps) {
  return (
    <Panel
      of={props}
      title="🔘 Mensaje con Botones"
      help={{
        title: '🔘 Mensaje con Botones',
        text: 'Envía un texto con hasta 3 botones de respuesta.',
        lines: [
          ['Botones:', 'Cada uno puede llevar a un nodo distinto'],
          ['Conexiones:', 'Se dibujan en el canvas, desde este nodo al que sigue'],
        ],
      }}
      target="texto"
      followsFocus
    >
      <BodyKeys max={4096} />
      <Buttons />
    </Panel>
  )
}

function Buttons() {
  // New buttons get their id on creation, before they have a caption, so a connection can refer to
  // them from the start.
  const { rows, add, change, remove } = useRows<Button>('botones')
  return (
    <>
      <section className="flex flex-col gap-2">
        <h4 className="font-medium text-muted-foreground text-sm">
          Botones ({rows.length} de {MOST})
        </h4>
        {rows.length === 0 && <p className="text-muted-foreground text-sm">Agrega al menos un botón.</p>}
        <ul className="flex flex-col gap-2">
          {rows.map(({ id, texto }, at) => (
            <RowCard
              key={id ?? at}
              title={`Botón ${at + 1}`}
              removeText="Eliminar botón"
              onRemove={() => remove(at)}
            >
              <Field label="Texto del botón">
                <Input
                  value={texto}
                  maxLength={20}
                  placeholder="Ej: Hablar con soporte"
                  onChange={event =>
                    // Its route goes by the id, or by the old caption where it has none: that one stays as its id.
                    change(at, { id: id || texto || newRowId(), texto: event.target.value })
                  }
                />
              </Field>
            </RowCard>
          ))}
        </ul>
        <AddButton disabled={rows.length >= MOST} onClick={() => add({ id: newRowId(), texto: '' })}>
          ➕ Agregar botón
        </AddButton>
      </section>
      <ButtonsPreview buttons={rows} />
    </>
  )
}

/**
 * Takes the rows from Buttons, but the text around them from the panel's config. A button without
 * a caption appears under its position, such as "Botón 2", matching the title of its card.
 */
function ButtonsPreview({ buttons }: { buttons: Button[] }) {
  const { config } = usePanel()
  return (
    <BubblePreview config={config}>
      {buttons.map(({ id, texto }, at) => (
        <PreviewButton key={id ?? at}>{texto || `Botón ${at + 1}`}</PreviewButton>
      ))}
    </BubblePreview>
  )
}

registerConfigurator('mensaje_interactivo_botones', MensajeBotonesConfig)
