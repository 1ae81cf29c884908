import clsx from 'clsx'

/** `current` holds the page on screen; `open` only shows its panel. */
type RailState = 'current' | 'open' | 'idle'

const LOOKS: Record<RailState, string> = {
  current:
    'bg-sidebar-active text-sidebar-active-foreground before:absolute before:inset-y-2 before:-left-1 before:w-[3px] before:rounded-r-full before:bg-sidebar-primary',
  open: 'bg-sidebar-hover before:absolute before:inset-y-3.5 before:-left-1 before:w-[3px] before:rounded-r-full before:bg-sidebar-primary',
  idle: 'hover:bg-sidebar-hover',
}

/** Buttons give way down to 36 px before the rail has to scroll. */
export function railButtonClass(state: RailState): string {
  return clsx(
    '-outline-offset-2 relative flex min-h-9 shrink basis-12 flex-col items-center justify-center gap-1 rounded-sm font-medium text-[0.625rem] leading-3',
    LOOKS[state],
  )
}

/** Beside the icon, however wide it is. */
export const RAIL_BADGE = 'absolute top-0 left-[calc(50%+0.4375rem)]'
