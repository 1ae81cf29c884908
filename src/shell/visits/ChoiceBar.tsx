/*
 * Draws a few options as a row of radio buttons that look like one segmented bar. The parent owns
 * the value: a press only calls `onChange`, and the bar shows the new choice once `value` comes
 * back changed. The two class strings are exported so that `ResultChoice` can take on the same
 * look.
 */
import clsx from 'clsx'
import { type ReactNode, useId } from 'react'

type ChoiceBarProps<Value extends string> = {
  label: string
  /**
   * With null no option is checked.
   */
  value: Value | null
  options: { value: Value; label: ReactNode }[]
  onChange: (value: Value) => void
  className?: string
}

export const CHOICE_BAR = 'flex gap-1 rounded-lg border border-border bg-muted p-1'
/**
 * The radio itself is visually hidden, so the label shows its checked and focused states through
 * `has-checked` and `has-focus-visible`. The input must stay inside the label for that.
 */
export const CHOICE_BAR_ENTRY =
  'flex min-h-8 flex-1 cursor-pointer items-center justify-center rounded-md border border-transparent px-2 text-center text-muted-foreground has-checked:border-border has-checked:bg-card has-checked:font-semibold has-checked:text-foreground has-focus-visible:outline-2 has-focus-visible:outline-primary max-phone:min-h-11'

/** One of a few, side by side, each wide enough for a thumb. */
export function ChoiceBar<Value extends string>({
  label,
  value,
  options,
  onChange,
  className,
}: ChoiceBarProps<Value>) {
  // Radios with the same name exclude each other, so every bar needs a name of its own.
  const name = useId()
  return (
    <fieldset aria-label={label} className={clsx(CHOICE_BAR, className)}>
      {options.map(option => (
        <label key={option.value} className={CHOICE_BAR_ENTRY}>
          <input
            type="radio"
            name={name}
            className="sr-only"
            checked={option.value === value}
            onChange={() => onChange(option.value)}
          />
          {option.label}
        </label>
      ))}
    </fieldset>
  )
}
