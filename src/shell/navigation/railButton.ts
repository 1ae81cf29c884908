import clsx from 'clsx'

/** Buttons give way down to 36 px before the rail has to scroll. */
export function railButtonClass(highlighted: boolean): string {
  return clsx(
    '-outline-offset-2 relative flex min-h-9 shrink basis-12 flex-col items-center justify-center gap-1 rounded-sm font-medium text-[0.625rem] leading-3',
    highlighted
      ? 'bg-sidebar-active text-sidebar-active-foreground before:absolute before:inset-y-2 before:-left-1 before:w-[3px] before:rounded-r-full before:bg-sidebar-primary'
      : 'hover:bg-sidebar-hover',
  )
}
