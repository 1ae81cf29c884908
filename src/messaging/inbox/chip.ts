import clsx from 'clsx'

/** Its filters in a row, which phones push aside. */
export const CHIP_ROW =
  'flex flex-wrap gap-1.5 max-phone:-mx-3 max-phone:flex-nowrap max-phone:overflow-x-auto max-phone:px-3 max-phone:[scrollbar-width:none]'

/** A filter of the list, on or off. */
export const chipClass = (isOn: boolean) =>
  clsx(
    'h-7 shrink-0 whitespace-nowrap rounded-full border px-2.5 text-xs max-phone:h-9 max-phone:px-3.5',
    isOn
      ? 'border-primary/40 bg-primary-soft font-medium text-primary-ink'
      : 'border-border text-muted-foreground hover:bg-muted hover:text-foreground',
  )

/** The same for a select, as wide as its choice. Phones zoom into fields with smaller text. */
export const chipSelectClass = (isOn: boolean) =>
  clsx(
    chipClass(isOn),
    'arrowed field-sizing-content bg-card pr-7 max-phone:pr-6.5 max-phone:pl-3 max-phone:text-[length:var(--field-text)]',
  )
