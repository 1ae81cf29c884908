/*
 * Draws one row of a funnel: a label, a bar measured against the common `max`, and a percentage
 * that the caller supplies.
 */
import clsx from 'clsx'
import { formatNumber } from '@/lib/format'
import { FilledBar } from '@/ui/FilledBar'

type FunnelBarProps = {
  label: string
  value: number
  max: number
  color: string
  /**
   * Independent of the bar's width. Left out, its column stays empty; 0 is still written, as "0%".
   */
  pct?: number | string
  isBad?: boolean
}

/** How many of all messages came this far. */
export function FunnelBar({ label, value, max, color, pct, isBad = false }: FunnelBarProps) {
  // A `max` of 0 would divide to NaN, so it gives no bar. Otherwise 2 is the least width: 1 of
  // 1000 is 0.1% and is drawn as 2%.
  const width = max ? Math.max(2, (value / max) * 100) : 0
  return (
    <li className="grid grid-cols-[7.5rem_minmax(0,1fr)_3.5rem] items-center gap-3">
      <span className="truncate">{label}</span>
      <span className="rounded-sm bg-muted">
        <FilledBar width={width} color={color} figure={value > 0 && formatNumber(value)} />
      </span>
      <span className={clsx('text-right tabular-nums', isBad && 'font-medium text-error-ink')}>
        {pct !== undefined && `${pct}%`}
      </span>
    </li>
  )
}
