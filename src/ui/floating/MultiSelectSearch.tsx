/*
 * Lets people choose several values from a searchable list, in a popover or, with `inline`, in a
 * panel that unfolds under the trigger. The choice belongs to the caller: each change goes out
 * through `onValueChange` as a whole new array and shows once it returns as `value`. Only the
 * search text and whether the list is open are kept here. Both forms share the same combobox
 * settings, trigger and `Panel`, so a change to these reaches both.
 */
import { Collapsible } from '@base-ui/react/collapsible'
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { ChevronDown, ChevronsUpDown, ChevronUp } from 'lucide-react'
import { type KeyboardEvent, type UIEvent, useRef, useState } from 'react'
import { useFieldTie } from '@/ui/fieldTie'
import { Chosen, labelsOf, multipleTrigger, toOption } from '@/ui/pickers/MultiSelectSearch'
import { optionMatches, type PickerOption } from '@/ui/pickers/options'
import { PickerEmpty, PickerPopup, PickerSearch } from '@/ui/pickers/PickerPopup'
import { useGrowingList } from '@/ui/pickers/useGrowingList'

export type MultiSelectSearchProps = {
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
  defaultOpen?: boolean
}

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
  defaultOpen = false,
}: MultiSelectSearchProps) {
  const tie = useFieldTie()
  const [open, setOpen] = useState(defaultOpen)
  const [search, setSearch] = useState('')
  const options = given.map(toOption)
  const found = options.filter(option => optionMatches(option, search, true)).map(option => option.value)
  const labelOf = labelsOf(options)
  const { limit, restart, onScroll } = useGrowingList()
  // Every opening and closing passes through here, so `restart` is called each time. The search
  // text is left alone and still filters when the list opens again.
  const openOrClose = (isOpen: boolean) => {
    restart()
    setOpen(isOpen)
  }

  // The items are bare values, so `itemToStringLabel` has to supply their words. `filteredItems`
  // hands over a finished result, which keeps the combobox from filtering a second time by rules
  // of its own.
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
  // Both triggers are drawn as a `div`, and `nativeButton: false` tells Base UI to add the button
  // behaviour that a `div` lacks. Where the field's tie brings `aria-labelledby`, that outranks
  // the `aria-label` given here.
  const trigger = {
    ...tie,
    'aria-label': label,
    nativeButton: false,
    className: multipleTrigger(className),
  }
  // Used by the inline form only, to give the focus back after Escape.
  const opener = useRef<HTMLDivElement>(null)
  // An inline list that is open from the start doesn't take the focus either, or it would pull
  // people away as soon as it appears.
  const panel = (
    <Panel
      {...{ found, selected, labelOf, onValueChange, searchPlaceholder, onScroll }}
      // A popover does so by itself; on phones the keyboard would cover the list.
      focuses={inline && !defaultOpen && !matchMedia('(pointer: coarse)').matches}
      listHeight={inline ? 'max-h-[200px]' : 'max-h-[280px]'}
    />
  )

  // Two parts share the work here: the collapsible shows and hides the panel, while the combobox
  // inside counts as open throughout. In the popover form the combobox gets `open` itself.
  if (inline) {
    const Chevron = open ? ChevronUp : ChevronDown
    // Runs in the capture phase, before the search field or the combobox sees the key. The focus
    // is moved by hand because the field that had it goes away with the panel; other keys pass
    // untouched.
    const closeAlone = (event: KeyboardEvent) => {
      if (event.key !== 'Escape') return
      // The dialog around the list stays open.
      event.stopPropagation()
      openOrClose(false)
      opener.current?.focus()
    }
    return (
      <Collapsible.Root open={open} onOpenChange={openOrClose} disabled={disabled}>
        <Collapsible.Trigger {...trigger} ref={opener as never} role="combobox" render={<div />}>
          {chosen}
          <Chevron className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        </Collapsible.Trigger>
        <Collapsible.Panel className="card mt-1 overflow-hidden" onKeyDownCapture={closeAlone}>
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

type PanelProps = {
  found: string[]
  selected: string[]
  labelOf: (value: string) => string
  onValueChange: (value: string[]) => void
  searchPlaceholder: string
  onScroll: (event: UIEvent<HTMLElement>) => void
  listHeight: string
  focuses: boolean
}

function Panel({
  found,
  selected,
  labelOf,
  onValueChange,
  searchPlaceholder,
  onScroll,
  listHeight,
  focuses,
}: PanelProps) {
  return (
    <>
      <PickerSearch placeholder={searchPlaceholder} autoFocus={focuses} />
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
              inert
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

/**
 * `type="button"` matters inside a form, where a plain button would submit it.
 */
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
