/*
 * Draws a labelled password input whose text belongs to the parent, while whether it can be read
 * is kept here. Each keystroke goes up through onChange as a plain string and comes back as value;
 * the eye only flips local state, which switches the input between the types password and text.
 * Extra props are spread onto the input last, so they win over the defaults set there.
 */
import clsx from 'clsx'
import { Eye, EyeOff, Lock } from 'lucide-react'
import { type ComponentProps, type ReactNode, useId, useState } from 'react'
import { TextInput, TextInputError, TextInputLabel } from '@/ui/TextInput'

/**
 * The three omitted props are settled here: type follows the eye, value has to be a string, and
 * onChange hands over the text instead of the event.
 */
type Props = Omit<ComponentProps<typeof TextInput>, 'onChange' | 'type' | 'value'> & {
  label: string
  value: string
  onChange: (value: string) => void
  error?: string
  /** Stands at the end of the label's line, such as a link for those who forgot. */
  aside?: ReactNode
  /** Stands between the field and its error. */
  children?: ReactNode
}

/** A password with its lock and an eye that shows what was typed. */
export function PasswordField({ label, value, onChange, error, aside, className, children, ...rest }: Props) {
  // Several of these can stand in one form, so the id must differ per instance. It ties the label
  // to the input, and with -error appended it ties the input to its message.
  const id = useId()
  const [shown, setShown] = useState(false)
  // The icon shows what a click will do, not the present state: the crossed eye appears while the
  // text is readable.
  const Toggle = shown ? EyeOff : Eye
  return (
    <div className="flex flex-col gap-1.5">
      <div className="flex items-baseline justify-between gap-4">
        <TextInputLabel htmlFor={id} value={label} />
        {aside}
      </div>
      <div className="relative">
        <Lock
          aria-hidden
          className="-translate-y-1/2 pointer-events-none absolute top-1/2 left-3 size-4 text-muted-foreground"
        />
        <TextInput
          id={id}
          type={shown ? 'text' : 'password'}
          value={value}
          onChange={event => onChange(event.target.value)}
          aria-invalid={Boolean(error)}
          aria-describedby={error && `${id}-error`}
          autoCapitalize="none"
          spellCheck={false}
          className={clsx('px-10', className)}
          {...rest}
        />
        <button
          type="button"
          tabIndex={-1}
          aria-label={shown ? 'Ocultar contraseña' : 'Mostrar contraseña'}
          onClick={() => setShown(!shown)}
          className="absolute inset-y-0 right-0 flex w-10 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
        >
          <Toggle className="size-4" aria-hidden />
        </button>
      </div>
      {children}
      <TextInputError id={`${id}-error`} message={error} />
    </div>
  )
}
