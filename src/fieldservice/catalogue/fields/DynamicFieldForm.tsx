/*
 * Creates or edits one dynamic field of a ticket type; whether `field` is given decides which.
 * useWriteForm holds the values, errors and draft, `bind` ties the text and select inputs to it,
 * and `send` turns the values into the request. The list of options appears for the types that
 * asksOptions names and is edited by Options, which owns no values and reports a whole new array
 * on each change. Screens that switch from one field to another must give the form a new key,
 * since the starting values are read from `field`.
 */
import { Head } from '@inertiajs/react'
import { Plus, TextCursorInput, X } from 'lucide-react'
import {
  type DynamicFieldRecord,
  FIELD_TYPES,
  USE_MOMENTS,
  type UseMoment,
} from '@/fieldservice/model/dynamicFields'
import { useLineKeys } from '@/lib/useLineKeys'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

export type TicketTypeChoice = { id: number; nombre: string }

/**
 * The select offers the types of the model's table in the table's order, under their form labels.
 * A type added there shows up here by itself.
 */
const TYPES = Object.entries(FIELD_TYPES).map(([value, { formLabel }]) => ({ value, label: formLabel }))
const MOMENTS = Object.entries(USE_MOMENTS).map(([value, { formLabel }]) => ({ value, label: formLabel }))
/**
 * Decides both whether the options are shown and whether they are sent, so the two cannot
 * disagree. A new type with options has to be added here.
 */
const asksOptions = (type: string) => ['select', 'radio', 'checkbox'].includes(type)

/**
 * Numbers are held as text, as the inputs deliver them; `orden` and `tipo_ticket_id` are also sent
 * that way.
 */
type Fields = {
  tipo_ticket_id: string
  nombre: string
  etiqueta: string
  tipo: string
  momento_uso: string
  requerido: boolean
  orden: string
  ayuda: string
  opciones: string[]
}

type DynamicFieldFormProps = {
  field?: DynamicFieldRecord
  ticketTypes?: TicketTypeChoice[]
  /**
   * May be a number or a text; the form turns it into text so that it matches the option values of
   * the select.
   */
  chosenType?: number | string | null
  title: string
  subtitle: string
  submitText: string
  busyText: string
}

export function DynamicFieldForm(props: DynamicFieldFormProps) {
  const { field, ticketTypes = [], chosenType, title, subtitle, submitText, busyText } = props
  const empresa = useTenantId()
  const list = route('fieldservice.campos-dinamicos.index', empresa)
  // An existing field wins over the chosen type: a field of type 5 with chosenType 7 starts at
  // '5', no field with 7 starts at '7', and neither gives '', the "Seleccionar" entry. Missing or
  // empty options become one blank line, so that there is a row to type in.
  const form = useWriteForm<Fields>(
    {
      tipo_ticket_id: String(field?.tipo_ticket_id ?? chosenType ?? ''),
      nombre: field?.nombre ?? '',
      etiqueta: field?.etiqueta ?? '',
      tipo: field?.tipo ?? 'text',
      momento_uso: field?.momento_uso ?? 'informacion',
      requerido: field?.requerido ?? false,
      orden: String(field?.orden ?? 1),
      ayuda: field?.ayuda ?? '',
      opciones: field?.opciones?.length ? field.opciones : [''],
    },
    { isEdit: field !== undefined },
  )
  const { fields, errors, change } = form
  // Serves the inputs whose value is text. `requerido` and `opciones` are left out because they
  // hold a boolean and an array, and call `change` themselves.
  const bind = (
    name: 'tipo_ticket_id' | 'nombre' | 'etiqueta' | 'tipo' | 'momento_uso' | 'orden' | 'ayuda',
  ) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })
  // Values are read at the moment of sending. PUT goes to the field's own address, POST to the
  // collection, and both carry the same data.
  const send = () => {
    const { opciones, ...rest } = fields
    // Blank lines are dropped: 'Sí', ' ', 'No' is sent as 'Sí', 'No'. The remaining texts are not
    // trimmed. For a type without options the key is left out entirely, while the form still holds
    // the lines, so going back to a select before sending brings them back.
    const data = asksOptions(fields.tipo)
      ? { ...rest, opciones: opciones.filter(option => option.trim()) }
      : rest
    // The title names the write by its label, for the case that it is queued.
    const options = { data, queuedAs: { title: `Campo ${fields.etiqueta}` } }
    void (field
      ? form.send(
          'PUT',
          route('fieldservice.campos-dinamicos.update', { empresa, camposDinamico: field.id }),
          options,
        )
      : form.send('POST', route('fieldservice.campos-dinamicos.store', empresa), options))
  }
  return (
    <AppLayout
      header={<PageHeader title={title} subtitle={subtitle} icon={<TextCursorInput />} backHref={list} />}
    >
      <Head title={title} />
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        title="Datos del campo"
        browserChecks
        reportsInput
        onSubmit={send}
        footer={<SubmitBar cancelHref={list} submitText={submitText} busyText={busyText} busy={form.busy} />}
      >
        <Field
          label="Tipo de Ticket *"
          hint={
            ticketTypes.length === 0 ? (
              <NothingToChoose
                prop="tiposTickets"
                permission="ver configuración field service"
                href={route('fieldservice.configuracion.index', empresa)}
                linkText="Créalos en su servicio"
              >
                Todavía no hay tipos de ticket.
              </NothingToChoose>
            ) : (
              'El campo será exclusivo para este tipo de ticket'
            )
          }
          error={errors.tipo_ticket_id}
        >
          <NativeSelect
            {...bind('tipo_ticket_id')}
            options={[
              { value: '', label: 'Seleccionar tipo de ticket' },
              ...ticketTypes.map(({ id, nombre }) => ({ value: String(id), label: nombre })),
            ]}
          />
        </Field>
        <Field
          label="Momento de Uso *"
          hint={USE_MOMENTS[fields.momento_uso as UseMoment]?.description}
          error={errors.momento_uso}
        >
          <NativeSelect {...bind('momento_uso')} options={MOMENTS} />
        </Field>
        <div className="grid gap-4 sm:grid-cols-2">
          <Field label="Nombre *" hint="Identificador único (sin espacios)" error={errors.nombre}>
            <Input placeholder="nombre_campo" {...bind('nombre')} />
          </Field>
          <Field label="Etiqueta *" error={errors.etiqueta}>
            <Input placeholder="Etiqueta visible" {...bind('etiqueta')} />
          </Field>
          <Field label="Tipo de Campo *" error={errors.tipo}>
            <NativeSelect {...bind('tipo')} options={TYPES} />
          </Field>
          <Field label="Orden *" error={errors.orden}>
            <Input type="number" required min={1} step={1} {...bind('orden')} />
          </Field>
        </div>
        {asksOptions(fields.tipo) && (
          <Options
            options={fields.opciones}
            error={errors.opciones}
            onChange={opciones => change({ opciones })}
          />
        )}
        <Field label="Texto de Ayuda" error={errors.ayuda}>
          <Textarea rows={3} placeholder="Texto explicativo para el usuario" {...bind('ayuda')} />
        </Field>
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the box stands inside */}
        <label className="flex items-center gap-2 self-start max-phone:min-h-11">
          <Checkbox checked={fields.requerido} onCheckedChange={requerido => change({ requerido })} />
          Campo requerido
        </label>
      </FormCard>
    </AppLayout>
  )
}

type OptionsProps = { options: string[]; error?: string; onChange: (options: string[]) => void }

/**
 * Edits the option lines without touching the array it was given: `with`, `toSpliced` and the
 * spread all make a copy, which goes up through onChange. Removing place 1 from A, B, C reports A,
 * C. The last remaining line has no remove button, so the list cannot be emptied here.
 */
function Options({ options, error, onChange }: OptionsProps) {
  // The text cannot serve as the React key: two blank lines would share it, and it changes with
  // every keystroke, which would rebuild the input and lose the focus.
  const keys = useLineKeys(options)
  return (
    <fieldset className="flex flex-col gap-2">
      <legend className="mb-1.5 font-medium text-muted-foreground text-sm">Opciones *</legend>
      {options.map((option, place) => (
        <div key={keys[place]} className="flex gap-2">
          <Input
            aria-label={`Opción ${place + 1}`}
            placeholder={`Opción ${place + 1}`}
            value={option}
            onChange={event => onChange(options.with(place, event.target.value))}
          />
          {options.length > 1 && (
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar opción ${place + 1}`}
              onClick={() => onChange(options.toSpliced(place, 1))}
            >
              <X />
            </Button>
          )}
        </div>
      ))}
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
      <Button
        variant="outline"
        size="small"
        className="self-start"
        onClick={() => onChange([...options, ''])}
      >
        <Plus aria-hidden />
        Añadir Opción
      </Button>
    </fieldset>
  )
}
