import { Collapsible } from '@base-ui/react/collapsible'
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronDown, ChevronsUpDown, ChevronUp, X } from 'lucide-react'
import { type SyntheticEvent, type UIEvent, useState } from 'react'
import { optionMatches, type PickerOption } from '@/ui/pickers/options'
import { PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'
import { useGrowingList } from '@/ui/pickers/useGrowingList'

type MultiSelectSearchProps = {
  /** A plain text is its own value and label. */
  options?: (PickerOption | string)[]
  /** In the order in which the values were chosen. */
  value?: string[]
  onValueChange?: (value: string[]) => void
  placeholder?: string
  searchPlaceholder?: string
  className?: string
  disabled?: boolean
  /** Up to so many values are named in the trigger; more are counted. */
  maxDisplay?: number
  /** Opens the list under the trigger, where a popover has no room. */
  inline?: boolean
  'aria-label'?: string
}

/** Several values out of a long list, with search and bulk choice. */
export function MultiSelectSearch({
  options: given = [],
  value: selected = [],
  onValueChange = () => {},
  placeholder = 'Seleccionar...',
  searchPlaceholder = 'Buscar...',
  className,
  disabled = false,
  maxDisplay = 2,
  inline = false,
  'aria-label': label = placeholder,
}: MultiSelectSearchProps) {
  const [open, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const options = given.map(option =>
    typeof option === 'string' ? { value: option, label: option } : option,
  )
  const found = options.filter(option => optionMatches(option, search, true)).map(option => option.value)
  const labels = new Map(options.map(option => [option.value, option.label]))
  const labelOf = (value: string) => labels.get(value) ?? value
  const { limit, restart, onScroll } = useGrowingList()
  const openOrClose = (isOpen: boolean) => {
    restart()
    setOpen(isOpen)
  }

  const list = {
    multiple: true,
    items: options.map(option => option.value),
    filteredItems: found.slice(0, limit),
    itemToStringLabel: labelOf,
    value: selected,
    onValueChange,
    inputValue: search,
    // Choosing and closing would empty the search: only typing may change it.
    onInputValueChange: (text: string, { reason }: { reason: string }) =>
      reason === 'input-change' && setSearch(text),
  } as const

  const chosen = <Chosen {...{ selected, labelOf, onValueChange, placeholder, maxDisplay, disabled }} />
  const trigger = {
    'aria-label': label,
    nativeButton: false,
    className: clsx('control flex h-auto min-h-control items-center gap-1 py-[3px] pr-2', className),
  }
  const panel = (
    <Panel
      {...{ found, selected, labelOf, onValueChange, searchPlaceholder, onScroll }}
      listHeight={inline ? 'max-h-[200px]' : 'max-h-[280px]'}
    />
  )

  if (inline) {
    const Chevron = open ? ChevronUp : ChevronDown
    return (
      <Collapsible.Root open={open} onOpenChange={openOrClose} disabled={disabled}>
        <Collapsible.Trigger {...trigger} role="combobox" render={<div />}>
          {chosen}
          <Chevron className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        </Collapsible.Trigger>
        <Collapsible.Panel className="card mt-1 overflow-hidden">
          <Combobox.Root {...list} inline open>
            {panel}
          </Combobox.Root>
        </Collapsible.Panel>
      </Collapsible.Root>
    )
  }
  return (
    <Combobox.Root {...list} open={open} onOpenChange={openOrClose} disabled={disabled} modal>
      <Combobox.Trigger {...trigger} render={<div />}>
        {chosen}
        <ChevronsUpDown className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      </Combobox.Trigger>
      <PickerPopup label={label} className="w-[250px]">
        {panel}
      </PickerPopup>
    </Combobox.Root>
  )
}

type ChosenProps = {
  selected: string[]
  labelOf: (value: string) => string
  onValueChange: (value: string[]) => void
  placeholder: string
  maxDisplay: number
  disabled: boolean
}

/** What the trigger says: nothing yet, the values by name, or how many there are. */
function Chosen({ selected, labelOf, onValueChange, placeholder, maxDisplay, disabled }: ChosenProps) {
  if (!selected.length) return <span className="flex-1 truncate text-muted-foreground">{placeholder}</span>
  return (
    <>
      <span className="flex min-w-0 flex-1 flex-wrap gap-1">
        {selected.length > maxDisplay ? (
          <span className={chip}>{selected.length} seleccionados</span>
        ) : (
          selected.map(value => (
            <span key={value} className={chip}>
              <span className="truncate">{labelOf(value)}</span>
              <Cross
                name={`Quitar ${labelOf(value)}`}
                disabled={disabled}
                onPress={() => onValueChange(selected.filter(other => other !== value))}
              />
            </span>
          ))
        )}
      </span>
      <Cross name="Limpiar selección" disabled={disabled} onPress={() => onValueChange([])} />
    </>
  )
}

const chip =
  'inline-flex h-6 min-w-0 max-w-full items-center gap-1 rounded-sm bg-muted px-1.5 font-medium text-xs max-phone:h-8'

const keepFromTrigger = (event: SyntheticEvent) => event.stopPropagation()

/** Acts inside the trigger without opening or closing the list. */
function Cross({ name, disabled, onPress }: { name: string; disabled: boolean; onPress: () => void }) {
  return (
    <button
      type="button"
      aria-label={name}
      disabled={disabled}
      onPointerDown={keepFromTrigger}
      onMouseDown={keepFromTrigger}
      onKeyDown={keepFromTrigger}
      onKeyUp={keepFromTrigger}
      onClick={event => {
        event.stopPropagation()
        onPress()
      }}
      className="-mr-0.5 shrink-0 rounded-sm p-0.5 text-muted-foreground hover:text-foreground max-phone:p-1.5"
    >
      <X className="size-3.5" />
    </button>
  )
}

type PanelProps = {
  found: string[]
  selected: string[]
  labelOf: (value: string) => string
  onValueChange: (value: string[]) => void
  searchPlaceholder: string
  onScroll: (event: UIEvent<HTMLElement>) => void
  listHeight: string
}

function Panel({
  found,
  selected,
  labelOf,
  onValueChange,
  searchPlaceholder,
  onScroll,
  listHeight,
}: PanelProps) {
  return (
    <>
      <PickerSearch placeholder={searchPlaceholder} />
      {found.length > 0 && (
        <div className="flex items-center gap-1.5 border-border border-b px-3 py-1.5 text-muted-foreground text-xs">
          <span className="mr-auto whitespace-nowrap">
            {found.length} {found.length === 1 ? 'resultado' : 'resultados'}
          </span>
          <BulkAction onPress={() => onValueChange([...new Set([...selected, ...found])])}>Todos</BulkAction>
          <span aria-hidden>·</span>
          <BulkAction onPress={() => onValueChange(selected.filter(value => !found.includes(value)))}>
            Ninguno
          </BulkAction>
        </div>
      )}
      <PickerEmpty>No se encontraron resultados</PickerEmpty>
      <Combobox.List
        onScroll={onScroll}
        className={clsx('overflow-y-auto overscroll-contain p-1 data-empty:p-0', listHeight)}
      >
        {(value: string) => (
          <Combobox.Item key={value} value={value} className="choice">
            <input
              type="checkbox"
              className="checkbox pointer-events-none"
              checked={selected.includes(value)}
              readOnly
              tabIndex={-1}
              aria-hidden
            />
            <span className="min-w-0 truncate">{labelOf(value)}</span>
          </Combobox.Item>
        )}
      </Combobox.List>
      {selected.length > 0 && (
        <p className="border-border border-t px-3 py-1.5 text-muted-foreground text-xs">
          {selected.length} {selected.length === 1 ? 'seleccionado' : 'seleccionados'}
        </p>
      )}
    </>
  )
}

function BulkAction({ onPress, children }: { onPress: () => void; children: string }) {
  return (
    <button
      type="button"
      onClick={onPress}
      className="rounded-sm font-medium text-primary-ink hover:underline max-phone:px-1 max-phone:py-2"
    >
      {children}
    </button>
  )
}
