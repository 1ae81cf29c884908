import type { ReactNode } from 'react'
import { fillOf } from '@/ui/ink'

type FilledBarProps = {
  /** In percent of the room that it has. */
  width: number
  color: string
  /** Nothing where there is none. */
  figure: ReactNode
}

/** Shorter ones, in percent, have no room for their figure. */
const NARROW = 16

/** A bar that holds its figure, or has it beside itself where it is short: `<FilledBar width={40} color="#3b82f6" figure="12d" />` */
export function FilledBar({ width, color, figure }: FilledBarProps) {
  return (
    <span className="flex h-6 items-center gap-1.5 font-medium text-xs tabular-nums">
      <span
        className="flex h-full shrink-0 items-center justify-end overflow-hidden rounded-sm text-white"
        style={{ width: `${width}%`, background: fillOf(color) }}
      >
        {width >= NARROW && <span className="px-2">{figure}</span>}
      </span>
      {width < NARROW && figure}
    </span>
  )
}
