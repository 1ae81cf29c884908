import clsx from 'clsx'
import type { ReactNode } from 'react'
import { moreBeside } from '@/ui/moreBeside'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

type SideScrollProps = { className?: string; children: ReactNode }

/** Holds what can be wider than its place, such as a table of figures: it scrolls sideways, by keyboard too. */
export const SideScroll = ({ className, children }: SideScrollProps) => (
  <div ref={moreBeside} {...scrollsByKeyboard} className={clsx('overflow-x-auto', className)}>
    {children}
  </div>
)
