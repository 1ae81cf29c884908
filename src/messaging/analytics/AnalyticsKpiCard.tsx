/*
 * Draws one figure in a `MetricCard`, with a placeholder while it loads and a line of text below.
 * A change against the time before leads that line, as an arrow and a percentage.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { MetricCard } from '@/ui/MetricCard'

const COLORS = {
  primary: 'primary',
  success: 'success',
  warning: 'warning',
  info: 'info',
  danger: 'error',
} as const

type AnalyticsKpiCardProps = {
  title: string
  value: ReactNode
  icon: ReactNode
  /**
   * Carries the trend too: without a description no trend is drawn.
   */
  description?: string
  /** In percent, against the time before. */
  trend?: number
  /** The less of it, the better. */
  isCost?: boolean
  loading?: boolean
  /**
   * A key of `COLORS`; a word it doesn't have, such as 'purple', gives 'primary'.
   */
  color?: string
}

export function AnalyticsKpiCard(props: AnalyticsKpiCardProps) {
  const { title, value, icon, description, trend, isCost = false, loading = false, color = 'primary' } = props
  return (
    <MetricCard
      title={title}
      icon={icon}
      tone={COLORS[color as keyof typeof COLORS] ?? 'primary'}
      value={loading ? <span className="block h-8 w-24 animate-pulse rounded-md bg-muted" /> : value}
      description={
        !loading &&
        description && (
          <span className="flex flex-wrap items-center gap-x-1">
            {trend !== undefined && <Trend trend={trend} isCost={isCost} />}
            {description}
          </span>
        )
      }
    />
  )
}

/**
 * Arrow and colour are judged apart: -5 on a cost points down, yet in green, and reads 5%. Zero
 * points up and is green either way.
 */
const Trend = ({ trend, isCost }: { trend: number; isCost: boolean }) => {
  const Arrow = trend >= 0 ? ArrowUp : ArrowDown
  return (
    <span className={(isCost ? trend <= 0 : trend >= 0) ? 'text-success-ink' : 'text-error-ink'}>
      <Arrow className="inline size-3.5" aria-label={trend >= 0 ? 'Sube' : 'Baja'} />
      {Math.abs(trend)}% ·
    </span>
  )
}
