/*
 * Puts an icon in front of a dialog's title and hides it from screen readers.
 */
import type { ReactNode } from 'react'

export function DialogTitle({ icon, children }: { icon: ReactNode; children: ReactNode }) {
  return (
    <span className="flex items-center gap-2">
      <span className="text-primary-ink [&>svg]:size-4.5" aria-hidden>
        {icon}
      </span>
      {children}
    </span>
  )
}
