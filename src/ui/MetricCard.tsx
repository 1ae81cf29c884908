import clsx from 'clsx'
import type { ReactNode } from 'react'
import { type Colored, colorOf } from '@/ui/charts/colors'
import { Explanation } from '@/ui/Explanation'
import { inkOf, softOf } from '@/ui/ink'

type MetricCardProps = Colored & {
  title: string
  value: ReactNode
  /** Carries the colour; without one the figure does. */
  icon?: ReactNode
  description?: ReactNode
  /** What is counted, behind a mark beside the title. */
  explanation?: string
  /** The figures of the whole row: a long one makes all of them smaller, so that none seems to be less. */
  beside?: readonly unknown[]
  children?: ReactNode
}

/** One figure, with what it means: `<MetricCard title="Atendidas" value={formatNumber(42)} tone="success" />` */
export function MetricCard(props: MetricCardProps) {
  const { title, value, icon, description, explanation, beside = [], children, tone, color } = props
  const hue = (tone || color || icon) && colorOf({ tone: tone ?? 'info', color }, 0)
  return (
    <article aria-label={title} className="card flex min-w-0 flex-col gap-1 p-4 max-phone:p-3">
      <div className="flex min-h-7 items-center justify-between gap-2 max-phone:gap-1">
        <div className="flex min-w-0 items-center gap-1 text-muted-foreground">
          <p className="wrap-anywhere min-w-0">{title}</p>
          {explanation && <Explanation of={title}>{explanation}</Explanation>}
        </div>
        {icon && hue && (
          <span
            className="flex size-7 shrink-0 items-center justify-center rounded-full [&>svg]:size-4"
            style={{ background: softOf(hue), color: inkOf(hue) }}
            aria-hidden
          >
            {icon}
          </span>
        )}
      </div>
      <div className="@container">
        <p
          className={clsx(
            'wrap-anywhere font-semibold text-2xl tabular-nums leading-8',
            // Sums of money keep to one line.
            [value, ...beside].some(figure => String(figure).length > 9) && '@max-[11rem]:text-lg',
          )}
          style={icon || !hue ? undefined : { color: inkOf(hue) }}
        >
          {value}
        </p>
      </div>
      {description && <p className="text-muted-foreground text-xs">{description}</p>}
      {children}
    </article>
  )
}
