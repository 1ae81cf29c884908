/*
 * Shows a figure with its change in percent and the previous month's figure. The change is left
 * out when it is null or undefined, but a 0 is shown. Its arrow follows the direction, while its
 * colour follows whether that direction is welcome.
 */
import clsx from 'clsx'
import { TrendingDown, TrendingUp } from 'lucide-react'

type KpiComparisonCardProps = {
  label: string
  /** Both as the page writes them. */
  value: string
  /**
   * Already formatted, so the change can't be worked out from it and has to come as variacion.
   */
  prev: string
  /** In percent. */
  variacion?: number | string | null
  esValor?: boolean
  /** Of costs, and of work that is left, less is good. */
  isBetterWithLess?: boolean
}

/** A figure beside that of the month before. */
export const KpiComparisonCard = (props: KpiComparisonCardProps) => (
  <article aria-label={props.label} className="card flex min-w-0 flex-col gap-1 p-4 max-phone:p-3">
    <p className="text-muted-foreground text-sm">{props.label}</p>
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <p className="font-semibold text-2xl tabular-nums leading-8">{props.value}</p>
      {props.variacion !== undefined && props.variacion !== null && (
        <Change change={props.variacion} isBetterWithLess={props.isBetterWithLess} />
      )}
    </div>
    <p className="text-muted-foreground text-xs">Mes anterior: {props.prev}</p>
  </article>
)

type ChangeProps = { change: number | string; isBetterWithLess?: boolean }

function Change({ change, isBetterWithLess = false }: ChangeProps) {
  // Number lets a numeric string such as '-3.2' be judged like a number. Zero takes the rising
  // arrow and a plus.
  const isRising = Number(change) >= 0
  // A rise of 4 is good for revenue and bad for costs; a fall of 4 is the reverse. No change is
  // good either way.
  const isGood = Number(change) === 0 || isRising !== isBetterWithLess
  const Icon = isRising ? TrendingUp : TrendingDown
  // A negative change brings its own minus, so only the plus is added. A number is cut to one
  // decimal, 4.26 giving +4.3%, while a string is printed as it is.
  return (
    <span
      className={clsx(
        'inline-flex items-center gap-1 rounded-sm px-1.5 py-0.5 text-xs tabular-nums',
        isGood ? 'bg-success-soft text-success-ink' : 'bg-error-soft text-error-ink',
      )}
    >
      <Icon className="size-3" aria-hidden />
      {isRising && '+'}
      {typeof change === 'number' ? change.toFixed(1) : change}%
    </span>
  )
}
