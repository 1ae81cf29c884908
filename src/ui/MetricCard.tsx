import clsx from 'clsx'
import type { ReactNode } from 'react'
import { type Semantic, SOFT } from '@/messaging/metrics/semantic'

type MetricCardProps = {
  icon: ReactNode
  title: string
  value: ReactNode
  description?: ReactNode
  semantic?: Semantic
  children?: ReactNode
}

/** One figure, with what it means. */
export function MetricCard({
  icon,
  title,
  value,
  description,
  semantic = 'info',
  children,
}: MetricCardProps) {
  return (
    <section aria-label={title} className="card flex min-w-0 flex-col gap-1 p-4 max-phone:p-3">
      <header className="flex items-center justify-between gap-2">
        <h3 className="min-w-0 text-muted-foreground">{title}</h3>
        <span
          className={clsx(
            'flex size-7 shrink-0 items-center justify-center rounded-full [&>svg]:size-4',
            SOFT[semantic],
          )}
          aria-hidden
        >
          {icon}
        </span>
      </header>
      <p className="font-semibold text-2xl tabular-nums leading-8">{value}</p>
      {description && <p className="text-muted-foreground text-xs">{description}</p>}
      {children}
    </section>
  )
}
