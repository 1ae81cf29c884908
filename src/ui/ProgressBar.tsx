/*
 * Draws a bar filled to a known percentage, or a pulsing third while the amount is unknown. Screen
 * readers get the same state through the ARIA values.
 */
import clsx from 'clsx'
import type { Tone } from '@/ui/Badge'

const FILLS: Record<Tone, string> = {
  neutral: 'bg-muted-foreground',
  primary: 'bg-primary',
  info: 'bg-info',
  success: 'bg-success',
  warning: 'bg-warning',
  error: 'bg-error',
}

type ProgressBarProps = {
  /** From 0 to 100; left out while nobody knows how much there is. */
  value?: number
  /** What goes on, for screen readers. */
  label: string
  tone?: Tone
  className?: string
}

export function ProgressBar({ value, label, tone = 'primary', className }: ProgressBarProps) {
  // Undefined is kept apart from 0, which is a known, empty bar. Other values are held within the
  // track: 130 becomes 100 and -5 becomes 0. The width keeps fractions, while the announced value
  // is rounded.
  const part = value === undefined ? undefined : Math.min(100, Math.max(0, value))
  return (
    <div
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={part === undefined ? undefined : Math.round(part)}
      className={clsx('h-1.5 w-full overflow-hidden rounded-full bg-muted', className)}
    >
      <div
        className={clsx(
          'h-full rounded-full transition-[width] duration-300',
          FILLS[tone],
          part === undefined && 'w-1/3 animate-pulse',
        )}
        style={part === undefined ? undefined : { width: `${part}%` }}
      />
    </div>
  )
}
