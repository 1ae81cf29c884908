/*
 * Draws a small label for a ticket's state or priority, tinted from the badge's own colour when
 * that is usable and left in plain style when it isn't.
 */
import type { ServerBadge } from '@/support/model/ticket'
import { inkOf } from '@/ui/ink'

/**
 * Exactly six digits are required because `20` is appended for a faint background: `#3B82F6`
 * becomes `#3B82F620`, whereas `#abc` would become the invalid `#abc20`.
 */
const IS_COLOUR = /^#[0-9a-f]{6}$/i

/** A state or priority in the colour that came with it. */
export function TicketBadge({ badge, filled = false }: { badge?: ServerBadge; filled?: boolean }) {
  const color = badge?.color && IS_COLOUR.test(badge.color) ? badge.color : undefined
  return (
    <span
      className="inline-flex h-[1.375rem] items-center whitespace-nowrap rounded-[6px] border px-2 font-medium text-xs"
      style={
        color
          ? {
              color: inkOf(color),
              borderColor: filled ? 'transparent' : color,
              backgroundColor: `${color}20`,
            }
          : undefined
      }
    >
      {badge?.label}
    </span>
  )
}
