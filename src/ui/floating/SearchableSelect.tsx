/*
 * Lets people choose one option from a searchable list under a trigger. The caller holds `value`;
 * a choice goes out through `onValueChange`, while an emptied one is not reported. The growing
 * list sets how many options are drawn, and the search hook supplies the rest of the combobox's
 * state.
 */
import { Combobox } from '@base-ui/react/combobox'
import { useFieldTie } from '@/ui/fieldTie'
import { optionMatches, type PickerOption } from '@/ui/pickers/options'
import { PickerChoices, PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'
import { SelectedText, selectTrigger } from '@/ui/pickers/SearchableSelect'
import { useGrowingList } from '@/ui/pickers/useGrowingList'
import { useSearchByLetters } from '@/ui/pickers/useSearchByLetters'

export type SearchableSelectProps = {
  options?: PickerOption[]
  value?: string | null
  onValueChange?: (value: string) => void
  placeholder?: string
  searchPlaceholder?: string
  /** Says that nothing passes the search. */
  emptyText?: string
  className?: string
  disabled?: boolean
  id?: string
  /** Needed where no `Field` names it. */
  'aria-label'?: string
  defaultOpen?: boolean
}

export function SearchableSelect({
  options = [],
  value,
  onValueChange,
  placeholder = 'Seleccionar...',
  searchPlaceholder = 'Buscar...',
  emptyText = 'Sin resultados',
  className,
  disabled = false,
  id,
  'aria-label': label = placeholder,
  defaultOpen,
}: SearchableSelectProps) {
  const tie = useFieldTie()
  // Undefined when `value` matches no option: the root then gets null, which keeps it controlled
  // with nothing chosen.
  const chosen = options.find(option => option.value === value)
  const { limit, restart, onScroll } = useGrowingList()
  // `openByLetters` is split off because it handles keys on the trigger; the rest goes to the
  // root.
  const { openByLetters, ...search } = useSearchByLetters(defaultOpen, { onOpenChange: restart })
  // Whoever opens a long list finds the present choice in what is drawn of it.
  const isFar = chosen !== undefined && options.indexOf(chosen) >= limit
  // With a limit of 50, a choice at index 120 moves to the front, while one at index 49 keeps its
  // place. Once the limit passes 120, it returns to its own.
  const items = isFar ? [chosen, ...options.filter(option => option !== chosen)] : options
  return (
    <Combobox.Root
      items={items}
      limit={limit}
      {...search}
      value={chosen ?? null}
      isItemEqualToValue={(item, other) => item.value === other.value}
      onValueChange={option => option && onValueChange?.(option.value)}
      filter={optionPasses}
      // Enter takes the first that passes the search.
      autoHighlight
      disabled={disabled}
    >
      <Combobox.Trigger
        {...tie}
        id={id}
        aria-label={label}
        className={selectTrigger(className)}
        onKeyDown={openByLetters}
      >
        <SelectedText chosen={chosen} placeholder={placeholder} />
      </Combobox.Trigger>
      <PickerPopup label={label} className="w-(--anchor-width)">
        <PickerSearch placeholder={searchPlaceholder} />
        <PickerEmpty>{emptyText}</PickerEmpty>
        <PickerChoices onScroll={onScroll} />
      </PickerPopup>
    </Combobox.Root>
  )
}

/**
 * Passes on two arguments only: Base UI hands a filter a third, which `optionMatches` would take
 * for its own third parameter.
 */
const optionPasses = (option: PickerOption, search: string) => optionMatches(option, search)
