/*
 * Turns the definition of one custom field into the input that fits its kind. A boolean returns
 * early with a checkbox that brings its own label and error line; the other kinds get their input
 * from `control`, inside a `Field` with label, hint and error. Whatever the input, the value comes
 * in and goes out as one text: '1' or '0' for a box, a JSON array for several choices. No state is
 * kept here, so the caller must pass each change back as `value`.
 */
import clsx from 'clsx'
import { type CustomField, isYes, kindOf, readChoices, writeChoices } from '@/shell/customFields/customField'
import { AmountInput } from '@/ui/AmountInput'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input, Textarea } from '@/ui/Field'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type CustomFieldInputProps = {
  field: CustomField
  value: string
  onChange: (value: string) => void
  error?: string
  disabled?: boolean
}

const INPUTS = {
  text: { type: 'text', example: undefined },
  date: { type: 'date', example: undefined },
  url: { type: 'url', example: 'https://...' },
  email: { type: 'email', example: 'nombre@correo.cl' },
}
/**
 * A unit joins the label, as in 'Peso (kg)'. One that is set on another kind, such as a date,
 * isn't shown.
 */
const WITH_UNIT = ['text', 'number', 'select', 'textarea']

export function CustomFieldInput({ field, value, onChange, error, disabled }: CustomFieldInputProps) {
  const { nombre, es_requerido, placeholder, unidad_medida } = field
  const options = field.opciones ?? []
  // Ties label and error to the input: field 7 gives campo_custom_7, and its checkbox error
  // campo_custom_7_error.
  const id = `campo_custom_${field.id}`
  const kind = kindOf(field)
  if (kind === 'boolean')
    return (
      <div className="flex flex-col gap-1.5 self-end pb-1.5">
        <label htmlFor={id} className="flex items-center gap-2.5 font-medium">
          <Checkbox
            id={id}
            checked={isYes(value)}
            disabled={disabled}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? `${id}_error` : undefined}
            onCheckedChange={checked => onChange(checked ? '1' : '0')}
          />
          {nombre}
          {es_requerido && ' *'}
        </label>
        {error && (
          <p id={`${id}_error`} role="alert" className="text-error-ink text-xs">
            {error}
          </p>
        )}
      </div>
    )

  const control = () => {
    const shared = { id, value, disabled, placeholder: placeholder || undefined }
    const choice = {
      id,
      disabled,
      'aria-label': nombre,
      placeholder: placeholder || `Seleccione ${nombre.toLowerCase()}...`,
    }
    // What a record holds stays a choice, even if it was taken out of the field's options.
    const choices = (held: string[]) =>
      [...new Set([...options, ...held])].filter(Boolean).map(text => ({ value: text, label: text }))
    switch (kind) {
      // With the options A and B and a held C, the list is 'Sin selección', A, B, C. `choices`
      // drops a held '', so the empty entry stands there once.
      case 'select':
        return (
          <SearchableSelect
            {...choice}
            options={[{ value: '', label: 'Sin selección' }, ...choices([value])]}
            value={value || null}
            onValueChange={onChange}
          />
        )
      case 'multiselect': {
        // A text that isn't a JSON array counts as a single choice, so it is shown as chosen and
        // offered as an option.
        const chosen = readChoices(value)
        return (
          <MultiSelectSearch
            {...choice}
            options={choices(chosen)}
            value={chosen}
            onValueChange={next => onChange(writeChoices(next))}
          />
        )
      }
      case 'textarea':
        return <Textarea {...shared} rows={3} onChange={event => onChange(event.target.value)} />
      case 'number':
        return <AmountInput {...shared} onValueChange={onChange} />
      default: {
        // What is left here is text, date, url and email, the keys of `INPUTS`: a new kind needs a
        // case above or an entry there.
        const { type, example } = INPUTS[kind]
        return (
          <Input
            {...shared}
            placeholder={placeholder || example}
            type={type}
            onChange={event => onChange(event.target.value)}
          />
        )
      }
    }
  }
  return (
    <Field
      label={unidad_medida && WITH_UNIT.includes(kind) ? `${nombre} (${unidad_medida})` : nombre}
      required={es_requerido}
      hint={field.ayuda || undefined}
      error={error}
      className={clsx((kind === 'textarea' || field.full_width) && 'phone:col-span-full')}
    >
      {control()}
    </Field>
  )
}
