/*
 * Offers one colour through two inputs, a native picker and a text box, which both show the
 * caller's value and report through the same callback. No state is kept here, so what is typed
 * shows up only once the caller passes it back.
 */
import { useId } from 'react'

type ColorFieldProps = {
  label: string
  /**
   * May be half typed. With #3b8 the text box shows it as it is, while the picker, which accepts
   * only six-digit codes, shows #000000.
   */
  value: string
  onChange: (value: string) => void
  description?: string
}

/** A colour to pick or to type. Empty keeps the usual one. */
export function ColorField({ label, value, onChange, description }: ColorFieldProps) {
  // Ties the label to the text box; the picker carries its own aria-label.
  const id = useId()
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <label htmlFor={id} className="font-medium text-muted-foreground text-sm">
        {label}
      </label>
      <div className="flex gap-2">
        <input
          type="color"
          aria-label={`${label}: elegir`}
          value={/^#[0-9a-f]{6}$/i.test(value) ? value : '#000000'}
          onChange={event => onChange(event.target.value)}
          className="h-control w-11 shrink-0 cursor-pointer rounded-sm border border-input bg-card p-1"
        />
        <input
          id={id}
          type="text"
          spellCheck={false}
          placeholder="#000000"
          value={value}
          onChange={event => onChange(event.target.value)}
          className="control font-mono uppercase"
        />
      </div>
      {description && <p className="text-muted-foreground text-xs">{description}</p>}
    </div>
  )
}
