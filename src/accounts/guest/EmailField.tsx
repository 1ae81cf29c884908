/*
 * An email input with its label and an icon. It hands onChange the text instead of the event, and
 * an id of its own links the label to the input.
 */
import { Mail } from 'lucide-react'
import { type ComponentProps, useId } from 'react'
import { TextInput, TextInputLabel } from '@/ui/TextInput'

/**
 * The remaining props are spread last and win over those set here: a className replaces the
 * padding that keeps the text clear of the icon.
 */
type Props = Omit<ComponentProps<typeof TextInput>, 'onChange' | 'value'> & {
  value: string
  onChange: (value: string) => void
}

/** The address that names an account. */
export function EmailField({ value, onChange, ...rest }: Props) {
  const id = useId()
  return (
    <div className="flex flex-col gap-1.5">
      <TextInputLabel htmlFor={id} value="Correo electrónico" />
      <div className="relative">
        <Mail
          aria-hidden
          className="pointer-events-none absolute top-1/2 left-3 size-4 -translate-y-1/2 text-muted-foreground"
        />
        <TextInput
          id={id}
          type="email"
          autoComplete="username"
          placeholder="nombre@empresa.cl"
          required
          value={value}
          onChange={event => onChange(event.target.value)}
          className="pl-10"
          {...rest}
        />
      </div>
    </div>
  )
}
