/*
 * Draws one dynamic field with the control its `tipo` asks for and reports changes to the parent,
 * which holds the value. Checkbox and radio fields become a fieldset of options; the others share
 * one set of props and become a select, a textarea or an input. A checkbox field reports a list of
 * strings, the rest a single string.
 */
import { useState } from 'react'
import type { DynamicFieldRecord, DynamicValue } from '@/fieldservice/model/dynamicFields'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type CampoDinamicoInputProps = {
  campo: DynamicFieldRecord
  value: DynamicValue | undefined
  error?: string
  onChange: (value: DynamicValue) => void
}

/**
 * From `tipo` to the HTML input type; a `tipo` not listed here falls back to a text input.
 */
const INPUT_TYPES: Record<string, string> = { number: 'number', date: 'date', datetime: 'datetime-local' }

/** One dynamic field, the same wherever a form of tickets asks it. */
export function CampoDinamicoInput({ campo, value, error, onChange }: CampoDinamicoInputProps) {
  const { id, tipo, etiqueta, ayuda, requerido } = campo
  // The value at mount, kept without a setter. It holds an outdated option in the list after it is
  // unticked; otherwise the option would vanish at once and couldn't be chosen again.
  const [before] = useState(value)
  // Brings the value into list form: undefined and '' give [], "a" gives ["a"], and a list stays a
  // list without its empty entries.
  const held = [value ?? []].flat().filter(Boolean)
  // What was chosen may have been renamed or left out since: the ticket can keep it.
  const options = [...new Set([campo.opciones ?? [], before || [], held].flat())]
  // A list can't be shown in a single-value control, so it reads as empty there.
  const text = typeof value === 'string' ? value : ''

  if (tipo === 'checkbox' || tipo === 'radio') {
    // For checkboxes only. It builds a new list instead of changing the held one: with ["a", "b"],
    // toggling "a" gives ["b"], and toggling "c" gives ["a", "b", "c"].
    const toggle = (option: string) =>
      onChange(held.includes(option) ? held.filter(one => one !== option) : [...held, option])
    return (
      <fieldset className="flex flex-col gap-1.5">
        <legend className="mb-1.5 font-medium text-muted-foreground text-sm">{etiqueta}</legend>
        {options.map(option => (
          <label key={option} className="flex items-center gap-2 self-start max-phone:min-h-11">
            <input
              type={tipo}
              className={tipo === 'checkbox' ? 'checkbox' : undefined}
              name={`campo_${id}`}
              checked={tipo === 'checkbox' ? held.includes(option) : text === option}
              onChange={() => (tipo === 'checkbox' ? toggle(option) : onChange(option))}
            />
            {option}
          </label>
        ))}
        {error && (
          <p role="alert" className="text-error-ink text-xs">
            {error}
          </p>
        )}
      </fieldset>
    )
  }

  const common = {
    value: text,
    required: requerido,
    placeholder: ayuda || etiqueta,
    onChange: (event: { target: { value: string } }) => onChange(event.target.value),
  }
  // In the select, `common` is spread first so that the placeholder written after it wins.
  return (
    <Field label={etiqueta} required={requerido} error={error}>
      {tipo === 'select' ? (
        <NativeSelect
          {...common}
          placeholder="Seleccionar..."
          options={options.map(option => ({ value: option, label: option }))}
        />
      ) : tipo === 'textarea' ? (
        <Textarea rows={3} {...common} />
      ) : (
        <Input type={INPUT_TYPES[tipo] ?? 'text'} {...common} />
      )}
    </Field>
  )
}
