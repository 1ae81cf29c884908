import clsx from 'clsx'
import { Search, X } from 'lucide-react'

type SearchBoxProps = {
  value: string
  onChange: (text: string) => void
  placeholder: string
  /** Its name for screen readers, where the placeholder doesn't say enough. */
  label?: string
  /** Where a panel was opened to search. */
  autoFocus?: boolean
  className?: string
}

/** A text to look for in what stands below it, with a button that takes it away again. */
export const SearchBox = ({ value, onChange, placeholder, label, autoFocus, className }: SearchBoxProps) => (
  <div className="relative">
    <Search
      className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
      aria-hidden
    />
    <input
      // biome-ignore lint/a11y/noAutofocus: the caller knows that somebody wants to search
      autoFocus={autoFocus}
      inputMode="search"
      value={value}
      onChange={event => onChange(event.target.value)}
      placeholder={placeholder}
      aria-label={label ?? placeholder}
      className={clsx('control px-8', className)}
    />
    {value && (
      <button
        type="button"
        aria-label="Limpiar búsqueda"
        onClick={() => onChange('')}
        className="absolute top-1/2 right-1 -translate-y-1/2 rounded-sm p-1.5 text-muted-foreground hover:text-foreground max-phone:p-3"
      >
        <X className="size-3.5" aria-hidden />
      </button>
    )}
  </div>
)
