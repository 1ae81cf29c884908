/*
 * Draws the one input that fits a custom field's kind and reports each change to its owner, which
 * holds the value. Checkboxes leave early with a layout of their own; the other kinds share one
 * labelled frame and work on text.
 */
import type { EquipmentCustomFieldRecord } from '@/fieldservice/model/equipment'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

/**
 * Checkboxes work with a boolean, the other kinds with a string.
 */
export type CustomValue = string | boolean

type CustomInputProps = {
  field: EquipmentCustomFieldRecord
  value?: CustomValue
  error?: string
  /** New pieces show what belongs where. */
  isNew: boolean
  onChange: (value: CustomValue) => void
}

/** What a company asks of its equipment besides the usual. */
export function CustomInput({ field, value, error, isNew, onChange }: CustomInputProps) {
  const { nombre, tipo, opciones, obligatorio } = field
  // Only the textarea and the plain input use this; a select has its own prompt whether the piece
  // is new or not.
  const placeholder = isNew ? nombre : undefined
  // A missing value or a boolean becomes '', which keeps the text inputs controlled from the first
  // render.
  const text = typeof value === 'string' ? value : ''
  if (tipo === 'checkbox')
    return (
      <Field label={nombre} required={obligatorio} error={error}>
        <CheckboxField
          label={<span className="text-muted-foreground">{nombre}</span>}
          checked={Boolean(value)}
          onCheckedChange={onChange}
        />
      </Field>
    )
  // An option that was taken out of the list stays where it was chosen.
  const known = opciones && text && !opciones.includes(text) ? [text, ...opciones] : opciones
  // A select without an options list falls through to the plain input, as does a kind not named
  // here. With options A and B and a stored C, the select offers C, A, B. The step "any" lets
  // number inputs take decimals.
  return (
    <Field
      label={nombre}
      required={obligatorio}
      error={error}
      className={tipo === 'textarea' ? 'col-span-full' : undefined}
    >
      {tipo === 'select' && known ? (
        <NativeSelect
          value={text}
          placeholder={`Seleccionar ${nombre}`}
          options={known.map(option => ({ value: option, label: option }))}
          onChange={event => onChange(event.target.value)}
        />
      ) : tipo === 'textarea' ? (
        <Textarea
          rows={2}
          value={text}
          placeholder={placeholder}
          onChange={event => onChange(event.target.value)}
        />
      ) : (
        <Input
          type={tipo === 'number' || tipo === 'date' ? tipo : 'text'}
          step="any"
          value={text}
          placeholder={placeholder}
          onChange={event => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}
