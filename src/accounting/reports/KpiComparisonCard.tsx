import clsx from 'clsx'
import { TrendingDown, TrendingUp } from 'lucide-react'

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
    <article className="card flex flex-col gap-1 p-4" aria-label={label}>
      <p className="text-muted-foreground">{label}</p>
      <p className="flex flex-wrap items-baseline gap-2">
        <span className="font-bold text-2xl tabular-nums">{value}</span>
        {variacion !== undefined && variacion !== null && <Change change={variacion} />}
      </p>
      <p className="text-muted-foreground text-xs">Mes anterior: {prev}</p>
    </article>
  )
}

function Change({ change }: { change: number | string }) {
  const isRising = Number(change) >= 0
  const Icon = isRising ? TrendingUp : TrendingDown
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-1 rounded-sm px-1.5 py-0.5 text-xs tabular-nums',
        isRising ? 'bg-success-soft text-success-ink' : 'bg-error-soft text-error-ink',
      )}
    >
      <Icon className="size-3" aria-hidden />
      {isRising && '+'}
      {typeof change === 'number' ? change.toFixed(1) : change}%
    </span>
  )
}
