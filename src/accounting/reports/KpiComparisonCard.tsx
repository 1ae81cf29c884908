import clsx from 'clsx'
import { TrendingDown, TrendingUp } from 'lucide-react'
import { MetricCard } from '@/ui/MetricCard'

type KpiComparisonCardProps = {
  label: string
  /** Both as the page writes them. */
  value: string
  prev: string
  /** In percent. */
  variacion?: number | string | null
  esValor?: boolean
}

/** A figure beside that of the month before. */
export function KpiComparisonCard({ label, value, prev, variacion }: KpiComparisonCardProps) {
  return (
    <MetricCard title={label} value={value} description={`Mes anterior: ${prev}`}>
      {variacion !== undefined && variacion !== null && <Change change={variacion} />}
    </MetricCard>
  )
}

function Change({ change }: { change: number | string }) {
  const isRising = Number(change) >= 0
  const Icon = isRising ? TrendingUp : TrendingDown
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-1 self-start rounded-sm px-1.5 py-0.5 text-xs tabular-nums',
        isRising ? 'bg-success-soft text-success-ink' : 'bg-error-soft text-error-ink',
      )}
    >
      <Icon className="size-3" aria-hidden />
      {isRising && '+'}
      {typeof change === 'number' ? change.toFixed(1) : change}%
    </span>
  )
}
