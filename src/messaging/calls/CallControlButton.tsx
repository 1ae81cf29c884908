/*
 * Draws a round button whose look follows from `active` and `variant`; it keeps no state, so its
 * owner has to pass new props after a press.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'

type CallControlButtonProps = {
  /**
   * False paints it white whatever the variant; `blue` shows only together with true.
   */
  active: boolean
  icon: ReactNode
  /** What a press does. */
  label: string
  onClick: () => void
  variant?: 'default' | 'blue'
}

/** A round switch of a call, on black. */
export function CallControlButton({
  active,
  icon,
  label,
  onClick,
  variant = 'default',
}: CallControlButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      onClick={onClick}
      className={clsx(
        'flex size-13 items-center justify-center rounded-full outline-white transition-colors [&>svg]:size-5',
        !active && 'bg-white text-black hover:bg-white/85',
        active && variant === 'default' && 'bg-white/20 text-white hover:bg-white/30',
        active && variant === 'blue' && 'bg-[hsl(217_91%_55%)] text-white hover:bg-[hsl(217_91%_48%)]',
      )}
    >
      {icon}
    </button>
  )
}
