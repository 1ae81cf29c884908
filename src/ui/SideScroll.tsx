import clsx from 'clsx'
import type { ReactNode } from 'react'

type SideScrollProps = { className?: string; children: ReactNode }

/** Holds what can be wider than its place, such as a table of figures: it scrolls sideways, by keyboard too. */
export const SideScroll = ({ className, children }: SideScrollProps) => (
  // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus
  <div tabIndex={0} className={clsx('overflow-x-auto', className)}>
    {children}
  </div>
)
