/*
 * Draws a controlled text area with a counter under it. The text belongs to the caller, who must
 * pass each change back as `value`, or typing has no effect.
 */
import { Textarea } from '@/ui/Field'

type NoteInputProps = {
  value: string
  onChange: (value: string) => void
  /** Also with Ctrl+Enter. */
  onSubmit: () => void
  disabled?: boolean
  maxLength: number
  placeholder: string
  className?: string
}

/** Where a note is written, with how much of its room is used. */
export function NoteInput({
  value,
  onChange,
  onSubmit,
  disabled,
  maxLength,
  placeholder,
  className,
}: NoteInputProps) {
  return (
    <div className={className}>
      <Textarea
        data-first-focus
        aria-label="Nota"
        value={value}
        disabled={disabled}
        maxLength={maxLength}
        placeholder={placeholder}
        onChange={event => onChange(event.target.value)}
        onKeyDown={event => {
          // Enter alone still breaks the line; with Ctrl or the Mac's Command key it submits.
          // Blank text isn't held back here, so `onSubmit` has to cope with it.
          if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
          event.preventDefault()
          onSubmit()
        }}
      />
      <p className="mt-1 text-right text-muted-foreground text-xs tabular-nums">
        {value.length}/{maxLength} caracteres
      </p>
    </div>
  )
}
