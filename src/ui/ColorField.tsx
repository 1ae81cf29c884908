/*
 * Offers up to three ways to set one colour: swatches, the browser's picker and a text field. All
 * of them report through the same `onChange` and show the same `value`, which the caller keeps, so
 * a change in one appears in the others.
 */
import clsx from 'clsx'
import { Check } from 'lucide-react'
import { useId } from 'react'
import { Button } from '@/ui/Button'

type ColorFieldProps = {
  label: string
  /**
   * Whatever was typed, half-finished colours included; nothing is checked here, so the caller has
   * to do that and answer with `error`.
   */
  value: string
  onChange: (value: string) => void
  description?: string
  error?: string
  /** Colours to choose with one press. */
  swatches?: readonly string[]
  /** What an empty field stands for: its swatch shows this colour. */
  usual?: string
  /** Says in words what an empty field stands for. */
  placeholder?: string
  /** Gives the field a button that goes back to the usual colour. */
  onClear?: () => void
}

/** A colour to pick or to type. Empty keeps the usual one. */
export function ColorField({
  label,
  value,
  onChange,
  description,
  error,
  swatches,
  usual = '#000000',
  placeholder,
  onClear,
}: ColorFieldProps) {
  // Ties the label to the text field; the picker has an `aria-label` of its own.
  const id = useId()
  // The browser's picker takes only a hash and six digits. While the text is "#ff8" or empty it
  // shows `usual` instead, and `value` stays as typed; `usual` therefore has to be in the long
  // form too. Capitals in the text field are a matter of style alone: `value` keeps the case it
  // came in.
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <label htmlFor={id} className="font-medium text-muted-foreground text-sm">
        {label}
      </label>
      {swatches && (
        <div className="flex flex-wrap gap-1.5">
          {swatches.map(colour => {
            // Case doesn't count: a typed "#FF8800" marks the swatch "#ff8800".
            const isChosen = colour.toLowerCase() === value.toLowerCase()
            return (
              <button
                key={colour}
                type="button"
                aria-label={`Color ${colour}`}
                aria-pressed={isChosen}
                onClick={() => onChange(colour)}
                className={clsx(
                  'flex size-7 items-center justify-center rounded-full border border-border text-white max-phone:size-10',
                  isChosen && 'scale-110 ring-2 ring-primary ring-offset-2 ring-offset-card',
                )}
                style={{ backgroundColor: colour }}
              >
                {isChosen && <Check className="size-4 drop-shadow" aria-hidden />}
              </button>
            )
          })}
        </div>
      )}
      <div className="flex gap-2">
        <input
          type="color"
          aria-label={`${label}: elegir`}
          value={/^#[0-9a-f]{6}$/i.test(value) ? value : usual}
          onChange={event => onChange(event.target.value)}
          className="h-control w-11 shrink-0 cursor-pointer rounded-sm border border-input bg-card p-1"
        />
        <input
          id={id}
          type="text"
          spellCheck={false}
          placeholder={placeholder ?? usual}
          value={value}
          aria-invalid={error ? true : undefined}
          onChange={event => onChange(event.target.value)}
          className={clsx(
            'control font-mono uppercase',
            placeholder && 'placeholder:font-sans placeholder:normal-case',
          )}
        />
        {onClear && value !== '' && (
          <Button
            variant="ghost"
            size="icon"
            title={placeholder}
            aria-label={placeholder ?? 'Usar el color habitual'}
            onClick={onClear}
          >
            ✕
          </Button>
        )}
      </div>
      {description && <p className="text-muted-foreground text-xs">{description}</p>}
      {error && (
        <p role="alert" className="text-error-ink text-xs">
          {error}
        </p>
      )}
    </div>
  )
}
