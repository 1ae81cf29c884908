/*
 * Draws a combobox whose options arrive from the caller already searched, so the list itself
 * filters nothing. Typed text goes through `useSearchByLetters` to `onSearch`, and the caller
 * answers with new `options`, or with `loading` and `error` for the line above them. The parent
 * owns the value as a bare string; the option behind it is looked up here at each render, first
 * among the present options and then in the last one picked.
 */
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronsUpDown } from 'lucide-react'
import { useState } from 'react'
import { useFieldTie } from '@/ui/fieldTie'
import type { PickerOption } from '@/ui/pickers/options'
import { PickerChoices, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'
import { useSearchByLetters } from '@/ui/pickers/useSearchByLetters'

export type RemoteSelectProps = {
  /** From `useLookup`, asked with what `onSearch` gives. */
  of: { loading: boolean; error?: string; reload: () => void }
  /**
   * The matches for the present search. They are shown as they come, so what does not fit the
   * typed text must be left out before.
   */
  options: PickerOption[]
  value: string | null
  onValueChange: (value: string | null) => void
  /** What is typed in its search box, and nothing once it closes. */
  onSearch: (text: string) => void
  placeholder?: string
  searchPlaceholder?: string
  disabled?: boolean
  defaultOpen?: boolean
  'aria-label'?: string
}

/** One value out of more than the page can hold: the server searches while the user types. */
export function RemoteSelect({
  of: { loading, error, reload },
  options,
  value,
  onValueChange,
  onSearch,
  placeholder = 'Seleccionar...',
  searchPlaceholder = 'Buscar...',
  disabled = false,
  defaultOpen = false,
  'aria-label': label = placeholder,
}: RemoteSelectProps) {
  const tie = useFieldTie()
  // `openByLetters` is for the trigger alone; the rest controls the root: whether it is open, what
  // its box holds, and the handlers of both.
  const { openByLetters, ...search } = useSearchByLetters(defaultOpen, { onSearch })
  // The choice keeps its name when the next search no longer finds it.
  const [chosen, setChosen] = useState<PickerOption | null>(null)
  // Pick 'b', then search for something else: `options` no longer has 'b', so `chosen` still gives
  // the label. A value that is in neither shows the placeholder.
  const present = value === null ? null : (options.find(option => option.value === value) ?? chosen)
  return (
    <Combobox.Root
      items={options}
      filter={null}
      value={present}
      isItemEqualToValue={(item, other) => item.value === other.value}
      onValueChange={option => {
        // Kept whole, since the parent gets only the string and could not give the label back. A
        // cleared choice is null in both places.
        setChosen(option)
        onValueChange(option?.value ?? null)
      }}
      {...search}
      disabled={disabled}
    >
      <Combobox.Trigger
        {...tie}
        aria-label={label}
        className="control flex items-center justify-between gap-2 text-left"
        onKeyDown={openByLetters}
      >
        <span className={clsx('truncate', !present && 'text-muted-foreground')}>
          {present?.label ?? placeholder}
        </span>
        <ChevronsUpDown className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      </Combobox.Trigger>
      <PickerPopup label={label} className="w-(--anchor-width) min-w-72">
        <PickerSearch placeholder={searchPlaceholder} />
        {error ? (
          <p className="flex flex-wrap items-center justify-center gap-2 px-3 py-6 text-muted-foreground">
            {error}
            <button type="button" className="font-medium text-primary-ink hover:underline" onClick={reload}>
              Reintentar
            </button>
          </p>
        ) : (
          options.length === 0 && (
            <p className="px-3 py-6 text-center text-muted-foreground">
              {loading ? 'Buscando...' : 'Sin resultados'}
            </p>
          )
        )}
        <PickerChoices />
      </PickerPopup>
    </Combobox.Root>
  )
}
