/*
 * Edits a Flow as a draft of screens and fields, with a live preview beside it. `flowFields` turns
 * the record into that draft, each input changes it through `change`, and `flowBody` turns it into
 * what is previewed and sent. Screens and fields are found by id when they are edited, but by
 * position when errors are looked up. The rows hold no state of their own: they report changes
 * upwards and get the new field back.
 */
import { Plus, Trash2 } from 'lucide-react'
import {
  componentOf,
  FLOW_COMPONENT_TYPES,
  hasOptions,
  type WhatsAppFlowRecord,
} from '@/messaging/model/whatsappFlows'
import { FlowPreview } from '@/messaging/whatsappFlows/FlowPreview'
import {
  emptyField,
  emptyScreen,
  type FieldDraft,
  type FlowFields,
  flowBody,
  flowFields,
  type ScreenDraft,
} from '@/messaging/whatsappFlows/flowFields'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'
import { SortableList } from '@/ui/SortableList'

/**
 * Keyed by dotted paths that count from zero: the label of the third field on the first screen is
 * `pantallas.0.campos.2.etiqueta`. A path without an error gives undefined.
 */
type Errors = Partial<Record<string, string>>

/** A form for WhatsApp: screens with their fields, and beside them what clients will see. */
export function FlowForm({ flow }: { flow?: WhatsAppFlowRecord }) {
  // `isEdit` goes by whether a record was given, not by its status.
  const form = useWriteForm<FlowFields>(() => flowFields(flow), { isEdit: flow !== undefined })
  const { fields, change, busy } = form
  // Widened to plain string keys, because the paths of nested fields are only put together while
  // rendering.
  const errors: Errors = form.errors
  // A colleague may have published it meanwhile: what was written here becomes a Flow of its own.
  const isDraft = flow?.status === 'DRAFT'
  // PUT needs both a record and the status `DRAFT`; everything else goes to the address for new
  // Flows. `flowBody` is passed as a function here, not called. The preview uses the same
  // function, so a change to it alters what is shown and what is sent alike.
  const submit = () =>
    flow && isDraft
      ? form.send('PUT', route('whatsapp.flows-meta.update', flow.id), { data: flowBody })
      : form.send('POST', route('whatsapp.flows-meta.store'), { data: flowBody })
  // Changes one screen and leaves the others as the same objects. `next` gets the screen as it is
  // at that moment and returns only the keys that change: with screens a and b, a new `titulo` for
  // b gives the same a and a copy of b. Callers that change `campos` must build on the screen they
  // are handed, not on the one from the render, or changes made in between would be lost. An id
  // that no screen has changes nothing.
  const edit = (id: string, next: (screen: ScreenDraft) => Partial<ScreenDraft>) =>
    change(now => ({
      pantallas: now.pantallas.map(screen => (screen.id === id ? { ...screen, ...next(screen) } : screen)),
    }))
  // The button that deletes a screen exists only while there are at least two, so the form can't
  // be emptied here. Titles count by place: without the first of three screens, the other two
  // become 1 and 2, while their ids keep each input with its own screen. After a move, `campos` is
  // rebuilt from `order` alone, so `order` has to name every field of the screen; an id without a
  // field is skipped.
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-4 xl:grid-cols-[minmax(0,42rem)_minmax(18rem,24rem)]">
      <FormCard
        waiting={form.waiting}
        draft={form.draft}
        onSubmit={() => void submit()}
        footer={
          <SubmitBar
            cancelHref={
              flow ? route('whatsapp.flows-meta.show', flow.id) : route('whatsapp.flows-meta.index')
            }
            submitText={flow && isDraft ? 'Guardar Flow' : 'Crear Flow'}
            busy={busy}
          />
        }
      >
        {flow && !isDraft && (
          <Alert tone="warning">
            «{flow.name}» ya se publicó y no se puede cambiar: lo que guardes aquí será un Flow nuevo.
          </Alert>
        )}
        <Card title="Flow" className="flex flex-col gap-4">
          <Field label="Nombre" required error={errors.name}>
            <Input value={fields.name} onChange={event => change({ name: event.target.value })} />
          </Field>
          <Field label="Descripción" error={errors.description}>
            <Textarea
              rows={2}
              value={fields.description}
              onChange={event => change({ description: event.target.value })}
            />
          </Field>
        </Card>
        {fields.pantallas.map((screen, place) => (
          <Card
            key={screen.id}
            title={`Pantalla ${place + 1}`}
            action={
              fields.pantallas.length > 1 && (
                <Button
                  variant="ghost"
                  size="icon"
                  aria-label={`Eliminar la pantalla ${place + 1}`}
                  title="Eliminar pantalla"
                  onClick={() =>
                    change(now => ({ pantallas: now.pantallas.filter(({ id }) => id !== screen.id) }))
                  }
                >
                  <Trash2 />
                </Button>
              )
            }
            className="flex flex-col gap-4"
          >
            <Field label="Título" required error={errors[`pantallas.${place}.titulo`]}>
              <Input
                maxLength={30}
                value={screen.titulo}
                onChange={event => edit(screen.id, () => ({ titulo: event.target.value }))}
              />
            </Field>
            {screen.campos.length > 0 && (
              <SortableList
                label={`Campos de la pantalla ${place + 1}`}
                items={screen.campos}
                nameOf={({ etiqueta, tipo }) => etiqueta || componentOf(tipo).label}
                onMove={(_, { order }) =>
                  edit(screen.id, ({ campos }) => ({
                    campos: order.flatMap(id => campos.find(field => field.id === id) ?? []),
                  }))
                }
              >
                {(field, index) => (
                  <FlowFieldRow
                    field={field}
                    errors={errors}
                    path={`pantallas.${place}.campos.${index}`}
                    onChange={changes =>
                      edit(screen.id, ({ campos }) => ({
                        campos: campos.map(one => (one.id === field.id ? { ...one, ...changes } : one)),
                      }))
                    }
                    onDelete={() =>
                      edit(screen.id, ({ campos }) => ({
                        campos: campos.filter(({ id }) => id !== field.id),
                      }))
                    }
                  />
                )}
              </SortableList>
            )}
            <fieldset>
              <legend className="mb-2 font-medium text-muted-foreground text-sm">Agregar campo</legend>
              <div className="flex flex-wrap gap-2">
                {FLOW_COMPONENT_TYPES.map(({ value, label, emoji }) => (
                  <Button
                    key={value}
                    variant="outline"
                    size="small"
                    onClick={() =>
                      edit(screen.id, ({ campos }) => ({ campos: [...campos, emptyField(value)] }))
                    }
                  >
                    <span aria-hidden>{emoji}</span> {label}
                  </Button>
                ))}
              </div>
            </fieldset>
          </Card>
        ))}
        <Button
          variant="outline"
          className="self-start"
          onClick={() => change(now => ({ pantallas: [...now.pantallas, emptyScreen()] }))}
        >
          <Plus /> Agregar pantalla
        </Button>
      </FormCard>
      <aside className="xl:sticky xl:top-[calc(8.5rem+var(--banner))]">
        <Card title="Vista previa">
          <FlowPreview pantallas={flowBody(fields).pantallas} />
        </Card>
      </aside>
    </div>
  )
}

type FlowFieldRowProps = {
  field: FieldDraft
  errors: Errors
  /**
   * Where the field stands by position, such as `pantallas.0.campos.2`. It serves only to look up
   * errors, to which the row adds `.etiqueta` or `.opciones`.
   */
  path: string
  /**
   * Takes just the changed keys; the form merges them into the field with the same id.
   */
  onChange: (changes: Partial<FieldDraft>) => void
  onDelete: () => void
}

/**
 * One field of a screen. The options are a single text with one option per line while they are
 * edited, whereas the preview takes a list. Which fields have options is decided by `hasOptions`,
 * here as in the preview.
 */
function FlowFieldRow({ field, errors, path, onChange, onDelete }: FlowFieldRowProps) {
  // The label of the type also names the delete button as long as the field has no label of its
  // own.
  const { label, emoji } = componentOf(field.tipo)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center gap-2">
        <span aria-hidden>{emoji}</span>
        <span className="min-w-0 truncate text-muted-foreground">{label}</span>
        <CheckboxField
          className="ml-auto"
          label="Obligatorio"
          checked={field.requerido}
          onCheckedChange={requerido => onChange({ requerido })}
        />
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Eliminar ${field.etiqueta || label}`}
          title="Eliminar campo"
          onClick={onDelete}
        >
          <Trash2 />
        </Button>
      </div>
      <Field label="Etiqueta" error={errors[`${path}.etiqueta`]}>
        <Input value={field.etiqueta} onChange={event => onChange({ etiqueta: event.target.value })} />
      </Field>
      {hasOptions(field.tipo) && (
        <Field label="Opciones, una por línea" error={errors[`${path}.opciones`]}>
          <Textarea value={field.opciones} onChange={event => onChange({ opciones: event.target.value })} />
        </Field>
      )}
    </div>
  )
}
