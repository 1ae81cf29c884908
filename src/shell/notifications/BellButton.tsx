/*
 * Draws an icon button with a count in its corner and puts that count in its spoken name:
 * "Notificaciones: 9+ sin leer", or the label alone at zero. The remaining props are spread last,
 * so a popover trigger can add its handlers, and a `className` passed in replaces the one here.
 */
import type { ComponentProps, ReactNode } from 'react'
import { CountBadge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'

type BellButtonProps = ComponentProps<'button'> & {
  /** What the button is called. */
  label: string
  icon: ReactNode
  /** How many wait, as the badge writes it. */
  count: number | string
}

export function BellButton({ label, icon, count, ...rest }: BellButtonProps) {
  return (
    <button
      type="button"
      title={label}
      aria-label={count ? `${label}: ${count} sin leer` : label}
      className={buttonClass({ variant: 'ghost', size: 'icon', className: 'relative' })}
      {...rest}
    >
      {icon}
      <CountBadge count={count} className="absolute bottom-1/2 left-1/2 mb-1 ml-1 ring-2 ring-navbar" />
    </button>
  )
}
