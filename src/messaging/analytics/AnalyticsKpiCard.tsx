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
  description?: string
  /** In percent, against the time before. */
  trend?: number
  loading?: boolean
  color?: string
}

export function AnalyticsKpiCard(props: AnalyticsKpiCardProps) {
  const { title, value, icon, description, trend, loading = false, color = 'primary' } = props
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
            {trend !== undefined && <Trend trend={trend} />}
            {description}
          </span>
        )
      }
    />
  )
}

const Trend = ({ trend }: { trend: number }) => {
  const Arrow = trend >= 0 ? ArrowUp : ArrowDown
  return (
    <span className={trend >= 0 ? 'text-success-ink' : 'text-error-ink'}>
      <Arrow className="inline size-3.5" aria-label={trend >= 0 ? 'Sube' : 'Baja'} />
      {Math.abs(trend)}% ·
    </span>
  )
}
