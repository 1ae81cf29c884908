import clsx from 'clsx'
import { ChevronDown, ChevronsUpDown, X } from 'lucide-react'
import type { SyntheticEvent } from 'react'
import { useFieldTie } from '@/ui/fieldTie'
import type { MultiSelectSearchProps } from '@/ui/floating/MultiSelectSearch'
import { onDemand } from '@/ui/onDemand'
import type { PickerOption } from '@/ui/pickers/options'

/** Several values out of a long list, with search and bulk choice. */
export const MultiSelectSearch = onDemand<MultiSelectSearchProps>(
  () => import('@/ui/floating/MultiSelectSearch').then(({ MultiSelectSearch }) => MultiSelectSearch),
  props => <Closed {...props} />,
)

/** The same control without its list. */
function Closed({
  options = [],
  value = [],
  onValueChange = () => {},
  placeholder = 'Seleccionar...',
  className,
  disabled = false,
  maxDisplay = 2,
  inline,
  'aria-label': label = placeholder,
}: MultiSelectSearchProps) {
  // The inline form has a single arrow down, the popover form a double one.
  const Mark = inline ? ChevronDown : ChevronsUpDown
  return (
    <div
      role="combobox"
      aria-expanded={false}
      aria-controls={undefined}
      tabIndex={disabled ? -1 : 0}
      {...useFieldTie()}
      aria-label={label}
      className={multipleTrigger(className)}
    >
      <Chosen
        selected={value}
        labelOf={labelsOf(options.map(toOption))}
        {...{ onValueChange, placeholder, maxDisplay, disabled }}
      />
      <Mark className="size-4 shrink-0 text-muted-foreground" aria-hidden />
    </div>
  )
}

/**
 * The height is only a minimum, so the trigger grows when its chips wrap onto a second row.
 */
export const multipleTrigger = (className?: string) =>
  clsx('control flex h-auto min-h-control items-center gap-1 py-[3px] pr-2', className)

/**
 * Brings both forms of an option into one: 'Macul' becomes `{ value: 'Macul', label: 'Macul' }`,
 * and an object passes through as it is.
 */
export const toOption = (option: PickerOption | string): PickerOption =>
  typeof option === 'string' ? { value: option, label: option } : option

/**
 * Builds the map once, so that each lookup is cheap however long the list. A value without an
 * option is its own label, and of two options with the same value the later one names it.
 */
export function labelsOf(options: PickerOption[]) {
  const labels = new Map(options.map(option => [option.value, option.label]))
  return (value: string) => labels.get(value) ?? value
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
export function Chosen({ selected, labelOf, onValueChange, placeholder, maxDisplay, disabled }: ChosenProps) {
  // With nothing chosen there is no cross to clear it either.
  if (!selected.length) return <span className="flex-1 truncate text-muted-foreground">{placeholder}</span>
  // With `maxDisplay` 2, two values get a chip each with its own cross, while three become "3
  // seleccionados" and can only be cleared together. The values are also the React keys, so they
  // must be distinct. Each change hands over a new array and leaves `selected` untouched.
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

/**
 * The crosses sit inside the trigger, so a press or key on them would bubble up and be taken as
 * one on the trigger itself.
 */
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
        // The click is an event of its own: stopping the pointer and mouse events before it
        // doesn't hold it back.
        event.stopPropagation()
        onPress()
      }}
      className="-mr-0.5 shrink-0 rounded-sm p-0.5 text-muted-foreground hover:text-foreground max-phone:p-1.5"
    >
      <X className="size-3.5" />
    </button>
  )
}
