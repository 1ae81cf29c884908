/*
 * Draws one button of the phone's bottom bar: an emoji or icon, a count over it and the label
 * beneath. It keeps no state; its caller decides whether it is active and what a press does.
 */
import clsx from 'clsx'
import type { LucideIcon } from 'lucide-react'
import { CountBadge } from '@/ui/Badge'

type BottomBarButtonProps = {
  label: string
  emoji?: string
  /** Stands in where there is no emoji. */
  icon?: LucideIcon
  isActive: boolean
  badge?: number
  onClick: () => void
}

export function BottomBarButton({
  label,
  emoji,
  icon: Icon,
  isActive,
  badge = 0,
  onClick,
}: BottomBarButtonProps) {
  // An inactive button leaves out aria-current instead of setting it to "false", so a selector on
  // the bare attribute finds the active one. The emoji's wrapper is hidden from screen readers
  // unless there is a count to read.
  return (
    <button
      type="button"
      aria-current={isActive || undefined}
      onClick={onClick}
      className={clsx(
        '-outline-offset-2 relative flex min-w-0 flex-1 flex-col items-center justify-end gap-1 px-1 pb-2 text-xs',
        isActive && 'font-medium text-sidebar-active-foreground',
      )}
    >
      {isActive && <span className="absolute top-2.5 size-1 rounded-full bg-sidebar-primary" />}
      <span className="relative flex h-6 items-center text-xl leading-none" aria-hidden={!badge}>
        {emoji ?? (Icon && <Icon className={clsx('size-5', isActive && 'text-sidebar-primary')} />)}
        <CountBadge count={badge} className="absolute -top-1 left-4" />
      </span>
      <span className="max-w-full truncate leading-4">{label}</span>
    </button>
  )
}
