/*
 * Labels a TrackBar with a count and its percentage, and hands the same value and total to the
 * bar, so that text and length express one ratio.
 */
import { count, share } from '@/servicedesk/dashboards/figures'
import { TrackBar } from '@/ui/TrackBar'

type ShareBarProps = { label: string; value: number; total: number; color?: string }

/** "42 (70.0%)" of a whole, with its bar. */
export const ShareBar = ({ label, value, total, color = '#4f46e5' }: ShareBarProps) => (
  <TrackBar
    label={label}
    figure={
      <>
        {count(value)}{' '}
        <span className="text-muted-foreground text-xs">({share(value, total, { none: '0.0' })}%)</span>
      </>
    }
    value={value}
    of={total}
    least={0.5}
    color={color}
  />
)
