/*
 * Ties label, input and error message together through one generated id, so that assistive
 * technology reads them as one field.
 */
import { type ComponentProps, useId } from 'react'
import { TextInput, TextInputError, TextInputLabel } from '@/ui/TextInput'

/**
 * Callers deal in plain text: onChange receives the new value instead of the event.
 */
type Props = Omit<ComponentProps<typeof TextInput>, 'onChange' | 'value'> & {
  label: string
  value: string
  onChange: (value: string) => void
  error?: string
}

/** An input with its label above and its error beneath. */
export function TextField({ label, value, onChange, error, ...rest }: Props) {
  const id = useId()
  // rest is spread last, so a caller's own aria-invalid, for example, wins over the one derived
  // from error.
  return (
    <div className="flex flex-col gap-1.5">
      <TextInputLabel htmlFor={id} value={label} />
      <TextInput
        id={id}
        value={value}
        onChange={event => onChange(event.target.value)}
        aria-invalid={Boolean(error)}
        aria-describedby={error && `${id}-error`}
        {...rest}
      />
      <TextInputError id={`${id}-error`} message={error} />
    </div>
  )
}
