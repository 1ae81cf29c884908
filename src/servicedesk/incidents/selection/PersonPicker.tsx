/*
 * Draws a button that opens a searchable list of people and reports the one picked to the caller.
 * The picker keeps no choice of its own: its value is pinned to null, so the button goes on
 * showing the placeholder after a pick. Typing in the search narrows the list through
 * optionMatches, and a pick travels through onValueChange to onChoose.
 */
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronsUpDown } from 'lucide-react'
import { useFieldTie } from '@/ui/fieldTie'
import { optionMatches, type PickerOption } from '@/ui/pickers/options'
import { PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'

/**
 * The value doubles as the React key of the row, so two people in one list must not share it.
 */
export type PersonOption = PickerOption & {
  initial: string /** Takes away instead of giving. */
  /**
   * Changes only the look here: error colours and a line under the row. Choosing it calls onChoose
   * like any other row, so the caller has to tell a removal by its value.
   */
  isRemoval?: boolean
}

type PersonPickerProps = {
  label: string
  placeholder: string
  people: PersonOption[]
  /**
   * Gets the bare value, not the whole option, and isn't called when the list reports null.
   */
  onChoose: (value: string) => void
}

/** A list that opens: with the browser's own select an arrow key on the closed field would already choose. */
export function PersonPicker({ label, placeholder, people, onChoose }: PersonPickerProps) {
  const tie = useFieldTie()
  return (
    <Combobox.Root
      items={people}
      value={null}
      onValueChange={(person: PersonOption | null) => person && onChoose(person.value)}
      filter={(person: PersonOption, search) => optionMatches(person, search)}
    >
      <Combobox.Trigger
        {...tie}
        aria-label={label}
        className="control flex items-center justify-between gap-2 text-left"
      >
        <span className="truncate text-muted-foreground">{placeholder}</span>
        <ChevronsUpDown className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      </Combobox.Trigger>
      <PickerPopup label={label} className="w-(--anchor-width)">
        <PickerSearch placeholder="Buscar..." />
        <PickerEmpty>Sin resultados</PickerEmpty>
        <Combobox.List className="max-h-72 overflow-y-auto overscroll-contain p-1 data-empty:p-0">
          {(person: PersonOption) => (
            <Combobox.Item
              key={person.value}
              value={person}
              className={clsx(
                'choice',
                person.isRemoval && 'mb-1 rounded-b-none border-border border-b text-error-ink',
              )}
            >
              <span
                className={clsx(
                  'inline-flex size-6 shrink-0 items-center justify-center rounded-full font-semibold text-xs',
                  person.isRemoval ? 'bg-error-soft' : 'bg-primary-soft text-primary-ink',
                )}
                aria-hidden
              >
                {person.initial}
              </span>
              <span className="truncate">{person.label}</span>
            </Combobox.Item>
          )}
        </Combobox.List>
      </PickerPopup>
    </Combobox.Root>
  )
}
