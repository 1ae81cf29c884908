import type { ReactNode } from 'react'
import { type Colored, colorOf } from '@/ui/charts/colors'

type Part = Colored & {
  value: number
  /** The whole. */
  of: number
  /** Percent of the room that a bar takes at least, however little it stands for. */
  least?: number
}

type TrackBarProps = Part & {
  label?: ReactNode
  /** How the value is written, at the end of the label's line. */
  figure?: ReactNode
}

/** A share as a bar, below its words: `<TrackBar label="Exitosas" value={42} of={60} figure="42 (70%)" tone="success" />` */
export const TrackBar = ({ label, figure, ...part }: TrackBarProps) => (
  <div className="flex min-w-0 flex-col gap-1">
    {(label || figure) && (
      <div className="flex items-baseline justify-between gap-3">
        <span className="wrap-anywhere min-w-0">{label}</span>
        <span className="shrink-0 tabular-nums">{figure}</span>
      </div>
    )}
    <Track {...part} />
  </div>
)

type TrackListProps = Colored & {
  rows: (Colored & { key?: string | number; label: string; value: number; figure: ReactNode })[]
  /** The largest value unless said otherwise. */
  of?: number
  least?: number
}

/** Bars that are compared, each between its name and its figure. */
export function TrackList({ rows, of, least, ...colored }: TrackListProps) {
  const whole = of ?? Math.max(1, ...rows.map(({ value }) => value))
  return (
    <ul className="grid grid-cols-[fit-content(40%)_minmax(0,1fr)_auto] gap-x-3 gap-y-2">
      {rows.map(({ key, label, figure, ...row }, place) => (
        <li key={key ?? place} className="col-span-3 grid grid-cols-subgrid items-center">
          <span className="truncate text-right text-muted-foreground" title={label}>
            {label}
          </span>
          <Track of={whole} least={least} {...colored} {...row} />
          <span className="text-right tabular-nums">{figure}</span>
        </li>
      ))}
    </ul>
  )
}

/** The words beside it say the same. */
function Track({ value, of, least = 0, tone = 'primary', color }: Part) {
  const share = of > 0 ? (value / of) * 100 : 0
  return (
    <span className="block h-2 overflow-hidden rounded-full bg-muted" aria-hidden>
      <span
        className="block h-full rounded-full"
        style={{
          width: `${Math.min(100, Math.max(least, share || 0))}%`,
          background: colorOf({ tone, color }, 0),
        }}
      />
    </span>
  )
}
