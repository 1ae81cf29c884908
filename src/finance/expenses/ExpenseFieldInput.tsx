/*
 * Chooses the input for one field by its kind and reports the new value together with the field's
 * name, so a parent can use one handler for many fields. Text, dates and choices travel as
 * strings, switches as booleans and figures as numbers. FigureInput keeps the raw text beside the
 * number while somebody types.
 */
import { useState } from 'react'
import { type CampoAdicional, fieldLabel } from '@/finance/model/categories'
import { peopleOptions } from '@/lib/people'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

export type Person = { id: number; nombre: string; apellido?: string | null }

export type ExpenseFieldInputProps = {
  field: CampoAdicional
  value: unknown
  onChange: (nombre: string, value: unknown) => void
  error?: string
  usuarios?: readonly Person[]
}

/** One value that a category asks for, by the kind of its field. */
export function ExpenseFieldInput({ field, value, onChange, error, usuarios = [] }: ExpenseFieldInputProps) {
  const { nombre, requerido, opciones } = field
  const label = fieldLabel(field)
  // Lower case makes 'Number' and 'number' the same kind. An unknown or absent kind ends at the
  // plain text input.
  const kind = field.tipo?.toLowerCase()
  const tell = (next: unknown) => onChange(nombre, next)
  const text = String(value ?? '')
  // The switch takes its own label and error, so it returns before the Field wrapper. A value of
  // '' or null shows as off.
  if (kind === 'boolean')
    return <SwitchField label={label} checked={value === true} onCheckedChange={tell} error={error} />
  return (
    <Field label={label} required={requerido} error={error}>
      {kind === 'number' ? (
        <FigureInput value={value} placeholder={field.placeholder || '0'} onChange={tell} />
      ) : kind === 'date' ? (
        <Input type="date" value={text} onChange={event => tell(event.target.value)} />
      ) : kind === 'textarea' ? (
        <Textarea
          rows={3}
          value={text}
          placeholder={field.placeholder || label}
          onChange={event => tell(event.target.value)}
        />
      ) : kind === 'select' ? (
        <NativeSelect
          value={text}
          placeholder="Seleccionar..."
          options={(opciones ?? []).map(option => ({ value: option, label: option }))}
          onChange={event => tell(event.target.value)}
        />
      ) : kind === 'select_user' ? (
        <NativeSelect
          value={text}
          placeholder="Seleccionar usuario..."
          options={peopleOptions(usuarios)}
          onChange={event => tell(event.target.value)}
        />
      ) : (
        <Input
          value={text}
          placeholder={field.placeholder || label}
          onChange={event => tell(event.target.value)}
        />
      )}
    </Field>
  )
}

type FigureInputProps = { value: unknown; placeholder: string; onChange: (value: number) => void }

/**
 * '12.50' gives 12.5; '' and text that is no number give 0, so NaN never reaches the form.
 */
const figure = (text: string) => Number(text) || 0

/** The value is a number, and nothing is 0: whoever is about to type 0,5 sees the 0 all the same. */
function FigureInput({ value, placeholder, onChange, ...rest }: FigureInputProps) {
  // The text as typed, because a number can't hold '0.' or '1.50' halfway through.
  const [typed, setTyped] = useState('')
  // The typed text is shown as long as it means the known number: '0.' is 0 and stays. When the
  // value changes from outside, say to 7 while '5' was typed, 7 is shown. After blur the typed
  // text is '', so 1.5 replaces '1.50', and a known 0 leaves the input empty with its placeholder.
  const known = figure(String(value ?? ''))
  return (
    <AmountInput
      {...rest}
      value={figure(typed) === known ? typed : known || ''}
      placeholder={placeholder}
      onValueChange={text => {
        setTyped(text)
        onChange(figure(text))
      }}
      onBlur={() => setTyped('')}
    />
  )
}
