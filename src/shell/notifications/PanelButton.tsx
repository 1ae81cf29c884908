/*
 * Renders a small ghost button, taller on phones. A `className` from the caller replaces the
 * default text colour instead of adding to it.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import { buttonClass } from '@/ui/Button'

type PanelButtonProps = { onClick: () => void; title?: string; className?: string; children: ReactNode }

export function PanelButton({ className, ...rest }: PanelButtonProps) {
  return (
    <button
      type="button"
      className={buttonClass({
        variant: 'ghost',
        size: 'small',
        className: clsx('px-1.5 max-phone:h-11 phone:text-xs', className ?? 'text-primary-ink'),
      })}
      {...rest}
    />
  )
}
