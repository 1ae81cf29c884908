/*
 * Holds the pieces from which pickers build their floating list: the popup, the search box, the
 * notice for no results, and the choices. They keep no state and speak to each other through Base
 * UI's combobox context, so they must be drawn inside a `Combobox.Root`. What is typed into the
 * search goes to that root, which filters its items and hands those left to `PickerChoices`.
 */
import { Combobox } from '@base-ui/react/combobox'
import clsx from 'clsx'
import { Check, Search } from 'lucide-react'
import type { ReactNode, UIEventHandler } from 'react'
import { ClosedByWayBack } from '@/ui/floating/ClosedByWayBack'
import { ColorDot } from '@/ui/pickers/ColorDot'
import type { PickerOption } from '@/ui/pickers/options'

type PickerPopupProps = { label: string; className?: string; children: ReactNode }

/** Where a picker's search box and list float, under the start of their trigger. */
export function PickerPopup({ label, className, children }: PickerPopupProps) {
  // The popup is at most as high as the room that the positioner measures, and hides what
  // overflows; the list inside has to do the scrolling.
  return (
    <Combobox.Portal>
      <Combobox.Positioner align="start" sideOffset={4} collisionPadding={8} className="z-50">
        <Combobox.Popup
          aria-label={label}
          className={clsx(
            'floating flex max-h-(--available-height) max-w-[calc(100vw-1rem)] flex-col overflow-hidden',
            className,
          )}
        >
          <ClosedByWayBack />
          {children}
        </Combobox.Popup>
      </Combobox.Positioner>
    </Combobox.Portal>
  )
}

/**
 * The placeholder is the accessible name as well, since the box has no visible label.
 */
export function PickerSearch({ placeholder, autoFocus }: { placeholder: string; autoFocus?: boolean }) {
  return (
    <div className="flex items-center gap-2 border-border border-b px-3">
      <Search className="size-4 shrink-0 text-muted-foreground" aria-hidden />
      <Combobox.Input
        placeholder={placeholder}
        aria-label={placeholder}
        autoFocus={autoFocus}
        className="h-[calc(var(--control-height)+0.25rem)] min-w-0 flex-1 bg-transparent text-[length:var(--field-text)] outline-none placeholder:text-muted-foreground"
      />
    </div>
  )
}

/** Says that nothing passes the search; the empty element stays for screen readers to hear of it. */
export function PickerEmpty({ children }: { children: ReactNode }) {
  // The combobox leaves out the children while there are matches, and `empty:p-0` then takes the
  // padding away so that no gap is left.
  return (
    <Combobox.Empty className="px-3 py-6 text-center text-muted-foreground empty:p-0">
      {children}
    </Combobox.Empty>
  )
}

/**
 * Generic, so that an entry can stand for something other than a `PickerOption`.
 */
type PickerChoiceProps<Value> = { value: Value; className?: string; children: ReactNode }

/** An entry with a check mark at its end while it is the chosen one. */
export function PickerChoice<Value>({ value, className, children }: PickerChoiceProps<Value>) {
  // The root compares `value` with what is chosen, and the indicator is drawn only on a match.
  return (
    <Combobox.Item value={value} className={clsx('choice', className)}>
      <span className="min-w-0 flex-1 truncate">{children}</span>
      <Combobox.ItemIndicator>
        <Check className="size-4 text-primary-ink" aria-hidden />
      </Combobox.ItemIndicator>
    </Combobox.Item>
  )
}

/**
 * A given `className` replaces the default `max-h-60` and isn't added to it, so whoever passes one
 * must also see to the height. `onScroll` hears the list itself, which is the element that
 * scrolls.
 */
type PickerChoicesProps = { className?: string; onScroll?: UIEventHandler<HTMLElement> }

/** All that match what is typed. */
export const PickerChoices = ({ className = 'max-h-60', onScroll }: PickerChoicesProps) => (
  <Combobox.List
    onScroll={onScroll}
    className={clsx('overflow-y-auto overscroll-contain p-1 data-empty:p-0', className)}
  >
    {(option: PickerOption) => (
      <PickerChoice key={option.value} value={option}>
        {option.color && <ColorDot color={option.color} />}
        {option.label}
        {option.note && <small className="block truncate text-muted-foreground">{option.note}</small>}
      </PickerChoice>
    )}
  </Combobox.List>
)
