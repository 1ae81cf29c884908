/*
 * Draws an on/off button that keeps no state: a click reports the opposite of `checked`, and the
 * knob moves once the caller passes the new value back. `SwitchField` sets a label, a description
 * and an error beside it and ties them to the button by ids that derive from a single one.
 */
import clsx from 'clsx'
import { type ReactNode, useId } from 'react'
import { useFieldTie } from '@/ui/fieldTie'

type SwitchProps = {
  id?: string
  checked: boolean
  onCheckedChange: (checked: boolean) => void
  disabled?: boolean
  'aria-label'?: string
  'aria-describedby'?: string
  'aria-invalid'?: boolean
}

export function Switch({ checked, onCheckedChange, ...rest }: SwitchProps) {
  // `rest` is spread after the field's tie, so what the caller passes wins over what the
  // surrounding field supplies.
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      onClick={() => onCheckedChange(!checked)}
      className={clsx(
        'inline-flex h-5 w-9 shrink-0 items-center rounded-full p-0.5 transition-colors disabled:opacity-50',
        checked ? 'bg-primary' : 'bg-input',
      )}
      {...useFieldTie()}
      {...rest}
    >
      <span
        className={clsx(
          'size-4 rounded-full bg-white shadow-sm transition-transform',
          checked && 'translate-x-4',
        )}
      />
    </button>
  )
}

type SwitchFieldProps = SwitchProps & { label: ReactNode; description?: ReactNode; error?: string }

/** A switch in a form, with its words and its error beside it. */
export function SwitchField({ label, description, error, id: given, ...control }: SwitchFieldProps) {
  const own = useId()
  const id = given ?? own
  // With the id "a", a description and an error give "ahint aerror", the ids of the two elements
  // below. With neither it is an empty string, which becomes undefined so that the attribute is
  // left out.
  const described = [description && `${id}hint`, error && `${id}error`].filter(Boolean).join(' ')
  return (
    <div className="flex items-start gap-3">
      <Switch
        id={id}
        aria-describedby={described || undefined}
        aria-invalid={error ? true : undefined}
        {...control}
      />
      <div className="flex min-w-0 flex-col gap-0.5">
        <label htmlFor={id} className="font-medium text-sm">
          {label}
        </label>
        {description && (
          <p id={`${id}hint`} className="text-muted-foreground text-xs">
            {description}
          </p>
        )}
        {error && (
          <div id={`${id}error`} role="alert" className="text-error-ink text-xs">
            {error}
          </div>
        )}
      </div>
    </div>
  )
}
