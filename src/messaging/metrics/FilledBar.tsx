import { formatNumber } from '@/lib/format'
import { fillOf } from '@/ui/ink'

type FilledBarProps = {
  /** In percent of the room that it has. */
  width: number
  color: string
  value: number
}

/** Shorter ones, in percent, have no room for their figure. */
const NARROW = 16

/** A bar with its figure, which stands beside a short one. */
export function FilledBar({ width, color, value }: FilledBarProps) {
  const figure = value > 0 && formatNumber(value)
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
