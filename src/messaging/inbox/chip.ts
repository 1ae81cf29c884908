import clsx from 'clsx'

/** A filter of the list, on or off. */
export const chipClass = (isOn: boolean) =>
  clsx(
    'h-7 shrink-0 whitespace-nowrap rounded-full border px-2.5 text-xs max-phone:h-9 max-phone:px-3.5',
    isOn
      ? 'border-primary/40 bg-primary-soft font-medium text-primary-ink'
      : 'border-border text-muted-foreground hover:bg-muted hover:text-foreground',
  )
