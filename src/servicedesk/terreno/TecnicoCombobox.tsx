/*
 * Lets the user pick a technician, or one of two fixed choices, from a list that can be searched.
 * Ids become text on the way in, are matched with the text of `value`, and leave through
 * `onChange` as text too. The choice isn't kept here: the trigger shows what `value` finds, so a
 * caller has to pass the new value back for it to be seen.
 */
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronsUpDown } from 'lucide-react'
import { useFieldTie } from '@/ui/fieldTie'
import { PickerChoice, PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'

export type Tecnico = { id: number | string; name: string }

type TecnicoComboboxProps = {
  tecnicos?: Tecnico[]
  /** "all", "sin_asignar", or a technician's id. */
  value?: string | number | null
  /**
   * Gets "all", "sin_asignar" or the id as text, even where the id came as a number. A selection
   * that becomes null isn't reported.
   */
  onChange: (value: string) => void
  disabled?: boolean
  placeholder?: string
  className?: string
  size?: 'default' | 'sm'
  includeAll?: boolean
  includeSinAsignar?: boolean
}

type Entry = { value: string; label: string; searchedAs: string }

const ALL: Entry = { value: 'all', label: 'Todos', searchedAs: 'todos' }
const UNASSIGNED: Entry = { value: 'sin_asignar', label: 'Sin asignar', searchedAs: 'sin_asignar' }

/** One technician, all of them, or the work that nobody has yet. */
export function TecnicoCombobox({
  tecnicos = [],
  value,
  onChange,
  disabled = false,
  placeholder = 'Seleccionar técnico...',
  className,
  size = 'default',
  includeAll = false,
  includeSinAsignar = true,
}: TecnicoComboboxProps) {
  const tie = useFieldTie()
  // This comparison overlooks case and accents, so "angela" finds "Ángela Soto".
  const { contains } = Combobox.useFilter({ locale: 'es' })
  // These objects are new on each render, so the root has to compare items by `value` and not by
  // identity. The two fixed entries are constants, which is why the list can test for UNASSIGNED
  // with `===`.
  const people = tecnicos.map(({ id, name }) => ({ value: String(id), label: name, searchedAs: name }))
  const entries = [...(includeAll ? [ALL] : []), ...(includeSinAsignar ? [UNASSIGNED] : []), ...people]
  // Null and undefined both become '', while 0 becomes '0', so a technician with id 0 can still be
  // found.
  const text = String(value ?? '')
  // The two fixed values are named even where the list doesn't offer them.
  const chosen = [ALL, UNASSIGNED, ...people].find(entry => entry.value === text)

  return (
    <Combobox.Root
      items={entries}
      value={chosen ?? null}
      isItemEqualToValue={(item, other) => item.value === other.value}
      onValueChange={entry => entry && onChange(entry.value)}
      filter={(entry, search) => contains(entry.searchedAs, search.trim())}
      disabled={disabled}
    >
      <Combobox.Trigger
        {...tie}
        aria-label={placeholder}
        className={clsx(
          'control flex items-center justify-between gap-2 text-left',
          size === 'sm' ? 'w-[170px] phone:h-8 phone:text-xs' : 'phone:h-9',
          className,
        )}
      >
        <span className={clsx('truncate', !text && 'text-muted-foreground')}>
          {chosen?.label ?? placeholder}
        </span>
        <ChevronsUpDown className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      </Combobox.Trigger>
      <PickerPopup label={placeholder} className="w-[250px]">
        <PickerSearch placeholder="Buscar técnico..." />
        <PickerEmpty>No se encontró técnico.</PickerEmpty>
        <Combobox.List className="max-h-72 overflow-y-auto overscroll-contain p-1 data-empty:p-0">
          {(entry: Entry) => (
            <PickerChoice
              key={entry.value}
              value={entry}
              className={clsx(entry === UNASSIGNED && 'text-muted-foreground')}
            >
              {entry.label}
            </PickerChoice>
          )}
        </Combobox.List>
      </PickerPopup>
    </Combobox.Root>
  )
}
