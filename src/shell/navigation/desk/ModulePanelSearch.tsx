/*
 * Draws the search field over the module's entries. It holds no text itself: typing, Escape and
 * the clear button all go through `onChange`, and the new text comes back as `value`.
 */
import { Search, X } from 'lucide-react'

type ModulePanelSearchProps = { value: string; onChange: (text: string) => void }

/**
 * The clear button appears only when there is text. Its `tabIndex` of -1 keeps it out of the Tab
 * order and also out of the stops of `moveFocusWithArrows`; from the keyboard, Escape does its
 * work.
 */
export function ModulePanelSearch({ value, onChange }: ModulePanelSearchProps) {
  return (
    <div className="relative mx-2.5 mb-3">
      <Search className="pointer-events-none absolute top-2 left-2.5 size-4 text-muted-foreground" />
      <input
        type="text"
        aria-label="Buscar en el menú"
        placeholder="Buscar..."
        value={value}
        onChange={event => onChange(event.target.value)}
        onKeyDown={event => event.key === 'Escape' && onChange('')}
        className="control pr-8 pl-8"
      />
      {value && (
        <button
          type="button"
          aria-label="Limpiar búsqueda"
          tabIndex={-1}
          onClick={() => onChange('')}
          className="absolute top-1 right-1 rounded-sm p-1 text-muted-foreground hover:text-foreground"
        >
          <X className="size-4" />
        </button>
      )}
    </div>
  )
}
