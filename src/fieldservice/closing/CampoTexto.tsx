/*
 * Draws a labelled text control, one line or several, and gives its caller the plain text instead
 * of the event. `type`, `inputMode` and `autoComplete` reach the single-line input alone.
 */
import type { ComponentProps } from 'react'
import { Field, Input, Textarea } from '@/ui/Field'

type CampoTextoProps = Pick<ComponentProps<'input'>, 'type' | 'inputMode' | 'autoComplete'> & {
  label: string
  value: string
  onChange: (text: string) => void
  required?: boolean
  multiline?: boolean
  placeholder?: string
  error?: string
}

export function CampoTexto({
  label,
  value,
  onChange,
  required,
  multiline,
  placeholder,
  error,
  ...input
}: CampoTextoProps) {
  const control = {
    value,
    required,
    placeholder,
    // Typed by the one property it reads, so the same handler fits both kinds of control.
    onChange: ({ target }: { target: { value: string } }) => onChange(target.value),
  }
  return (
    <Field label={label} required={required} error={error}>
      {multiline ? <Textarea className="min-h-20" {...control} /> : <Input {...input} {...control} />}
    </Field>
  )
}
